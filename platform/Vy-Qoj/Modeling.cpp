/*
 * Builds solids, sheets and wires with the kernel, names their faces and combines them. The
 * creators test their sizes first, then work inside Operate and hand the shape with its faces and
 * their roles to Finish, which forms the names. Extrusions sort their outlines into borders and
 * holes by how deep they are nested, and copies carry the names over to the new faces. Combining
 * goes down a ladder of attempts: tools at once, one by one, solid by solid, with other tolerances
 * and angles, and at last with the tool in halves. An empty body stands for failure.
 */
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/KnownResults.h"
#include "Vy-Qoj/Loft.h"

#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/Combination.h"
#include "Vy-Qoj/Operation.h"
#include "Vy-Qoj/Probe.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <BOPTools_AlgoTools3D.hxx>
#include <BRepAdaptor_Surface.hxx>
#include <BRepAlgoAPI_Cut.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepBuilderAPI_MakePolygon.hxx>
#include <BRepBuilderAPI_MakeWire.hxx>
#include <BRepBuilderAPI_Transform.hxx>
#include <BRepCheck_Analyzer.hxx>
#include <BRepClass_FaceClassifier.hxx>
#include <BRepExtrema_DistShapeShape.hxx>
#include <BRepGProp.hxx>
#include <BRepLib.hxx>
#include <BRepOffsetAPI_ThruSections.hxx>
#include <BRepPrimAPI_MakeBox.hxx>
#include <BRepPrimAPI_MakeCone.hxx>
#include <BRepPrimAPI_MakeCylinder.hxx>
#include <BRepPrimAPI_MakePrism.hxx>
#include <BRepPrimAPI_MakeRevol.hxx>
#include <BRepPrimAPI_MakeSphere.hxx>
#include <BRepPrimAPI_MakeTorus.hxx>
#include <BRepPrim_Cone.hxx>
#include <BRepPrim_Cylinder.hxx>
#include <BRepPrim_Sphere.hxx>
#include <BRepPrim_Torus.hxx>
#include <BRepTools.hxx>
#include <BRep_Builder.hxx>
#include <BinTools.hxx>
#include <GProp_GProps.hxx>
#include <IntTools_Context.hxx>
#include <TopTools_ListOfShape.hxx>
#include <TopoDS_Wire.hxx>

#include <cmath>
#include <limits>
#include <sstream>

namespace {

using vyx::Point;
using Role = std::pair<TopoDS_Shape, const char*>;

// Where round faces have their seams follows from the axis, but not from what rounding has left in that.
gp_Ax2 Axes(const PkGePoint3d& origin, const PkGeVector3d& axis)
{
    // An axis of (1e-17, 0, 1) gets the same X direction as (0, 0, 1). The rounded axis serves for
    // this choice alone, and the exact one stays the main direction.
    constexpr double kNothing = 1e-9;
    const auto round = [](double part) { return std::abs(part) < kNothing ? 0 : part; };
    const gp_Dir exact(axis.x, axis.y, axis.z), rounded(round(exact.X()), round(exact.Y()), round(exact.Z()));
    return {Point(origin), exact, gp_Ax2(Point(origin), rounded).XDirection()};
}

// With larger numbers, or with none at all, the kernel computes for good.
bool IsWithinReach(double length)
{
    // A comparison with what isn't a number is false, so that is refused here too.
    return std::abs(length) <= vyx::get_largest_size();
}
bool IsWithinReach(const PkGePoint3d& point)
{
    return IsWithinReach(point.x) && IsWithinReach(point.y) && IsWithinReach(point.z);
}
bool IsSize(double length) // from what is shorter the kernel makes solids without volume
{
    // Zero and negative lengths fail as well.
    return length > vyx::get_resabs() && IsWithinReach(length);
}

VYxBODY Finish(const TopoDS_Shape& shape, std::span<const Role> roles, const VYxMaker& maker)
{
    // The map counts from one and gives zero for a face it doesn't have, so a role without a face
    // in the shape is passed over. It ignores orientation, which is why names still fit after a
    // solid has been turned inside out.
    TopTools_IndexedMapOfShape faces;
    TopExp::MapShapes(shape, TopAbs_FACE, faces);
    std::vector<std::string> names(faces.Extent());
    // Feature 12 with an empty piece and the role "top" makes "12.top". Other functions here take
    // names apart at the dot, so the form must stay. A face without a role keeps an empty name.
    for (const auto& [face, role] : roles)
        if (const int index = faces.FindIndex(face))
            names[index - 1] = std::to_string(maker.feature) + "." + maker.piece + role;
    return VYxBODY(std::make_shared<const VYxBodyData>(shape, std::move(names), maker.owner));
}

// A solid of revolution; cones may lack an end.
template <class Solid> VYxBODY FinishRound(const TopoDS_Shape& shape, Solid& solid, const VYxMaker& maker)
{
    // A cone with a tip lacks the end there, and balls and rings have neither, so the ends are
    // asked for only where they exist.
    std::vector<Role> roles{{solid.LateralFace(), "side"}};
    if (solid.HasBottom())
        roles.emplace_back(solid.BottomFace(), "bottom");
    if (solid.HasTop())
        roles.emplace_back(solid.TopFace(), "top");
    return Finish(shape, roles, maker);
}

struct Polygon
{
    std::vector<TopoDS_Edge> edges; // from the first point on
    TopoDS_Face face;               // null when the points aren't the corners of a planar polygon
};

Polygon MakePolygon(std::span<const PkGePoint3d> corners)
{
    BRepBuilderAPI_MakePolygon outline;
    Polygon polygon;
    for (const PkGePoint3d& corner : corners) {
        // The first corner makes no edge, nor does one that equals the corner before it: A, A, B,
        // C gives three edges with the closing one. So sides are counted by edges and not by
        // corners.
        outline.Add(Point(corner));
        if (outline.Added() && !outline.Edge().IsNull())
            polygon.edges.push_back(outline.Edge());
    }
    outline.Close();
    polygon.edges.push_back(outline.Edge());
    // The flag demands a plane, so corners that don't lie in one leave the face null.
    BRepBuilderAPI_MakeFace face(outline.Wire(), true);
    if (corners.size() >= 3 && face.IsDone() && BRepCheck_Analyzer(face).IsValid()) // it may cross itself
        polygon.face = face.Face();
    return polygon;
}

} // namespace

// Holds for each coordinate by itself, so a body may reach from -1e6 to 1e6.
double vyx::get_largest_size()
{
    return 1e6; // ten kilometres
}

VYxBODY vyx::create_box(const PkGePoint3d& corner, const PkGePoint3d& opposite, const VYxMaker& maker)
{
    if (!IsWithinReach(corner) || !IsWithinReach(opposite))
        return {};
    return Operate("create_box", [&] {
        BRepPrimAPI_MakeBox box(Point(corner), Point(opposite));
        const TopoDS_Shape shape = box.Solid();
        // The kernel calls the ends along X back and front and those along Y left and right. Here
        // left and right lie along X, and front and back along Y.
        const Role roles[] = {{box.BackFace(), "left"},  {box.FrontFace(), "right"},   {box.LeftFace(), "front"},
                              {box.RightFace(), "back"}, {box.BottomFace(), "bottom"}, {box.TopFace(), "top"}};
        return Finish(shape, roles, maker);
    });
}

// The base is the centre of the bottom. The axis gives just the direction, and its length doesn't
// count.
VYxBODY vyx::create_cylinder(const PkGePoint3d& base, const PkGeVector3d& axis, double radius, double height,
                             const VYxMaker& maker)
{
    if (!IsWithinReach(base) || !IsSize(radius) || !IsSize(height))
        return {};
    return Operate("create_cylinder", [&] {
        BRepPrimAPI_MakeCylinder cylinder(Axes(base, axis), radius, height);
        return FinishRound(cylinder.Solid(), cylinder.Cylinder(), maker);
    });
}

VYxBODY vyx::create_cone(const PkGePoint3d& base, const PkGeVector3d& axis, double bottomRadius, double topRadius,
                         double height, const VYxMaker& maker)
{
    // The kernel makes no cone of equal radii.
    if (bottomRadius == topRadius)
        return create_cylinder(base, axis, bottomRadius, height, maker);
    // The smaller radius may be zero, which gives a tip, but the larger one must be a real size.
    const double smaller = std::min(bottomRadius, topRadius), larger = std::max(bottomRadius, topRadius);
    if (!IsWithinReach(base) || !(smaller >= 0) || !IsSize(larger) || !IsSize(height))
        return {};
    return Operate("create_cone", [&] {
        BRepPrimAPI_MakeCone cone(Axes(base, axis), bottomRadius, topRadius, height);
        return FinishRound(cone.Solid(), cone.Cone(), maker);
    });
}

// A whole ball has a single face, and TurnBall recognises it by that.
VYxBODY vyx::create_sphere(const PkGePoint3d& center, double radius, const VYxMaker& maker)
{
    if (!IsWithinReach(center) || !IsSize(radius))
        return {};
    return Operate("create_sphere", [&] {
        // The kernel fails where a pole lies on another face, so they lie where no part has anything.
        BRepPrimAPI_MakeSphere sphere(gp_Ax2(Point(center), gp_Dir(0.48, 0.6, 0.64)), radius);
        return FinishRound(sphere.Solid(), sphere.Sphere(), maker);
    });
}

VYxBODY vyx::create_torus(const PkGePoint3d& center, const PkGeVector3d& axis, double major, double minor,
                          const VYxMaker& maker)
{
    // With equal radii the ring would already touch itself in the middle, so that is refused too.
    const bool cutsItself = minor >= major;
    if (!IsWithinReach(center) || !IsSize(major) || !IsSize(minor) || cutsItself)
        return {};
    return Operate("create_torus", [&] {
        BRepPrimAPI_MakeTorus torus(Axes(center, axis), major, minor);
        return FinishRound(torus.Solid(), torus.Torus(), maker);
    });
}

VYxBODY vyx::create_sheet(std::span<const PkGePoint3d> profile, const VYxMaker& maker)
{
    if (!std::ranges::all_of(profile, [](const PkGePoint3d& corner) { return IsWithinReach(corner); }))
        return {};
    return Operate("create_sheet", [&]() -> VYxBODY {
        // Corners that cross or don't lie in a plane give no face, and then the body is empty.
        const Polygon polygon = MakePolygon(profile);
        const Role roles[] = {{polygon.face, "sheet"}};
        return polygon.face.IsNull() ? VYxBODY() : Finish(polygon.face, roles, maker);
    });
}

VYxBODY vyx::create_wire(std::span<const PkGePoint3d> points, const VYxMaker& maker)
{
    if (!std::ranges::all_of(points, [](const PkGePoint3d& point) { return IsWithinReach(point); }))
        return {};
    return Operate("create_wire", [&]() -> VYxBODY {
        BRepBuilderAPI_MakePolygon polygon;
        for (const PkGePoint3d& point : points)
            polygon.Add(Point(point));
        // Without two different points there is no edge, and the result is empty. A wire has no
        // faces, so there are no roles, and it isn't closed here as a polygon would be.
        return polygon.IsDone() ? Finish(polygon.Wire(), {}, maker) : VYxBODY();
    });
}

VYxBODY vyx::create_prism(std::span<const PkGePoint3d> profile, const PkGeVector3d& direction, const VYxMaker& maker)
{
    // Tests both ends of the way, since a corner within reach may be moved out of it.
    const auto isWithinReach = [&](const PkGePoint3d& corner) {
        return IsWithinReach(corner) && IsWithinReach(corner + direction);
    };
    if (!std::ranges::all_of(profile, isWithinReach))
        return {};
    return Operate("create_prism", [&]() -> VYxBODY {
        const auto [edges, face] = MakePolygon(profile);
        if (face.IsNull())
            return {};
        BRepPrimAPI_MakePrism prism(face, gp_Vec(direction.x, direction.y, direction.z));
        TopoDS_Solid solid = TopoDS::Solid(prism.Shape());
        // When the direction goes against the normal of the profile, the kernel's solid is inside
        // out. This turns it so that the material is inside.
        BRepLib::OrientClosedSolid(solid);
        // The roles hold bare pointers into these strings, so the list must be complete before the
        // first pointer is taken: growing it would move them. It also has to live until Finish has
        // copied the names.
        std::vector<std::string> sides;
        for (size_t i = 1; i <= edges.size(); ++i)
            sides.push_back("side" + std::to_string(i));
        std::vector<Role> roles{{prism.FirstShape(), "bottom"}, {prism.LastShape(), "top"}};
        // The order of the edges gives the numbers: side1 rises from the edge that starts at the
        // first corner.
        for (size_t i = 0; i < edges.size(); ++i)
            roles.emplace_back(prism.Generated(edges[i]).First(), sides[i].c_str());
        return Finish(solid, roles, maker);
    });
}

namespace {
// Points to the caller's outline and to other regions, so neither may move while it is in use.
struct Region
{
    const std::vector<vyx::OutlineCurve>* outline;
    TopoDS_Wire wire{};
    TopoDS_Face face{}; // of all that is inside
    double area = 0;
    Bnd_Box box{};
    gp_Pnt inside{};
    std::vector<const Region*> around{};

    // Outlines nested in each other are solid and hole by turns: nothing around is solid, one
    // around is a hole, two around is an island in that hole.
    bool IsHole() const { return around.size() % 2 == 1; }
    bool IsHoleOf(const Region& other) const
    {
        // The hole must be exactly one level deeper. With four nested outlines the innermost has
        // three around it, so it belongs to the island with two and not to the outermost with
        // none.
        return around.size() == other.around.size() + 1 && std::ranges::count(around, &other);
    }
};

// Null when the curves don't bound anything.
Region MakeRegion(const std::vector<vyx::OutlineCurve>& outline)
{
    TopTools_ListOfShape edges;
    for (const vyx::OutlineCurve& each : outline)
        edges.Append(vyx::MakeKernelShape(*each.curve));
    // Given as a list, the edges may come in any order as long as they connect.
    BRepBuilderAPI_MakeWire wire;
    wire.Add(edges);
    Region region{.outline = &outline};
    if (!wire.IsDone())
        return region;
    region.wire = wire.Wire();
    // An outline that isn't flat or crosses itself keeps its wire but gets no face. Extrusions and
    // revolutions need the face, while a loft is content with the wire.
    if (BRepBuilderAPI_MakeFace face(region.wire, true); face.IsDone() && BRepCheck_Analyzer(face).IsValid())
        region.face = face.Face();
    else
        return region;
    GProp_GProps surface;
    BRepGProp::SurfaceProperties(region.face, surface);
    region.area = surface.Mass();
    BRepBndLib::Add(region.face, region.box);
    gp_Pnt2d onFace;
    // A point well inside the face, by which create_extrusion decides what encloses what.
    BOPTools_AlgoTools3D::PointInFace(region.face, region.inside, onFace, new IntTools_Context);
    return region;
}

gp_Pnt MiddleOfEdge(const TopoDS_Edge& edge)
{
    double start, end;
    const opencascade::handle<Geom_Curve> curve = BRep_Tool::Curve(edge, start, end);
    // Halfway by the parameter of the curve, which needn't be half of its length.
    return curve->Value((start + end) / 2);
}

// The middle of the edge is compared, because its ends lie on two curves at once. A search by
// distance also works for edges that Pierce has cut out anew. The result refers to the caller's
// outline, so pointers into it outlast this call. At least one curve is needed.
const std::string& NameSide(const TopoDS_Edge& edge, const std::vector<const Region*>& regions)
{
    const PkGePoint3d middle = Point(MiddleOfEdge(edge));
    const std::string* nearest = nullptr;
    double distance = std::numeric_limits<double>::infinity();
    for (const Region* region : regions)
        for (const vyx::OutlineCurve& each : *region->outline)
            if (const double other = each.curve->distanceTo(middle); other < distance) {
                distance = other;
                nearest = &each.side;
            }
    return *nearest;
}

// One body of solids that have nothing in common. The kernel isn't always equal to those that touch.
VYxBODY Gather(const std::vector<VYxBODY>& solids)
{
    // A single body is returned as it is. No bodies at all, or an empty one among several, make an
    // empty result.
    if (solids.size() < 2 || !std::ranges::all_of(solids, [](const VYxBODY& solid) { return bool(solid); }))
        return solids.size() == 1 ? solids.front() : VYxBODY();
    TopoDS_Compound all;
    const BRep_Builder builder;
    builder.MakeCompound(all);
    for (const VYxBODY& solid : solids)
        builder.Add(all, solid.GetData()->shape);
    TopTools_IndexedMapOfShape faces;
    TopExp::MapShapes(all, TopAbs_FACE, faces);
    std::vector<std::string> names(faces.Extent());
    // The faces may be numbered differently in the compound, so each name is put where the map
    // finds its face.
    for (const VYxBODY& solid : solids)
        for (size_t i = 0; i < solid.GetData()->faces.size(); ++i)
            names[faces.FindIndex(solid.GetData()->faces[i]) - 1] = solid.GetData()->GetWholeName(i);
    return VYxBODY(std::make_shared<const VYxBodyData>(all, std::move(names), solids.front().GetData()->owner));
}

bool Touch(const Region& one, const Region& other)
{
    // Boxes are compared first, for the whole and then for single edges, as the exact distance
    // costs far more.
    if (one.box.IsOut(other.box))
        return false;
    for (TopExp_Explorer edge(one.wire, TopAbs_EDGE); edge.More(); edge.Next()) {
        Bnd_Box box;
        BRepBndLib::Add(edge.Current(), box);
        if (!box.IsOut(other.box) &&
            BRepExtrema_DistShapeShape(edge.Current(), other.wire).Value() <= vyx::get_resabs())
            return true;
    }
    return false;
}

// What the holes leave. The border and the holes have a corner in common where they touch, and there may be several
// pieces then.
std::vector<TopoDS_Face> Pierce(const Region& region, std::span<const Region* const> holes)
{
    bool isTouched = false;
    // Compares each hole with the border and with the holes before it, so that a pair comes up
    // once.
    for (size_t i = 0; i < holes.size() && !isTouched; ++i)
        isTouched = Touch(region, *holes[i]) ||
                    std::ranges::any_of(holes.first(i), [&](const Region* other) { return Touch(*other, *holes[i]); });
    if (!isTouched) {
        // Nothing touches, so the holes can be added as inner wires without a cut. The hole is
        // first filled on the same surface, which gives its wire the direction of a border there,
        // however its curves were drawn. Reversed, it bounds a hole.
        BRepBuilderAPI_MakeFace pierced(region.face);
        for (const Region* hole : holes) {
            const BRepBuilderAPI_MakeFace filled(BRep_Tool::Surface(region.face), hole->wire);
            pierced.Add(TopoDS::Wire(BRepTools::OuterWire(filled).Reversed())); // holes go the other way
        }
        return {pierced.Face()};
    }
    TopTools_ListOfShape whole, parts;
    whole.Append(region.face);
    for (const Region* hole : holes)
        parts.Append(hole->face);
    // Wires with a common corner can't serve as border and hole of one face, so the kernel cuts
    // the holes out, which may divide the face.
    BRepAlgoAPI_Cut cut;
    cut.SetArguments(whole);
    cut.SetTools(parts);
    cut.Build();
    std::vector<TopoDS_Face> pieces;
    for (TopExp_Explorer piece(cut.Shape(), TopAbs_FACE); piece.More(); piece.Next())
        pieces.push_back(TopoDS::Face(piece.Current()));
    return pieces;
}

std::vector<VYxBODY> ExtrudeRegion(const Region& region, std::span<const Region* const> holes, const gp_Vec& way,
                                   const VYxMaker& maker)
{
    // The edges of a pierced face come from the border or from a hole, so both are searched for
    // the names of the sides.
    std::vector<const Region*> regions(holes.begin(), holes.end());
    regions.push_back(&region);
    std::vector<VYxBODY> solids;
    for (const TopoDS_Face& face : Pierce(region, holes)) {
        BRepPrimAPI_MakePrism prism(face, way);
        TopoDS_Solid solid = TopoDS::Solid(prism.Shape());
        BRepLib::OrientClosedSolid(solid);
        std::vector<Role> roles{{prism.FirstShape(), "bottom"}, {prism.LastShape(), "top"}};
        for (TopExp_Explorer edge(face, TopAbs_EDGE); edge.More(); edge.Next())
            if (const TopTools_ListOfShape& side = prism.Generated(edge.Current()); !side.IsEmpty())
                roles.emplace_back(side.First(), NameSide(TopoDS::Edge(edge.Current()), regions).c_str());
        solids.push_back(Finish(solid, roles, maker));
    }
    return solids;
}

std::string Describe(std::span<const std::vector<vyx::OutlineCurve>> outlines, const PkGeVector3d& direction,
                     const VYxMaker& maker)
{
    // Whatever the result depends on must go into this text, or different extrusions would share a
    // result. The owner is handed over beside it.
    std::ostringstream input;
    // With 17 digits no two doubles read the same: 0.1 + 0.2 stays apart from 0.3.
    input.precision(17);
    input << "extrusion " << maker.feature << ' ' << maker.piece << ' ' << direction.x << ' ' << direction.y << ' '
          << direction.z << '\n';
    TopoDS_Compound curves;
    const BRep_Builder builder;
    builder.MakeCompound(curves);
    for (const std::vector<vyx::OutlineCurve>& outline : outlines) {
        for (const vyx::OutlineCurve& each : outline) {
            input << each.side << '\t';
            builder.Add(curves, vyx::MakeKernelShape(*each.curve));
        }
        // Ends the line after each outline, so that the same curves grouped differently make
        // another text.
        input << '\n';
    }
    BinTools::Write(curves, input);
    return input.str();
}
} // namespace

VYxBODY vyx::create_extrusion(std::span<const std::vector<OutlineCurve>> outlines, const PkGeVector3d& direction,
                              const VYxMaker& maker)
{
    if (!IsSize(direction.length()))
        return {};
    // Looks at where each curve starts, before and after the way of the extrusion.
    for (const std::vector<OutlineCurve>& outline : outlines)
        for (const OutlineCurve& each : outline)
            if (!IsWithinReach(each.curve->startPoint()) || !IsWithinReach(each.curve->startPoint() + direction))
                return {};
    const auto make = [&]() -> VYxBODY {
        std::vector<Region> regions;
        for (const std::vector<OutlineCurve>& outline : outlines) {
            regions.push_back(MakeRegion(outline));
            if (regions.back().face.IsNull())
                return {};
        }
        // The regions refer to each other by address, so this waits until the list has stopped
        // growing. The smaller area must be strictly smaller, which keeps a region from enclosing
        // itself.
        for (Region& inner : regions)
            for (const Region& outer : regions)
                // They may touch, so no point of an outline would do.
                if (inner.area < outer.area && !outer.box.IsOut(inner.inside) &&
                    BRepClass_FaceClassifier(outer.face, inner.inside, get_resabs()).State() == TopAbs_IN)
                    inner.around.push_back(&outer);
        // Each outline that is no hole starts a solid, also an island inside a hole.
        std::vector<std::vector<const Region*>> borders; // of each solid, its own outline first
        for (const Region& region : regions) {
            if (region.IsHole())
                continue;
            std::vector<const Region*>& border = borders.emplace_back(std::vector{&region});
            for (const Region& other : regions)
                if (other.IsHoleOf(region))
                    border.push_back(&other);
        }
        std::vector<VYxBODY> united;
        for (const std::vector<const Region*>& border : borders) {
            // A border whose holes touch it may fall into several pieces, which are united here.
            // With a single piece there is nothing to add to it.
            const std::vector<VYxBODY> pieces = ExtrudeRegion(*border.front(), std::span(border).subspan(1),
                                                              gp_Vec(direction.x, direction.y, direction.z), maker);
            united.push_back(combine(pieces.front(), std::span(pieces).subspan(1), BooleanOp::Unite));
        }
        return Gather(united);
    };
    return VYxKnownResults::FindOrMake([&] { return Describe(outlines, direction, maker); }, maker.owner,
                                       [&] { return Operate("create_extrusion", make); });
}

// Sweeps the bottom faces of an extrusion in another direction without its outlines. The new sides
// take over the roles of the old ones that met the same edges of the bottom.
VYxBODY vyx::extrude_again(const VYxBODY& extrusion, const PkGeVector3d& direction, const VYxMaker& maker)
{
    if (!extrusion || !IsSize(direction.length()))
        return {};
    return Operate("extrude_again", [&]() -> VYxBODY {
        const VYxBodyData& data = *extrusion.GetData();
        const auto getRole = [&](size_t face) {
            const std::string& name = data.faceNames[face];
            // Takes what is between the first dot and the tilde: "12.side3~2" becomes "side3".
            // Without a tilde the length is huge, and substr stops at the end of the name.
            const size_t start = name.find('.') + 1;
            return name.substr(start, name.find('~') - start); // twins are told apart anew
        };
        std::vector<VYxBODY> solids;
        // There is one bottom for each solid, so an extrusion of several gets them all back.
        for (size_t face = 0; face < data.faces.size(); ++face) {
            if (getRole(face) != "bottom")
                continue;
            BRepPrimAPI_MakePrism prism(data.faces[face], gp_Vec(direction.x, direction.y, direction.z));
            TopoDS_Solid solid = TopoDS::Solid(prism.Shape());
            BRepLib::OrientClosedSolid(solid);
            std::vector<std::pair<TopoDS_Shape, std::string>> sides;
            // At each edge of the bottom, the face on its other side is the old side. Its role
            // goes to the new face that this edge makes.
            for (const uint32_t loop : data.faceLoops[face])
                for (const uint32_t edge : data.loopEdges[loop])
                    for (const uint32_t other : data.edgeFaces[edge])
                        if (const TopTools_ListOfShape& side = prism.Generated(data.edges[edge]);
                            other != face && !side.IsEmpty())
                            sides.emplace_back(side.First(), getRole(other));
            // Pointers are taken after the list of sides is complete, as further growth would move
            // its strings.
            std::vector<Role> roles{{prism.FirstShape(), "bottom"}, {prism.LastShape(), "top"}};
            for (const auto& [side, role] : sides)
                roles.emplace_back(side, role.c_str());
            solids.push_back(Finish(solid, roles, maker));
        }
        return Gather(solids);
    });
}

VYxBODY vyx::create_revolution(const std::vector<OutlineCurve>& outline, const PkGePoint3d& onAxis,
                               const PkGeVector3d& axis, double angle, const VYxMaker& maker)
{
    for (const OutlineCurve& each : outline)
        if (!IsWithinReach(each.curve->startPoint()))
            return {};
    return Operate("create_revolution", [&]() -> VYxBODY {
        const Region region = MakeRegion(outline);
        if (region.face.IsNull())
            return {};
        constexpr double kFullTurn = 2 * M_PI;
        // An angle that misses the full turn by rounding, or exceeds it, is replaced by the exact
        // one, so that no thin gap or overlap is left.
        const bool isClosed = angle >= kFullTurn - get_resabs();
        const gp_Ax1 turned(Point(onAxis), gp_Dir(axis.x, axis.y, axis.z));
        BRepPrimAPI_MakeRevol revolution(region.face, turned, isClosed ? kFullTurn : angle);
        TopoDS_Solid solid = TopoDS::Solid(revolution.Shape());
        BRepLib::OrientClosedSolid(solid);
        std::vector<Role> roles;
        // After a full turn the body closes on itself and has no ends to name.
        if (!isClosed)
            roles = {{revolution.FirstShape(), "bottom"}, {revolution.LastShape(), "top"}};
        const std::vector<const Region*> regions{&region};
        // An edge on the axis sweeps no face, so there may be nothing to name for it.
        for (TopExp_Explorer edge(region.face, TopAbs_EDGE); edge.More(); edge.Next())
            if (const TopTools_ListOfShape& side = revolution.Generated(edge.Current()); !side.IsEmpty())
                roles.emplace_back(side.First(), NameSide(TopoDS::Edge(edge.Current()), regions).c_str());
        return Finish(solid, roles, maker);
    });
}

VYxBODY vyx::create_loft(const std::vector<OutlineCurve>& from, const std::vector<OutlineCurve>& to,
                         const VYxMaker& maker, bool areMatched)
{
    for (const std::vector<OutlineCurve>* outline : {&from, &to})
        for (const OutlineCurve& each : *outline)
            if (!IsWithinReach(each.curve->startPoint()))
                return {};
    return Operate("create_loft", [&]() -> VYxBODY {
        const Region bottom = MakeRegion(from), top = MakeRegion(to);
        // Only the wires are needed, so an outline for which MakeRegion found no face isn't
        // refused here.
        if (bottom.wire.IsNull() || top.wire.IsNull())
            return {};
        BRepOffsetAPI_ThruSections loft(true, true);
        // With matched outlines the kernel takes the edges as they come, so the caller must give
        // both the same number of edges in the same order. Otherwise it aligns the wires and
        // divides them itself.
        loft.CheckCompatibility(!areMatched);
        loft.AddWire(bottom.wire);
        loft.AddWire(top.wire);
        loft.Build();
        if (!loft.IsDone() || loft.Shape().ShapeType() != TopAbs_SOLID)
            return {};
        TopoDS_Solid solid = TopoDS::Solid(loft.Shape());
        BRepLib::OrientClosedSolid(solid);
        TopTools_IndexedMapOfShape faces;
        TopExp::MapShapes(solid, TopAbs_FACE, faces);
        // Has its full size from the start, so the pointers in the roles stay valid. The numbers
        // count all faces, the ends too: if these are the fifth and sixth, the sides are side1 to
        // side4.
        std::vector<std::string> sides(size_t(faces.Extent()));
        std::vector<Role> roles;
        for (int i = 1; i <= faces.Extent(); ++i) {
            std::string& side = sides[size_t(i) - 1] = "side" + std::to_string(i);
            roles.emplace_back(faces(i), faces(i).IsSame(loft.FirstShape())  ? "bottom"
                                         : faces(i).IsSame(loft.LastShape()) ? "top"
                                                                             : side.c_str());
        }
        return Finish(solid, roles, maker);
    });
}

namespace {
template <class Rename> VYxBODY Place(const VYxBODY& body, const PkGeMatrix3d& place, uint64_t owner, Rename rename)
{
    if (!body)
        return {};
    return vyx::Operate("place", [&] {
        const VYxBodyData& source = *body.GetData();
        // The flag copies the geometry, so the moved body doesn't share it with the source.
        BRepBuilderAPI_Transform moved(source.shape, vyx::Transform(place), true);
        TopTools_IndexedMapOfShape faces;
        TopExp::MapShapes(moved.Shape(), TopAbs_FACE, faces);
        std::vector<std::string> names(faces.Extent());
        // The names follow each face through the move, and not its number, which may be another
        // one afterwards.
        for (size_t i = 0; i < source.faces.size(); ++i)
            if (const int index = faces.FindIndex(moved.ModifiedShape(source.faces[i])))
                names[index - 1] = source.GetWholeName(i, rename);
        return VYxBODY(std::make_shared<const VYxBodyData>(moved.Shape(), std::move(names), owner));
    });
}
} // namespace

VYxBODY vyx::copy_body(const VYxBODY& body, const PkGeMatrix3d& place, const VYxMaker& maker, uint32_t copy)
{
    // Copy 2 of feature 7, with an empty piece, turns "12.side3~1" into "7.2:12.side3".
    const std::string start = std::to_string(maker.feature) + "." + std::to_string(copy) + ":" + maker.piece;
    return Place(body, place, maker.owner, [&](const std::string& name) {
        return start + name.substr(0, name.find('~')); // twins are told apart anew
    });
}

VYxBODY vyx::name_apart(const VYxBODY& body, uint32_t feature, uint32_t number)
{
    if (!body)
        return {};
    const VYxBodyData& data = *body.GetData();
    // The dot belongs to the start, so that feature 12 doesn't also match names of feature 120.
    const std::string start = std::to_string(feature) + '.';
    std::vector<std::string> names;
    for (size_t i = 0; i < data.faces.size(); ++i)
        names.push_back(data.GetWholeName(i, [&](const std::string& name) {
            // For feature 12 and number 3, "12.top~2" becomes "12.top+3". Names from other
            // features stay as they are.
            return name.starts_with(start) ? name.substr(0, name.find('~')) + '+' + std::to_string(number) : name;
        }));
    const auto renamed = std::make_shared<const VYxBodyData>(data.shape, std::move(names), data.owner);
    // The shape is the same one, so its box and mass still hold.
    renamed->box = data.box;
    renamed->massProperties = data.massProperties;
    return VYxBODY(renamed);
}

VYxBODY vyx::move_body(const VYxBODY& body, const PkGeMatrix3d& place)
{
    // The owner is read before Place can look at the body, so an empty one needs the test here.
    return Place(body, place, body ? body.GetData()->owner : 0, [](const std::string& name) { return name; });
}

// The same ball with other poles, which the kernel may find easier. Empty for anything else.
static VYxBODY TurnBall(const VYxBODY& body)
{
    const VYxBodyData& data = *body.GetData();
    if (data.faces.size() != 1)
        return {};
    const BRepAdaptor_Surface surface(TopoDS::Face(data.faces.front()), false);
    if (surface.GetType() != GeomAbs_Sphere)
        return {};
    PkGeMatrix3d turned;
    // A turn about the centre leaves the ball where it is and moves just its poles and seam.
    turned.setToRotation(1.3, {0.7, -0.5, 0.2}, vyx::Point(surface.Sphere().Location()));
    return vyx::move_body(body, turned);
}

namespace {
std::vector<VYxBODY> GetSolids(const VYxBODY& body)
{
    const VYxBodyData& data = *body.GetData();
    // Finds the number of a face in the whole body, under which its name is known.
    TopTools_IndexedMapOfShape all;
    for (const TopoDS_Face& face : data.faces)
        all.Add(face);
    std::vector<VYxBODY> solids;
    // A sheet or a wire has no solids, so the result is empty for these.
    for (TopExp_Explorer solid(data.shape, TopAbs_SOLID); solid.More(); solid.Next()) {
        TopTools_IndexedMapOfShape faces;
        TopExp::MapShapes(solid.Current(), TopAbs_FACE, faces);
        std::vector<std::string> names;
        for (int i = 1; i <= faces.Extent(); ++i)
            names.push_back(data.GetWholeName(size_t(all.FindIndex(faces(i)) - 1)));
        solids.emplace_back(std::make_shared<const VYxBodyData>(solid.Current(), std::move(names), data.owner));
    }
    return solids;
}

// What a combination doesn't change has the same faces as if it were computed anew.
VYxBODY Simplify(const VYxBODY& body)
{
    return body ? vyx::Combination(body, {}, vyx::BooleanOp::Unite, {}).FinishAlone() : VYxBODY();
}

// Solids that only touch stay as they are, without the lines along which they do.
VYxBODY JoinBeside(const VYxBODY& target, const VYxBODY& tool)
{
    const VYxBODY both = Simplify(Gather({target, tool}));
    // The probe compares the joined shape with what the union should be, and if it refuses, the
    // caller keeps the kernel's own result.
    return VYxProbe(target, {&tool, 1}, vyx::BooleanOp::Unite).IsRight(both.GetData()->shape) ? both : VYxBODY();
}

VYxBODY CombineOneByOne(const VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation,
                        vyx::BooleanFault* fault)
{
    // Stops at the first failure, whose reason stays in the fault. Without tools the target comes
    // back unchanged.
    VYxBODY result = target;
    for (const VYxBODY& tool : tools)
        if (result)
            result = vyx::combine(result, tool, operation, fault);
    return result;
}

bool HasNeighbours(const VYxBODY& body)
{
    std::vector<Bnd_Box> boxes;
    for (TopExp_Explorer solid(body.GetData()->shape, TopAbs_SOLID); solid.More(); solid.Next()) {
        Bnd_Box box;
        BRepBndLib::Add(solid.Current(), box);
        // Boxes that meet are enough. Solids that merely come close count as neighbours too, which
        // costs time but doesn't change the result.
        if (std::ranges::any_of(boxes, [&](const Bnd_Box& other) { return !box.IsOut(other); }))
            return true;
        boxes.push_back(box);
    }
    return false;
}

VYxBODY CombineSolids(const VYxBODY& target, const VYxBODY& tool, vyx::BooleanOp operation, vyx::BooleanFault& reason)
{
    // Taking away or adding several solids can be done in turn. An intersection can't: that would
    // leave what all of them have in common, not what the target shares with at least one.
    const bool isIntersection = operation == vyx::BooleanOp::Intersect, isJoin = operation == vyx::BooleanOp::Unite;
    if (const std::vector<VYxBODY> tools = GetSolids(tool); tools.size() > 1 && !isIntersection)
        return CombineOneByOne(target, tools, operation, &reason);
    const std::vector<VYxBODY> solids = GetSolids(target);
    // With one solid on either side there is nothing to divide, and the reason stays as the caller
    // set it. This also ends the recursion through combine.
    if (solids.size() < 2)
        return {};
    std::vector<VYxBODY> results;
    VYxBODY joined; // the tool with the solids that it has made one
    for (const VYxBODY& solid : solids) {
        // A solid out of the tool's reach is kept as it is, but adds nothing to an intersection.
        if (vyx::AreApart(vyx::get_entity_box(solid), vyx::get_entity_box(tool))) {
            if (!isIntersection)
                results.push_back(solid);
            continue;
        }
        // A join goes on with what the tool has grown into. If a bar connects two plates, the
        // first step makes the bar and one plate a single solid, and the second adds the other
        // plate to that.
        const VYxBODY &first = joined ? joined : solid, &second = joined ? solid : tool;
        const VYxBODY result = vyx::combine(first, second, operation, &reason);
        // A solid that disappears completely is a valid answer, but another failure ends the whole
        // attempt.
        if (!result && reason != vyx::BooleanFault::NothingLeft)
            return {};
        // One lump means that the solid has merged. If it hasn't, it is kept by itself, and the
        // tool waits for the next one.
        if (isJoin && vyx::get_lumps(result).size() == 1)
            joined = result;
        else if (result)
            results.push_back(isJoin ? solid : result);
    }
    // The tool goes in once at the end, with whatever it has merged with.
    if (isJoin)
        results.push_back(joined ? joined : tool);
    else if (results.empty())
        reason = vyx::BooleanFault::NothingLeft;
    return Simplify(Gather(results));
}
} // namespace

namespace {
VYxBODY CombineWhole(const VYxBODY& target, const VYxBODY& tool, vyx::BooleanOp operation, vyx::BooleanFault& reason)
{
    // The kernel fails now and then where solids of one body touch each other. So it gets these one by one.
    const bool haveNeighbours = HasNeighbours(target) || HasNeighbours(tool);
    if (haveNeighbours)
        if (const VYxBODY result = CombineSolids(target, tool, operation, reason);
            result || reason != vyx::BooleanFault::NotSolid)
            return result;
    // Round angles would lie on the edges of most parts, where the kernel may compute for good.
    static constexpr double kTwo[] = {1.1, 4}, kThree[] = {0.7, 2.9, 5.1}, kFour[] = {0.4, 1.9, 3.5, 5.2};
    // The plain way comes first. The others change the tolerance or the angles and are tried when
    // it fails.
    const vyx::CombinationWay ways[] = {
        {}, {.tolerance = vyx::get_resabs()}, {.angles = kTwo}, {.angles = kFour}, {.angles = kThree}};
    // Runs once with the tool and, if that is a ball, once more with its poles elsewhere. After
    // the turned ball the body is empty and the loop ends.
    for (VYxBODY shape = tool; shape; shape = shape == tool ? TurnBall(tool) : VYxBODY())
        for (const vyx::CombinationWay& way : ways) {
            const VYxBODY result = vyx::Try([&] {
                vyx::Combination combination(target, {&shape, 1}, operation, way);
                const VYxBODY made = combination.Finish(reason);
                // When both merely touch, their gathered solids are preferred, provided the probe
                // accepts them.
                const VYxBODY beside = combination.OnlyTouch() ? JoinBeside(target, tool) : VYxBODY();
                return beside ? beside : made;
            });
            // NotSolid means that this attempt failed and another may succeed. A different reason
            // is an answer, such as nothing being left, and further attempts wouldn't change it.
            if (result || reason != vyx::BooleanFault::NotSolid)
                return result;
        }
    // With neighbours this has been tried above already.
    return haveNeighbours ? VYxBODY() : CombineSolids(target, tool, operation, reason);
}

// Where the kernel fails with a whole tool it often doesn't with the halves of it. They become one again.
VYxBODY CombineHalves(const VYxBODY& target, const VYxBODY& tool, vyx::BooleanOp operation, vyx::BooleanFault& reason)
{
    constexpr double kPlace = 0.463; // of what both have in common: no part has anything there
    const BBox box = vyx::get_entity_box(tool), other = vyx::get_entity_box(target);
    // The box reaches beyond the tool on the other sides, so none of its faces coincide with those
    // of the tool there.
    const PkGeVector3d margin = (box.Max() - box.Min()) * 0.1;
    for (int axis = 0; axis < 3; ++axis) {
        PkGePoint3d end = box.Max() + margin;
        // Divides the stretch that tool and target share, not the whole tool: if they share 0 to
        // 10, the cut is at 4.63. Otherwise one of the halves could miss the target.
        end[axis] = std::lerp(std::max(box.Min()[axis], other.Min()[axis]),
                              std::min(box.Max()[axis], other.Max()[axis]), kPlace);
        const VYxBODY half = vyx::create_box(box.Min() - margin, end);
        vyx::BooleanFault ignored = vyx::BooleanFault::NotSolid;
        VYxBODY result = target;
        // The intersection with the box gives one half of the tool and the subtraction the other.
        // The second is applied to the result of the first.
        for (const vyx::BooleanOp side : {vyx::BooleanOp::Intersect, vyx::BooleanOp::Subtract}) {
            const VYxBODY piece = result && half ? CombineWhole(tool, half, side, ignored) : VYxBODY();
            // Cutting the tool reports its faults elsewhere, so this reason must be set anew for
            // the case that there is no piece.
            reason = vyx::BooleanFault::NotSolid;
            result = piece ? CombineWhole(result, piece, operation, reason) : VYxBODY();
        }
        if (result || reason != vyx::BooleanFault::NotSolid)
            return result;
    }
    return {};
}
} // namespace

VYxBODY vyx::combine(const VYxBODY& target, const VYxBODY& tool, BooleanOp operation, BooleanFault* fault)
{
    BooleanFault ignored;
    BooleanFault& reason = fault ? *fault : ignored;
    // Set before the first return, so that empty input also leaves a defined reason.
    reason = BooleanFault::NotSolid;
    if (!target || !tool)
        return {};
    return Operate("combine", [&] {
        const VYxBODY result = CombineWhole(target, tool, operation, reason);
        // An intersection isn't tried in halves: the second would be intersected with the result
        // of the first, and the two halves have no volume in common.
        return result || reason != BooleanFault::NotSolid || operation == BooleanOp::Intersect
                   ? result
                   : CombineHalves(target, tool, operation, reason);
    });
}

namespace {
bool LieApart(std::span<const VYxBODY> bodies)
{
    std::vector<BBox> boxes;
    for (const VYxBODY& body : bodies)
        boxes.push_back(vyx::get_entity_box(body));
    // Compares each pair of boxes once and stops at the first that meets.
    for (size_t i = 0; i < boxes.size(); ++i)
        for (size_t other = 0; other < i; ++other)
            if (!vyx::AreApart(boxes[i], boxes[other]))
                return false;
    return true;
}

// Empty, with the numbers of some tools, when these have to come one after the other.
VYxBODY CombineAtOnce(const VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation,
                      vyx::BooleanFault& fault, std::set<size_t>& ordered)
{
    fault = vyx::BooleanFault::NotSolid;
    return vyx::Operate("combine", [&] {
        vyx::Combination combination(target, tools, operation, {});
        const VYxBODY result = combination.Finish(fault);
        ordered = combination.GetOrderedTools();
        return result;
    });
}

VYxBODY CombineAll(const VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation,
                   vyx::BooleanFault* fault)
{
    // Tools go to the kernel together only if they can't influence each other. An intersection has
    // to take them in turn, and solids that touch within a body are handled one by one anyway.
    if (tools.size() < 2 || operation == vyx::BooleanOp::Intersect || !LieApart(tools) || HasNeighbours(target) ||
        std::ranges::any_of(tools, HasNeighbours))
        return CombineOneByOne(target, tools, operation, fault);

    vyx::BooleanFault reason;
    std::set<size_t> ordered;
    VYxBODY result = CombineAtOnce(target, tools, operation, reason, ordered);
    // At least one tool is taken out and at least one remains, so the call below has fewer tools
    // and the recursion ends.
    if (!result && !ordered.empty() && ordered.size() < tools.size()) {
        // The others change nothing beside these.
        std::vector<VYxBODY> first, others;
        // Of five tools with 1 and 3 ordered, these two come first, in their order, and then 0, 2
        // and 4 together.
        for (size_t i = 0; i < tools.size(); ++i)
            (ordered.contains(i) ? first : others).push_back(tools[i]);
        if (const VYxBODY begun = CombineOneByOne(target, first, operation, &reason))
            result = CombineAll(begun, others, operation, &reason);
    }
    // Starts again from the untouched target, not from what the ordered tools have left.
    if (!result && reason == vyx::BooleanFault::NotSolid)
        return CombineOneByOne(target, tools, operation, fault);
    if (fault)
        *fault = reason;
    return result;
}
} // namespace

VYxBODY vyx::combine(const VYxBODY& target, std::span<const VYxBODY> tools, BooleanOp operation, BooleanFault* fault)
{
    // An empty body can't be described, so such input goes past the known results.
    if (!target || !std::ranges::all_of(tools, [](const VYxBODY& tool) { return bool(tool); }))
        return CombineOneByOne(target, tools, operation, fault);
    const auto describe = [&] {
        // The target comes first and the tools keep their order, since a subtraction depends on
        // which is which. The operation is part of the text for the same reason.
        std::vector<VYxBODY> bodies{target};
        bodies.insert(bodies.end(), tools.begin(), tools.end());
        return "combine " + std::to_string(int(operation)) + '\n' + write_bodies(bodies);
    };
    return VYxKnownResults::FindOrMake(describe, target.GetData()->owner,
                                       [&] { return CombineAll(target, tools, operation, fault); });
}
