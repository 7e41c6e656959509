/*
 * Triangulates a flat face from nothing but the points into which its edges are divided already.
 * The wires are gathered as closed lists of point numbers, cut into triangles on the plane, and
 * stored in the face as a mesh with places in space and on the plane. As soon as one of these
 * steps gives up, the usual algorithm gets the face instead.
 */
#include "Vy-Qoj/PlaneMesher.h"

#include "Vy-Qoj/OutlineTriangles.h"

#include <BRepMesh_ShapeTool.hxx>
#include <IMeshData_Curve.hxx>
#include <IMeshData_Edge.hxx>
#include <IMeshData_Face.hxx>
#include <IMeshData_PCurve.hxx>
#include <IMeshData_Wire.hxx>
#include <Poly_Triangulation.hxx>

namespace {
// The points of a face's edges, as the kernel has divided them.
class FacePoints
{
public:
    explicit FacePoints(const IMeshData::IFaceHandle& face) : m_face(face) {}

    // Each edge learns the numbers of its points, from 1 on. False when its edges don't follow one another.
    bool AddOutline(const IMeshData_Wire& wire)
    {
        // For three edges of two points each, the first adds 0 and 1, the second starts at 1 and
        // adds 2, the third runs from 2 back to 0: the outline is 0, 1, 2, with no corner twice.
        std::vector<uint32_t> outline;
        for (int i = 0; i < wire.EdgesNb(); ++i) {
            const TopAbs_Orientation direction = wire.GetEdgeOrientation(i);
            const IMeshData::IPCurveHandle& flat = wire.GetEdge(i)->GetPCurve(m_face.get(), direction);
            const int last = flat->ParametersNb() - 1;
            if (last < 1 || (direction != TopAbs_FORWARD && direction != TopAbs_REVERSED))
                return false;
            for (int step = 0; step <= last; ++step) {
                const int index = direction == TopAbs_FORWARD ? step : last - step;
                const gp_Pnt2d& place = flat->GetPoint(index);
                const bool isFirst = step == 0 && i > 0, isLast = step == last && i + 1 == wire.EdgesNb();
                if (isFirst || isLast) { // a corner that is there already
                    const uint32_t corner = isFirst ? outline.back() : outline.front();
                    if (std::hypot(places[corner].x - place.X(), places[corner].y - place.Y()) > kGap)
                        return false;
                    flat->GetIndex(index) = int(corner) + 1;
                    continue;
                }
                outline.push_back(uint32_t(places.size()));
                places.push_back({place.X(), place.Y()});
                // The same index serves the flat and the spatial curve, and both lists grow
                // together, so one number means the same point in either.
                points.push_back(wire.GetEdge(i)->GetCurve()->GetPoint(index));
                // The size after adding is the number counted from 1, which is also the number of
                // the node in the mesh that MeshPlane builds.
                flat->GetIndex(index) = int(places.size());
            }
        }
        outlines.push_back(std::move(outline));
        return true;
    }

    std::vector<PkGePoint2d> places; // on the plane
    std::vector<gp_Pnt> points;
    std::vector<std::vector<uint32_t>> outlines;

private:
    static constexpr double kGap = 1e-4;

    // Only a reference to the caller's handle, which has to outlive this object.
    const IMeshData::IFaceHandle& m_face;
};

bool MeshPlane(const IMeshData::IFaceHandle& face)
{
    FacePoints found(face);
    for (int i = 0; i < face->WiresNb(); ++i)
        if (const IMeshData::IWireHandle& wire = face->GetWire(i);
            wire->IsSet(IMeshData_SelfIntersectingWire) || !found.AddOutline(*wire))
            return false;
    const std::vector<vyx::OutlineTriangle> triangles = vyx::TriangulateOutlines(found.places, found.outlines);
    if (triangles.empty())
        return false;

    opencascade::handle<Poly_Triangulation> mesh =
        new Poly_Triangulation(int(found.points.size()), int(triangles.size()), true);
    for (size_t i = 0; i < found.points.size(); ++i) {
        mesh->SetNode(int(i) + 1, found.points[i]);
        mesh->SetUVNode(int(i) + 1, {found.places[i].x, found.places[i].y});
    }
    for (size_t i = 0; i < triangles.size(); ++i) {
        // Corners count from 0 here and from 1 in the kernel. Their order stays anticlockwise on
        // the plane, whichever way the face is oriented.
        const auto [a, b, c] = triangles[i];
        mesh->SetTriangle(int(i) + 1, Poly_Triangle(int(a) + 1, int(b) + 1, int(c) + 1));
    }
    BRepMesh_ShapeTool::AddInFace(face->GetFace(), mesh);
    return true;
}
} // namespace

void VYxPlaneMesher::Perform(const IMeshData::IFaceHandle& face, const IMeshTools_Parameters& parameters,
                             const Message_ProgressRange& range)
{
    // The parameters matter only on this way, since the own triangles add no points to those of
    // the edges.
    if (!MeshPlane(face))
        m_usual->Perform(face, parameters, range);
}
