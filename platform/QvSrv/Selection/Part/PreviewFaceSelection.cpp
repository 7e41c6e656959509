/*
 * Keeps the previewed face itself and looks up its display item by index, in the node at the end
 * of the path, each time it draws. The box is computed from the face, so it needs no display item.
 */
#include "QvSrv/Selection/Part/PreviewFaceSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/BodyDisplayList.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"

constinit const VOxSelectionRecord WAxPreviewFaceSelection::kRecord{
    .type = 379, .name = MSG_QV_FACE, .word = L"preview face", .rank = Face};

bool WAxPreviewFaceSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Null when the other selection is of another type, which makes them unequal.
    const auto face = DynamicCast<WAxPreviewFaceSelection>(other);
    return face && face->m_face == m_face && VOxSelection::IsEqual(other);
}

uint32_t WAxPreviewFaceSelection::HashKey() const
{
    // Only the upper half of the face's hash is used, and the lowest bit is set so that the key is
    // never 0.
    return (VOxSelection::HashKey() + uint32_t(m_face.Hash() >> 32)) | 1;
}

void WAxPreviewFaceSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = GetPath().IsValid() ? TQuRefCast<VOxBodyDLNode>(GetPath().Top()) : nullptr;
    const TQuRef<VOxBodyDLEntity> item =
        node ? node->GetBodyDisplayList().GetFaceItem(m_face.GetIndex()) : TQuRef<VOxBodyDLEntity>();
    // Has to come before the Push, which would otherwise lack its Pop.
    if (!item)
        return;
    context->GetDrawTarget()->Push(0, 0);
    context->GetDrawTarget()->SetModelingMatrix(NetXform());
    item->DrawOn(*context->GetDrawTarget()); // in the colour of the highlight, not in that of the preview
    context->GetDrawTarget()->Pop(0);
}

BBox WAxPreviewFaceSelection::BoundingBox() const
{
    return vyx::get_entity_box(m_face).TransformedBy(NetXform());
}
