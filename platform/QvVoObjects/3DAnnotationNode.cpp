#include "QvVoObjects/3DAnnotationNode.h"

#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVx3DAnnotationNode, VOxDisplayListNode)

void QVx3DAnnotationNode::ShowPreview(const TQuRef<ZExDraftingState>& state)
{
    m_preview = state;
    Update();
}

TQuRef<ZExDraftingState> QVx3DAnnotationNode::GetShownState() const
{
    return m_preview ? m_preview : m_annotation ? m_annotation->GetState() : nullptr;
}

void QVx3DAnnotationNode::Update()
{
    ClearDisplayList();
    const TQuRef<ZExDraftingState> state = GetShownState();
    if (!state)
        return;
    const KYxFeatureDimInfo place = m_annotation->GetPlace();
    const TQuRef<VOxDisplayList> list(new VOxDisplayList);
    list->SetTransform(place.frame);
    state->BuildDisplayList(*list, place);
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor()));
    list->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1)); // texts lie on faces
    GetDisplayList()->Add(list);
}
