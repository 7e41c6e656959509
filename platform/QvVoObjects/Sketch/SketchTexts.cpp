/*
 * Puts the texts of a sketch into its display list and keeps its blocks and pictures as child
 * nodes. Texts and pictures are reached through the constraints that hold them, blocks through the
 * geometries. AddSketchTexts just adds items, so the list has to be cleared before it runs again,
 * while UpdateSketchChildren compares the children with the sketch and reuses, creates or deletes
 * nodes.
 */
#include "QvVoObjects/Sketch/SketchTexts.h"

#include "QvVoObjects/Sketch/ImageNode.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "VOData/DataUtil.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/Annotation/TextItem.h"
#include "Ze/DisplayListHotPoint.h"

namespace {
void AddText(const TQuRef<KYxString>& shown, WUxSketchNode& node)
{
    const KYxString& text = *shown;
    const SmartPtr<VOxModelProxy> proxy = MakeCounted<QVxStringProxy>(shown);
    const KYxTextLook look = text.GetLook();
    // A colour by layer isn't looked up here: like specialColor2, it gives the scheme's preview
    // colour.
    const JOxColor color =
        look.isColorByLayer || look.color == JOxColor::specialColor2
            ? KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSketchPreviewColor()
            : look.color;
    const auto add = [&](VOxDisplayListItem* item) {
        // Held from the start, as the raw pointer is still used after Show. The items share one
        // proxy, so a picked piece or hot point leads to the same text.
        const TQuRef<VOxDisplayListItem> owned(item);
        item->SetModelProxy(proxy);
        node.Show(shown, owned);
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
    };

    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::Place(text))
        if (placed.piece.width > 0)
            add(new ZExTextItem(placed));
    if (text.GetCurve())
        return; // which gives it its size

    const PkGePoint2d point = text.GetConstraint()->GetPoint()->GetPosition();
    const PkGeMatrix3d turn =
        PkGeMatrix3d().setToRotation(text.GetRotationAngle(), PkGeVector3d::kZAxis, {point.x, point.y, 0});
    const BBox box = QVxStringUtil::GetBBox(text);
    const PkGePoint3d &low = box.Min(), &high = box.Max(), middle = box.Center();
    // Runs round the box from its low corner, and the index goes to the hot point, so the order
    // matters. For a box from (0, 0) to (4, 2), 0 is (0, 0), 1 is (0, 1), 2 is (0, 2) and 3 is (2,
    // 2): even numbers are corners, odd ones the middles of sides. The box is upright, so its
    // points are turned about the text's point afterwards.
    const PkGePoint3d hotPoints[] = {low,  {low.x, middle.y, 0},  {low.x, high.y, 0}, {middle.x, high.y, 0},
                                     high, {high.x, middle.y, 0}, {high.x, low.y, 0}, {middle.x, low.y, 0}};
    for (uint32_t i = 0; i < std::size(hotPoints); ++i)
        add(new ZExDisplayListHotPoint(turn * hotPoints[i], i));
}

template <class Node, class Object> TQuRef<Node> NeedChild(WUxSketchNode& parent, const TQuRef<Object>& object)
{
    VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    TQuRef<Node> node = shown.GetScene<Node>(object);
    if (!node) {
        node = TQuNew<Node>(*parent.GetSegment(), object);
        // Lets the next update find this node instead of making a second one.
        shown.AttachScene(object, node);
        parent.AddChild(node);
    }
    node->Update();
    return node;
}
} // namespace

void AddSketchTexts(WUxSketchNode& node)
{
    for (const TQuRef<KYxConstraint2>& constraint : node.GetSketch()->GetConstraints())
        if (const auto holder = TQuRefCast<KYxTextPointConstraint>(constraint))
            if (const TQuRef<KYxString> text = holder->GetString())
                AddText(text, node);
}

void UpdateSketchChildren(WUxSketchNode& node)
{
    std::set<TQuRef<VOxSceneNode>> wanted;
    for (const TQuRef<KYxGeometry2>& geometry : node.GetSketch()->GetGeometries())
        if (const auto instance = TQuRefCast<KYxRigidSetInstance2>(geometry))
            wanted.insert(NeedChild<WUxRigidSetInstanceNode>(node, instance));
    for (const TQuRef<KYxConstraint2>& constraint : node.GetSketch()->GetConstraints())
        if (const auto frame = TQuRefCast<KYxPictureFrameConstraint>(constraint))
            if (const TQuRef<KYxPicture> picture = frame->GetPicture())
                wanted.insert(NeedChild<WUxImageNode>(node, picture));
    // Walks a copy, since RemoveChild changes the children. Those of other types, such as
    // WUxSketchPlaneNode, stay.
    for (const TQuRef<VOxSceneNode>& child : std::vector(node.GetChildren()))
        if ((TQuRefCast<WUxRigidSetInstanceNode>(child) || TQuRefCast<WUxImageNode>(child)) &&
            !wanted.contains(child)) {
            node.RemoveChild(child);
            TQuRefDeleteTarget(child);
        }
}
