/*
 * Cuts solids with a plane, measures the cut faces, and judges how thick the material is between
 * their outlines. cut_section takes the bodies one by one: area, perimeter and moments come from
 * the exact faces, while a mesh of them supplies the triangles and the outline of each region.
 * Sides of an outline run with the material on their left, seen against the normal. The wall
 * checks rest on that: they look from each side into the material for other sides that are too
 * near, or for a place without any.
 */
#include "Vy-Qoj/Section.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Topology.h"

#include <BRepAlgoAPI_Common.hxx>
#include <BRepBuilderAPI_Copy.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepGProp.hxx>
#include <BRep_Tool.hxx>
#include <GProp_GProps.hxx>
#include <Poly_Triangulation.hxx>
#include <ShapeUpgrade_UnifySameDomain.hxx>
#include <TopExp_Explorer.hxx>
#include <TopTools_ListOfShape.hxx>
#include <gp_Pln.hxx>

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

// --- Walls -----------------------------------------------------------------------------------------------------------

namespace {
struct PlanePoint
{
    double x, y;
};

// The outline of a region, seen against the normal of its plane.
class Walls
{
public:
    // Since v is the normal × u, the flat picture isn't mirrored and the material stays on the
    // left of each side. The sides may come in any order; m_previous finds the corner before a
    // given one.
    explicit Walls(const VYxSection::Region& region, const PkGeVector3d& normal)
    {
        const PkGePlane plane(PkGePoint3d::kOrigin, normal);
        const PkGeVector3d u = plane.normal().perpVector().normal(), v = normal.crossProduct(u);
        for (const PkGePoint3d& point : region.points)
            m_points.push_back({point.asVector().dotProduct(u), point.asVector().dotProduct(v)});
        m_previous.resize(m_points.size());
        for (const auto& [start, end] : region.outline) {
            m_sides.push_back({start, end});
            m_previous[end] = start;
        }
    }

    // A corner is no wall, although the outline comes close to itself there; but a sharp one is.
    bool HasBelow(double thickness) const
    {
        constexpr double kLevel = 0.5; // the cosine of the sharp corners
        return std::ranges::any_of(m_sides, [&](const Side& side) {
            const View view(*this, side);
            return std::ranges::any_of(m_sides, [&](const Side& other) {
                if (&side == &other || !IsNear(side, other, thickness))
                    return false;
                // Height y in this view is the distance from the side into the material, and x
                // runs along the side from 0 to its length.
                const PlanePoint start = view(other.start), end = view(other.end);
                const double length = std::hypot(end.x - start.x, end.y - start.y);
                const auto isIn = [&](const PlanePoint& point) {
                    return point.x > kGrain && point.x < view.length - kGrain && point.y > kGrain &&
                           point.y < thickness;
                };
                // A tip of the other side, such as the corner of a hole.
                if (isIn(start) && view(m_previous[other.start]).y >= start.y && end.y >= start.y)
                    return true;
                // At 0.5 the other side may deviate by up to 60° from the opposite direction. The
                // two sides of a corner of 45° give 0.71 and go on to the test of heights, those
                // of a right angle give 0 and are no wall.
                if (start.x - end.x < kLevel * length) // it goes the other way, as opposite sides do
                    return false;
                // The other side runs backwards here, so its end has the smaller x. What remains
                // is the part that lies straight above this side.
                const double first = std::max(end.x, 0.0), last = std::min(start.x, view.length);
                if (last - first < kGrain)
                    return false;
                const auto heightAt = [&](double x) {
                    return start.y + (end.y - start.y) * (x - start.x) / (end.x - start.x);
                };
                // A straight line has its extremes at the ends, so two heights are enough. The
                // other side must lie in the material rather than behind this side, and come
                // nearer than the thickness somewhere: at height 0.2 all along it is a wall for
                // 0.3, but not for 0.1.
                const double low = std::min(heightAt(first), heightAt(last));
                return std::max(heightAt(first), heightAt(last)) > kGrain && low > -kGrain && low < thickness;
            });
        });
    }

    // Whether a disc of that size fits into the material beside a place of the outline that sees no other side within
    // it. Where two walls meet there is always a way along one of them, so what lies beside a wall doesn't count.
    bool HasAbove(double thickness) const
    {
        const double radius = thickness / 2;
        return std::ranges::any_of(m_sides, [&](const Side& side) {
            const View view(*this, side);
            // Stretches of this side where the disc can't touch it. What they leave free between 0
            // and the length of the side is a place where it fits.
            std::vector<Span> taken;
            for (const Side& other : m_sides) {
                if (&side == &other || !IsNear(side, other, thickness))
                    continue;
                const PlanePoint start = view(other.start), end = view(other.end);
                // A neighbour that rises from the end of this side at a right angle, or leans
                // away, is seen only from the end itself and isn't taken here. GetSpanWithin still
                // keeps the disc off it.
                if (const auto span = GetSpanBefore(start, end, thickness);
                    span && span->first < view.length && span->second > 0)
                    taken.emplace_back(span->first - radius, span->second + radius);
                if (const auto span = GetSpanWithin(start, end, radius))
                    taken.push_back(*span);
            }
            std::ranges::sort(taken);
            double reached = 0;
            // With the spans sorted by their start, reached is the end of the part covered without
            // a gap. On a side of length 10, the spans -1 to 4, 3.5 to 6 and 8 to 11 bring it to
            // 6; the gap up to 8 stops the loop, and the disc fits.
            for (const auto& [start, end] : taken) {
                if (start > reached + kGap)
                    break;
                reached = std::max(reached, end);
            }
            return reached < view.length - kGap;
        });
    }

private:
    static constexpr double kGrain = 1e-7, kGap = 1e-4; // in centimetres

    using Span = std::pair<double, double>; // along a side

    struct Side
    {
        uint32_t start, end;
    };

    // From where a side sees another one within that distance.
    static std::optional<Span> GetSpanBefore(PlanePoint low, PlanePoint high, double distance)
    {
        if (low.y > high.y)
            std::swap(low, high);
        if (low.y > distance || high.y < kGrain)
            return {};
        // Cuts off what lies higher than the distance: from (0, 0) to (4, 2) with a distance of 1
        // the upper end moves to x = 2. The heights differ here, as one is above the distance and
        // the other isn't.
        if (high.y > distance)
            high.x = low.x + (high.x - low.x) * (distance - low.y) / (high.y - low.y);
        return Span(std::min(low.x, high.x), std::max(low.x, high.x));
    }

    // Where a disc that touches a side would reach over another one.
    static std::optional<Span> GetSpanWithin(const PlanePoint& start, const PlanePoint& end, double radius)
    {
        // The centre of the disc moves along the line y = radius. The centres too near to a
        // straight piece form one unbroken interval, so it is enough to collect its limits and
        // keep the smallest and the largest.
        std::optional<Span> span;
        const auto add = [&](double first, double last) {
            span = span ? Span(std::min(span->first, first), std::max(span->second, last)) : Span(first, last);
        };
        // The grain taken off also keeps the side's own ends from blocking it: a corner at height
        // 0 is a full radius away from the centre, which is more than reach.
        const double reach = radius - kGrain; // it may touch
        for (const PlanePoint& tip : {start, end})
            if (const double height = std::abs(tip.y - radius); height < reach) {
                // Half the chord that the centre line cuts from a circle around the tip. With a
                // reach of 1 and a tip 0.6 above or below the centre line it is 0.8 to both sides.
                const double half = std::sqrt(reach * reach - height * height);
                add(tip.x - half, tip.x + half);
            }
        // Between the tips it is the distance from the line that counts.
        const double x = end.x - start.x, y = end.y - start.y, length = std::hypot(x, y);
        // A side parallel to this one has no such limits between its tips, and the division by y
        // below would fail. Its tips alone give the whole interval.
        if (std::abs(y) < kGrain * length)
            return span;
        for (const double side : {-reach, reach}) {
            // The centre lies at the foot plus or minus reach along the perpendicular of the other
            // side. Setting its height to radius yields the foot, and this in turn the x of the
            // centre. A foot beyond the tips doesn't belong to the side.
            const double along = (radius - start.y - side * x / length) / y; // of the foot, from 0 to 1
            if (along >= 0 && along <= 1) {
                const double at = start.x + along * x - side * y / length;
                add(at, at);
            }
        }
        return span;
    }

    // In coordinates of a side: along it, and through the material.
    struct View
    {
        View(const Walls& walls, const Side& side) : walls(walls), origin(walls.m_points[side.start])
        {
            const PlanePoint& end = walls.m_points[side.end];
            length = std::hypot(end.x - origin.x, end.y - origin.y);
            along = {(end.x - origin.x) / length, (end.y - origin.y) / length};
        }
        PlanePoint operator()(uint32_t point) const
        {
            const double x = walls.m_points[point].x - origin.x, y = walls.m_points[point].y - origin.y;
            // The second value is the cross product with the direction of the side: positive on
            // its left, where the material is.
            return {x * along.x + y * along.y, y * along.x - x * along.y};
        }

        const Walls& walls;
        const PlanePoint origin;
        double length;
        PlanePoint along;
    };

    bool IsNear(const Side& one, const Side& other, double distance) const
    {
        const PlanePoint &a = m_points[one.start], &b = m_points[one.end], &c = m_points[other.start],
                         &d = m_points[other.end];
        // Compares only the upright boxes around both sides, widened by the distance. It may let
        // pairs through that are farther apart, but rejects none that are nearer.
        return std::min(a.x, b.x) - distance <= std::max(c.x, d.x) &&
               std::min(c.x, d.x) - distance <= std::max(a.x, b.x) &&
               std::min(a.y, b.y) - distance <= std::max(c.y, d.y) &&
               std::min(c.y, d.y) - distance <= std::max(a.y, b.y);
    }

    std::vector<PlanePoint> m_points;
    std::vector<Side> m_sides;
    std::vector<uint32_t> m_previous;
};
} // namespace

bool VYxSection::HasWallsAbove(double thickness) const
{
    return std::ranges::any_of(
        regions, [&](const Region& region) { return Walls(region, normal).HasAbove(thickness + 2 * accuracy); });
}

bool VYxSection::HasWallsBelow(double thickness) const
{
    const double least = thickness - 2 * accuracy;
    // A limit within the error of the mesh can't be decided, and the answer is no.
    return least > 0 &&
           std::ranges::any_of(regions, [&](const Region& region) { return Walls(region, normal).HasBelow(least); });
}

// --- Cuts ------------------------------------------------------------------------------------------------------------

namespace {
// The faces that the plane has in common with the solid, also where it lies in a face of it.
TopoDS_Shape CutSolid(const VYxBODY& body, const PkGePlane& plane)
{
    const BBox box = vyx::get_entity_box(body);
    const double reach = box.Diagonal();
    // Half the diagonal is the radius of a ball around the box, so a plane farther from its centre
    // can't meet the body.
    if (std::abs(plane.signedDistanceTo(box.Center())) > reach / 2 + vyx::get_resabs())
        return {};
    const PkGeVector3d normal = plane.normal();
    const gp_Pln kernelPlane(vyx::Point(plane.closestPointTo(box.Center())), gp_Dir(normal.x, normal.y, normal.z));
    TopTools_ListOfShape sheets, solids;
    // The square is centred below the centre of the box and reaches a whole diagonal each way,
    // while no point of the box is more than half a diagonal from its centre. So it covers any
    // cut.
    sheets.Append(BRepBuilderAPI_MakeFace(kernelPlane, -reach, reach, -reach, reach).Face());
    solids.Append(body.GetData()->shape);
    BRepAlgoAPI_Common common;
    common.SetArguments(sheets);
    common.SetTools(solids);
    // The arguments share their data with the body, which must not change while it is cut.
    common.SetNonDestructive(true);
    common.Build();
    if (!common.IsDone() || common.HasErrors())
        return {};
    // Joins faces that lie side by side in the plane. Otherwise the line between them would be an
    // outline on both sides, and would count for the perimeter and the walls.
    ShapeUpgrade_UnifySameDomain unify(common.Shape(), true, true, false);
    unify.Build();
    return unify.Shape();
}

VYxSection::Region MakeSectionRegion(const TopoDS_Face& face, const PkGeVector3d& normal)
{
    VYxSection::Region region;
    TopLoc_Location location;
    const opencascade::handle<Poly_Triangulation> mesh = BRep_Tool::Triangulation(face, location);
    if (!mesh)
        return region;
    for (int i = 1; i <= mesh->NbNodes(); ++i)
        region.points.push_back(vyx::Point(mesh->Node(i).Transformed(location)));
    std::set<std::pair<uint32_t, uint32_t>> sides;
    for (int i = 1; i <= mesh->NbTriangles(); ++i) {
        int a, b, c;
        mesh->Triangle(i).Get(a, b, c);
        std::array<uint32_t, 3> corners{uint32_t(a - 1), uint32_t(b - 1), uint32_t(c - 1)};
        const PkGePoint3d& origin = region.points[corners[0]];
        const PkGeVector3d up = (region.points[corners[1]] - origin).crossProduct(region.points[corners[2]] - origin);
        // Turns all triangles anticlockwise against the normal, whichever way the face is
        // oriented. Only then do neighbours run through their common side in opposite directions,
        // which the search for the outline needs.
        if (up.dotProduct(normal) < 0)
            std::swap(corners[1], corners[2]);
        region.corners.insert(region.corners.end(), corners.begin(), corners.end());
        for (int side = 0; side < 3; ++side)
            sides.emplace(corners[side], corners[(side + 1) % 3]);
    }
    // The triangles 0, 1, 2 and 0, 2, 3 contain both 2-0 and 0-2, which drop out; 0-1, 1-2, 2-3
    // and 3-0 remain. The set orders them by number, not as they follow one another.
    for (const auto& [start, end] : sides) // what has a triangle on one side only
        if (!sides.contains({end, start}))
            region.outline.push_back({start, end});
    return region;
}

// Of the area about the centroid, in the plane.
void SetMoments(const GProp_GProps& area, VYxSection& section)
{
    const gp_Mat inertia = area.MatrixOfInertia();
    const PkGeVector3d u = section.normal.perpVector().normal(), v = section.normal.crossProduct(u);
    const gp_XYZ x(u.x, u.y, u.z), y(v.x, v.y, v.z);
    // The matrix refers to the centre of mass. These are the moments about two perpendicular axes
    // in the plane, and what couples them.
    const double xx = x.Dot(inertia * x), yy = y.Dot(inertia * y), xy = x.Dot(inertia * y);
    // The main moments are the mean plus and minus this, so the choice of u doesn't matter. A
    // rectangle of 2 × 4 has 10.67 and 2.67: the mean is 6.67, half is 4, and the larger one
    // becomes firstMoment.
    const double half = std::hypot((xx - yy) / 2, xy);
    section.firstMoment = (xx + yy) / 2 + half;
    section.secondMoment = (xx + yy) / 2 - half;
}
} // namespace

VYxSection vyx::cut_section(std::span<const VYxBODY> bodies, const PkGePlane& plane)
{
    constexpr double kFinest = 1e-4, kRelative = 2e-5; // of the solid's box
    constexpr double kAngle = 0.2;
    VYxSection section;
    section.normal = plane.normal();
    GProp_GProps area;
    for (const VYxBODY& body : bodies) {
        if (!is_SolidBody(body))
            continue;
        Try([&] {
            const TopoDS_Shape cut = CutSolid(body, plane);
            if (cut.IsNull())
                return false;
            const TopoDS_Shape faces = BRepBuilderAPI_Copy(cut).Shape(); // the mesh stays off those of the body
            // A body with a diagonal of 100 is meshed to 0.002; up to a diagonal of 5 the finest
            // value holds. The section keeps the coarsest of its regions, which the wall checks
            // then allow for.
            const double accuracy = std::max(kFinest, kRelative * get_entity_box(body).Diagonal());
            MeshKernelShape(faces, accuracy, kAngle);
            for (TopExp_Explorer face(faces, TopAbs_FACE); face.More(); face.Next()) {
                GProp_GProps piece, outline;
                BRepGProp::SurfaceProperties(face.Current(), piece, 1e-9);
                VYxSection::Region region = MakeSectionRegion(TopoDS::Face(face.Current()), section.normal);
                // Comes before anything is added, so that area, perimeter and regions always speak
                // of the same faces.
                if (std::abs(piece.Mass()) <= get_resabs() || region.corners.empty())
                    continue;
                // The length of all edges of the face, so the outlines of holes are part of the
                // perimeter.
                BRepGProp::LinearProperties(face.Current(), outline);
                area.Add(piece);
                section.perimeter += outline.Mass();
                section.regions.push_back(std::move(region));
                section.accuracy = std::max(section.accuracy, accuracy);
            }
            return true;
        });
    }
    // Without any area there is no centre of mass, so the remaining values stay as they were made.
    if (section.IsEmpty())
        return section;
    section.area = area.Mass();
    section.centroid = Point(area.CentreOfMass());
    SetMoments(area, section);
    return section;
}
