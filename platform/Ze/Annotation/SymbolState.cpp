/*
 * Draws what symbols and texts at the end of a leader have in common. A derived state draws its
 * own body about the text point and passes the box of that body to AddLeader, which walks the node
 * tree and adds a line from each parent to its node, with a landing, an arrow or a datum triangle
 * where they apply. Lines and hot points carry a tag made of a part and a node id, by which a
 * picked item leads back to its node. The state itself isn't changed by drawing.
 */
#include "Ze/Annotation/SymbolState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListDashedLine.h"
#include "ZOSrv/DocUtil.h"
#include "Ze/ArrowHeadState.h"
#include "Ze/DisplayListHotPoint.h"
#include "Ze/LineTypeUtil.h"
#include "Ze/SymbolStyles.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZExSymbolState, ZExDraftingState)

ZExSymbolState::ZExSymbolState() = default;

void ZExSymbolState::AddHotPoint(VOxDisplayList& list, const PkGePoint3d& point, ZExLeaderNodeTree::EPart part,
                                 int node) const
{
    // The hot point and its list entry get the same tag, so both lead to the same part and node.
    const uint32_t tag = GetLeaderTag(part, node);
    list.Add(TQuRef<VOxDisplayListItem>(new ZExDisplayListHotPoint(point, tag)), tag);
}

void ZExSymbolState::AddFrame(VOxDisplayList& list, const BBox& box)
{
    // The first corner is repeated to close the frame. Two corners are set at z = 0, so the box
    // should lie in that plane too.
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
    // For a box from (0, 0) to (10, 4), a point at (20, 1) gives (10, 2), the middle of the right
    // side. A point at (3, -5) gives (5, 0), the middle of the lower side, or (0, 2) if the leader
    // has to begin at a side.
    if (to.x < left || (isAtSide && to.x < middle.x))
        return {left, middle.y, 0};
    if (to.x > right || isAtSide)
        return {right, middle.y, 0};
    return {middle.x, to.y < middle.y ? box.Min().y : box.Max().y, 0};
}

TQuRef<VOxDisplayListItem> MakeTriangle(const PkGePoint3d& foot, const PkGePoint3d& tip)
{
    // The base is as long as the triangle is high: foot (0, 0) and tip (0, 2) give the corners
    // (-1, 0), (1, 0) and (0, 2). The face is listed in both directions, so that it has a front on
    // either side.
    const PkGeVector3d across = PkGeVector3d::kZAxis.crossProduct(tip - foot) / 2;
    return TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh({foot + across, foot - across, tip}, {0, 1, 2, 0, 2, 1}));
}

// Where the triangle of a datum points. It stands square on its edge, on the side of the leader.
PkGePoint3d FindTip(const PkGePoint3d& foot, const PkGeVector3d& edge, const PkGePoint3d& start, double size)
{
    const PkGeVector3d toStart = start - foot;
    // Without an edge the triangle points straight to the start. With edge (1, 0), foot (0, 0),
    // start (5, -3) and size 2, the square direction (0, 1) is turned round because the start lies
    // below, and the tip is (0, -2).
    const PkGeVector3d square = edge.isZeroLength() ? toStart : PkGeVector3d::kZAxis.crossProduct(edge);
    return foot + square.normal() * (square.dotProduct(toStart) < 0 ? -size : size);
}
} // namespace

void ZExSymbolState::AddLeader(VOxDisplayList& list, const ZEx3daPlace& place, const BBox& box, ELeader kind) const
{
    const ZExLeaderStyleData style = GetLeaderStyle();
    const ZExArrowHeadState arrowHead(style.arrowHead, style.arrowLength, style.arrowHeight);
    KUxLineType lineType;
    if (!style.isLineTypeByLayer)
        ZExLineTypeUtil::GetLineType(style.lineType, lineType, KAxDocUtil::DocumentOf(this));
    // The root's hot point is at the text point and is added even if the leader has no lines.
    AddHotPoint(list, place.textPoint, ZExLeaderNodeTree::LeaderNode, ZExLeaderNodeTree::kRoot);
    const auto add = [&](const TQuRef<VOxDisplayListItem>& item, uint32_t tag) {
        ApplyLeaderStyle(*item);
        list.Add(item, tag);
    };
    // A line is tagged with the node it leads to, so the underline, the landing and the last
    // stretch to one node count as the same leader line.
    const auto addLine = [&](const PkGePoint3d& from, const PkGePoint3d& to, int node) {
        add(TQuRef<VOxDisplayListItem>(new VOxDisplayListDashedLine({from, to}, lineType.LineTypePattern())),
            GetLeaderTag(ZExLeaderNodeTree::LeaderLine, node));
    };
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes()) {
        // A node whose parent isn't in the tree has nothing to be joined to, so it gets neither
        // line nor hot point here.
        const ZExLeaderNodeTree::Node* parent = place.leader.GetNode(node.parent);
        if (!parent)
            continue;
        // This comes before the test against the box, so a node under the symbol can still be
        // grabbed although no line leads to it. A negative anchor marks a node that isn't attached
        // to the model.
        AddHotPoint(list, node.position,
                    node.anchor < 0 ? ZExLeaderNodeTree::LeaderNode : ZExLeaderNodeTree::AnchorPoint, node.id);
        const PkGePoint3d& tip = node.position;
        PkGePoint3d start = parent->position;
        if (parent->id == ZExLeaderNodeTree::kRoot) {
            if (tip.x >= box.Min().x && tip.x <= box.Max().x && tip.y >= box.Min().y && tip.y <= box.Max().y)
                continue; // it stands on what it says something of
            // A landing set at the place wins. Otherwise a text takes the one of the style, if the
            // tip is far enough beside the box for landing and arrow. With landing 2, arrow length
            // 3 and a right side at 10, a tip at x = 16 gets it, one at 14 doesn't.
            double landing = place.landing;
            const double beside = std::max(box.Min().x - tip.x, tip.x - box.Max().x);
            if (landing <= 0 && kind == ELeader::Text && beside > style.landing + style.arrowLength)
                landing = style.landing;
            const bool isUnderText = kind == ELeader::Text && style.attachment == ZExLeaderStyleData::UnderText;
            start = FindStart(box, tip, landing > 0 || isUnderText);
            // -1 leads to the left and 1 to the right. In a box without width the start is also
            // the middle, and then the tip decides.
            const double way = start.x < box.Center().x || (start.x == box.Center().x && tip.x < start.x) ? -1 : 1;
            // The whole text is underlined, from the far side to the side where the leader goes
            // on.
            if (isUnderText) {
                start.y = box.Min().y;
                addLine({way < 0 ? box.Max().x : box.Min().x, start.y, 0}, start, node.id);
            }
            if (landing > 0) {
                const PkGePoint3d edge = start;
                start.x += way * landing;
                addLine(edge, start, node.id);
            }
            if (start != place.textPoint) // or the symbol couldn't be grabbed there
                AddHotPoint(list, start, ZExLeaderNodeTree::LandingLine, node.id);
        }
        // The triangle stands with its base on the attached point and the line ends at its tip, so
        // start must already include the landing. No arrow follows.
        if (node.anchor >= 0 && kind == ELeader::Datum) {
            const double size = style.isScaledToText ? GetHeight() : style.size;
            const PkGePoint3d end = FindTip(tip, place.edge, start, size);
            addLine(start, end, node.id);
            add(MakeTriangle(tip, end), 0);
            continue;
        }
        const PkGeVector3d way = (tip - start).normal();
        // Bends get no arrow. Nor does an end that is no farther from the start than the arrow is
        // long; there the line runs up to the tip. With an arrow it stops short by the hollow of
        // the head.
        const bool hasArrow = node.anchor >= 0 && start.distanceTo(tip) > style.arrowLength; // or it has no room
        addLine(start, hasArrow ? tip - way * arrowHead.GetHollow() : tip, node.id);
        if (const TQuRef<VOxDisplayListItem> arrow = hasArrow ? arrowHead.MakeItem(tip, way) : nullptr)
            add(arrow, 0);
    }
}

void ZExSymbolState::AddTextWithLeader(VOxDisplayList& list, const ZEx3daPlace& place, const KYxFormattedText& text,
                                       const KYxTextLook& look) const
{
    // The letters go into a list of their own because AddTwoSided handles them about their centre,
    // while the leader goes straight into the final list. The margin only keeps the leader off the
    // letters: height 4 and gap 1 give 2 on each side.
    const TQuRef<VOxDisplayList> drawn(new VOxDisplayList);
    const BBox letters = AddText(*drawn, text, look, {place.textPoint.x, place.textPoint.y}, 1, true);
    AddTwoSided(list, drawn, letters.Center());
    const PkGeVector3d margin = PkGeVector3d{1, 1, 0} * (GetHeight() / 4 + GetLeaderStyle().gap);
    AddLeader(list, place, {letters.Min() - margin, letters.Max() + margin}, ELeader::Text);
}

void ZExSymbolState::AddFootLine(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    // The first node that hangs on the root decides the side. Without one, or if it lies on the
    // text point, there is no direction and nothing is added.
    const ZExLeaderNodeTree::Node* next = nullptr; // behind the root
    for (const ZExLeaderNodeTree::Node& node : place.leader.GetNodes())
        if (node.parent == ZExLeaderNodeTree::kRoot && !next)
            next = &node;
    if (!next || next->position == place.textPoint)
        return;
    const PkGePoint3d& foot = place.textPoint;
    // The line goes on opposite to the leader: with the foot at x = 0, the next node at -5 and a
    // second landing of 3, it runs from 0 to 3.
    const PkGeVector3d away{next->position.x < foot.x ? 1.0 : -1.0, 0, 0};
    if (place.secondLanding > 0)
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(foot, foot + away * place.secondLanding)),
                 GetLeaderTag(ZExLeaderNodeTree::LeaderLine, next->id));
    // Without a line there is a place beside the foot from which it is pulled: at the foot the symbol is grabbed.
    AddHotPoint(list, foot + away * std::max(place.secondLanding, GetHeight()), ZExLeaderNodeTree::SecondLandingLine,
                next->id);
    // Where there is a landing, AddLeader sets the hot point at its end. Without one, this point
    // on the leader's side lets it be pulled out.
    if (place.landing <= 0)
        AddHotPoint(list, foot - away * GetHeight(), ZExLeaderNodeTree::LandingLine, next->id);
}

void ZExSymbolState::ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace)
{
    // Fonts can be named in the codes of the text and as its default, so both are replaced. A
    // negative default names no font and is left alone.
    text.value = QOBxParser::ReplaceFonts(text.value, replace);
    if (text.defaultFont >= 0)
        text.defaultFont = replace(text.defaultFont);
}
