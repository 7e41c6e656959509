/*
 * Turns a body into triangles with normals and into lines for its edges. VYxMesher makes the usual
 * mesh, by itself when all faces are convex polygons and otherwise from the kernel's
 * triangulation; VYxMeshDivider cuts that mesh into smaller pieces when a longest side is asked
 * for. Both append face after face to the common lists of a VYxMesh and close each range with its
 * end, so faces and edges have to come in the order of their indices. facet_body shares its meshes
 * through the body's data, whereas refacet_body makes a new one at each call.
 */
#include "Vy-Qoj/Mesh.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/FaceMesher.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepMesh_IncrementalMesh.hxx>
#include <BRepTools.hxx>
#include <BRep_Tool.hxx>
#include <GCPnts_TangentialDeflection.hxx>
#include <GeomLib.hxx>
#include <Poly_PolygonOnTriangulation.hxx>
#include <Poly_Triangulation.hxx>
#include <Standard_Failure.hxx>

#include <algorithm>
#include <map>
#include <numeric>
#include <tuple>

namespace {

// A body with a diagonal of 100 gets a deflection of 0.15.
constexpr double kRelativeDeflection = 0.0015; // of the diagonal of the body's box
constexpr double kAngularDeflection = 0.2;     // radians; a full circle becomes 32 lines

using vyx::Point;

using Place = std::array<double, 2>; // parameters on a surface

// The starts hold one number more than there are ranges: with {0, 4, 8}, index 1 gives the items 4
// to 7, and index 2 is past the end and gives an empty span. A mesh that was emptied after a
// failure has no starts at all and ends up there too. The span points into the list, so it is
// valid only as long as the mesh is.
template <class T>
std::span<const T> Range(const std::vector<T>& items, const std::vector<uint32_t>& starts, uint32_t index)
{
    if (index + 1 >= starts.size())
        return {};
    return {items.data() + starts[index], items.data() + starts[index + 1]};
}

// A status above 1 means that the surface has no usable normal at this place; then one close by on
// the face stands in for it. The surface knows nothing of the face's orientation, so the normal of
// a reversed face is turned round to point outwards.
PkGeVector3d NormalOf(const TopoDS_Face& face, const opencascade::handle<Geom_Surface>& surface, const Place& place)
{
    gp_Dir normal;
    if (GeomLib::NormEstim(surface, {place[0], place[1]}, vyx::get_resabs(), normal) > 1) // the tip of a cone has none
        GeomLib::NormEstim(surface, vyx::BesideOnFace(face, place[0], place[1]), vyx::get_resabs(), normal);
    return PkGeVector3d{normal.X(), normal.Y(), normal.Z()} * (face.Orientation() == TopAbs_REVERSED ? -1 : 1);
}
} // namespace

// The kernel stores the triangles in the shape itself, where BRep_Tool finds them afterwards. That
// also means they are seen by every other shape that shares these faces.
void vyx::MeshKernelShape(const TopoDS_Shape& shape, double deflection, double angle)
{
    BRepMesh_IncrementalMesh mesher;
    mesher.SetShape(shape);
    mesher.ChangeParameters().Deflection = deflection;
    mesher.ChangeParameters().Angle = angle;
    mesher.ChangeParameters().InParallel = true; // a face each
    mesher.Perform(new VYxMeshContext);
}

class VYxMesher
{
public:
    // Keeps references to the body and the mesh, so both have to outlive the mesher. The
    // deflection has get_resabs as its lower limit, so that it doesn't become 0 for a tiny body.
    VYxMesher(const VYxBODY& body, VYxMesh& mesh)
        : m_body(body), m_data(*body.GetData()), m_mesh(mesh),
          m_deflection(std::max(vyx::get_entity_box(body).Diagonal() * kRelativeDeflection, vyx::get_resabs()))
    {
    }

    // Call it before Run. It can only make the mesh finer: with a usual deflection of 0.15, asking
    // for 1 gives 0.15, 0.01 is taken as it is, and 0.0001 becomes 0.0015. The limits come from
    // the current value, so a second call would start from the result of the first.
    void SetDeflection(double deflection)
    {
        constexpr double kFinest = 1.0 / 100; // of the usual one: a full circle becomes some hundred lines
        m_deflection = std::clamp(deflection, m_deflection * kFinest, m_deflection);
    }

    void Run()
    {
        // The leading 0 lets range i go from start i to start i + 1, also for the first one.
        m_mesh.m_facePointStart = m_mesh.m_faceCornerStart = m_mesh.m_edgePointStart = {0};
        if (!AddFlatFaces())
            AddFacesOfKernel();
    }

private:
    // Boxes and their like need no mesher: it takes half a millisecond even for six rectangles.
    bool AddFlatFaces()
    {
        // All outlines are gathered before anything is written to the mesh. When one face doesn't
        // fit, the kernel's way can therefore start with empty lists.
        std::vector<std::vector<PkGePoint3d>> outlines;
        for (const VYxFACE& face : vyx::get_all_faces(m_body)) {
            outlines.push_back(ConvexOutline(face));
            if (outlines.back().empty())
                return false;
        }
        if (outlines.empty())
            return false;
        for (uint32_t face = 0; face < outlines.size(); ++face) {
            // A fan around corner 0, which covers the face properly only because the outline is
            // convex. Four corners give the triangles 0, 1, 2 and 0, 2, 3; the numbers count from
            // the face's first point, not from the start of the whole list.
            const PkGeVector3d normal = vyx::plane_normal(vyx::get_face_at(m_body, face));
            for (uint32_t corner = 1; corner + 1 < outlines[face].size(); ++corner)
                m_mesh.m_corners.insert(m_mesh.m_corners.end(), {0, corner, corner + 1});
            EndFace(outlines[face], std::vector(outlines[face].size(), normal));
        }
        // Two points are enough here, since ConvexOutline has refused faces with curved edges.
        for (const VYxEDGE& edge : vyx::get_all_edges(m_body))
            EndEdge({vyx::edge_start_position(edge), vyx::edge_end_position(edge)});
        return true;
    }

    // Anticlockwise from outside; empty when the face is anything but a convex polygon.
    std::vector<PkGePoint3d> ConvexOutline(const VYxFACE& face) const
    {
        // More than one loop means that the face has holes, which a fan of triangles can't leave
        // out.
        const auto loops = m_data.faceLoops[face.GetIndex()];
        if (loops.size() != 1 || !vyx::is_PlanarFace(face))
            return {};
        const auto edges = m_data.loopEdges[loops[0]];
        std::vector<PkGePoint3d> corners;
        for (size_t i = 0; i < edges.size(); ++i) {
            if (!vyx::is_LinearEdge(vyx::get_edge_at(m_body, edges[i])))
                return {};
            const auto &ends = m_data.edgeEnds[edges[i]], &next = m_data.edgeEnds[edges[(i + 1) % edges.size()]];
            // The ends of an edge may stand in either order, so the corner is the one that the
            // next edge has too. For the ends 3, 7 followed by 7, 9 that is 7; followed by 9, 3 it
            // is 3.
            const uint32_t shared = ends[0] == next[0] || ends[0] == next[1] ? ends[0] : ends[1];
            corners.push_back(Point(BRep_Tool::Pnt(m_data.vertices[shared])));
        }
        const PkGeVector3d normal = vyx::plane_normal(face);
        // Counts to which side the outline turns at its corners, seen against the normal. Turns to
        // both sides mean that it isn't convex. A corner without any turn counts as right, so an
        // anticlockwise outline with a vertex in the middle of a straight side is left to the
        // kernel's mesher.
        int left = 0, right = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            const PkGePoint3d &a = corners[i], &b = corners[(i + 1) % corners.size()],
                              &c = corners[(i + 2) % corners.size()];
            ((b - a).crossProduct(c - b).dotProduct(normal) > 0 ? left : right) += 1;
        }
        if (corners.size() < 3 || (left && right))
            return {};
        // Only right turns: the loop runs clockwise seen from outside, and the triangles would
        // face inwards.
        if (right)
            std::reverse(corners.begin(), corners.end());
        return corners;
    }

    void AddFacesOfKernel()
    {
        vyx::MeshKernelShape(m_data.shape, m_deflection, kAngularDeflection);
        for (const VYxFACE& face : vyx::get_all_faces(m_body))
            AddFaceOfKernel(face);
        // The edges take their points from the triangulations of the faces, so this has to come
        // before those of planar faces are removed below.
        for (const VYxEDGE& edge : vyx::get_all_edges(m_body))
            AddEdgeOfKernel(edge);
        // The next version has other triangles on the planes that change, and the edges would keep points for each.
        // Round faces take longer to divide, and are mostly the same ones there.
        for (const VYxFACE& face : vyx::get_all_faces(m_body))
            if (vyx::is_PlanarFace(face))
                BRepTools::Clean(vyx::KernelFace(face));
    }

    void AddFaceOfKernel(const VYxFACE& face)
    {
        const TopoDS_Face& shape = vyx::KernelFace(face);
        TopLoc_Location location;
        const opencascade::handle<Poly_Triangulation> triangles = BRep_Tool::Triangulation(shape, location);
        if (triangles.IsNull()) {
            // A face without triangles still closes its range, or the ranges of all later faces
            // would belong to the wrong ones.
            EndFace({}, {});
            return;
        }
        const bool reversed = vyx::is_ReverseFace(face);
        // The nodes are stored without the location of the face and need it applied, whereas the
        // surface that BRep_Tool::Surface returns already includes it.
        const gp_Trsf& placement = location.Transformation();
        const opencascade::handle<Geom_Surface> surface = BRep_Tool::Surface(shape);
        std::vector<PkGePoint3d> points;
        std::vector<PkGeVector3d> normals;
        // The kernel counts nodes and triangles from 1, the mesh counts corners from 0; hence the
        // - 1 further down.
        for (int i = 1; i <= triangles->NbNodes(); ++i) {
            points.push_back(Point(triangles->Node(i).Transformed(placement)));
            const gp_Pnt2d place = triangles->UVNode(i);
            m_mesh.m_places.push_back({place.X(), place.Y()});
            normals.push_back(NormalOf(shape, surface, m_mesh.m_places.back()));
        }
        for (int i = 1; i <= triangles->NbTriangles(); ++i) {
            int a, b, c;
            triangles->Triangle(i).Get(a, b, c);
            // The stored triangles follow the surface, not the face. Swapping two corners makes
            // those of a reversed face anticlockwise from outside again, in agreement with
            // NormalOf.
            if (reversed)
                std::swap(b, c);
            // At the tip of a cone the mesher leaves triangles without area.
            const PkGePoint3d &corner = points[a - 1], &next = points[b - 1], &last = points[c - 1];
            // Only the triangle is left out. Its points stay, because the other triangles refer to
            // them by number.
            if ((next - corner).crossProduct(last - corner).length() == 0)
                continue;
            m_mesh.m_corners.insert(m_mesh.m_corners.end(), {uint32_t(a - 1), uint32_t(b - 1), uint32_t(c - 1)});
        }
        EndFace(points, normals);
    }

    // The points of the faces beside it, so that no gap shows.
    void AddEdgeOfKernel(const VYxEDGE& edge)
    {
        const TopoDS_Edge& shape = vyx::KernelEdge(edge);
        std::vector<PkGePoint3d> points;
        for (const VYxFACE& face : vyx::get_all_faces(edge)) {
            TopLoc_Location location;
            const opencascade::handle<Poly_Triangulation> triangles =
                BRep_Tool::Triangulation(vyx::KernelFace(face), location);
            if (triangles.IsNull())
                continue;
            // Gives the numbers of those nodes of the triangulation that lie on the edge. The
            // first face that has them is enough, since the kernel divides an edge once for all
            // faces beside it.
            const auto polygon = BRep_Tool::PolygonOnTriangulation(shape, triangles, location);
            if (polygon.IsNull())
                continue;
            for (int i = 1; i <= polygon->NbNodes(); ++i)
                points.push_back(Point(triangles->Node(polygon->Node(i)).Transformed(location.Transformation())));
            break;
        }
        // No face beside it gave points, for instance because there is none. The curve is then
        // divided on its own, by the same angle and a fixed deflection of 0.01.
        if (points.empty()) {
            const BRepAdaptor_Curve curve(shape);
            const GCPnts_TangentialDeflection line(curve, kAngularDeflection, 0.01);
            for (int i = 1; i <= line.NbPoints(); ++i)
                points.push_back(Point(line.Value(i)));
        }
        EndEdge(points);
    }

    // Appends a face's points and closes its ranges; its triangles must be in m_corners by then.
    // AddFaceOfKernel has already added the places, so the resize changes nothing for it. For flat
    // faces it fills in zeros, which keeps the places in step with the points.
    void EndFace(const std::vector<PkGePoint3d>& points, const std::vector<PkGeVector3d>& normals)
    {
        m_mesh.m_points.insert(m_mesh.m_points.end(), points.begin(), points.end());
        m_mesh.m_normals.insert(m_mesh.m_normals.end(), normals.begin(), normals.end());
        m_mesh.m_places.resize(m_mesh.m_points.size());
        m_mesh.m_facePointStart.push_back(static_cast<uint32_t>(m_mesh.m_points.size()));
        m_mesh.m_faceCornerStart.push_back(static_cast<uint32_t>(m_mesh.m_corners.size()));
    }

    void EndEdge(const std::vector<PkGePoint3d>& points)
    {
        m_mesh.m_edgePoints.insert(m_mesh.m_edgePoints.end(), points.begin(), points.end());
        m_mesh.m_edgePointStart.push_back(static_cast<uint32_t>(m_mesh.m_edgePoints.size()));
    }

    const VYxBODY& m_body;
    const VYxBodyData& m_data;
    VYxMesh& m_mesh;
    double m_deflection;
};

// Halves the long sides of triangles until none is left, and those along which the surface turns much. The new points
// lie on the sides, so that the surface stays where it is and no gap opens; their normals and places are those of the
// exact surface.
class VYxMeshDivider
{
public:
    // The edge lines are taken over as they are: new points lie on the sides of the old triangles,
    // so the lines still fit. The longest side has to be greater than 0, because GetExcess divides
    // by it.
    VYxMeshDivider(const VYxMesh& from, VYxMesh& mesh, double longest) : m_from(from), m_mesh(mesh), m_longest(longest)
    {
        m_mesh.m_edgePoints = from.m_edgePoints;
        m_mesh.m_edgePointStart = from.m_edgePointStart;
        m_mesh.m_facePointStart = m_mesh.m_faceCornerStart = {0};
    }

    void Add(const VYxFACE& face)
    {
        const auto points = m_from.FacePoints(face);
        const auto normals = m_from.FaceNormals(face);
        const auto places = m_from.m_places.begin() + m_from.m_facePointStart[face.GetIndex()];
        // Corner numbers count from here. The old points of the face are copied first and in their
        // order, so the old numbers stay right and new points get the numbers after them.
        m_start = m_mesh.m_points.size();
        m_mesh.m_points.insert(m_mesh.m_points.end(), points.begin(), points.end());
        m_mesh.m_normals.insert(m_mesh.m_normals.end(), normals.begin(), normals.end());
        m_mesh.m_places.insert(m_mesh.m_places.end(), places, places + points.size());
        m_isFlat = vyx::is_PlanarFace(face);
        m_shape = vyx::KernelFace(face);
        m_surface = BRep_Tool::Surface(m_shape);
        // The keys are point numbers within one face and would mean other points in the next.
        m_middles.clear();
        const auto corners = m_from.FaceTriangles(face);
        for (size_t i = 0; i + 2 < corners.size(); i += 3)
            Divide(corners[i], corners[i + 1], corners[i + 2]);
        m_mesh.m_facePointStart.push_back(uint32_t(m_mesh.m_points.size()));
        m_mesh.m_faceCornerStart.push_back(uint32_t(m_mesh.m_corners.size()));
    }

private:
    // Always the longest side that needs it. Neighbours divide a side that they share alike: only its ends decide.
    // At the pole of a sphere the normals between two places can say that one always does.
    void Divide(uint32_t a, uint32_t b, uint32_t c, int left = 40)
    {
        // Cuts from the middle of the side with the greatest excess to the opposite corner. Take a
        // flat triangle with sides 3, 4 and 5 and a longest side of 4: only the 5 is too long, its
        // halves and the cut are 2.5 each, and both pieces are done. The count of 40 ends the
        // recursion where turning normals would keep it going.
        const double ab = GetExcess(a, b), bc = GetExcess(b, c), ca = GetExcess(c, a);
        if (std::max({ab, bc, ca}) == 0 || !left) {
            m_mesh.m_corners.insert(m_mesh.m_corners.end(), {a, b, c});
            return;
        }
        // Moves the chosen side to a, b. The corners are rotated and not swapped, so the triangle
        // stays anticlockwise.
        if (bc > ab && bc >= ca)
            std::tie(a, b, c) = std::tuple(b, c, a);
        else if (ca > ab)
            std::tie(a, b, c) = std::tuple(c, a, b);
        const uint32_t middle = GetMiddle(a, b);
        Divide(a, middle, c, left - 1);
        Divide(middle, b, c, left - 1);
    }

    double GetExcess(uint32_t a, uint32_t b) const // the length of a side that is too much for one piece, or 0
    {
        constexpr double kTurn = 0.06;     // radians
        constexpr double kShort = 1.0 / 8; // of the longest: such sides may turn more
        const size_t from = m_start + a, to = m_start + b;
        // Measured in units of the longest side, so 1 is the limit. With a longest side of 8, a
        // side of 2 whose normals turn too much has 0.25, more than 1/8, and is divided; its
        // halves have 0.125 and stay.
        const double length = m_mesh.m_points[from].distanceTo(m_mesh.m_points[to]) / m_longest;
        // Between unit vectors this close, the length of the difference is almost the angle in
        // radians.
        const bool turns = (m_mesh.m_normals[from] - m_mesh.m_normals[to]).length() > kTurn;
        return length > (turns ? kShort : 1) ? length : 0;
    }

    uint32_t GetMiddle(uint32_t a, uint32_t b)
    {
        // The smaller number comes first in the key, because two triangles that share a side run
        // along it in opposite directions. The second one thus finds the point that the first has
        // made, and no duplicate arises.
        const auto [found, isNew] =
            m_middles.try_emplace(std::minmax(a, b), uint32_t(m_mesh.m_points.size() - m_start));
        if (isNew) {
            const size_t from = m_start + a, to = m_start + b;
            const Place place{std::midpoint(m_mesh.m_places[from][0], m_mesh.m_places[to][0]),
                              std::midpoint(m_mesh.m_places[from][1], m_mesh.m_places[to][1])};
            const PkGePoint3d point = m_mesh.m_points[from] + (m_mesh.m_points[to] - m_mesh.m_points[from]) * 0.5;
            // A flat face has the same normal everywhere, and its places may be mere zeros, so
            // they aren't used to ask the surface.
            const PkGeVector3d normal = m_isFlat ? m_mesh.m_normals[from] : NormalOf(m_shape, m_surface, place);
            m_mesh.m_points.push_back(point);
            m_mesh.m_normals.push_back(normal);
            m_mesh.m_places.push_back(place);
        }
        return found->second;
    }

    const VYxMesh& m_from;
    VYxMesh& m_mesh;
    // Greater than 0; facet_body uses the divider only then.
    const double m_longest;
    // Of the face at hand:
    size_t m_start = 0;
    bool m_isFlat = false;
    TopoDS_Face m_shape;
    opencascade::handle<Geom_Surface> m_surface;
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> m_middles; // between two of its points
};

void VYxMesh::Trim()
{
    // Leaves out m_curvatures, which are worked out only when somebody asks for them.
    const auto trim = [](auto&... lists) { (lists.shrink_to_fit(), ...); };
    trim(m_points, m_normals, m_places, m_corners, m_edgePoints, m_facePointStart, m_faceCornerStart, m_edgePointStart);
}

std::span<const PkGePoint3d> VYxMesh::FacePoints(const VYxFACE& face) const
{
    return Range(m_points, m_facePointStart, face.GetIndex());
}

std::span<const PkGeVector3d> VYxMesh::FaceNormals(const VYxFACE& face) const
{
    // The normals have no starts of their own: they run parallel to the points.
    return Range(m_normals, m_facePointStart, face.GetIndex());
}

std::span<const uint32_t> VYxMesh::FaceTriangles(const VYxFACE& face) const
{
    return Range(m_corners, m_faceCornerStart, face.GetIndex());
}

std::span<const PkGePoint3d> VYxMesh::EdgePoints(const VYxEDGE& edge) const
{
    return Range(m_edgePoints, m_edgePointStart, edge.GetIndex());
}

std::shared_ptr<const VYxMesh> vyx::facet_body(const VYxBODY& body)
{
    return facet_body(body, 0);
}

std::shared_ptr<const VYxMesh> vyx::facet_body(const VYxBODY& body, double longest)
{
    if (!body)
        return std::make_shared<VYxMesh>();
    constexpr double kMostPieces = 100; // along the body
    // A body with a diagonal of 500 gets no limit below 5: asking for 2 gives the mesh for 5. This
    // happens before the lookup, so all lengths that are too small share one mesh.
    if (longest > 0)
        longest = std::max(longest, get_entity_box(body).Diagonal() / kMostPieces);
    // The entry is weak, so the body doesn't keep a mesh alive that nobody uses. The reference is
    // still needed after facet_body(body) below, which may add the entry for 0, so entries must
    // not move when others are added.
    std::weak_ptr<const VYxMesh>& known = body.GetData()->meshes[std::max(longest, 0.0)];
    if (std::shared_ptr<const VYxMesh> mesh = known.lock())
        return mesh;
    const auto mesh = std::make_shared<VYxMesh>();
    try {
        if (longest > 0) {
            // Held here while it is being divided, since the body's data has only a weak pointer
            // to it.
            const std::shared_ptr<const VYxMesh> usual = facet_body(body);
            VYxMeshDivider divider(*usual, *mesh, longest);
            for (const VYxFACE& face : get_all_faces(body))
                divider.Add(face);
        } else {
            VYxMesher(body, *mesh).Run();
        }
    } catch (const Standard_Failure&) {
        *mesh = {};
    }
    mesh->Trim();
    // Entered only when it is complete, as others get it from here without waiting. After a kernel
    // failure this is the empty mesh, and it is given out for as long as somebody holds it.
    known = mesh;
    return mesh;
}

std::shared_ptr<const VYxMesh> vyx::refacet_body(const VYxBODY& body, double deflection)
{
    // Not entered among the body's meshes, so that facet_body goes on giving the usual one.
    const auto mesh = std::make_shared<VYxMesh>();
    if (body)
        try {
            VYxMesher mesher(body, *mesh);
            mesher.SetDeflection(deflection);
            mesher.Run();
            BRepTools::Clean(body.GetData()->shape); // others that have its faces get the usual triangles
        } catch (const Standard_Failure&) {
            *mesh = {};
        }
    mesh->Trim();
    return mesh;
}
