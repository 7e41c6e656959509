/*
 * Turns an arrowhead's type and size into items of a display list. MakeShape describes each type
 * by points in units of length and height, with the tip at the origin, so that one table serves
 * arrowheads of any size. MakeItem scales and turns these points to a tip and a direction and
 * makes meshes of the areas and polylines of the lines. GetSize takes the hollow from the same
 * shape, so that the line that ends at the arrowhead stops where the drawn outline or area needs
 * it to.
 */
#include "Ze/ArrowHeadState.h"

#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "pkge232/Geometry2d.h"

#include <cmath>
#include <numbers>

TQU_TRANSIENT_META_IMPL(ZExArrowHeadState, TQuIDed)

namespace {
// Lines and convex areas. The points say how far they lie behind the tip, in lengths of the arrowhead, and how far
// above its line, in heights.
struct Shape
{
    using Points = std::vector<PkGePoint2d>;

    std::vector<Points> lines{}, areas{};
    double hollow = 0; // so far from the tip the line ends, in lengths: thick ones would look out of filled areas too
};

Shape::Points MakeCircle(double radius)
{
    // Steps of 15 degrees. The loop runs to kPieces inclusive, so the first point comes again at
    // the end and a polyline through the points closes.
    constexpr int kPieces = 24;
    Shape::Points points;
    for (int i = 0; i <= kPieces; ++i) {
        const double angle = 2 * std::numbers::pi * i / kPieces;
        points.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return points;
}

// Across the end of the line; it leans by so much as the height grows.
Shape::Points MakeCurve(double (*lean)(double height))
{
    constexpr int kPieces = 16;
    Shape::Points points;
    for (int i = 0; i <= kPieces; ++i) {
        // Runs from -0.5 to 0.5, so the curve is centred on the line.
        const double height = double(i) / kPieces - 0.5;
        points.push_back({lean(height), height});
    }
    return points;
}

// Types without a case of their own, such as Filled, UserDefined and ByStandard, become the plain
// filled head of the default branch.
Shape MakeShape(ZExArrowHeadUtil::ArrowType type)
{
    constexpr double kNarrow = 0.3, kPlain = 0.5, kWide = 0.8;
    // The barbs lie at x = back and the point at x = tip. Two heads over 0 to 0.5 and 0.5 to 1
    // thus make a pair within one length.
    const auto head = [](double up, double tip = 0, double back = 1) -> Shape::Points {
        return {{back, up}, {tip, 0}, {back, -up}};
    };
    const auto closed = [](Shape::Points points) {
        points.push_back(points.front());
        return points;
    };
    const Shape::Points square{{-0.5, 0.5}, {0.5, 0.5}, {0.5, -0.5}, {-0.5, -0.5}},
        triangle{{0, 0.5}, {1, 0}, {0, -0.5}};
    switch (type) {
    case ZExArrowHeadUtil::Closed:
        return {.lines = {closed(head(kPlain))}, .hollow = 1};
    case ZExArrowHeadUtil::Open:
        return {.lines = {head(kPlain)}};
    case ZExArrowHeadUtil::RightAngle:
        // Half a length back and half a length to either side makes 45 degrees on each side, 90 in
        // all. This holds because HasHeight is false for this type, so both axes are scaled by the
        // length.
        return {.lines = {head(0.5, 0, 0.5)}};
    case ZExArrowHeadUtil::Slash:
        return {.lines = {{{-0.5, -0.5}, {0.5, 0.5}}}};
    case ZExArrowHeadUtil::FilledPair:
        return {.areas = {head(kPlain, 0, 0.5), head(kPlain, 0.5, 1)}, .hollow = 0.25};
    case ZExArrowHeadUtil::OpenPair:
        return {.lines = {head(kPlain, 0, 0.5), head(kPlain, 0.5, 1)}};
    case ZExArrowHeadUtil::Dot:
        return {.areas = {MakeCircle(0.5)}};
    case ZExArrowHeadUtil::SmallDot:
        return {.areas = {MakeCircle(0.25)}};
    case ZExArrowHeadUtil::Circle:
        return {.lines = {MakeCircle(0.5)}, .hollow = 0.5};
    case ZExArrowHeadUtil::SmallCircle:
        return {.lines = {MakeCircle(0.25)}, .hollow = 0.25};
    case ZExArrowHeadUtil::FilledSquare:
        return {.areas = {square}};
    case ZExArrowHeadUtil::Square:
        return {.lines = {closed(square)}, .hollow = 0.5};
    case ZExArrowHeadUtil::FilledTriangle:
        // The base lies at the tip and the apex one length behind it, so this one points backwards
        // along the line.
        return {.areas = {triangle}, .hollow = 0.5};
    case ZExArrowHeadUtil::Triangle:
        return {.lines = {closed(triangle)}, .hollow = 1};
    case ZExArrowHeadUtil::Wave:
        return {.lines = {MakeCurve([](double up) { return std::sin(2 * std::numbers::pi * up) / 4; })}};
    case ZExArrowHeadUtil::Integral:
        // Leans by a quarter of a length at the ends: -2 * 0.5³ = -0.25, which lies in front of
        // the tip, and 0.25 at the other end.
        return {.lines = {MakeCurve([](double up) { return -2 * up * up * up; })}};
    case ZExArrowHeadUtil::None:
        return {};
    case ZExArrowHeadUtil::Narrow:
        return {.areas = {head(kNarrow)}, .hollow = 0.5};
    case ZExArrowHeadUtil::NarrowOpen:
        return {.lines = {head(kNarrow)}};
    case ZExArrowHeadUtil::Wide:
        return {.areas = {head(kWide)}, .hollow = 0.5};
    case ZExArrowHeadUtil::WideOpen:
        return {.lines = {head(kWide)}};
    case ZExArrowHeadUtil::HalfFilled:
        return {.areas = {{{1, kPlain}, {0, 0}, {1, 0}}}};
    default:
        return {.areas = {head(kPlain)}, .hollow = 0.5};
    }
}

// Seen from both sides.
TQuRef<VOxDisplayListItem> MakeArea(const std::vector<PkGePoint3d>& points)
{
    std::vector<uint32_t> corners;
    // A fan around point 0, which is why areas must be convex. Each triangle is added twice with
    // opposite winding: four points give 0-1-2, 0-2-1, 0-2-3 and 0-3-2.
    for (uint32_t i = 2; i < points.size(); ++i)
        corners.insert(corners.end(), {0, i - 1, i, 0, i, i - 1});
    return TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(points, corners));
}
} // namespace

auto ZExArrowHeadState::GetSize() const -> Size
{
    const double length = m_type == ZExArrowHeadUtil::None ? 0 : m_length;
    // The hollow is a distance in the model. An arrowhead measured in pixels has no fixed length
    // there, so it reports 0 and the line runs on to the tip.
    return {length, m_isInModel ? length * MakeShape(m_type).hollow : 0, !m_isInModel};
}

TQuRef<VOxDisplayListItem> ZExArrowHeadState::MakeItem(const PkGePoint3d& tip, const PkGeVector3d& direction) const
{
    const Shape shape = MakeShape(m_type);
    // What keeps its size on the screen is as long as the direction, which becomes so many pixels.
    const double length = m_isInModel ? m_length : 1, height = m_isInModel ? m_height : m_height / m_length;
    const PkGeVector3d back = direction * -length;
    // Points to the left of the direction in the XY plane. Types without a height use the length
    // for both axes, which keeps circles round and squares square. With the default 12 pixels, the
    // height is 3.84 / 12 = 0.32 of the length.
    const PkGeVector3d up =
        PkGeVector3d::kZAxis.crossProduct(direction) * (ZExArrowHeadUtil::HasHeight(m_type) ? height : length);
    const auto place = [&](const Shape::Points& points) {
        std::vector<PkGePoint3d> placed;
        for (const PkGePoint2d& point : points)
            placed.push_back(tip + back * point.x + up * point.y);
        return placed;
    };
    std::vector<TQuRef<VOxDisplayListItem>> items;
    for (const Shape::Points& area : shape.areas)
        items.push_back(MakeArea(place(area)));
    for (const Shape::Points& line : shape.lines)
        items.push_back(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(place(line))));
    if (items.empty())
        return {};
    TQuRef<VOxDisplayListItem> whole = items.front();
    // Pairs have two items. They are put into one list so that the attribute below applies to both
    // together.
    if (items.size() > 1) {
        const TQuRef<VOxDisplayList> list(new VOxDisplayList);
        for (const TQuRef<VOxDisplayListItem>& item : items)
            list->Add(item);
        whole = list;
    }
    if (!m_isInModel)
        whole->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(m_length, tip, 1.0));
    return whole;
}
