/*
 * Represents a picked sketch picture, whether it comes from the scene, from the browser or from an
 * automation object. The constructors complete the scene path down to the picture's node and look
 * up the item that shows the picture. Drawing and measuring then work from the node at the end of
 * that path, while comparing, deleting and renaming use the picture, its item and its document.
 * GenerateFromTarget and OnTarget are counterparts: one makes a selection from a pathed object,
 * the other makes such an object from the selection.
 */
#include "Scene/Sketch/ImageSelection.h"

#include "KU/SelectionGenerator.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvVoObjects/Sketch/ImageNode.h"
#include "Scene/Sketch/Resources.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/DecalUtil.h"

constinit const VOxSelectionRecord WUxImageSelection::kRecord{
    .type = 444, .name = MSG_SKETCH_IMAGE, .word = L"sketch image", .rank = Face};

namespace {
// Both the generator below and OnTarget use this number, so that an object made by OnTarget
// carries the type for which GenerateFromTarget is registered.
constexpr KUx::ObjectTypeEnum kPicture = 0x5015100;
const KUxSelectionGenerator s_generator(QOxDocument::PartDocument, kPicture, WUxImageSelection::GenerateFromTarget);

// Adds the nodes of the sketch and the picture where the path ends before them.
VOxScenePath Complete(VOxScenePath path, const TQuRef<KYxPicture>& picture)
{
    const VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    const TQuRef<WUxSketchNode> sketch = shown.GetScene<WUxSketchNode>(picture ? picture->GetSketch() : nullptr);
    const TQuRef<WUxImageNode> image = shown.GetScene<WUxImageNode>(picture);
    // Unless both nodes are on display the path stays as it came, so it may end above the picture.
    if (!sketch || !image || path.Top() == image)
        return path;
    // A path that ends with a part gets the sketch and then the picture; one that already ends
    // with the sketch gets the picture alone. Without this test the sketch would be in the path
    // twice.
    if (path.Top() != sketch)
        path.Push(sketch);
    path.Push(image);
    return path;
}
} // namespace

WUxImageSelection::WUxImageSelection(const TQuRef<KYxPicture>& picture, const TQuRef<KYxPlanarSketch>& sketch,
                                     const VOxScenePath& path, const PkGePoint3d& point)
    : WUxSketchSelection(sketch, Complete(path, picture), point), m_picture(picture)
{
    // The item is found by number in the picture's document. It is kept as a plain pointer that
    // this class doesn't delete, and stays null without a picture or a document.
    if (ZOxSceneDoc* document = picture ? KAxDocUtil::DocumentOf(picture) : nullptr)
        m_item = document->GetCntrItem(picture->GetItemNumber());
}

// The empty scene path is completed too, so a selection from the browser still gets the sketch and
// picture nodes when both are on display.
WUxImageSelection::WUxImageSelection(const TQuRef<KYxPicture>& picture, const TQuRef<KYxPlanarSketch>& sketch,
                                     const QExAbsPath& browserPath)
    : WUxImageSelection(picture, sketch, VOxScenePath(), {})
{
    m_browserPath = browserPath;
}

JAxSelection* WUxImageSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto picture = named ? TQuRefCast<KYxPicture>(named->ObjectRef()) : nullptr;
    if (!picture)
        return nullptr;
    // The position has two coordinates in the plane of the sketch; the pick point gets zero as its
    // third.
    const PkGePoint2d place = picture->GetPosition();
    return new WUxImageSelection(picture, picture->GetSketch(), VOxScenePath::ConvertFrom(object.Path()),
                                 {place.x, place.y, 0});
}

const JAxHierPath* WUxImageSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // Only a request for exactly this type gets the browser path. When that path isn't valid, the
    // base class answers.
    if (type == typeid(QExAbsPath) && m_browserPath.IsValid())
        return &m_browserPath;
    return WUxSketchSelection::GetHierPath(type, allowDerived);
}

bool WUxImageSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto image = DynamicCast<WUxImageSelection>(other);
    if (!image || image->m_item != m_item || image->m_picture != m_picture)
        return false;
    // Browser paths decide only when this selection has no valid scene path. Two selections of the
    // same picture with neither kind of path are unequal.
    return GetPath().IsValid() ? VOxSelection::IsEqual(other)
                               : m_browserPath.IsValid() && m_browserPath == image->m_browserPath;
}

bool WUxImageSelection::CanDelete() const
{
    // Without an item or a picture none of the conditions below apply.
    if (!m_item || !m_picture)
        return true;
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_picture);
    const ZOxInPlaceEditor* editor = document->GetInPlaceEditor();
    // While an in-place editor is connected, the item must belong to the document edited there;
    // otherwise it must belong to the picture's own document.
    if (m_item->GetDocument() != (editor && editor->IsConnected() ? editor->GetServerDocument() : document))
        return false;
    const QVxCommandCtx* context = document->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    // Deleting needs a running sketch command on the very sketch of this selection, and a picture
    // that isn't an occurrence in a sketch pattern.
    return context && context->IsActive() && context->GetSketch() == GetSketch() &&
           !KYxDecalUtil::IsSketchPatternOccurrence(*m_picture);
}

JAxResult WUxImageSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    // The picture keeps its name here; the new one only travels in the request.
    request = MakeCounted<QVxRenameDesignNodeRequest>(m_picture, name);
    return {};
}

static std::vector<PkGePoint3d> GetFrame(const PkGePoint3d& corner, const PkGePoint3d& opposite)
{
    // The first corner comes again at the end to close the line. Corners (0, 0, 0) and (4, -3, 0)
    // give (0, 0, 0), (4, 0, 0), (4, -3, 0), (0, -3, 0) and (0, 0, 0).
    return {corner, {opposite.x, corner.y, opposite.z}, opposite, {corner.x, opposite.y, corner.z}, corner};
}

void WUxImageSelection::BuildDisplayList(const PkGePoint3d& corner, const PkGePoint3d& opposite, VOxDisplayList& list)
{
    const TQuRef<VOxDisplayListItem> frame(new VOxDisplayListPolyLine(GetFrame(corner, opposite)));
    // UpdateBox looks for the frame at index 0, so the list has to be empty before this call if
    // the frame is to be moved later.
    list.Add(frame);
    frame->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle()));
}

void WUxImageSelection::UpdateBox(const PkGePoint3d& corner, const PkGePoint3d& opposite, VOxDisplayList& list)
{
    if (const auto frame = TQuRefCast<VOxDisplayListPolyLine>(list.GetItemAt(0)))
        frame->SetPoints(GetFrame(corner, opposite));
}

void WUxImageSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<WUxImageNode>(GetPath().Top());
    if (!node)
        return;
    // The outline is built at the first drawing and then kept; only its transform is renewed each
    // time.
    if (!m_outline) {
        m_outline = TQuOwned<VOxDisplayList>(new VOxDisplayList);
        BuildDisplayList(node->GetUpperLeft(), node->GetLowerRight(), *m_outline);
    }
    m_outline->SetTransform(NetXform());
    m_outline->Draw(context, context->GetPrimAttrCtx());
}

BBox WUxImageSelection::BoundingBox() const
{
    const auto node = TQuRefCast<WUxImageNode>(GetPath().Top());
    // In the node's own coordinates the picture extends right and down from the origin: width 4
    // and height 3 give a box from (0, -3, 0) to (4, 0, 0), which is then brought into the scene.
    return node ? BBox({0, -node->GetHeight(), 0}, {node->GetWidth(), 0, 0}).TransformedBy(NetXform()) : BBox();
}

KUxPathedObject WUxImageSelection::OnTarget() const
{
    if (!m_picture)
        return {};
    KUxPath path(TQu::DatabaseOf(m_picture));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_picture, kPicture)};
}
