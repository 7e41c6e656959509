#include "Ze/Annotation/SymbolState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Ze/Annotation/TextItem.h"
#include "Ze/DimState.h"
#include "Ze/DisplayListHotPoint.h"
#include "tqu/Owned.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZExSymbolState, ZExDraftingState)

ZExSymbolState::ZExSymbolState() = default;

void ZExSymbolState::Draw(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    // Points keep their places in a frame in which everything is larger.
    ZEx3daPlace enlarged = place;
    const auto bring = [&](PkGePoint3d& point) { point = PkGePoint3d() + point.asVector() / place.scale; };
    std::ranges::for_each(enlarged.anchors, bring);
    bring(enlarged.textPoint);
    enlarged.leader = {};
    for (ZExLeaderNodeTree::Node node : place.leader.GetNodes()) {
        bring(node.position);
        enlarged.leader.Add(node);
    }
    enlarged.landing /= place.scale;
    enlarged.secondLanding /= place.scale;
    PkGeMatrix3d larger;
    list.SetTransform(place.frame * larger.setToScaling(place.scale));
    BuildDisplayList(list, enlarged);
}

void ZExSymbolState::AddHotPoint(VOxDisplayList& list, const PkGePoint3d& point, ZExLeaderNodeTree::EPart part,
                                 int node) const
{
    const uint32_t tag = GetLeaderTag(part, node);
    list.Add(TQuRef<VOxDisplayListItem>(new ZExDisplayListHotPoint(point, tag)), tag);
}

void ZExSymbolState::AddFrame(VOxDisplayList& list, const BBox& box)
{
    const PkGePoint3d &low = box.Min(), &high = box.Max();
    list.Add(TQuRef<VOxDisplayListItem>(
        new VOxDisplayListPolyLine({low, {high.x, low.y, 0}, high, {low.x, high.y, 0}, low})));
}

namespace {
// Of a box, where the leader to a point begins. With a landing that is at one of its sides.
PkGePoint3d FindStart(const BBox& box, const PkGePoint3d& to, bool isAtSide)
{
    const PkGePoint3d middle = box.Center();
    const double left = box.Min().x, right = box.Max().x;
    if (to.x < left || (isAtSide && to.x < middle.x))
        return {left, middle.y, 0};
    if (to.x > right || isAtSide)
        return {right, middle.y, 0};
    return {middle.x, to.y < middle.y ? box.Min().y : box.Max().y, 0};
}

TQuRef<VOxDisplayListItem> MakeTriangle(const PkGePoint3d& foot, const PkGeVector3d& way, double size)
{
    const PkGeVector3d across = PkGeVector3d::kZAxis.crossProduct(way) * (size / 2);
    return TQuRef<VOxDisplayListItem>(
        new VOxDisplayListMesh({foot + across, foot - across, foot - way * size}, {0, 1, 2, 0, 2, 1}));
}
} // namespace

void ZExSymbolState::AddLeader(VOxDisplayList& list, const ZEx3daPlace& place, const BBox& box, EEnd end) const
{
    AddHotPoint(list, place.textPoint, ZExLeaderNodeTree::LeaderNode, ZExLeaderNodeTree::kRoot);
    const auto addLine = [&](const PkGePoint3d& from, const PkGePoint3d& to, int node) {
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(from, to)),
                 GetLeaderTag(ZExLeaderNodeTree::LeaderLine, node));
    };
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes()) {
        const ZExLeaderNodeTree::Node* parent = place.leader.GetNode(node.parent);
        if (!parent)
            continue;
        AddHotPoint(list, node.position,
                    node.anchor < 0 ? ZExLeaderNodeTree::LeaderNode : ZExLeaderNodeTree::AnchorPoint, node.id);
        const PkGePoint3d& tip = node.position;
        PkGePoint3d start = parent->position;
        if (parent->id == ZExLeaderNodeTree::kRoot) {
            if (tip.x >= box.Min().x && tip.x <= box.Max().x && tip.y >= box.Min().y && tip.y <= box.Max().y)
                continue; // it stands on what it says something of
            const bool hasLanding = place.landing > 0;
            start = FindStart(box, tip, hasLanding);
            const PkGePoint3d edge = start;
            if (hasLanding) {
                start.x += start.x < box.Center().x || (start.x == box.Center().x && tip.x < start.x) ? -place.landing
                                                                                                      : place.landing;
                addLine(edge, start, node.id);
            }
            if (start != place.textPoint) // or the symbol couldn't be grabbed there
                AddHotPoint(list, start, ZExLeaderNodeTree::LandingLine, node.id);
        }
        addLine(start, tip, node.id);
        if (node.anchor < 0)
            continue;
        const PkGeVector3d way = (tip - start).normal();
        constexpr double kArrow = 12; // pixels
        if (end == EEnd::Triangle)
            list.Add(MakeTriangle(tip, way, m_height));
        else if (const TQuRef<VOxDisplayListItem> arrow =
                     ZExArrowHeadState(ZExArrowHeadUtil::Filled, kArrow * place.scale).MakeItem(tip, way))
            list.Add(arrow);
    }
}

void ZExSymbolState::AddFootLine(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    const ZExLeaderNodeTree::Node* next = nullptr; // behind the root
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes())
        if (node.parent == ZExLeaderNodeTree::kRoot && !next)
            next = &node;
    if (!next || next->position == place.textPoint)
        return;
    const PkGePoint3d& foot = place.textPoint;
    const PkGeVector3d away{next->position.x < foot.x ? 1.0 : -1.0, 0, 0};
    if (place.secondLanding > 0)
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(foot, foot + away * place.secondLanding)),
                 GetLeaderTag(ZExLeaderNodeTree::LeaderLine, next->id));
    // Without a line there is a place beside the foot from which it is pulled: at the foot the symbol is grabbed.
    AddHotPoint(list, foot + away * std::max(place.secondLanding, m_height.Get()), ZExLeaderNodeTree::SecondLandingLine,
                next->id);
    if (place.landing <= 0)
        AddHotPoint(list, foot - away * m_height.Get(), ZExLeaderNodeTree::LandingLine, next->id);
}

BBox ZExSymbolState::AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look,
                             const PkGePoint2d& point, double scale) const
{
    // In the document, since that has the fonts.
    const TQuOwned<KYxString> string(TQuNew<KYxString>(TQu::DatabaseOf(this)->TransientSegment()));
    string->SetFormattedText(text);
    string->SetLook(look);
    string->SetHeight(m_height * scale);
    BBox box;
    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::PlaceAt(*string, point)) {
        if (placed.piece.width <= 0)
            continue;
        const TQuRef<VOxDisplayListItem> item(new ZExTextItem(placed));
        if (!look.isColorByLayer && look.color != JOxColor::specialColor2)
            item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(look.color));
        box.Extend(item->BoundingBox(nullptr));
        list.Add(item);
    }
    return box.IsEmpty() ? BBox({point.x, point.y, 0}, {point.x, point.y, 0}) : box;
}

BBox ZExSymbolState::AddMargin(const BBox& text) const
{
    const PkGeVector3d margin = PkGeVector3d{1, 1, 0} * (m_height / 4);
    return {text.Min() - margin, text.Max() + margin};
}

void ZExSymbolState::ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace)
{
    text.value = QOBxParser::ReplaceFonts(text.value, replace);
    if (text.defaultFont >= 0)
        text.defaultFont = replace(text.defaultFont);
}
