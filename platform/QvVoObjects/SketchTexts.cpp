/*
 * Shows the texts of a sketch and keeps the child nodes for its rigid set instances and pictures.
 * Texts are reached through their point constraints; their pieces become display items, registered
 * with the node under the string they show. Children are looked up in the scene tag map, made if
 * missing, updated, and dropped once the sketch no longer holds their object.
 */
#include "QvVoObjects/SketchTexts.h"

#include "Jo/DrawTarget.h"
#include "QvSrv/Dimension/StringUtil.h"
#include "QvVoObjects/ImageNode.h"
#include "QvVoObjects/RigidSetInstanceNode.h"
#include "VO/GraphicsContext.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"
#include "Ze/DisplayListHotPoint.h"

namespace {
// Letters that lie in the sketch, and become larger with it.
class SketchTextLine : public VOxDisplayListText
{
    TQU_META(SketchTextLine)

public:
    // Dividing by the width factor gives the natural width: a piece 30 wide with the factor 1.5
    // has the plain width 20. The width must not be 0, since OnDraw divides by the plain width;
    // AddText leaves such pieces out.
    explicit SketchTextLine(const QVxStringUtil::PlacedPiece& placed)
        : VOxDisplayListText(placed.piece.text, placed.lowerLeft), m_width(placed.right), m_height(placed.up),
          m_plainWidth(placed.piece.width / placed.piece.widthFactor), m_strokes(placed.strokes)
    {
        SetStyle(placed.piece.style);
    }

    BBox BoundingBox(VOxDLContext*) override { return VOxBoxOf(GetCorners()); }
    bool IsViewDependent() override { return false; }
    EShape GetShape() const override { return EShape::Surface; }

    bool OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit) override
    {
        const std::vector<PkGePoint3d> at = GetCorners();
        const VOxPickLine& line = context->GetPickLine();
        // The rectangle is tested as two triangles that share the diagonal from corner 0 to corner
        // 2. A negative distance counts as a miss, so the larger one is the hit: -1 and 7 give 7.
        const double distance = std::max(line.Intersect(at[0], at[1], at[2]), line.Intersect(at[0], at[2], at[3]));
        hit = line.GetStart() + line.GetDirection() * distance;
        return distance >= 0;
    }

    bool OnQualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) override
    {
        const std::vector<PkGePoint3d> at = GetCorners();
        return frustum.Touches(at[0], at[1], at[2], hit) || frustum.Touches(at[0], at[2], at[3], hit);
    }

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*) override
    {
        // The direction handed over carries the stretch in its length: a width vector 30 long over
        // a plain width of 20 is 1.5 long. The up direction has unit length, as the style holds
        // the height.
        graphics->GetDrawTarget()->DrawTextInModel(GetPosition(), m_width * (1 / m_plainWidth), m_height.normal(),
                                                   GetText(), GetStyle());
        for (const auto& [start, end] : m_strokes) {
            // Lies in the plane of the text, at right angles to the stroke, and is half the
            // stroke's thickness: letters 32 high get strokes 2 wide.
            const PkGeVector3d side =
                m_width.crossProduct(m_height).normal().crossProduct(end - start).normal() * (GetStyle().height / 32);
            graphics->GetDrawTarget()->FillInModel(
                {start - side, end - side, end + side, start - side, end + side, start + side});
        }
    }

private:
    std::vector<PkGePoint3d> GetCorners() const
    {
        const PkGePoint3d& corner = GetPosition();
        // Runs around the rectangle from the lower left corner. The triangles used for picking
        // depend on this order.
        return {corner, corner + m_width, corner + m_width + m_height, corner + m_height};
    }

    PkGeVector3d m_width, m_height;
    double m_plainWidth; // that the letters have without a width factor
    std::vector<std::pair<PkGePoint3d, PkGePoint3d>> m_strokes;
};
TQU_TRANSIENT_META_IMPL(SketchTextLine, VOxDisplayListText)

void AddText(const TQuRef<KYxString>& shown, WUxSketchNode& node)
{
    const KYxString& text = *shown;
    // One proxy serves the lines and the hot points, so picking either leads to the same text.
    const SmartPtr<VOxModelProxy> proxy = MakeCounted<QVxStringProxy>(shown);
    const KYxTextLook look = text.GetLook();
    const JOxColor color =
        look.isColorByLayer || look.color == JOxColor::specialColor2
            ? KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSketchPreviewColor()
            : look.color;
    const auto add = [&](VOxDisplayListItem* item) {
        // Takes ownership of the new item before anything else is done with it.
        const TQuRef<VOxDisplayListItem> owned(item);
        item->SetModelProxy(proxy);
        node.Show(shown, owned);
        item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
    };

    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::Place(text))
        if (placed.piece.width > 0)
            add(new SketchTextLine(placed));
    if (text.GetLine())
        return; // which gives it its size

    const PkGePoint2d point = text.GetConstraint()->GetPoint()->GetPosition();
    // The box is that of the text before it is turned, so its hot points are turned here about the
    // constraint's point. With that point at the origin and a quarter turn, (4, 1) lands at (-1,
    // 4).
    const PkGeMatrix3d turn =
        PkGeMatrix3d().setToRotation(text.GetRotationAngle(), PkGeVector3d::kZAxis, {point.x, point.y, 0});
    const BBox box = QVxStringUtil::GetBBox(text);
    const PkGePoint3d &low = box.Min(), &high = box.Max(), middle = box.Center();
    // Goes around from the low corner, up the left side first. The index is handed on as the
    // number of the hot point: even ones are corners, odd ones middles of sides, and 4 is the high
    // corner.
    const PkGePoint3d hotPoints[] = {low,  {low.x, middle.y, 0},  {low.x, high.y, 0}, {middle.x, high.y, 0},
                                     high, {high.x, middle.y, 0}, {high.x, low.y, 0}, {middle.x, low.y, 0}};
    for (uint32_t i = 0; i < std::size(hotPoints); ++i)
        add(new ZExDisplayListHotPoint(turn * hotPoints[i], i));
}

// Finds the node that shows the object or makes one, and updates it in both cases. Attaching it to
// the tag map is what lets the next call find it instead of making a second.
template <class Node, class Object> TQuRef<Node> NeedChild(WUxSketchNode& parent, const TQuRef<Object>& object)
{
    VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    TQuRef<Node> node = shown.GetScene<Node>(object);
    if (!node) {
        node = TQuNew<Node>(*parent.GetSegment(), object);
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
    // Filled completely before anything is removed, so that a child still in use is not taken for
    // a leftover.
    std::set<TQuRef<VOxSceneNode>> wanted;
    for (const TQuRef<KYxGeometry2>& geometry : node.GetSketch()->GetGeometries())
        if (const auto instance = TQuRefCast<KYxRigidSetInstance2>(geometry))
            wanted.insert(NeedChild<WUxRigidSetInstanceNode>(node, instance));
    for (const TQuRef<KYxConstraint2>& constraint : node.GetSketch()->GetConstraints())
        if (const auto frame = TQuRefCast<KYxPictureFrameConstraint>(constraint))
            if (const TQuRef<KYxPicture> picture = frame->GetPicture())
                wanted.insert(NeedChild<WUxImageNode>(node, picture));
    // Goes over a copy, because removing a child changes the node's own list. Children of other
    // kinds are left alone.
    for (const TQuRef<VOxSceneNode>& child : std::vector(node.GetChildren()))
        if ((TQuRefCast<WUxRigidSetInstanceNode>(child) || TQuRefCast<WUxImageNode>(child)) &&
            !wanted.contains(child)) {
            // Detached from the parent before it is deleted, so the parent doesn't keep a deleted
            // child.
            node.RemoveChild(child);
            TQuRefDeleteTarget(child);
        }
}
