/*
 * Works out what dimensions look like and puts them into a display list. Create picks the class
 * for the kind of dimension and places it by its anchor points and text point. Draw of that class
 * turns these points into extension lines, a dimension line, arrows and a prefix. BuildDisplayList
 * then adds the text, the lines and the arrowheads. Too few anchor points give an empty drawing.
 * The arrowhead and the box of the text are shared between a state and its editable copy.
 */
#include "Ze/DimState.h"

#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListLabelledLine.h"
#include "Ze/CharDesc.h"

#include <algorithm>
#include <functional>

TQU_TRANSIENT_META_IMPL(QVxDimensionStateBase, TQuIDed)
TQU_TRANSIENT_META_IMPL(ZExDimState, QVxDimensionStateBase)
TQU_TRANSIENT_META_IMPL(ZExLinDimState, ZExDimState)
TQU_TRANSIENT_META_IMPL(ZExAngDimState, ZExDimState)
TQU_TRANSIENT_META_IMPL(ZExDiamDimState, ZExDimState)
TQU_TRANSIENT_META_IMPL(ZExRadDimState, ZExDimState)

std::wstring ZExGetSignOfSize(KYxFeatureDimInfo::EKind kind)
{
    return kind == KYxFeatureDimInfo::Diameter ? WIxCharDesc::GetText(WIxCharDesc::Diameter)
           : kind == KYxFeatureDimInfo::Radius ? L"R"
                                               : L"";
}

void QVxDimensionStateBase::PlaceIn(const PkGePlane& plane, std::vector<PkGePoint3d> anchorPoints,
                                    const PkGePoint3d& textPoint)
{
    KYxFeatureDimInfo place;
    place.PlaceIn(plane, std::move(anchorPoints), textPoint);
    Place(place);
}

void QVxDimensionStateBase::Place(const KYxFeatureDimInfo& place)
{
    m_frame = place.frame;
    m_anchorPoints = place.anchors;
    m_textPoint = place.textPoint;
}

// --- What the kinds look like ----------------------------------------------------------------------------------------

namespace {
// Compared with a squared length, so it stands for a distance of about 3e-5.
constexpr double kSame = 1e-9;

// The part may lie outside 0 to 1; the point then lies beyond one of the ends. LineToText relies
// on this.
PkGePoint3d Between(const PkGePoint3d& from, const PkGePoint3d& to, double part)
{
    return from + (to - from) * part;
}

// A straight line with an arrowhead at either end, drawn on to the text when that lies outside.
std::vector<PkGePoint3d> LineToText(const PkGePoint3d& from, const PkGePoint3d& to, const PkGePoint3d& text)
{
    const PkGeVector3d way = to - from;
    // Where the text lies along the line: 0 at from, 1 at to. For a line from 0 to 10, text at 13
    // gives 1.3 and the line is drawn from 0 to 13; text at 4 leaves it from 0 to 10. When both
    // ends coincide, 0.5 avoids the division by zero and adds nothing to the line.
    const double place = way.lengthSqrd() > kSame ? (text - from).dotProduct(way) / way.lengthSqrd() : 0.5;
    return {Between(from, to, std::min(place, 0.0)), Between(from, to, std::max(place, 1.0))};
}

std::vector<PkGePoint3d> MakeArc(double from, double to, const std::function<PkGePoint3d(double)>& at)
{
    constexpr double kPiece = M_PI / 36;
    // Pieces of at most 5 degrees: an arc of 12 degrees gets 3 pieces and 4 points. At least one
    // piece is made, so even an empty arc has two points and there is no division by zero.
    const int pieces = std::max(1, int(std::ceil(std::abs(to - from) / kPiece)));
    std::vector<PkGePoint3d> points;
    for (int i = 0; i <= pieces; ++i)
        points.push_back(at(from + (to - from) * i / pieces));
    return points;
}
} // namespace

ZExDimState::Drawing ZExLinDimState::Draw() const
{
    const std::vector<PkGePoint3d>& anchors = GetAnchorPoints();
    if (anchors.size() < 2)
        return {};
    PkGeVector3d along = (anchors[1] - anchors[0]).normal();
    // Horizontal and vertical dimensions ignore the direction between the anchors. An aligned one
    // whose anchors coincide has no direction, so it falls back to the X axis.
    if (m_type != Aligned || along.isZeroLength())
        along = m_type == Vertical ? PkGeVector3d::kYAxis : PkGeVector3d::kXAxis;
    // The foot of the anchor on the line that runs through the text point. For a horizontal
    // dimension with anchors (0, 0) and (10, 4) and text at (5, 8), the ends are (0, 8) and (10,
    // 8).
    const auto onLine = [&](const PkGePoint3d& anchor) {
        return GetTextPoint() + along * (anchor - GetTextPoint()).dotProduct(along);
    };
    const PkGePoint3d from = onLine(anchors[0]), to = onLine(anchors[1]);
    const PkGeVector3d direction = (to - from).normal();
    return {{{anchors[0], from}, {anchors[1], to}},
            LineToText(from, to, GetTextPoint()),
            {{from, -direction}, {to, direction}}};
}

ZExDimState::Drawing ZExAngDimState::Draw() const
{
    const std::vector<PkGePoint3d>& anchors = GetAnchorPoints();
    if (anchors.size() < 3)
        return {};
    const PkGePoint3d& corner = anchors[0];
    PkGeVector3d first = anchors[1] - corner, second = anchors[2] - corner;
    const PkGeVector3d toText = GetTextPoint() - corner;
    // Both legs are turned round together, so the angle between them stays the same and the arc
    // comes to lie on the side of the text.
    if (toText.dotProduct(first.normal() + second.normal()) < 0) { // the same angle on the other side of the corner
        first = -first;
        second = -second;
    }
    const double radius = toText.length();
    const double start = std::atan2(first.y, first.x);
    const auto turnTo = [&](const PkGeVector3d& way) { // from the first leg, -pi to pi
        // The remainder brings the difference back into one turn: from 170 to -170 degrees it is
        // -340, which becomes 20.
        return std::remainder(std::atan2(way.y, way.x) - start, 2 * M_PI);
    };
    const double turn = turnTo(second), text = turnTo(toText);
    const auto at = [&](double angle) {
        return corner + PkGeVector3d{std::cos(start + angle), std::sin(start + angle), 0} * radius;
    };
    // The arc spans both legs and also reaches the text: with a turn of 60 degrees and text at 80,
    // it runs from 0 to 80.
    const double low = std::min({0.0, turn, text}), high = std::max({0.0, turn, text});
    Drawing drawing{.line = MakeArc(low, high, at)};
    for (const auto& [leg, angle] : {std::pair{first, 0.0}, {second, turn}})
        drawing.extensions.push_back({corner + leg.normal() * std::min(leg.length(), radius), at(angle)});
    // Points along the arc from the first leg towards the second, whichever way that turns. The
    // arrow at the first leg takes the opposite, so both point outwards.
    const auto tangent = [&](double angle) {
        return PkGeVector3d{-std::sin(start + angle), std::cos(start + angle), 0} * (turn < 0 ? -1 : 1);
    };
    drawing.arrows = {{at(0), -tangent(0)}, {at(turn), tangent(turn)}};
    return drawing;
}

namespace {
// From the centre of the circle to its text.
PkGeVector3d RadiusTo(const PkGePoint3d& text, const std::vector<PkGePoint3d>& anchors)
{
    const PkGeVector3d radius = anchors[1] - anchors[0], way = text - anchors[0];
    // Text exactly at the centre gives no direction, so the radius to the anchor on the circle is
    // used. With centre (0, 0), anchor (5, 0) and text (0, 8) the result is (0, 5).
    return way.isZeroLength() ? radius : way.normal() * radius.length();
}

// From the nearer end of the arc on to the tip of the arrow, when that points beside the arc.
std::vector<PkGePoint3d> LeadToArc(const PkGeVector3d& radius, const std::vector<PkGePoint3d>& anchors)
{
    // Anchors 2 and 3 are the ends of the arc. Without them there is no arc that the arrow could
    // miss.
    if (anchors.size() < 4)
        return {};
    const PkGePoint3d& center = anchors[0];
    const auto angleOf = [](const PkGeVector3d& way) { return std::atan2(way.y, way.x); };
    // A difference of two results of atan2 lies within one turn either way, so adding a full turn
    // once is enough.
    const auto turn = [](double angle) { return angle < 0 ? angle + 2 * M_PI : angle; };
    const double start = angleOf(anchors[2] - center), end = turn(angleOf(anchors[3] - center) - start),
                 tip = turn(angleOf(radius) - start);
    if (tip <= end)
        return {};
    // Angles count from the start of the arc, so 2 pi is the start again. For an arc from 0 to 90
    // degrees, a tip at 120 is led to from 90, while a tip at 300 is nearer to the start and is
    // led to from 360 backwards.
    return MakeArc(tip - end < 2 * M_PI - tip ? end : 2 * M_PI, tip, [&](double angle) {
        return center + PkGeVector3d{std::cos(start + angle), std::sin(start + angle), 0} * radius.length();
    });
}
} // namespace

ZExDimState::Drawing ZExDiamDimState::Draw() const
{
    if (GetAnchorPoints().size() < 2)
        return {};
    const PkGePoint3d& center = GetAnchorPoints()[0];
    const PkGeVector3d radius = RadiusTo(GetTextPoint(), GetAnchorPoints());
    // The line passes through the centre, and its far end lies opposite the text.
    const PkGePoint3d from = center - radius, to = center + radius;
    return {{},
            LineToText(from, to, GetTextPoint()),
            {{from, -radius.normal()}, {to, radius.normal()}},
            ZExGetSignOfSize(KYxFeatureDimInfo::Diameter)};
}

ZExDimState::Drawing ZExRadDimState::Draw() const
{
    if (GetAnchorPoints().size() < 2)
        return {};
    const PkGePoint3d& center = GetAnchorPoints()[0];
    const PkGeVector3d radius = RadiusTo(GetTextPoint(), GetAnchorPoints());
    Drawing drawing{{},
                    LineToText(center, center + radius, GetTextPoint()),
                    {{center + radius, radius.normal()}},
                    ZExGetSignOfSize(KYxFeatureDimInfo::Radius)};
    // Added as an extension, so BuildDisplayList gives it the first extension tag.
    if (const std::vector<PkGePoint3d> lead = LeadToArc(radius, GetAnchorPoints()); !lead.empty())
        drawing.extensions.push_back(lead);
    return drawing;
}

// --- States ----------------------------------------------------------------------------------------------------------

std::unique_ptr<ZExDimState> ZExLinDimState::Copy() const
{
    return std::make_unique<ZExLinDimState>(GetArrowHeadState(), GetDimBoxState(), m_type);
}

std::unique_ptr<ZExDimState> ZExAngDimState::Copy() const
{
    return std::make_unique<ZExAngDimState>(GetArrowHeadState(), GetDimBoxState());
}

std::unique_ptr<ZExDimState> ZExDiamDimState::Copy() const
{
    return std::make_unique<ZExDiamDimState>(GetArrowHeadState(), GetDimBoxState());
}

std::unique_ptr<ZExDimState> ZExRadDimState::Copy() const
{
    return std::make_unique<ZExRadDimState>(GetArrowHeadState(), GetDimBoxState());
}

std::unique_ptr<ZExDimState> ZExDimState::Create(const KYxFeatureDimInfo& info)
{
    // Holds the arrowhead and the box in one block. The state's references point into it, so the
    // block must live as long as a state uses them; m_own sees to that.
    struct Own
    {
        explicit Own(const KYxFeatureDimInfo& info) : box(info.parameter, info.isReference) {}

        ZExArrowHeadState arrowHead;
        ZExDimBoxState box;
    };
    const auto own = std::make_shared<Own>(info);
    std::unique_ptr<ZExDimState> state =
        Create(info, TQuRef<ZExArrowHeadState>(&own->arrowHead), TQuRef<ZExDimBoxState>(&own->box));
    state->m_own = own;
    return state;
}

std::unique_ptr<ZExDimState> ZExDimState::Create(const KYxFeatureDimInfo& info,
                                                 const TQuRef<ZExArrowHeadState>& arrowHead,
                                                 const TQuRef<ZExDimBoxState>& box)
{
    std::unique_ptr<ZExDimState> state;
    switch (info.kind) {
    case KYxFeatureDimInfo::Aligned:
        state = std::make_unique<ZExLinDimState>(arrowHead, box);
        break;
    case KYxFeatureDimInfo::Horizontal:
        state = std::make_unique<ZExLinDimState>(arrowHead, box, ZExLinDimState::Horizontal);
        break;
    case KYxFeatureDimInfo::Vertical:
        state = std::make_unique<ZExLinDimState>(arrowHead, box, ZExLinDimState::Vertical);
        break;
    case KYxFeatureDimInfo::Angle:
        state = std::make_unique<ZExAngDimState>(arrowHead, box);
        break;
    case KYxFeatureDimInfo::Diameter:
        state = std::make_unique<ZExDiamDimState>(arrowHead, box);
        break;
    case KYxFeatureDimInfo::Radius:
        state = std::make_unique<ZExRadDimState>(arrowHead, box);
        break;
    }
    // Done after the choice of the class, since placing works the same way for each kind.
    state->Place(info);
    return state;
}

std::unique_ptr<QVxDimensionStateBase> ZExDimState::GetEditableState() const
{
    std::unique_ptr<ZExDimState> copy = Copy();
    // The copy refers to the same arrowhead and box, so it must also hold the block they may live
    // in. Copy passes on these two but not the place, which is why the frame and points follow.
    copy->m_own = m_own;
    copy->SetFrame(GetFrame());
    copy->SetAnchorPoints(GetAnchorPoints());
    copy->SetTextPoint(GetTextPoint());
    return copy;
}

void ZExDimState::BuildDisplayList(VOxDisplayList& list, uint32_t lineTag, uint32_t firstExtensionTag) const
{
    const Drawing drawing = Draw();
    const TQuRef<VOxDisplayList> text(new VOxDisplayList);
    // The text comes first because its label is needed to make the room, through which the line
    // and the arrows are then added.
    const VOxLineLabel label = m_box ? m_box->AddLabel(*text, drawing.prefix, GetTextPoint()) : VOxLineLabel();
    const auto room = std::make_shared<const ZExDimensionRoom>(drawing.arrows, m_arrowHead.get(), label);
    room->HoldText(*text);
    list.Add(text);
    // Extensions get consecutive tags in the order in which Draw lists them: starting at 7, the
    // two of a linear dimension get 7 and 8. With 0, none of them is tagged.
    uint32_t tag = firstExtensionTag;
    for (const std::vector<PkGePoint3d>& points : drawing.extensions)
        list.Add(points.size() == 2 ? TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(points[0], points[1]))
                                    : TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(points)),
                 tag ? tag++ : 0);
    if (!drawing.line.empty())
        room->AddLine(list, drawing.line, lineTag);
    // Each arrow needs an item of its own, since tip and direction are worked into its points.
    // Without an arrowhead, or with type None, nothing is added.
    for (const ZExDimensionRoom::Arrow& arrow : drawing.arrows)
        if (const auto head = m_arrowHead ? m_arrowHead->MakeItem(arrow.tip, arrow.direction) : nullptr)
            room->AddArrow(list, head, arrow);
}
