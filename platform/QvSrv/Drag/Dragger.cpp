#include "QvSrv/Drag/Dragger.h"

#include "Vy-Qoj/Geometry.h"

namespace {

// To the nearest step or special value.
double Snap(double value, double increment, const std::vector<double>& specialValues = {})
{
    if (increment <= 0)
        return value;
    double nearest = std::round(value / increment) * increment;
    for (const double special : specialValues)
        if (std::abs(special - value) < std::abs(nearest - value))
            nearest = special;
    return nearest;
}

// How far along the axis the pick line passes; nothing when the user looks along it.
std::optional<double> FindAlong(const PkGeLine3d& axis, const PkGeLine3d& pick)
{
    PkGePoint3d onAxis, onPick;
    if (!axis.closestPoints(pick, onAxis, onPick))
        return {};
    return (onAxis - axis.pointOnLine()).dotProduct(axis.direction());
}

std::optional<PkGePoint3d> FindIn(const PkGePlane& plane, const PkGeLine3d& pick)
{
    PkGePoint3d point;
    return pick.intersectWith(plane, point) ? std::optional(point) : std::nullopt;
}

std::optional<double> DivideBy(std::optional<double> value, double start)
{
    return value && start != 0 ? std::optional(*value / start) : std::nullopt;
}

} // namespace

// --- Moves -----------------------------------------------------------------------------------------------------------

PkGePoint3d FindGrabbedPoint(const PkGePlane& plane, const PkGeLine3d& pick)
{
    return FindIn(plane, pick).value_or(plane.pointOnPlane());
}

QVxAxialMoveDragger::QVxAxialMoveDragger(double increment, const PkGeVector3d& axis, const PkGePoint3d& origin,
                                         const PkGeMatrix3d& transform)
    : m_increment(increment), m_axis(axis.normal()), m_origin(origin), m_start(transform),
      m_way(transform.translation().dotProduct(m_axis)), m_offset(m_way)
{
}

bool QVxAxialMoveDragger::SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const PkGeLine3d axis(m_origin, m_axis);
    const std::optional<double> last = FindAlong(axis, from), next = FindAlong(axis, to);
    if (!last || !next)
        return false;
    m_way += *next - *last;
    const double offset = Snap(m_way, m_increment, m_snapValues);
    return std::exchange(m_offset, offset) != offset;
}

PkGeMatrix3d QVxAxialMoveDragger::GetTransform() const
{
    const double way = m_offset - m_start.translation().dotProduct(m_axis);
    return PkGeMatrix3d().setToTranslation(m_axis * way) * m_start;
}

QVxPlanarMoveDragger::QVxPlanarMoveDragger(double increment, const PkGePoint3d& moved, const PkGePoint3d& fixed,
                                           const PkGeVector3d& first, const PkGeVector3d& second)
    : m_increment(increment), m_plane(moved, first, second), m_first(first.normal()), m_second(second.normal()),
      m_way(moved - fixed), m_offsets{m_way.dotProduct(m_first), m_way.dotProduct(m_second)}
{
}

bool QVxPlanarMoveDragger::SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const std::optional<PkGePoint3d> last = FindIn(m_plane, from), next = FindIn(m_plane, to);
    if (!last || !next)
        return false;
    m_way = m_way + (*next - *last);
    const PkGeVector2d offsets{Snap(m_way.dotProduct(m_first), m_increment),
                               Snap(m_way.dotProduct(m_second), m_increment)};
    return std::exchange(m_offsets, offsets) != offsets;
}

bool QVxFreeMoveDragger::FreeDrag(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const PkGePlane screen(m_moved, to.direction());
    const std::optional<PkGePoint3d> last = FindIn(screen, from), next = FindIn(screen, to);
    if (!last || !next || *last == *next)
        return false;
    m_moved += *next - *last;
    m_offset = m_offset + (*next - *last);
    return true;
}

QVxRadiusDragger::QVxRadiusDragger(double increment, double startRadius, const PkGePoint3d& center,
                                   const PkGeVector3d& first, const PkGeVector3d& second)
    : m_increment(increment), m_plane(center, first, second), m_way(startRadius), m_radius(startRadius)
{
}

bool QVxRadiusDragger::SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const std::optional<PkGePoint3d> last = FindIn(m_plane, from), next = FindIn(m_plane, to);
    if (!last || !next)
        return false;
    const PkGePoint3d& center = m_plane.pointOnPlane();
    m_way += center.distanceTo(*next) - center.distanceTo(*last);
    const double radius = std::max(0.0, Snap(m_way, m_increment, m_snapValues));
    return std::exchange(m_radius, radius) != radius;
}

// --- Along edges -----------------------------------------------------------------------------------------------------

namespace {
constexpr int kPieces = 64; // into which an edge is cut to look at it
}

QVxEdgeDragger::QVxEdgeDragger(double increment, std::vector<VYxEDGE> edges,
                               std::unordered_map<VYxEDGE, bool> directions, const PkGePoint3d& start, EMeasure measure,
                               bool isReversed)
    : m_increment(increment), m_edges(std::move(edges)), m_directions(std::move(directions)), m_measure(measure),
      m_isReversed(isReversed)
{
    const Place place = FindNearest([&](const PkGePoint3d& point) { return point.distanceTo(start); });
    m_edge = place.edge;
    m_parameter = place.parameter;
    if (m_edge)
        m_way = GetWayTo(m_edge) + GetLengthUpTo(m_edge, m_parameter);
}

PkGePoint3d QVxEdgeDragger::GetPoint(const VYxEDGE& edge, double parameter) const
{
    const auto direction = m_directions.find(edge);
    const bool isForward = direction == m_directions.end() || direction->second;
    return vyx::edge_rel_param_position(edge, isForward ? parameter : 1 - parameter);
}

QVxEdgeDragger::Place QVxEdgeDragger::FindNearest(const std::function<double(const PkGePoint3d&)>& distance) const
{
    Place nearest;
    for (const VYxEDGE& edge : m_edges) {
        const auto at = [&](double parameter) { return distance(GetPoint(edge, parameter)); };
        int best = 0;
        for (int i = 1; i <= kPieces; ++i)
            if (at(double(i) / kPieces) < at(double(best) / kPieces))
                best = i;
        double low = std::max(0.0, double(best - 1) / kPieces), high = std::min(1.0, double(best + 1) / kPieces);
        while (high - low > 1e-9) {
            const double first = low + (high - low) / 3, second = high - (high - low) / 3;
            (at(first) <= at(second) ? high : low) = at(first) <= at(second) ? second : first;
        }
        const double parameter = (low + high) / 2;
        if (!nearest.edge || at(parameter) < nearest.distance)
            nearest = {edge, parameter, at(parameter)};
    }
    return nearest;
}

double QVxEdgeDragger::GetLengthUpTo(const VYxEDGE& edge, double parameter) const
{
    const auto measure = [&](double from, double to) {
        double length = 0;
        for (int i = 0; i < kPieces; ++i)
            length += GetPoint(edge, from + (to - from) * i / kPieces)
                          .distanceTo(GetPoint(edge, from + (to - from) * (i + 1) / kPieces));
        return length;
    };
    const double whole = measure(0, parameter) + measure(parameter, 1);
    return whole > 0 ? vyx::edge_length(edge) * measure(0, parameter) / whole : 0;
}

double QVxEdgeDragger::GetWayTo(const VYxEDGE& edge) const
{
    double way = 0;
    for (auto each = m_edges.begin(); each != m_edges.end() && !(*each == edge); ++each)
        way += vyx::edge_length(*each);
    return way;
}

bool QVxEdgeDragger::Drag(const PkGeLine3d&, const PkGeLine3d& to)
{
    Place place = FindNearest([&](const PkGePoint3d& point) { return to.distanceTo(point); });
    if (!place.edge)
        return false;
    const VYxEDGE before = std::exchange(m_edge, place.edge);
    if (m_measure == Parameter) {
        constexpr double kAttraction = 0.02;
        const double step = Snap(place.parameter, m_increment);
        if (std::abs(step - place.parameter) < kAttraction)
            place.parameter = step;
        return std::exchange(m_parameter, place.parameter) != place.parameter || !(before == m_edge);
    }
    m_parameter = place.parameter;
    const double way = Snap(GetWayTo(m_edge) + GetLengthUpTo(m_edge, m_parameter), m_increment);
    return std::exchange(m_way, way) != way;
}

double QVxEdgeDragger::GetDragDistValue() const
{
    return m_isReversed ? -m_way : m_way;
}

// --- Turns -----------------------------------------------------------------------------------------------------------

QVxAxialRotateDragger::QVxAxialRotateDragger(double increment, const PkGeVector3d& axis, const PkGePoint3d& center,
                                             double startAngle)
    : m_increment(increment), m_plane(center, axis), m_way(startAngle), m_angle(std::fmod(startAngle, 2 * M_PI))
{
}

bool QVxAxialRotateDragger::SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to)
{
    const std::optional<PkGePoint3d> last = FindIn(m_plane, from), next = FindIn(m_plane, to);
    if (!last || !next)
        return false;
    const PkGePoint3d& center = m_plane.pointOnPlane();
    const PkGeVector3d lastArm = *last - center, nextArm = *next - center;
    m_way += std::atan2(lastArm.crossProduct(nextArm).dotProduct(m_plane.normal()), lastArm.dotProduct(nextArm));
    std::vector<double> specialAngles = m_snapValues;
    for (double& special : specialAngles)
        special += std::round((m_way - special) / (2 * M_PI)) * 2 * M_PI;
    const double angle = std::fmod(Snap(m_way, m_increment, specialAngles), 2 * M_PI);
    return std::exchange(m_angle, angle) != angle;
}

double QVxAxialRotateDragger::GetAngle() const
{
    return m_angle < 0 ? m_angle + 2 * M_PI : m_angle;
}

// --- Factors ---------------------------------------------------------------------------------------------------------

bool QVxScaleDragger::SnapDrag(const PkGeLine3d&, const PkGeLine3d& to)
{
    const std::optional<double> ratio = GetRatio(to);
    return ratio && *ratio > 0 && std::exchange(m_ratio, *ratio) != *ratio; // nothing is turned inside out
}

QVxAxialScaleDragger::QVxAxialScaleDragger(const PkGeVector3d& axis, const PkGeLine3d& start, const PkGePoint3d& origin)
    : m_axis(origin, axis), m_start(FindAlong(m_axis, start).value_or(0))
{
}

std::optional<double> QVxAxialScaleDragger::GetRatio(const PkGeLine3d& line) const
{
    return DivideBy(FindAlong(m_axis, line), m_start);
}

QVxPlanarScaleDragger::QVxPlanarScaleDragger(const PkGeLine3d& start, const PkGePoint3d& origin,
                                             const PkGeVector3d& first, const PkGeVector3d& second)
    : m_plane(origin, first, second), m_start(FindIn(m_plane, start).value_or(origin).distanceTo(origin))
{
}

std::optional<double> QVxPlanarScaleDragger::GetRatio(const PkGeLine3d& line) const
{
    const std::optional<PkGePoint3d> point = FindIn(m_plane, line);
    return point ? DivideBy(point->distanceTo(m_plane.pointOnPlane()), m_start) : std::nullopt;
}

QVxGlobalScaleDragger::QVxGlobalScaleDragger(const PkGeVector3d& axis, const PkGeLine3d& start,
                                             const PkGePoint3d& origin, double length)
    : m_axis(origin, axis), m_start(FindAlong(m_axis, start).value_or(0)), m_length(length)
{
}

std::optional<double> QVxGlobalScaleDragger::GetRatio(const PkGeLine3d& line) const
{
    const std::optional<double> along = FindAlong(m_axis, line);
    return along ? std::optional(std::exp2((*along - m_start) / m_length)) : std::nullopt;
}
