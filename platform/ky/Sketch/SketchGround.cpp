/*
 * Remembers how a sketch lies on the solid below it, so that it can follow when that solid
 * changes. Note finds the walls at whose lines points were drawn (borders), the walls into which
 * outlines run (roots), and the face or bore to which each outline belongs, and keeps them in an
 * attribute through Set. Hold later turns borders and roots into conditions for the solver, and
 * GoWithFaces moves outlines whose holder has moved. Faces are kept by name and looked up anew in
 * the body as it is before the sketch.
 */
#include "ky/Sketch/SketchGround.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Groups.h"
#include "ky/Part/BodyResult.h"
#include "ky/Part/Extrusion.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchShape.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/WorkFeature/Plane.h"
#include "pkge232/Curves3d.h"
#include "tqu/RefsOf.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <limits>
#include <ranges>

TQU_HELPER_META_IMPL(KYxSketchBorders, KYxAttribute)

namespace {
using Points = std::vector<TQuRef<KYxPoint2>>;

// Empty when it lies on none of its own part.
std::vector<VYxENTITY> FindFacesBelow(const KYxPlanarSketch& sketch)
{
    // The geometry from before the sketch is asked, since later steps, among them those made from
    // this sketch, may have changed or consumed the face.
    const KYxWorkReference& support = sketch.GetSupport();
    const auto body = TQuRefCast<KYxBody>(support.node);
    const bool isOfPart = body && body->GetFragment() == sketch.GetFragment();
    return isOfPart ? vyx::find_pieces(body->GetGeometryBefore(sketch), support.entity) : std::vector<VYxENTITY>();
}

bool GoesItsOwnWay(const KYxPlanarSketch& sketch)
{
    const TQuRef<KYxTransform> place = sketch.GetPlace();
    // A sketch placed by a transform that refers to no neighbour counts as lying on nothing:
    // FindGrounds gives none, and FindAtWalls looks for no walls.
    return place && !place->GetNeighbour();
}

std::vector<VYxENTITY> FindGrounds(const KYxPlanarSketch& sketch)
{
    return GoesItsOwnWay(sketch) ? std::vector<VYxENTITY>() : FindFacesBelow(sketch);
}

BBox GetReach(const std::vector<VYxENTITY>& grounds)
{
    BBox reach;
    for (const VYxENTITY& ground : grounds)
        reach.Extend(vyx::get_entity_box(ground));
    return reach;
}

// Where a face beside its ground meets the plane of the sketch. None when it is gone, or doesn't.
std::optional<kyx::SketchLine> FindLine(const VYxFACE& face, const KYxPlanarSketch& sketch)
{
    if (!vyx::is_PlanarFace(face))
        return {};
    PkGePoint3d origin;
    PkGeVector3d x, y;
    sketch.GetPlane().getCoordSystem(origin, x, y);
    const PkGeVector3d normal = vyx::plane_normal(face);
    // The normal is expressed in the axes of the sketch. For an upright wall its length there is
    // 1; the more the face leans towards the sketch plane, the shorter it gets, and near 0 the
    // planes are parallel and have no line.
    const PkGeVector3d across(normal.dotProduct(x), normal.dotProduct(y), 0);
    const double slope = across.length();
    if (slope < PkGeContext::gTol.equalVector())
        return {};
    // Dividing by the slope makes the direction a unit vector and the offset a distance within the
    // sketch. A normal (0.6, 0, 0.8) through (10, 0, 0), seen from a sketch in the xy plane at the
    // origin, gives the direction (1, 0) and the offset 6 / 0.6 = 10.
    return kyx::SketchLine{across / slope, (vyx::plane_point(face) - origin).dotProduct(normal) / slope};
}

// At whose faces it may have been drawn: the one below it, or all that a work plane may cut through.
std::vector<TQuRef<KYxBody>> FindBodies(const KYxPlanarSketch& sketch)
{
    if (const auto body = TQuRefCast<KYxBody>(sketch.GetSupport().node))
        return {body};
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(sketch));
    return part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>();
}

std::optional<kyx::SketchLine> FindLine(const _GeomId& name, const KYxPlanarSketch& sketch)
{
    const std::vector<TQuRef<KYxBody>> bodies = FindBodies(sketch);
    // The first body whose result knows the plane decides, even when that plane turns out to have
    // no line in the sketch.
    for (const TQuRef<KYxBody>& body : bodies)
        if (const KYxBodyResult::Ptr before = body->GetResultBefore(sketch))
            if (const VYxFACE face = before->FindPlane(name))
                return FindLine(face, sketch);
    // No result knew the name as a plane, so the first body is asked for the entity itself.
    return bodies.empty() ? std::nullopt : FindLine(VYxFACE(bodies[0]->FindEntity(name, &sketch)), sketch);
}

double Measure(const PkGePoint2d& place, const kyx::SketchLine& line)
{
    // The sign matters to the callers: positive is the side to which the normal of the face
    // points, before the wall, and negative is behind it.
    const std::array coordinates{place.x, place.y};
    return line.MeasureTo(coordinates.data());
}

bool IsOn(const PkGePoint2d& place, const kyx::SketchLine& line)
{
    return std::abs(Measure(place, line)) < PkGeContext::gTol.equalPoint();
}

// A flat face that meets the plane of the sketch.
struct Wall
{
    // The face is one of the body as it was before the sketch and serves while walls are compared;
    // what is kept in the attribute is its name from GetIdAt.
    TQuRef<KYxBody> body;
    VYxFACE face;
    kyx::SketchLine line;
};

std::vector<Wall> FindWalls(const KYxPlanarSketch& sketch)
{
    std::vector<Wall> walls;
    for (const TQuRef<KYxBody>& body : FindBodies(sketch))
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometryBefore(sketch)))
            if (const auto line = FindLine(face, sketch))
                walls.push_back({body, face, *line});
    return walls;
}

PkGePoint3d FindNearest(const std::vector<VYxENTITY>& grounds, const PkGePoint3d& point)
{
    // Needs at least one ground; the callers test that beforehand.
    PkGePoint3d nearest = vyx::closest_point(grounds[0], point);
    for (const VYxENTITY& ground : grounds)
        if (const PkGePoint3d other = vyx::closest_point(ground, point);
            other.distanceTo(point) < nearest.distanceTo(point))
            nearest = other;
    return nearest;
}

// Beyond the outer edge of a face, not in a bore of that.
bool IsBeside(const std::vector<VYxENTITY>& grounds, const PkGePoint3d& point)
{
    const double distance = FindNearest(grounds, point).distanceTo(point), tolerance = PkGeContext::gTol.equalPoint();
    // The outer edge must be about as near as the nearest place of the ground. In the middle of a
    // bore of radius 5 the nearest place is 5 away but the outer edge farther, so it isn't beside;
    // 5 beyond the outer edge both are 5.
    return distance > tolerance && std::ranges::any_of(grounds, [&](const VYxENTITY& ground) {
               const std::vector<VYxLOOP> loops = vyx::get_all_loops(ground);
               // The outer loop is taken to be the one with the largest box.
               const VYxLOOP outer = std::ranges::max(
                   loops, {}, [](const VYxLOOP& loop) { return vyx::get_entity_box(loop).Diagonal(); });
               return vyx::closest_point(outer, point).distanceTo(point) < distance + tolerance;
           });
}

// The lines of a sketch, which may lead from a point beside its ground back over the edge.
class LinesOver
{
public:
    explicit LinesOver(const KYxPlanarSketch& sketch)
    {
        for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
            if (const auto line = TQuRefCast<KYxLine2>(geometry)) {
                // Each line is entered from both ends, so either of its points finds the other.
                m_joined[line->GetStartPoint()->GetNodeId()].push_back(line->GetEndPoint());
                m_joined[line->GetEndPoint()->GetNodeId()].push_back(line->GetStartPoint());
            }
    }

    bool LeadOver(const KYxPoint2& point, const kyx::SketchLine& edge) const
    {
        return std::ranges::any_of(FindJoined(point), [&](const TQuRef<KYxPoint2>& end) {
            // The product is negative when the two ends lie on different sides. A point exactly on
            // the edge gives 0 and doesn't lead over it.
            return Measure(end->GetPosition(), edge) * Measure(point.GetPosition(), edge) < 0;
        });
    }

    // More of a line lies before the face than behind it.
    bool StandOut(const KYxPoint2& point, const kyx::SketchLine& face) const
    {
        // With the point 3 behind the face, a line to an end 10 before it stands out, and one to
        // an end 2 before it doesn't.
        const double own = std::abs(Measure(point.GetPosition(), face)) + PkGeContext::gTol.equalPoint();
        return std::ranges::any_of(
            FindJoined(point), [&](const TQuRef<KYxPoint2>& end) { return Measure(end->GetPosition(), face) > own; });
    }

    std::vector<TQuRef<KYxPoint2>> FindJoined(const KYxPoint2& point) const
    {
        const auto joined = m_joined.find(point.GetNodeId());
        return joined == m_joined.end() ? std::vector<TQuRef<KYxPoint2>>() : joined->second;
    }

private:
    std::map<uint32_t, std::vector<TQuRef<KYxPoint2>>> m_joined; // by a line, to each point
};

// The faces through which the outline leaves the body.
std::vector<Wall> FindFronts(const Points& outline, const std::vector<Wall>& walls, const LinesOver& lines,
                             double nearby, const KYxPlanarSketch& sketch)
{
    const auto leaves = [&](const Wall& wall, const PkGePoint2d& from, const PkGePoint2d& to) {
        const double start = Measure(from, wall.line), end = Measure(to, wall.line);
        // The line must start behind the face, or hardly before it, and end clearly before it. The
        // direction counts, but lines are entered from both ends, so each is tried both ways.
        if (start > nearby || end < nearby)
            return false;
        // Where the line passes through the plane of the wall, as a share of its length: from -2
        // to 8 that is 2 / 10 = 0.2. A start already a little before the wall gives 0, which is
        // the start itself.
        const PkGePoint3d place = sketch.ToPart(from + (to - from) * (std::max(-start, 0.) / (end - start)));
        // The plane of a wall is endless, so the place also has to be near the face itself.
        return vyx::closest_point(wall.face, place).distanceTo(place) < nearby;
    };
    std::vector<Wall> fronts;
    std::ranges::copy_if(walls, std::back_inserter(fronts), [&](const Wall& wall) {
        return std::ranges::any_of(outline, [&](const TQuRef<KYxPoint2>& point) {
            return std::ranges::any_of(lines.FindJoined(*point), [&](const TQuRef<KYxPoint2>& end) {
                return leaves(wall, point->GetPosition(), end->GetPosition());
            });
        });
    });
    return fronts;
}

// The other side of the wall that has this front; none when the point is nearer to that.
const Wall* FindBack(const Wall& front, const std::vector<Wall>& walls, const PkGePoint2d& point,
                     const PkGePoint3d& inPart)
{
    const Wall* nearest = nullptr;
    double least = std::numeric_limits<double>::max();
    // Candidates face the other way, and the point lies behind them too, so it is in the material
    // between both faces. The nearest of them is taken.
    for (const Wall& wall : walls)
        if (wall.line.across.dotProduct(front.line.across) < kyx::byEye::kFacing && Measure(point, wall.line) < 0)
            if (const double distance = vyx::closest_point(wall.face, inPart).distanceTo(inPart); distance < least) {
                nearest = &wall;
                least = distance;
            }
    // Both measures are negative within a wall. In one 20 thick, a point 3 behind the front
    // measures -3 and -17, and the back is returned. At -12 and -8 the point is nearer to the
    // back, and there is none.
    return nearest && Measure(point, nearest->line) < Measure(point, front.line) ? nearest : nullptr;
}

// What is cut out runs into the material by intention.
bool IsCutOut(const KYxPlanarSketch& sketch)
{
    return std::ranges::any_of(sketch.GetDependents(), [](const TQuRef<KYxNode>& dependent) {
        const auto extrusion = TQuRefCast<KYxExtrusion>(dependent);
        return extrusion && extrusion->GetOperation() == KYxExtrusion::EOperation::Cut;
    });
}

// The wall meets a face at that place of the ground's edge: a corner that was rounded or cut off.
bool MeetsCornerAt(const PkGePoint3d& edge, const VYxFACE& wall, const std::vector<VYxENTITY>& grounds)
{
    return std::ranges::any_of(vyx::get_all_edges(wall), [&](const VYxEDGE& side) {
        return std::ranges::any_of(vyx::get_all_faces(side), [&](const VYxFACE& corner) {
            // The grounds themselves are left out, since they contain the place at their own edge
            // and would make any wall pass that meets them.
            return !std::ranges::count(grounds, corner) && vyx::is_point_on_face(edge, corner);
        });
    });
}

// Of walls on or over whose lines a point was drawn: those at the nearest place of the ground, or between that and the
// point. Two tell where it is, and those that would meet in a corner are nearer than what cuts it off.
std::vector<Wall> ChooseWalls(std::vector<Wall> walls, const PkGePoint2d& point, const PkGePoint3d& nearest,
                              const std::vector<VYxENTITY>& grounds, const KYxPlanarSketch& sketch)
{
    const PkGePoint2d edge = sketch.ToSketch(nearest);
    std::erase_if(walls, [&](const Wall& wall) {
        // When the line runs through the nearest place of the ground, the wall itself has to reach
        // that place; another wall in the same plane elsewhere doesn't count.
        if (IsOn(edge, wall.line))
            return !vyx::is_point_on_face(nearest, wall.face);
        // Other lines have to pass through the point, or between it and the edge, and their wall
        // must adjoin the face that cuts off the corner there.
        const bool isBetween = IsOn(point, wall.line) || Measure(point, wall.line) * Measure(edge, wall.line) < 0;
        return !isBetween || !MeetsCornerAt(nearest, wall.face, grounds);
    });
    std::ranges::stable_sort(walls, {}, [&](const Wall& wall) { return std::abs(Measure(point, wall.line)); });
    std::vector<Wall> chosen;
    // The nearest wall comes first, and a second is added if it isn't parallel to it. A parallel
    // one would fix the same direction twice and leave the other free.
    for (const Wall& wall : walls)
        if (chosen.empty() || (chosen.size() == 1 && !wall.line.across.isParallelTo(chosen[0].line.across)))
            chosen.push_back(wall);
    return chosen;
}

// The step that put a face there on which something was drawn.
struct Maker
{
    VYxBODY made;
    PkGeMatrix3d toPart; // from the outline that was extruded

    kyx::FaceSide FindSide(const _GeomId& holder) const
    {
        // The side is looked up in the body that the step made, in its own coordinates. An empty
        // reach from both searches tells that the holder isn't there.
        const kyx::FaceSide axis = kyx::FindAxis(made, holder, toPart.inverse());
        return axis.reach.IsEmpty() ? kyx::FindSide(made, holder, toPart.inverse()) : axis;
    }
};

Maker FindMaker(const KYxPlanarSketch& sketch, const _GeomId& face)
{
    const std::vector<uint32_t> makers = vyx::get_features(face);
    // The first feature in the name of the face counts as the one that made it.
    const TQuRef<KYxFeature> maker = makers.empty() ? nullptr : KYxComponent::Of(sketch)->GetFeature(makers[0]);
    const auto extrusion = TQuRefCast<KYxExtrusion>(maker);
    // An extrusion is measured in the coordinates of its sketch, so toPart is the transform of
    // that. For other solid features it stays at its default, and for a step that is neither the
    // body is null, which HasLostHolder takes as unknown.
    if (extrusion && extrusion->GetSketch())
        return {extrusion->GetTool(), extrusion->GetSketch()->GetTransform()};
    const auto solid = TQuRefCast<KYxSolidFeature>(maker);
    return {solid ? solid->GetTool() : VYxBODY(), {}};
}

struct Bore
{
    PkGePoint3d middle; // in the sketch
    double radius = 0;
    _GeomId wall;
};

// Also the round ends of the face.
std::vector<Bore> FindBores(const VYxBODY& body, const _GeomId& face, const KYxPlanarSketch& sketch)
{
    // The round walls are found in the part, but the outlines are compared with them in the
    // sketch.
    const PkGeMatrix3d toSketch = sketch.GetTransform().inverse();
    std::vector<Bore> bores;
    for (const kyx::RoundWall& wall : kyx::FindRoundWalls(body, face))
        bores.push_back({toSketch * wall.middle, wall.radius, wall.name});
    return bores;
}

// To what belongs that which is drawn on a face: to the bore around whose middle it is, or else to the face.
class Holders
{
public:
    Holders(const KYxPlanarSketch& sketch, const _GeomId& face);

    _GeomId FindFor(const BBox& outline, const BBox& all) const;

private:
    const Bore* FindBore(const BBox& drawn) const; // null also when nobody knows where the bore goes
    bool HasThinWalls(const BBox& drawn, const Bore& bore) const;

    // Held by reference, so the sketch must outlive its holders.
    const KYxPlanarSketch& m_sketch;
    _GeomId m_face;
    BBox m_room;
    std::vector<Bore> m_bores; // also those of the outline that a later step has widened
};

Holders::Holders(const KYxPlanarSketch& sketch, const _GeomId& face)
    : m_sketch(sketch), m_face(face), m_bores(FindBores(FindMaker(sketch, face).made, face, sketch))
{
    // Requires that the sketch lies on a body. Note sees to this, as it looks for outlines only
    // when there are grounds.
    const VYxBODY body = TQuRefCast<KYxBody>(sketch.GetSupport().node)->GetGeometryBefore(sketch);
    m_room = GetReach(vyx::find_pieces(body, face)).TransformedBy(sketch.GetTransform().inverse());
    // These come after the bores of the step that made the face. FindBore takes the first match,
    // so the original outline wins over one that was widened later.
    std::ranges::copy(FindBores(body, face, sketch), std::back_inserter(m_bores));
}

_GeomId Holders::FindFor(const BBox& outline, const BBox& all) const
{
    // The outline's own middle is tested first. With thin walls around it, it follows the face
    // even though it is centred on a bore.
    if (const Bore* bore = FindBore(outline))
        return HasThinWalls(outline, *bore) ? m_face : bore->wall;
    const Bore* bore = FindBore(all); // some holes in a ring are about the middle of that
    return bore ? bore->wall : m_face;
}

const Bore* Holders::FindBore(const BBox& drawn) const
{
    // The bore was drawn by eye too.
    const double nearby = std::max(kyx::byEye::kMiddle * drawn.Diagonal(), kyx::byEye::kPixels * m_room.Diagonal());
    const auto bore = std::ranges::find_if(m_bores, [&](const Bore& each) {
        // The largest of three allowances applies, in proportion to the outline, to the face and
        // to the bore, so that a small outline in a large bore isn't judged too strictly.
        return each.middle.distanceTo(drawn.Center()) < std::max(nearby, kyx::byEye::kHoleCenter * each.radius);
    });
    // Without a known side FindWay couldn't tell later where the bore has gone, so such a bore
    // isn't accepted as a holder.
    const bool isKnown = bore != m_bores.end() && !FindMaker(m_sketch, bore->wall).FindSide(bore->wall).reach.IsEmpty();
    return isKnown ? &*bore : nullptr;
}

// On all sides thinner than what it leaves around the bore: it is the pocket of a housing.
bool Holders::HasThinWalls(const BBox& drawn, const Bore& bore) const
{
    return std::ranges::all_of(std::array{0, 1}, [&](int axis) {
        // The wider of the two margins counts along each axis. On a face from 0 to 100, a pocket
        // from 5 to 95 around a bore of radius 20 leaves 5 outside and 45 - 20 = 25 inside, so the
        // walls are thin. Both axes must agree.
        const double wall = std::max(drawn.Min()[axis] - m_room.Min()[axis], m_room.Max()[axis] - drawn.Max()[axis]);
        return wall < (drawn.Max()[axis] - drawn.Min()[axis]) / 2 - bore.radius;
    });
}

Points FindPoints(const KYxPlanarSketch& sketch)
{
    return TQuRefsOf<KYxPoint2>(sketch.GetGeometries());
}

BBox GetReach(const Points& points)
{
    BBox reach;
    for (const TQuRef<KYxPoint2>& point : points)
        reach.Extend({point->GetPosition().x, point->GetPosition().y, 0});
    return reach;
}

// Those of each outline.
std::vector<Points> DivideByOutlines(const KYxPlanarSketch& sketch)
{
    const Points points = FindPoints(sketch);
    std::map<TQuRef<KYxPoint2>, size_t> numbers;
    // Numbers the points from 0 in the order of the sketch, since Groups works on indices.
    for (const TQuRef<KYxPoint2>& point : points)
        numbers.emplace(point, numbers.size());
    kyx::Groups joined(points.size());
    // Joining each point of a curve with its first one links the whole curve, and shared points
    // link curves into an outline. A point on no curve ends up as an outline of its own.
    for (const TQuRef<KYxCurve2>& curve : TQuRefsOf<KYxCurve2>(sketch.GetGeometries()))
        for (const TQuRef<KYxPoint2>& point : curve->GetPoints())
            if (numbers.contains(point) && numbers.contains(curve->GetPoints()[0]))
                joined.Join(numbers[point], numbers[curve->GetPoints()[0]]);
    std::map<size_t, Points> outlines;
    for (const TQuRef<KYxPoint2>& point : points)
        outlines[joined.Find(numbers[point])].push_back(point);
    const auto all = outlines | std::views::values;
    return {all.begin(), all.end()};
}

// Of the body on which the sketch lies, in its plane.
std::vector<VYxFACE> FindFacesInPlane(const KYxPlanarSketch& sketch)
{
    const PkGePlane plane = sketch.GetPlane();
    std::vector<VYxFACE> faces =
        vyx::get_all_faces(TQuRefCast<KYxBody>(sketch.GetSupport().node)->GetGeometryBefore(sketch));
    // What stays is flat, faces the same way as the sketch and lies at the same height. Several
    // faces can remain, as when a groove divides one.
    std::erase_if(faces, [&](const VYxFACE& face) {
        return !vyx::is_PlanarFace(face) || !vyx::plane_normal(face).isEqualTo(plane.normal()) ||
               std::abs((vyx::plane_point(face) - plane.pointOnPlane()).dotProduct(plane.normal())) >
                   PkGeContext::gTol.equalPoint();
    });
    return faces;
}

// The smallest on which all of them lie, as one may lie around another. Empty: there is none.
_GeomId FindFace(const Points& points, const std::vector<VYxFACE>& faces, const KYxPlanarSketch& sketch)
{
    VYxFACE smallest;
    for (const VYxFACE& face : faces) {
        const BBox reach = vyx::get_entity_box(face);
        // Tests the box around the face, not the face itself, so points over a hole or a notch in
        // it count as lying on it.
        const auto isOn = [&](const TQuRef<KYxPoint2>& point) {
            return reach.Contains(sketch.ToPart(point->GetPosition()));
        };
        if (std::ranges::all_of(points, isOn) &&
            (!smallest || reach.Diagonal() < vyx::get_entity_box(smallest).Diagonal()))
            smallest = face;
    }
    const auto body = TQuRefCast<KYxBody>(sketch.GetSupport().node);
    // The name is taken at the middle of the points, which tells apart pieces of a face that share
    // a name.
    return smallest ? body->GetIdAt(smallest, sketch.GetTransform() * GetReach(points).Center()) : _GeomId();
}
} // namespace

std::vector<PkGePoint3d> kyx::FindCorners(const KYxPlanarSketch& sketch)
{
    const PkGePlane plane = sketch.GetPlane();
    const double tolerance = PkGeContext::gTol.equalPoint();
    const auto measure = [&](const PkGePoint3d& end) {
        const double height = (end - plane.pointOnPlane()).dotProduct(plane.normal());
        // Heights within the tolerance become exactly 0, so that the comparisons with 0 below and
        // the test of the signs can't both hold for one end.
        return std::abs(height) < tolerance ? 0 : height;
    };
    std::vector<VYxENTITY> grounds = FindFacesBelow(sketch);
    // On a work plane there is no face below, so the edges of whole bodies are searched for places
    // where they meet the plane.
    if (TQuRefCast<KYxPlane>(sketch.GetGround().node))
        for (const TQuRef<KYxBody>& body : FindBodies(sketch))
            grounds.push_back(body->GetGeometryBefore(sketch));
    std::vector<PkGePoint3d> corners;
    for (const VYxENTITY& ground : grounds)
        for (const VYxEDGE& edge : vyx::get_all_edges(ground)) {
            if (vyx::get_start_vertex(edge) == vyx::get_end_vertex(edge)) // a circle has none
                continue;
            const PkGePoint3d start = vyx::edge_start_position(edge), end = vyx::edge_end_position(edge);
            const double from = measure(start), to = measure(end);
            // Edges that meet in a vertex each add it, so the result may hold the same corner more
            // than once.
            if (from == 0)
                corners.push_back(start);
            if (to == 0)
                corners.push_back(end);
            // A straight edge that passes through the plane is cut in proportion to the heights:
            // from -2 to 6 that is -2 / -8, a quarter of the way. Curved edges are skipped, as
            // this ratio doesn't hold for them.
            if (from * to < 0 && dynamic_cast<const PkGeLinearEnt3d*>(vyx::make_curve3d(edge).get()))
                corners.push_back(start + (end - start) * (from / (from - to)));
        }
    return corners;
}

KYxSketchBorders::KYxSketchBorders() = default;

// Of something in the sketch: the round end in whose middle it was drawn got another outline, or the bore is gone.
bool KYxSketchBorders::HasLostHolder(const KYxPlanarSketch& sketch)
{
    const auto isGone = [&](const _GeomId& holder) {
        const Maker maker = FindMaker(sketch, holder);
        // Without a body from the maker nothing can be said, and the holder doesn't count as lost.
        return maker.made && maker.FindSide(holder).reach.IsEmpty();
    };
    return (IsAroundBore(sketch) && isGone(HolderOf(sketch))) ||
           std::ranges::any_of(OutlinesOf(sketch), isGone, &Outline::holder);
}

void KYxSketchBorders::Note(KYxPlanarSketch& sketch)
{
    const bool isRedrawn = kyx::SketchShape::IsRedrawn(sketch); // or it has only lost what it belonged to
    // When neither has happened, the notes stay untouched. They describe the state in which the
    // sketch was drawn, and renewing them after each change of the solid would lose what to
    // follow.
    if (!isRedrawn && !HasLostHolder(sketch))
        return;
    // On a work plane there is no ground and no holder, so just the borders at walls are noted.
    if (TQuRefCast<KYxPlane>(sketch.GetGround().node))
        return Set(sketch, FindAtWalls(sketch), {}, {});
    const std::vector<VYxENTITY> grounds = FindGrounds(sketch);
    const BBox reach = GetReach(grounds);
    // When merely the holder was lost, borders and roots are kept as they were, and the holders
    // are sought again.
    const Borders borders = isRedrawn ? FindAtEdges(sketch, grounds) : Of(sketch);
    const bool isAsDrawn = isRedrawn && KYxSketchRest::Of(sketch).empty();
    // One point outside the box of the ground without a noted border is enough to make this false.
    // The outlines then look for their faces one by one in FindOutlines.
    const bool isOnBoss = std::ranges::all_of(sketch.GetGeometries(), [&](const TQuRef<KYxGeometry2>& geometry) {
        const auto point = TQuRefCast<KYxPoint2>(geometry);
        return !point || borders.contains(point->GetNodeId()) || reach.Contains(sketch.ToPart(point->GetPosition()));
    });
    const _GeomId face = sketch.GetSupport().entity;
    std::vector<Outline> outlines =
        grounds.empty() ? std::vector<Outline>() : FindOutlines(sketch, isOnBoss ? face : _GeomId());
    const _GeomId first = outlines.empty() ? face : outlines[0].holder;
    // If all outlines belong to the same holder, one Boss serves the whole sketch and the list is
    // dropped. Otherwise each outline gets its own, and the common one stays empty.
    const bool goesAsOne = isOnBoss && std::ranges::count(outlines, first, &Outline::holder) == ssize(outlines);
    const _GeomId holder = goesAsOne ? first : face;
    if (goesAsOne)
        outlines.clear();
    for (Outline& outline : outlines)
        outline.boss = FindBoss(sketch, outline.holder, GetReach(outline.FindPoints(sketch)));
    const Boss boss = BossOf(sketch), now = goesAsOne ? FindBoss(sketch, holder, GetReach(FindPoints(sketch))) : Boss();
    // The holder is the same but its side differs from the noted one, so the old Boss is kept:
    // measured from the new one, FindWay would find no change left to follow.
    const bool hasChanged = // since something was drawn there
        goesAsOne && holder == HolderOf(sketch) && !boss.IsEmpty() && now.side != boss.side;
    // The box of the ground is renewed when the sketch was redrawn and no rest is noted for it; in
    // other cases the earlier box is kept, so that Hold can compare it with the present one.
    const BBox ground = isAsDrawn ? reach.TransformedBy(sketch.GetTransform().inverse()) : GroundOf(sketch);
    // The holder is stored just when it differs from the face. HolderOf returns the face when this
    // is empty, and IsAroundBore compares the two.
    Set(sketch, borders, ground, hasChanged ? boss : now, holder != face ? holder : _GeomId(), outlines,
        isRedrawn ? FindRoots(sketch, grounds) : RootsOf(sketch));
}

KYxSketchBorders::Borders KYxSketchBorders::FindAtEdges(const KYxPlanarSketch& sketch,
                                                        const std::vector<VYxENTITY>& grounds)
{
    const std::vector<Wall> walls = grounds.empty() ? std::vector<Wall>() : FindWalls(sketch);
    const LinesOver lines(sketch);
    const BBox reach = GetReach(grounds);
    const Borders before = Of(sketch);
    Borders borders;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto point = TQuRefCast<KYxPoint2>(geometry);
        if (!point || grounds.empty())
            continue;
        // An empty list is a note as well: the point lay on the ground away from its edges. It
        // keeps that status even when it happens to be on an edge now.
        if (const auto known = before.find(point->GetNodeId()); known != before.end() && known->second.empty()) {
            borders.insert(*known); // drawn elsewhere
            continue;
        }
        const PkGePoint2d place = point->GetPosition();
        const PkGePoint3d inPart = sketch.ToPart(place);
        std::vector<Wall> own;
        // Walls come into question if the point is on their line, or if a line of the sketch leads
        // from it to the other side.
        std::ranges::copy_if(walls, std::back_inserter(own), [&](const Wall& wall) {
            return IsOn(place, wall.line) || lines.LeadOver(*point, wall.line);
        });
        // Spares the search for the nearest place when no wall is near and the point is outside
        // the box of the ground.
        if (own.empty() && !reach.Contains(inPart))
            continue;
        const PkGePoint3d nearest = FindNearest(grounds, inPart);
        own = ChooseWalls(own, place, nearest, grounds, sketch);
        if (own.empty() && nearest.distanceTo(inPart) > PkGeContext::gTol.equalPoint())
            continue; // more lines may lead there
        // Creates the entry even if no wall was chosen. That empty entry marks a point on the
        // face, on which HasLeftGround relies.
        std::vector<Border>& noted = borders[point->GetNodeId()];
        // Within the tolerance the distance is set to exactly 0, because Hold tells points on the
        // edge from those over it by comparing with 0. The name is taken at the nearest place of
        // the ground.
        for (const auto& [body, face, line] : own)
            noted.push_back({body->GetIdAt(face, nearest), IsOn(place, line) ? 0 : Measure(place, line)});
    }
    return borders;
}

std::optional<kyx::SketchLine> KYxSketchBorders::Root::FindLine(const KYxPlanarSketch& sketch,
                                                                const PkGePoint2d& point) const
{
    // The leading colons reach the free functions, which this member of the same name would hide.
    std::optional<kyx::SketchLine> line = ::FindLine(face, sketch);
    const std::optional<kyx::SketchLine> behind = ::FindLine(back, sketch);
    if (!line)
        return {};
    // Both measures are negative within the wall, so their negated sum is its thickness: -3 and
    // -17 give 20.
    const double thickness = behind ? -Measure(point, *line) - Measure(point, *behind) : 0;
    // Moves the line from the front into the material, at most to the middle of the wall. A depth
    // of 3 stays 3 in a wall of 20 and becomes 2 when that is thinned to 4. With no back, or no
    // positive thickness, the full depth applies.
    line->offset -= thickness > 0 ? std::min(depth, thickness / 2) : depth;
    return line;
}

KYxSketchBorders::Roots KYxSketchBorders::FindRoots(const KYxPlanarSketch& sketch,
                                                    const std::vector<VYxENTITY>& grounds)
{
    const std::vector<Wall> walls = grounds.empty() ? std::vector<Wall>() : FindWalls(sketch);
    const LinesOver lines(sketch);
    const double nearby = kyx::byEye::kPixels * GetReach(grounds).Diagonal();
    const Roots before = RootsOf(sketch);
    Roots roots;
    for (const Points& outline : DivideByOutlines(sketch)) {
        // Fronts belong to a whole outline: a point may be rooted behind a wall through which
        // another line of the same outline leaves.
        const std::vector<Wall> fronts = FindFronts(outline, walls, lines, nearby, sketch);
        for (const TQuRef<KYxPoint2>& point : outline) {
            const PkGePoint2d place = point->GetPosition();
            const PkGePoint3d inPart = sketch.ToPart(place);
            // A point that lies off the ground by more than the allowance has no root in it.
            if (fronts.empty() || FindNearest(grounds, inPart).distanceTo(inPart) > nearby)
                continue;
            const auto known = before.find(point->GetNodeId());
            std::vector<Root> own = known == before.end() ? std::vector<Root>() : known->second;
            // Known roots stay as long as the point is on their line, so the depth from when it
            // was first drawn isn't replaced by one measured later.
            std::erase_if(own, [&](const Root& root) { // the point was moved away
                const auto line = root.FindLine(sketch, place);
                return !line || !IsOn(place, *line);
            });
            for (const Wall& front : fronts) {
                const double depth = -Measure(place, front.line);
                const auto findName = [&](const Wall& wall) {
                    return wall.body->GetIdAt(wall.face, vyx::closest_point(wall.face, inPart));
                };
                // One root per direction is enough. The line can be used untested for the known
                // roots, as those without one were just erased.
                const bool isKnown = std::ranges::any_of(own, [&](const Root& root) {
                    return root.FindLine(sketch, place)->across.isParallelTo(front.line.across);
                });
                // Depth is positive behind the front, so a point clearly before it isn't rooted
                // there. Its lines must also reach farther out than it lies from the front.
                if (isKnown || depth < -nearby || !lines.StandOut(*point, front.line))
                    continue;
                // Without a back that is farther away than the front, no root is noted.
                if (const Wall* back = FindBack(front, walls, place, inPart))
                    own.push_back({findName(front), findName(*back), depth});
            }
            if (!own.empty())
                roots.emplace(point->GetNodeId(), own);
        }
    }
    return roots;
}

// Without those from which the point was moved away.
std::vector<KYxSketchBorders::Border> KYxSketchBorders::FindKept(const std::vector<Border>& known,
                                                                 const KYxPoint2& point, const KYxPlanarSketch& sketch)
{
    std::vector<Border> kept;
    std::ranges::copy_if(known, std::back_inserter(kept), [&](const Border& border) {
        const auto line = FindLine(border.face, sketch);
        // A border whose face has no line at present is kept, since it can't be told whether the
        // point was moved away from it.
        return !line || IsOn(point.GetPosition(), *line);
    });
    return kept;
}

KYxSketchBorders::Borders KYxSketchBorders::FindAtWalls(const KYxPlanarSketch& sketch)
{
    const std::vector<Wall> walls = GoesItsOwnWay(sketch) ? std::vector<Wall>() : FindWalls(sketch);
    const Borders before = Of(sketch);
    Borders borders;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries()) {
        const auto point = TQuRefCast<KYxPoint2>(geometry);
        if (!point || walls.empty())
            continue;
        // Each point gets an entry, if need be an empty one, so the next time it is known and gets
        // no new walls just because it happens to touch them.
        std::vector<Border>& own = borders[point->GetNodeId()];
        if (const auto known = before.find(point->GetNodeId()); known != before.end()) {
            own = FindKept(known->second, *point, sketch);
            continue;
        }
        const PkGePoint3d inPart = sketch.ToPart(point->GetPosition());
        // Being on the line isn't enough, as the plane of a wall is endless; the point has to
        // touch the face as well. No distance is given, since the point is on the wall.
        for (const Wall& wall : walls)
            if (IsOn(point->GetPosition(), wall.line) && vyx::is_point_on_face(inPart, wall.face))
                own.push_back({wall.body->GetIdAt(wall.face, inPart)});
    }
    return borders;
}

bool KYxSketchBorders::AreOfWalls(const KYxPlanarSketch& sketch)
{
    // On a body the borders describe the edges of its face, not walls that a work plane meets, so
    // they don't count here.
    const bool isOnFace = bool(TQuRefCast<KYxBody>(sketch.GetSupport().node));
    const auto noted = isOnFace ? nullptr : TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted && std::ranges::any_of(noted->m_borders.Get(), [](const auto& each) { return !each.second.empty(); });
}

KYxSketchBorders::Boss KYxSketchBorders::FindBoss(const KYxPlanarSketch& sketch, const _GeomId& holder,
                                                  const BBox& drawn)
{
    if (drawn.IsEmpty())
        return {};
    const Maker maker = FindMaker(sketch, holder);
    // From the middle in the sketch through the part into the coordinates of the maker, where the
    // side is measured too. There the place can be compared after the maker has moved as a whole.
    const PkGePoint3d place = maker.toPart.inverse() * sketch.GetTransform() * drawn.Center();
    return {maker.FindSide(holder), place, drawn.Center()};
}

std::optional<PkGeVector3d> KYxSketchBorders::FindWay(const KYxPlanarSketch& sketch, const PkGePlane& plane)
{
    return FindWay(sketch, plane, HolderOf(sketch), BossOf(sketch));
}

std::optional<PkGeVector3d> KYxSketchBorders::FindWay(const KYxPlanarSketch& sketch, const PkGePlane& plane,
                                                      const _GeomId& holder, const Boss& before)
{
    // No value means that the way is unknown, which differs from a way of zero: either nothing was
    // noted, or the holder has no side any more.
    if (before.IsEmpty())
        return {};
    const Maker maker = FindMaker(sketch, holder);
    const kyx::FaceSide now = maker.FindSide(holder);
    if (now.reach.IsEmpty())
        return {};
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane.getCoordSystem(origin, x, y);
    // The noted place is shifted as its side has changed and taken to the part. In the plane's
    // axes, less the old middle, that is the way: from (10, 0) to (14, 0) it is (4, 0). Movement
    // of the maker is included, as toPart is the present one.
    const PkGeVector3d way = maker.toPart * (before.place + kyx::FindWay(before.side, now, before.place)) - origin;
    return PkGeVector3d{way.dotProduct(x) - before.middle.x, way.dotProduct(y) - before.middle.y, 0};
}

std::vector<KYxSketchBorders::Outline> KYxSketchBorders::FindOutlines(const KYxPlanarSketch& sketch,
                                                                      const _GeomId& face)
{
    const std::vector<VYxFACE> faces = face.IsEmpty() ? FindFacesInPlane(sketch) : std::vector<VYxFACE>();
    const BBox all = GetReach(FindPoints(sketch));
    std::map<_GeomId, Holders> holders;
    std::vector<Outline> outlines;
    for (const Points& points : DivideByOutlines(sketch)) {
        const _GeomId own = face.IsEmpty() ? FindFace(points, faces, sketch) : face;
        // One outline without a face gives up the whole list, so the outlines are noted all
        // together or not at all.
        if (own.IsEmpty())
            return {};
        // Kept per face, because building the holders searches the body for round walls.
        if (!holders.contains(own))
            holders.emplace(own, Holders(sketch, own));
        Outline& outline = outlines.emplace_back(holders.at(own).FindFor(GetReach(points), all));
        for (const TQuRef<KYxPoint2>& point : points)
            outline.points.push_back(point->GetNodeId());
    }
    return outlines;
}

void KYxSketchBorders::GoWithFaces(KYxPlanarSketch& sketch, kyx::SketchSystem& system)
{
    std::vector<Outline> outlines = OutlinesOf(sketch);
    kyx::SketchRest rest = KYxSketchRest::Of(sketch);
    // The axes are treated separately, as an outline may be held along one and be free to go along
    // the other.
    for (const int axis : {0, 1}) {
        // Ways closer than the tolerance count as the same key, so outlines that go equally far
        // fall into one group and are moved together.
        const auto isLess = [](double one, double other) { return one < other - PkGeContext::gTol.equalPoint(); };
        std::map<double, std::vector<Outline*>, decltype(isLess)> groups; // by the way that they still have to go
        for (Outline& outline : outlines)
            if (const auto way = FindWay(sketch, sketch.GetPlane(), outline.holder, outline.boss))
                groups[(PkGePoint3d::kOrigin + *way)[axis] - outline.gone[axis]].push_back(&outline);
        // By the tolerant comparison this removes the whole group whose way is nearly 0.
        groups.erase(0);
        for (auto& [way, group] : groups) {
            // Must come before the group is moved: it takes out the outlines that something else
            // holds, and their way is then not noted as gone.
            KeepLoose(group, axis, sketch, system);
            for (Outline* outline : group) {
                outline->gone[axis] += way;
                for (const TQuRef<KYxPoint2>& point : outline->FindPoints(sketch)) {
                    const PkGePoint2d place = point->GetPosition();
                    // Without a noted rest the point starts from where it is now; a noted one is
                    // shifted further. Just the coordinate of this axis changes.
                    rest.try_emplace(point->GetNodeId(), std::vector{place.x, place.y}).first->second[axis] += way;
                }
            }
        }
    }
    // Nothing has moved, so neither attribute is written.
    if (outlines == OutlinesOf(sketch))
        return;
    TQu::FindAttribute<KYxSketchBorders>(sketch)->m_outlines = outlines;
    KYxSketchRest::Set(sketch, rest);
}

// Without those that are held along the axis, if only by one that stays, and without the others in their rows.
void KYxSketchBorders::KeepLoose(std::vector<Outline*>& outlines, int axis, const KYxPlanarSketch& sketch,
                                 kyx::SketchSystem& system)
{
    using Variables = std::vector<kyx::SketchSystem::Variable>;
    const auto findPlaces = [&](const Outline* outline) {
        Variables places;
        for (const TQuRef<KYxPoint2>& point : outline->FindPoints(sketch))
            places.push_back(system.Of(*point)[axis]);
        return places;
    };
    // Fixed coordinates alone decide as long as there are some. Only when none is fixed is the
    // system asked which ones are bound by what lies outside this group.
    const auto findBound = [&] {
        Variables places, bound;
        for (const Outline* outline : outlines)
            std::ranges::copy(findPlaces(outline), std::back_inserter(places));
        std::ranges::copy_if(places, std::back_inserter(bound), [&](auto each) { return system.IsFixed(each); });
        return bound.empty() ? system.FindBound(places) : bound;
    };
    Variables bound;
    const auto isBound = [&](const Outline* outline) {
        return std::ranges::any_of(findPlaces(outline), [&](auto each) { return std::ranges::count(bound, each); });
    };
    // In a row means nearly level along the axis compared with how far apart they are, on the same
    // holder. An outline is in a row with itself, as both distances are 0, and so the held ones
    // are removed as well.
    const auto areInRow = [&](const Outline* one, const Outline* other) {
        const PkGePoint3d here = GetReach(one->FindPoints(sketch)).Center(),
                          there = GetReach(other->FindPoints(sketch)).Center();
        return one->holder == other->holder &&
               std::abs(here[axis] - there[axis]) <= kyx::byEye::kRow * here.distanceTo(there);
    };
    std::vector<Outline*> held;
    // Repeated because what is taken out stays behind and may hold others that were free to go
    // with it. Each turn that finds something held removes at least that, so the loop ends.
    do {
        bound = findBound();
        held.clear();
        std::ranges::copy_if(outlines, std::back_inserter(held), isBound);
        std::erase_if(outlines, [&](const Outline* each) {
            return std::ranges::any_of(held, [&](const Outline* other) { return areInRow(each, other); });
        });
    } while (!held.empty());
}

std::vector<TQuRef<KYxPoint2>> KYxSketchBorders::Outline::FindPoints(const KYxPlanarSketch& sketch) const
{
    std::vector<TQuRef<KYxPoint2>> found;
    // Points deleted since the outline was noted are passed over.
    for (const uint32_t id : points)
        if (const auto point = TQuRefCast<KYxPoint2>(sketch.GetFragment()->GetNode(id)))
            found.push_back(point);
    return found;
}

void KYxSketchBorders::Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system)
{
    // Gives the solver the ground as it was drawn and as it is now, both in the coordinates of the
    // sketch.
    if (const BBox drawn = GroundOf(sketch); !drawn.IsEmpty())
        system.SetGround(drawn, GetReach(FindGrounds(sketch)).TransformedBy(sketch.GetTransform().inverse()));
    if (IsAroundBore(sketch))
        system.SetBoreInGround(BossOf(sketch).middle);
    struct Held
    {
        TQuRef<KYxPoint2> point;
        kyx::SketchLine line;
        bool isOver; // it was drawn over the edge, not on it
    };
    std::vector<Held> held;
    // Many points may share a wall, so its line is looked up once per name, and a failed search is
    // remembered too.
    std::map<_GeomId, std::optional<kyx::SketchLine>> edges;
    for (const auto& [id, borders] : Of(sketch))
        for (const Border& border : borders) {
            const auto [edge, isNew] = edges.try_emplace(border.face);
            if (isNew)
                edge->second = FindLine(border.face, sketch);
            const auto& line = edge->second;
            // The line is shifted by the noted distance. A point 3 beyond a wall at 10 is kept at
            // 13, and at 28 when the wall has moved to 25. Points or lines that are gone are
            // skipped.
            if (const auto point = TQuRefCast<KYxPoint2>(sketch.GetFragment()->GetNode(id)); point && line)
                held.push_back({point, {line->across, line->offset + border.distance}, border.distance != 0});
        }
    const bool isCutOut = IsCutOut(sketch);
    // Roots would hold an outline near the front of a wall, which isn't wanted for one that is cut
    // into the material.
    if (!isCutOut)
        for (const auto& [id, roots] : RootsOf(sketch))
            for (const Root& root : roots)
                if (const auto point = TQuRefCast<KYxPoint2>(sketch.GetFragment()->GetNode(id)))
                    if (const auto line = root.FindLine(sketch, point->GetPosition()))
                        held.push_back({point, *line, false});
    const LinesOver lines(sketch);
    // As a lug does, from its foot that is held: only its own values say how far.
    const auto standsOut = [&](const Held& end) {
        const Points joined = lines.FindJoined(*end.point);
        // The end was drawn over the edge and is joined by a line to a point held on a parallel
        // line. Holding both would fix the length between them from outside, against the sketch's
        // own dimensions.
        return end.isOver && !isCutOut && std::ranges::any_of(held, [&](const Held& foot) {
                   return !foot.isOver && foot.line.across.isParallelTo(end.line.across) &&
                          std::ranges::count(joined, foot.point);
               });
    };
    for (const Held& each : held)
        if (!standsOut(each))
            system.KeepOnLine(system.Of(*each.point), each.line, each.isOver);
}

bool KYxSketchBorders::HasLeftGround(const KYxPlanarSketch& sketch)
{
    // Applies to sketches around a bore; for others the box stays empty and the answer is no.
    const BBox drawn = IsAroundBore(sketch) ? GroundOf(sketch) : BBox();
    if (drawn.IsEmpty())
        return false;
    const std::vector<VYxENTITY> grounds = FindGrounds(sketch);
    const BBox now = GetReach(grounds).TransformedBy(sketch.GetTransform().inverse());
    const Borders borders = Of(sketch);
    const auto wasOnFace = [&](const KYxPoint2& point) { // and not only beside its round outline
        const auto noted = borders.find(point.GetNodeId());
        // An empty entry marks a point noted on the face itself; a missing one says nothing of the
        // kind.
        return noted != borders.end() && noted->second.empty();
    };
    return !now.IsEmpty() && std::ranges::any_of(FindPoints(sketch), [&](const TQuRef<KYxPoint2>& point) {
        const PkGePoint3d place{point->GetPosition().x, point->GetPosition().y, 0};
        // Only points within the old ground can leave it. They have left when they are outside the
        // new box, or were on the face and are now beyond its outer edge, which the box alone
        // wouldn't show at a rounded outline.
        return drawn.Contains(place) &&
               (!now.Contains(place) || (wasOnFace(*point) && IsBeside(grounds, sketch.ToPart(point->GetPosition()))));
    });
}

void KYxSketchBorders::Copy(const KYxPlanarSketch& original, KYxPlanarSketch& copy, const KYxTemplateCopy& copies)
{
    Borders borders;
    // Node numbers and face names of the original mean nothing in the copy, so both are
    // translated, and an entry with no counterpart is dropped. Entries without borders aren't
    // carried over.
    for (const auto& [id, own] : Of(original))
        if (const TQuRef<KYxNode> point = copies.CopyOf(original.GetFragment()->GetNode(id)))
            for (const Border& border : own)
                if (const _GeomId copied = copies.FindCopied(border.face); !copied.IsEmpty())
                    borders[point->GetNodeId()].push_back({copied, border.distance});
    Roots roots;
    // The face must have a counterpart, or the root is dropped; the back is passed on as it is
    // found.
    for (const auto& [id, own] : RootsOf(original))
        if (const TQuRef<KYxNode> point = copies.CopyOf(original.GetFragment()->GetNode(id)))
            for (const Root& root : own)
                if (const _GeomId copied = copies.FindCopied(root.face); !copied.IsEmpty())
                    roots[point->GetNodeId()].push_back({copied, copies.FindCopied(root.back), root.depth});
    // Of the Boss just the middle is taken along, which Hold needs for the bore in the ground. Its
    // side and place refer to the maker of the original, and without them the copy isn't moved by
    // FindWay.
    Set(copy, borders, GroundOf(original), {{}, {}, BossOf(original).middle},
        IsAroundBore(original) ? copies.FindCopied(HolderOf(original)) : _GeomId(), {}, roots);
}

KYxSketchBorders::Borders KYxSketchBorders::Of(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted ? noted->m_borders.Get() : Borders();
}

KYxSketchBorders::Roots KYxSketchBorders::RootsOf(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted ? noted->m_roots.Get() : Roots();
}

BBox KYxSketchBorders::GroundOf(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    if (!noted)
        return {};
    const std::vector<Outline>& outlines = noted->m_outlines;
    // If an outline is held by the support face itself, the ground has gone as far as that
    // outline, so the noted box is shifted by the same way. Otherwise the box is returned as it
    // was noted.
    const auto own = std::ranges::find(outlines, sketch.GetSupport().entity, &Outline::holder);
    const PkGeVector3d gone = own == outlines.end() ? PkGeVector3d() : own->gone.asVector();
    return BBox(noted->m_groundFrom, noted->m_groundTo).TransformedBy(PkGeMatrix3d().setToTranslation(gone));
}

KYxSketchBorders::Boss KYxSketchBorders::BossOf(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted ? noted->m_boss.Get() : Boss();
}

_GeomId KYxSketchBorders::HolderOf(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    // A bore is stored just when it differs from the face, so an empty one stands for the face on
    // which the sketch lies.
    return noted && !noted->m_bore->IsEmpty() ? noted->m_bore.Get() : sketch.GetSupport().entity;
}

bool KYxSketchBorders::IsAroundBore(const KYxPlanarSketch& sketch)
{
    return HolderOf(sketch) != sketch.GetSupport().entity;
}

std::vector<KYxSketchBorders::Outline> KYxSketchBorders::OutlinesOf(const KYxPlanarSketch& sketch)
{
    const auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    return noted ? noted->m_outlines.Get() : std::vector<Outline>();
}

void KYxSketchBorders::Set(KYxPlanarSketch& sketch, const Borders& borders, const BBox& ground, const Boss& boss,
                           const _GeomId& bore, const std::vector<Outline>& outlines, const Roots& roots)
{
    auto noted = TQu::FindAttribute<KYxSketchBorders>(sketch);
    // With no borders, ground or Boss the attribute is removed; roots and outlines alone don't
    // keep it. The getters then return their empty defaults.
    if (borders.empty() && ground.IsEmpty() && boss.IsEmpty()) {
        TQuRefDeleteTarget(noted);
        return;
    }
    if (!noted)
        noted = KYxNewAttribute<KYxSketchBorders>(sketch, *sketch.GetSegment());
    noted->m_borders = borders;
    noted->m_roots = roots;
    noted->m_groundFrom = ground.Min();
    noted->m_groundTo = ground.Max();
    noted->m_boss = boss;
    noted->m_bore = bore;
    noted->m_outlines = outlines;
}
