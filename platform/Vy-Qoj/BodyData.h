// The geometry behind the handles. Only the sources of this folder include this file and the kernel's headers.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "pkge232/BBox.h"

#include <GeomAPI_ProjectPointOnSurf.hxx>
#include <Geom_Curve.hxx>
#include <Standard_Failure.hxx>
#include <TopExp.hxx>
#include <TopTools_IndexedMapOfShape.hxx>
#include <TopoDS.hxx>
#include <TopoDS_Edge.hxx>
#include <TopoDS_Face.hxx>
#include <TopoDS_Shape.hxx>
#include <TopoDS_Vertex.hxx>
#include <gp_Pnt.hxx>
#include <gp_Trsf.hxx>

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <vector>

class Adaptor3d_Surface;
class BRepAdaptor_Curve;
class PkGeCurve3d;
class PkGeEntity3d;
class VYxMesh;

// For each entity a list of others, all in one vector.
class VYxLinks
{
public:
    void Start(size_t count) { m_start.assign(1, 0), m_start.reserve(count + 1); }
    void Add(uint32_t item) { m_items.push_back(item); }
    void Next() { m_start.push_back(static_cast<uint32_t>(m_items.size())); }
    size_t size() const { return m_start.size() - 1; }
    std::span<const uint32_t> operator[](size_t index) const
    {
        return {m_items.data() + m_start[index], m_items.data() + m_start[index + 1]};
    }

private:
    std::vector<uint32_t> m_start{0}, m_items;
};

// One version of a body. It never changes once handles to it were given out; what is computed from it is kept with it.
//
// The kernel closes a full cylinder or sphere with a seam and marks poles with collapsed edges. Neither is an edge for
// anybody who models, so they are left out of the lists.
struct VYxBodyData
{
    // The names are those of the faces of the shape, in the order of the kernel's map, each as `GetWholeName` gives it.
    VYxBodyData(const TopoDS_Shape& shape, std::vector<std::string> names, uint64_t owner);
    ~VYxBodyData();

    const TopoDS_Shape shape;
    const uint64_t owner;

    std::vector<TopoDS_Face> faces;
    std::vector<TopoDS_Edge> edges;
    std::vector<TopoDS_Vertex> vertices;
    std::vector<std::array<uint32_t, 2>> edgeEnds; // the vertices at its start and its end
    VYxLinks faceLoops, loopEdges, edgeFaces, vertexEdges;
    std::vector<uint32_t> loopFace;

    std::vector<std::string> faceNames;
    std::vector<std::vector<std::string>> joinedNames; // for each face those of others that have become a part of it
    static constexpr char kAndJoined = '=';
    template <class Rename = std::identity> std::string GetWholeName(size_t face, const Rename& rename = {}) const
    {
        std::string whole = rename(faceNames[face]);
        for (const std::string& joined : joinedNames[face])
            whole += kAndJoined + rename(joined);
        return whole;
    }
    const std::vector<std::string>& Names(VYxENTITY::Kind kind) const;

    // By the length of their facets; 0: any. They live as long as somebody shows them: undo keeps every version.
    mutable std::map<double, std::weak_ptr<const VYxMesh>> meshes;
    mutable std::optional<BBox> box;
    mutable std::optional<vyx::MassProperties> massProperties;

private:
    void AddFace(const TopoDS_Face& face, TopTools_IndexedMapOfShape& edgeMap);
    void LinkEdges(const TopTools_IndexedMapOfShape& edgeMap);
    std::vector<std::string> FacesAt(std::span<const uint32_t> edges) const;

    mutable std::vector<std::string> m_edgeNames, m_vertexNames, m_loopNames; // empty until asked for
};

namespace vyx {
const std::set<const VYxBodyData*>& GetLiveBodies(); // that something in the process still refers to
void DumpError(const Standard_Failure& failure);     // when a developer wants that

// The kernel throws at what it can't compute. None of that may leave this folder.
template <class Compute, class Result = std::invoke_result_t<Compute>>
Result Try(const Compute& compute, std::type_identity_t<Result> otherwise = {})
{
    try {
        return compute();
    } catch (const Standard_Failure& failure) {
        DumpError(failure);
        return otherwise;
    }
}

inline const TopoDS_Face& KernelFace(const VYxFACE& face)
{
    return face.GetData()->faces[face.GetIndex()];
}
inline const TopoDS_Edge& KernelEdge(const VYxEDGE& edge)
{
    return edge.GetData()->edges[edge.GetIndex()];
}
inline PkGePoint3d Point(const gp_Pnt& point)
{
    return {point.X(), point.Y(), point.Z()};
}
inline gp_Pnt Point(const PkGePoint3d& point)
{
    return {point.x, point.y, point.z};
}
template <class Direction> PkGeVector3d Vector(const Direction& direction)
{
    return {direction.X(), direction.Y(), direction.Z()};
}

// The kernel knows no transforms that distort.
inline gp_Trsf Transform(const PkGeMatrix3d& matrix)
{
    gp_Trsf transform;
    transform.SetValues(matrix(0, 0), matrix(0, 1), matrix(0, 2), matrix(0, 3), matrix(1, 0), matrix(1, 1),
                        matrix(1, 2), matrix(1, 3), matrix(2, 0), matrix(2, 1), matrix(2, 2), matrix(2, 3));
    return transform;
}

inline PkGeMatrix3d Matrix(const gp_Trsf& transform)
{
    PkGeMatrix3d matrix;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 4; ++column)
            matrix(row, column) = transform.Value(row + 1, column + 1);
    return matrix;
}

// That the curve was made of; null for others.
opencascade::handle<Geom_Curve> KernelCurveOf(const PkGeCurve3d& curve);

bool IsClosed(const TopoDS_Shape& shape); // all its shells are
MassProperties Measure(const TopoDS_Shape& shape, const BBox& near);
double LengthOf(const BRepAdaptor_Curve& curve);

// Gives its faces triangles whose edges are so near to the curves, and turn by no more than the angle.
void MeshKernelShape(const TopoDS_Shape& shape, double deflection, double angle);

TopoDS_Shape MakeKernelShape(const PkGeEntity3d& geometry); // of a point or a curve with ends
TopoDS_Shape KernelShape(const VYxENTITY& entity);          // of a loop its edges; null for an empty handle
// The points of the surface below which it is, at least one of those that are nearest.
void FindFeet(const gp_Pnt& point, const opencascade::handle<Geom_Surface>& surface, GeomAPI_ProjectPointOnSurf& feet);
// On the whole surface of the face, with the parameters there; the point itself when there is none.
gp_Pnt ClosestOnFace(const TopoDS_Face& face, const gp_Pnt& point, double& u, double& v);
// Close to these parameters, towards the middle of the face: there it has what a pole or a tip lacks.
gp_Pnt2d BesideOnFace(const TopoDS_Face& face, double u, double v);
struct SurfaceEquation;
SurfaceEquation EquationOf(const Adaptor3d_Surface& surface);
} // namespace vyx
