/*
 * Turns a pixel of the view into the place in a flat sketch that the user means. Find tries the
 * points first, those of the sketch and the corners of the part, and a hit there ends the search.
 * Otherwise it finds where the pixel meets the sketch plane, and corrects that place by the grid
 * and the edges of the part, or, with the grid off, by lining it up with the start of the line and
 * with other points. Nearness is judged as it looks on the screen, while places are returned in
 * coordinates of the sketch.
 */
#include "Sketch/SketchAim.h"

#include "Jo/DrawTarget.h"
#include "Jo/SeenPlane.h"
#include "QvSrv/Sketch/SketchGrid.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOUI/Util.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchGround.h"

namespace {
// From corner to corner, where a flat face meets the plane of the sketch.
std::vector<PkGeLineSeg3d> FindEdges(const KYxPlanarSketch& sketch, const std::vector<PkGePoint3d>& corners)
{
    const double tolerance = PkGeContext::gTol.equalPoint();
    const PkGeVector3d normal = sketch.GetPlane().normal();
    std::vector<PkGeLineSeg3d> edges;
    // Corners in the plane of the wall lie on the line where it cuts the sketch plane. Sorted
    // along that line, neighbours make an edge if the middle between them is on the face. With
    // corners at 0, 2, 5 and 9 and a gap from 2 to 5, the middle at 3.5 fails, and 0 to 2 and 5 to
    // 9 remain.
    const auto addAt = [&](const VYxFACE& wall) {
        const PkGeVector3d across = vyx::plane_normal(wall), along = normal.crossProduct(across);
        std::vector<PkGePoint3d> ends;
        std::ranges::copy_if(corners, std::back_inserter(ends), [&](const PkGePoint3d& each) {
            return std::abs((each - vyx::plane_point(wall)).dotProduct(across)) < tolerance;
        });
        std::ranges::sort(ends, {}, [&](const PkGePoint3d& each) { return each.asVector().dotProduct(along); });
        for (size_t i = 1; i < ends.size(); ++i)
            if (const PkGeLineSeg3d edge(ends[i - 1], ends[i]);
                edge.length() > tolerance && vyx::is_point_on_face(edge.midPoint(), wall))
                edges.push_back(edge);
    };
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(sketch));
    // A document that is no part has no bodies here, and so no edges.
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometryBefore(sketch)))
            if (vyx::is_PlanarFace(face) && !vyx::plane_normal(face).isParallelTo(normal))
                addAt(face);
    return edges;
}

PkGePoint3d InSpace(const PkGePoint2d& place)
{
    return {place.x, place.y, 0};
}

PkGePoint3d See(const SketchAim::View& view, const PkGePoint2d& place)
{
    return view.target.WorldToDevice(view.toScene * InSpace(place));
}

double GetDistance(const PkGePoint3d& seen, CPoint pixel)
{
    // In pixels; the depth of the seen point does not count.
    return std::hypot(seen.x - pixel.x, seen.y - pixel.y);
}
} // namespace

// FindEdges reads m_corners, so the class must declare m_corners before m_edges. Both are found
// once, and later changes of the part do not reach them; the points of the sketch are read afresh
// by GetPoints.
SketchAim::SketchAim(const TQuRef<KYxPlanarSketch>& sketch)
    : m_sketch(sketch), m_corners(kyx::FindCorners(*sketch)), m_edges(FindEdges(*sketch, m_corners))
{
}

std::optional<SketchAim::Hit> SketchAim::Find(const View& view, CPoint pixel,
                                              const std::optional<PkGePoint2d>& start) const
{
    // Points come before grid and straightening, so an existing point can be hit even where it
    // lies off the grid. The true marks such a hit.
    if (const std::optional<PkGePoint2d> point = FindPointAt(view, pixel))
        return Hit{*point, true};
    PkGePlane plane = PkGePlane::kXYPlane;
    plane.transformBy(view.toScene);
    // Empty if the pixel shows no place of the plane, and then there is no hit.
    const std::optional<PkGePoint3d> seen = JOxFindSeenPoint(view.target.GetViewTransform(), pixel.x, pixel.y, plane);
    if (!seen)
        return {};
    const PkGePoint3d inSketch = view.toScene.inverse() * *seen;
    const PkGePoint2d place{inSketch.x, inSketch.y};
    return Hit{ZOxSketchPreferences().IsSnappingToGrid() ? PutOnGrid(view, pixel, place)
                                                         : Straighten(view, place, start)};
}

std::vector<PkGePoint2d> SketchAim::GetPoints(const View& view) const
{
    std::vector<PkGePoint2d> points;
    // Corners are kept in coordinates of the part and need converting; points of the sketch are in
    // its own already.
    const PkGeMatrix3d toSketch = view.toPart.inverse();
    for (const PkGePoint3d& corner : m_corners)
        points.emplace_back((toSketch * corner).x, (toSketch * corner).y);
    for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
        if (const auto point = TQuRefCast<KYxPoint2>(geometry); QVxSketchUtil::ShouldPointBeVisible(point))
            points.push_back(point->GetPosition());
    return points;
}

// The nearest of these that looks the same place.
std::optional<PkGePoint2d> SketchAim::FindPointAt(const View& view, CPoint pixel) const
{
    // Starts as the farthest distance allowed and shrinks with each find. Of two equally near
    // points the later one wins.
    double nearest = ZOxUtil::GetDPIBasedSnapDistance();
    std::optional<PkGePoint2d> found;
    for (const PkGePoint2d& point : GetPoints(view))
        if (const double distance = GetDistance(See(view, point), pixel); distance <= nearest) {
            nearest = distance;
            found = point;
        }
    return found;
}

// In the sketch.
std::optional<PkGeLineSeg3d> SketchAim::FindEdgeAt(const View& view, CPoint pixel, const PkGePoint2d& place) const
{
    const PkGeMatrix3d toSketch = view.toPart.inverse();
    double nearest = ZOxUtil::GetDPIBasedSelectionTolerance();
    std::optional<PkGeLineSeg3d> found;
    // Takes a copy, since the transform would otherwise move the edge in m_edges.
    for (PkGeLineSeg3d edge : m_edges) {
        edge.transformBy(toSketch);
        // The closest point is sought in the sketch, but its distance is measured on the screen.
        const PkGePoint3d seen = view.target.WorldToDevice(view.toScene * edge.closestPointTo(InSpace(place)));
        if (const double distance = GetDistance(seen, pixel); distance <= nearest) {
            nearest = distance;
            found = edge;
        }
    }
    return found;
}

PkGePoint2d SketchAim::PutOnGrid(const View& view, CPoint pixel, const PkGePoint2d& place) const
{
    const QVxSketchGrid grid(*m_sketch->GetSegment()->GetDatabase());
    const PkGePoint2d onGrid = grid.Snap(place, view.target.DeviceToWorld(1, 0));
    const std::optional<PkGeLineSeg3d> edge = FindEdgeAt(view, pixel, place);
    if (!edge)
        return onGrid;
    const PkGePoint3d start = edge->startPoint();
    const PkGeVector3d way = edge->endPoint() - start;
    // Keeps the grid value of the axis along which the edge runs farther, and lets the other
    // follow the edge. This also avoids dividing by a component near zero. An edge from (0, 0) to
    // (10, 5) with the grid at (4, 3) gives 0.4 and so (4, 2); the grid at x = 12 gives 1.2,
    // clamped to the end (10, 5).
    const double part = std::abs(way.x) > std::abs(way.y) ? (onGrid.x - start.x) / way.x : (onGrid.y - start.y) / way.y;
    const PkGePoint3d onEdge = start + way * std::clamp(part, 0.0, 1.0);
    return {onEdge.x, onEdge.y};
}

// No hand draws a line level or upright to the pixel, or brings two corners to one height. They become so where they
// nearly are: the line itself first, and then what is nearest. A slope that can be seen stays.
PkGePoint2d SketchAim::Straighten(const View& view, const PkGePoint2d& place,
                                  const std::optional<PkGePoint2d>& start) const
{
    const std::vector<PkGePoint2d> corners = GetPoints(view);
    // Treats one axis at a time, so x may come from one corner and y from another.
    const auto straighten = [&](double PkGePoint2d::* axis) {
        const double pixel = view.target.DeviceToWorld(1, 0);
        PkGePoint2d beside = place;
        beside.*axis += pixel;
        const PkGePoint3d from = See(view, place), to = See(view, beside);
        const double seen = std::hypot(to.x - from.x, to.y - from.y);
        // Turns the tolerance in pixels into a length along this axis, longer where the plane is
        // seen aslant. With a step of 0.5 that shows as 0.25 pixels, a tolerance of 4 reaches 4 *
        // 0.5 / 0.25 = 8.
        const double reach = ZOxUtil::GetDPIBasedSelectionTolerance() * pixel / seen;
        // Level with the start wins over any corner, however near.
        if (start && std::abs((*start).*axis - place.*axis) <= reach)
            return (*start).*axis;
        double found = place.*axis, nearest = reach;
        for (const PkGePoint2d& corner : corners)
            if (const double way = std::abs(corner.*axis - place.*axis);
                way <= nearest && !(start && std::abs(corner.*axis - (*start).*axis) <= reach)) {
                found = corner.*axis;
                nearest = way;
            }
        return found;
    };
    return {straighten(&PkGePoint2d::x), straighten(&PkGePoint2d::y)};
}
