#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"

#include "Vy-Qoj/BodyData.h"

#include <BRepAlgoAPI_BooleanOperation.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepBuilderAPI_MakePolygon.hxx>
#include <BRepLib.hxx>
#include <BRepPrimAPI_MakeBox.hxx>
#include <BRepPrimAPI_MakeCone.hxx>
#include <BRepPrimAPI_MakeCylinder.hxx>
#include <BRepPrimAPI_MakePrism.hxx>
#include <BRepPrimAPI_MakeSphere.hxx>
#include <BRepPrimAPI_MakeTorus.hxx>
#include <BRepPrim_Cone.hxx>
#include <BRepPrim_Cylinder.hxx>
#include <BRepPrim_Sphere.hxx>
#include <BRepPrim_Torus.hxx>
#include <Standard_Failure.hxx>
#include <TopExp_Explorer.hxx>
#include <TopTools_ListOfShape.hxx>

namespace {

using Role = std::pair<TopoDS_Shape, const char*>;

gp_Pnt Point(const PkGePoint3d& point)
{
    return {point.x, point.y, point.z};
}
gp_Ax2 Axes(const PkGePoint3d& origin, const PkGeVector3d& axis)
{
    return {Point(origin), gp_Dir(axis.x, axis.y, axis.z)};
}

// The kernel reports bad input, such as a height of zero, by exceptions.
template <class Make> VYxBODY Try(const Make& make)
{
    try {
        return make();
    } catch (const Standard_Failure&) {
        return {};
    }
}

VYxBODY Finish(const TopoDS_Shape& shape, std::span<const Role> roles, const VYxMaker& maker)
{
    TopTools_IndexedMapOfShape faces;
    TopExp::MapShapes(shape, TopAbs_FACE, faces);
    std::vector<std::string> names(faces.Extent());
    for (const auto& [face, role] : roles)
        if (const int index = faces.FindIndex(face))
            names[index - 1] = std::to_string(maker.feature) + "." + role;
    return VYxBODY(std::make_shared<const VYxBodyData>(shape, std::move(names), maker.owner));
}

// A solid of revolution; cones may lack an end.
template <class Solid> VYxBODY FinishRound(const TopoDS_Shape& shape, Solid& solid, const VYxMaker& maker)
{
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
        outline.Add(Point(corner));
        if (outline.Added() && !outline.Edge().IsNull())
            polygon.edges.push_back(outline.Edge());
    }
    outline.Close();
    polygon.edges.push_back(outline.Edge());
    BRepBuilderAPI_MakeFace face(outline.Wire(), true);
    if (corners.size() >= 3 && face.IsDone())
        polygon.face = face.Face();
    return polygon;
}

} // namespace

VYxBODY vyx::create_box(const PkGePoint3d& corner, const PkGePoint3d& opposite, const VYxMaker& maker)
{
    return Try([&] {
        BRepPrimAPI_MakeBox box(Point(corner), Point(opposite));
        const TopoDS_Shape shape = box.Solid();
        const Role roles[] = {{box.BackFace(), "left"},  {box.FrontFace(), "right"},   {box.LeftFace(), "front"},
                              {box.RightFace(), "back"}, {box.BottomFace(), "bottom"}, {box.TopFace(), "top"}};
        return Finish(shape, roles, maker);
    });
}

VYxBODY vyx::create_cylinder(const PkGePoint3d& base, const PkGeVector3d& axis, double radius, double height,
                             const VYxMaker& maker)
{
    if (radius <= vyx::get_resabs()) // which the kernel would make a solid of no volume
        return {};
    return Try([&] {
        BRepPrimAPI_MakeCylinder cylinder(Axes(base, axis), radius, height);
        return FinishRound(cylinder.Solid(), cylinder.Cylinder(), maker);
    });
}

VYxBODY vyx::create_cone(const PkGePoint3d& base, const PkGeVector3d& axis, double bottomRadius, double topRadius,
                         double height, const VYxMaker& maker)
{
    if (bottomRadius == topRadius)
        return create_cylinder(base, axis, bottomRadius, height, maker);
    return Try([&] {
        BRepPrimAPI_MakeCone cone(Axes(base, axis), bottomRadius, topRadius, height);
        return FinishRound(cone.Solid(), cone.Cone(), maker);
    });
}

VYxBODY vyx::create_sphere(const PkGePoint3d& center, double radius, const VYxMaker& maker)
{
    return Try([&] {
        BRepPrimAPI_MakeSphere sphere(Point(center), radius);
        return FinishRound(sphere.Solid(), sphere.Sphere(), maker);
    });
}

VYxBODY vyx::create_torus(const PkGePoint3d& center, const PkGeVector3d& axis, double major, double minor,
                          const VYxMaker& maker)
{
    return Try([&] {
        BRepPrimAPI_MakeTorus torus(Axes(center, axis), major, minor);
        return FinishRound(torus.Solid(), torus.Torus(), maker);
    });
}

VYxBODY vyx::create_sheet(std::span<const PkGePoint3d> profile, const VYxMaker& maker)
{
    return Try([&]() -> VYxBODY {
        const Polygon polygon = MakePolygon(profile);
        const Role roles[] = {{polygon.face, "sheet"}};
        return polygon.face.IsNull() ? VYxBODY() : Finish(polygon.face, roles, maker);
    });
}

VYxBODY vyx::create_prism(std::span<const PkGePoint3d> profile, const PkGeVector3d& direction, const VYxMaker& maker)
{
    return Try([&]() -> VYxBODY {
        const auto [edges, face] = MakePolygon(profile);
        if (face.IsNull())
            return {};
        BRepPrimAPI_MakePrism prism(face, gp_Vec(direction.x, direction.y, direction.z));
        TopoDS_Solid solid = TopoDS::Solid(prism.Shape());
        BRepLib::OrientClosedSolid(solid);
        std::vector<std::string> sides;
        for (size_t i = 1; i <= edges.size(); ++i)
            sides.push_back("side" + std::to_string(i));
        std::vector<Role> roles{{prism.FirstShape(), "bottom"}, {prism.LastShape(), "top"}};
        for (size_t i = 0; i < edges.size(); ++i)
            roles.emplace_back(prism.Generated(edges[i]).First(), sides[i].c_str());
        return Finish(solid, roles, maker);
    });
}

VYxBODY vyx::combine(const VYxBODY& target, const VYxBODY& tool, BooleanOp operation)
{
    if (!target || !tool)
        return {};
    return Try([&]() -> VYxBODY {
        TopTools_ListOfShape arguments, tools;
        arguments.Append(target.GetData()->shape);
        tools.Append(tool.GetData()->shape);
        BRepAlgoAPI_BooleanOperation kernel;
        kernel.SetArguments(arguments);
        kernel.SetTools(tools);
        kernel.SetOperation(operation == BooleanOp::Unite      ? BOPAlgo_FUSE
                            : operation == BooleanOp::Subtract ? BOPAlgo_CUT
                                                               : BOPAlgo_COMMON);
        kernel.SetNonDestructive(true);
        kernel.Build();
        if (!kernel.IsDone() || kernel.HasErrors())
            return {};
        kernel.SimplifyResult(); // faces that now lie on one surface side by side become one

        TopTools_IndexedMapOfShape solids, faces;
        TopExp::MapShapes(kernel.Shape(), TopAbs_SOLID, solids);
        if (solids.IsEmpty())
            return {};
        const TopoDS_Shape shape = solids.Extent() == 1 ? solids(1) : kernel.Shape();
        TopExp::MapShapes(shape, TopAbs_FACE, faces);

        std::vector<std::string> names(faces.Extent());
        for (const VYxBODY& source : {target, tool})
            for (size_t i = 0; i < source.GetData()->faces.size(); ++i) {
                const TopoDS_Face& face = source.GetData()->faces[i];
                TopTools_ListOfShape now = kernel.Modified(face);
                if (now.IsEmpty() && !kernel.IsDeleted(face))
                    now.Append(face);
                for (const TopoDS_Shape& each : now)
                    if (const int index = faces.FindIndex(each); index && names[index - 1].empty())
                        names[index - 1] = source.GetData()->faceNames[i];
            }
        return VYxBODY(std::make_shared<const VYxBodyData>(shape, std::move(names), target.GetData()->owner));
    });
}
