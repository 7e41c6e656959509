/*
 * Gives each face its triangles as a stage in the kernel's own meshing. The context first
 * completes the model's outlines and gets it through healing. Then a factory hands out wrappers
 * round the kernel's algorithms. Flat faces are triangulated here directly, while others go to the
 * kernel, whose result is checked and replaced if it has gaps, overlaps or strays from the
 * surface. Both ways share the point numbers kept in the flat lines of the edges: whoever makes
 * the triangles writes them, and the check reads them, so numbers and triangles have to come from
 * the same run.
 */
#include "Vy-Qoj/FaceMesher.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/OutlineTriangles.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepMesh_FaceDiscret.hxx>
#include <BRepMesh_MeshAlgoFactory.hxx>
#include <BRepMesh_ShapeTool.hxx>
#include <BRepTools_WireExplorer.hxx>
#include <BRep_Tool.hxx>
#include <IMeshData_Curve.hxx>
#include <IMeshData_Edge.hxx>
#include <IMeshData_Face.hxx>
#include <IMeshData_Model.hxx>
#include <IMeshData_PCurve.hxx>
#include <IMeshData_Wire.hxx>
#include <Poly_PolygonOnTriangulation.hxx>
#include <Poly_Triangulation.hxx>
#include <TopExp_Explorer.hxx>
#include <TopTools_IndexedMapOfShape.hxx>
#include <TopoDS.hxx>

#include <algorithm>
#include <cmath>
#include <map>

namespace {
using vyx::OutlineTriangle;
using MeshSide = std::pair<uint32_t, uint32_t>; // from one point to the other

// Others lie within the face, where something touches it.
bool IsBordering(TopAbs_Orientation edge)
{
    return edge == TopAbs_FORWARD || edge == TopAbs_REVERSED;
}

// Triangles between the lines into which the kernel has divided a face's edges.
class FaceMesh
{
public:
    explicit FaceMesh(const IMeshData::IFaceHandle& face) : m_face(face) {}

    // Each edge learns the numbers of its points, from 1 on. False when the edges don't follow one another.
    bool AddOutlines()
    {
        // The wires' numbering runs on from one to the next, as all of them put their points into
        // the same lists.
        for (int i = 0; i < m_face->WiresNb(); ++i)
            if (!AddOutline(*m_face->GetWire(i)))
                return false;
        // Wires made up of inner edges alone leave no outline, so a face with nothing else is
        // refused too.
        return !m_outlines.empty();
    }

    // Parameters of a plane are lengths already, so nothing is stretched, and as no chord leaves
    // the plane, nothing is refined. No triangles means that the caller has to try another way.
    bool FillPlane()
    {
        m_triangles = vyx::TriangulateOutlines(m_places, m_outlines);
        return !m_triangles.empty();
    }

    // Triangles may lie over one another where lines cross. The deflection is how far they may be from the surface.
    void FillAnyhow(double deflection)
    {
        // Has to come before the triangles and only once, as it reads the plain parameters and
        // then overwrites them with stretched ones.
        StretchParameters();
        // Only the outline goes. Its points stay in the lists, so the numbers that the edges have
        // learnt still hold.
        std::erase_if(m_outlines, [](const auto& outline) { return outline.size() < 3; }); // there and back
        m_triangles = vyx::TriangulateOutlines(m_places, m_outlines);
        // An empty result is how the stricter way says that it can't do it.
        if (m_triangles.empty())
            m_triangles = vyx::TriangulateCrossedOutlines(m_places, m_outlines);
        constexpr int kMostRounds = 50;
        // Each round halves some sides and then evens out the triangles, so that the next one
        // measures the new sides. It ends when no side is too far off, when there are too many
        // points, or after the last round.
        if (m_face->GetSurface()->GetType() != GeomAbs_Plane)
            for (int round = 0; round < kMostRounds && Refine(deflection); ++round)
                vyx::EvenTriangles(m_places, m_triangles);
    }

    void Store() const
    {
        // The kernel counts nodes and triangles from 1, the lists here from 0. Point i becomes
        // node i + 1, which is the number AddOutline has given to the edges, so points may be
        // appended before this but never reordered.
        opencascade::handle<Poly_Triangulation> mesh =
            new Poly_Triangulation(int(m_points.size()), int(m_triangles.size()), true);
        for (size_t i = 0; i < m_points.size(); ++i) {
            mesh->SetNode(int(i) + 1, m_points[i]);
            mesh->SetUVNode(int(i) + 1, ParametersOf(m_places[i]));
        }
        for (size_t i = 0; i < m_triangles.size(); ++i) {
            const auto [a, b, c] = m_triangles[i];
            mesh->SetTriangle(int(i) + 1, Poly_Triangle(int(a) + 1, int(b) + 1, int(c) + 1));
        }
        // The points are where the face lies in the model. This call takes the face's location out
        // of them, which is why FaceCheck has to apply it again.
        BRepMesh_ShapeTool::AddInFace(m_face->GetFace(), mesh);
    }

private:
    // Strings the edges' points into one ring, in which neighbours share their corner. Three
    // straight edges of two points each give this: the first adds points 1 and 2, the second
    // reuses 2 and adds 3, the third reuses 3 and closes with 1. The outline then holds 0, 1, 2,
    // without its start again at the end. Edges within the face get points and numbers of their
    // own, but are in no outline.
    bool AddOutline(const IMeshData_Wire& wire)
    {
        std::vector<uint32_t> outline;
        int bordering = 0;
        for (int i = 0; i < wire.EdgesNb(); ++i)
            bordering += IsBordering(wire.GetEdgeOrientation(i));
        // Counts the bordering edges still to come, so that the ring is closed by the last of
        // these even when inner edges follow it in the wire.
        for (int i = 0, left = bordering; i < wire.EdgesNb(); ++i) {
            const TopAbs_Orientation direction = wire.GetEdgeOrientation(i);
            // A seam lies twice on the same face, with a flat line for each side. The direction
            // tells which one is meant.
            const IMeshData::IPCurveHandle& flat = wire.GetEdge(i)->GetPCurve(m_face.get(), direction);
            const int last = flat->ParametersNb() - 1;
            if (last < 1)
                return false;
            const bool isBordering = IsBordering(direction);
            left -= isBordering;
            for (int step = 0; step <= last; ++step) {
                // A reversed edge is walked from its end, but numbers are still stored in the
                // curve's own order: with four points, step 0 is index 3.
                const int index = direction == TopAbs_REVERSED ? last - step : step;
                const PkGePoint2d place{flat->GetPoint(index).X(), flat->GetPoint(index).Y()};
                const bool isFirst = step == 0 && !outline.empty(), isLast = step == last && left == 0;
                if (isBordering && (isFirst || isLast)) { // a corner that is there already
                    // Measured in plain parameters, since stretching comes later. Edges that don't
                    // meet, such as those a whole turn apart, make the outline fail.
                    constexpr double kGap = 1e-4;
                    const uint32_t corner = isFirst ? outline.back() : outline.front();
                    if (m_places[corner].distanceTo(place) > kGap)
                        return false;
                    // The edge takes over the corner's number, and its own slightly different
                    // place is dropped. A second point here would leave a slit between the edges.
                    flat->GetIndex(index) = int(corner) + 1;
                    continue;
                }
                if (isBordering)
                    outline.push_back(uint32_t(m_places.size()));
                m_places.push_back(place);
                // Taken from the edge's curve and not from the surface, so that faces on both
                // sides of the edge get the very same points.
                m_points.push_back(wire.GetEdge(i)->GetCurve()->GetPoint(index));
                flat->GetIndex(index) = int(m_places.size());
            }
        }
        if (!outline.empty())
            m_outlines.push_back(std::move(outline));
        return true;
    }

    // So that distances between parameters are more or less those on the surface.
    void StretchParameters()
    {
        // Takes the greatest speed along each parameter at the points of the outlines. On a
        // cylinder of radius 5 with u in radians that is 5 along u and 1 along v, so (2, 3)
        // becomes (10, 3). The lower limit is there because ParametersOf divides by these numbers.
        gp_Pnt point;
        gp_Vec alongU, alongV;
        double u = 0, v = 0;
        for (const PkGePoint2d& place : m_places) {
            m_face->GetSurface()->D1(place.x, place.y, point, alongU, alongV);
            u = std::max(u, alongU.Magnitude());
            v = std::max(v, alongV.Magnitude());
        }
        m_stretch = {std::max(u, vyx::get_resabs()), std::max(v, vyx::get_resabs())};
        for (PkGePoint2d& place : m_places)
            place = {place.x * m_stretch.x, place.y * m_stretch.y};
    }

    gp_Pnt2d ParametersOf(const PkGePoint2d& place) const { return {place.x / m_stretch.x, place.y / m_stretch.y}; }

    // Both lists grow together, so one number serves for the parameters and for the point.
    uint32_t AddPoint(const PkGePoint2d& place)
    {
        const gp_Pnt2d at = ParametersOf(place);
        m_places.push_back(place);
        m_points.push_back(m_face->GetSurface()->Value(at.X(), at.Y()));
        return uint32_t(m_points.size() - 1);
    }

    // Halves the inner sides that are too far from the surface, of each triangle the longest at a time. False when
    // there are none.
    bool Refine(double deflection)
    {
        constexpr size_t kMostPoints = 100000;
        // Looked at only before a round, so the round itself may still go beyond it.
        if (m_points.size() > kMostPoints)
            return false;
        struct Use
        {
            // Two triangles make it an inner side. One on the border has a single triangle and is
            // never halved, as the face beyond the edge wouldn't have the new point.
            int count = 0;
            double excess = 0; // its length, when it is too far away
            bool isLongest = true;
        };
        std::map<MeshSide, Use> uses;
        // The lower number comes first, so that two triangles find the same entry for the side
        // between them.
        const auto sidesOf = [&](const OutlineTriangle& triangle) {
            const auto [a, b, c] = triangle;
            return std::array<MeshSide, 3>{std::minmax(a, b), std::minmax(b, c), std::minmax(c, a)};
        };
        for (const OutlineTriangle& triangle : m_triangles)
            for (const MeshSide& side : sidesOf(triangle))
                ++uses[side].count;
        for (auto& [side, use] : uses)
            if (use.count == 2 && DistanceOfMiddle(side) > deflection)
                use.excess = m_places[side.first].distanceTo(m_places[side.second]);
        // A side stays the longest only if it is so in all triangles that have it. With excesses
        // 4, 3 and 0 in a triangle, the 3 has to wait for a later round. The greatest excess of
        // all always passes, so each round gets on while anything is too far away. Comparing for
        // equality is fine, since both values are read from the same entries.
        for (const OutlineTriangle& triangle : m_triangles) {
            const std::array<MeshSide, 3> sides = sidesOf(triangle);
            const double longest = std::max({uses[sides[0]].excess, uses[sides[1]].excess, uses[sides[2]].excess});
            for (const MeshSide& side : sides)
                uses[side].isLongest = uses[side].isLongest && uses[side].excess == longest;
        }
        // Kept by side, so that the triangles on both sides of it get the same new point and no
        // gap opens.
        std::map<MeshSide, uint32_t> middles;
        for (const auto& [side, use] : uses)
            if (use.excess > 0 && use.isLongest)
                middles[side] = AddPoint(MiddleOf(side));
        std::vector<OutlineTriangle> triangles;
        for (const OutlineTriangle& triangle : m_triangles)
            Divide(triangle, middles, triangles);
        std::swap(m_triangles, triangles);
        return !middles.empty();
    }

    PkGePoint2d MiddleOf(const MeshSide& side) const
    {
        return m_places[side.first] + (m_places[side.second] - m_places[side.first]) * 0.5;
    }

    // Compares the middle of the chord with the surface at the middle parameters. For two points
    // 60 degrees apart round a cylinder of radius 10, the chord's middle is 8.66 from the axis, so
    // the answer is about 1.34.
    double DistanceOfMiddle(const MeshSide& side) const // from the surface
    {
        const gp_Pnt2d at = ParametersOf(MiddleOf(side));
        const gp_Pnt chord((m_points[side.first].XYZ() + m_points[side.second].XYZ()) / 2);
        return m_face->GetSurface()->Value(at.X(), at.Y()).Distance(chord);
    }

    // Cuts at the first halved side it finds and looks at both pieces again, as equally long sides
    // may be halved together. With m on ab and n on bc, abc becomes amc and mbc, and the latter
    // becomes bnm and ncm. Sides that end in a new point are not in the map, so this comes to an
    // end. The pieces turn the same way as the whole.
    static void Divide(const OutlineTriangle& triangle, const std::map<MeshSide, uint32_t>& middles,
                       std::vector<OutlineTriangle>& pieces)
    {
        for (size_t i = 0; i < 3; ++i) {
            const uint32_t a = triangle[i], b = triangle[(i + 1) % 3], c = triangle[(i + 2) % 3];
            if (const auto middle = middles.find(std::minmax(a, b)); middle != middles.end()) {
                Divide({a, middle->second, c}, middles, pieces);
                Divide({middle->second, b, c}, middles, pieces);
                return;
            }
        }
        pieces.push_back(triangle);
    }

    // The caller's handle, not a copy: it has to outlive this object.
    const IMeshData::IFaceHandle& m_face;
    // Stays 1 for planes, so that ParametersOf changes nothing there.
    PkGeVector2d m_stretch{1, 1};
    std::vector<PkGePoint2d> m_places; // stretched parameters
    std::vector<gp_Pnt> m_points;
    // Numbers of points from 0 on, each ring closed without saying so.
    std::vector<std::vector<uint32_t>> m_outlines;
    std::vector<OutlineTriangle> m_triangles;
};

// Looks over the triangles that the kernel has given to a face.
class FaceCheck
{
public:
    // Reads the triangles at once, so it may be made only after the kernel has stored them.
    FaceCheck(const IMeshData::IFaceHandle& face, double deflection)
        : m_face(face), m_mesh(BRep_Tool::Triangulation(face->GetFace(), m_location)), m_deflection(deflection)
    {
    }

    // Each line of the outlines belongs to one triangle, all others to two, no place is covered twice, and all is near
    // to the surface.
    bool IsRight()
    {
        if (m_mesh.IsNull())
            return false;
        // Comes before the triangles, because IsNear needs the tips that are gathered here.
        const double outlined = AddOutlines();
        if (m_leavesOutPoints)
            return false;
        // Signed and unsigned sums, both twice the area. A unit square of two triangles gives 2
        // and 2, and its outline 2 as well. Were a fold to add pieces of 0.5 and -0.5, the area
        // would still be 2 but 3 would be covered, and the last test below fails.
        double area = 0, covered = 0;
        for (int i = 1; i <= m_mesh->NbTriangles(); ++i) {
            int a, b, c;
            m_mesh->Triangle(i).Get(a, b, c);
            const gp_XY first = m_mesh->UVNode(a).XY();
            const double twice = (m_mesh->UVNode(b).XY() - first).Crossed(m_mesh->UVNode(c).XY() - first);
            area += twice;
            covered += std::abs(twice);
            AddSide(a, b);
            AddSide(b, c);
            AddSide(c, a);
            if (!IsNear(a, b, c))
                return false;
        }
        constexpr double kRounding = 1e-3;
        return IsClosed() && std::abs(area - outlined) <= kRounding * covered &&
               covered - std::abs(area) <= kRounding * covered;
    }

private:
    // As if there were triangles beyond. Twice their area is the answer.
    double AddOutlines()
    {
        double area = 0;
        for (int i = 0; i < m_face->WiresNb(); ++i) {
            const IMeshData_Wire& wire = *m_face->GetWire(i);
            for (int edge = 0; edge < wire.EdgesNb(); ++edge) {
                const TopAbs_Orientation direction = wire.GetEdgeOrientation(edge);
                if (!IsBordering(direction))
                    continue;
                const IMeshData::IPCurveHandle& flat = wire.GetEdge(edge)->GetPCurve(m_face.get(), direction);
                const bool isForward = direction == TopAbs_FORWARD, isTip = wire.GetEdge(edge)->GetDegenerated();
                for (int point = 1; point < flat->ParametersNb(); ++point) {
                    const int from = isForward ? point - 1 : point, to = isForward ? point : point - 1;
                    area += flat->GetPoint(from).XY().Crossed(flat->GetPoint(to).XY());
                    // Goes against the outline, so that it cancels the side of the triangle
                    // within: that one has 1 to 2, this one 2 to 1.
                    AddSide(flat->GetIndex(to), flat->GetIndex(from));
                    m_leavesOutPoints |= flat->GetIndex(to) == flat->GetIndex(from) && !isTip;
                }
                if (isTip)
                    for (int point = 0; point < flat->ParametersNb(); ++point)
                        m_tips.push_back(flat->GetIndex(point));
            }
        }
        return area;
    }

    void AddSide(int from, int to)
    {
        // A side from a node to itself has no direction and would never cancel. Points of a tip
        // may share a node.
        if (from != to)
            m_sides.push_back({std::min(from, to), std::max(from, to), from < to ? 1 : -1});
    }

    bool IsClosed() // each side is met by one the other way
    {
        // Sorting brings equal sides together. The sum needs no reset, as it is 0 whenever a side
        // has passed. Two there and two back pass as well, so only the areas tell that a place is
        // covered twice.
        std::ranges::sort(m_sides);
        int sum = 0;
        for (size_t i = 0; i < m_sides.size(); ++i) {
            const auto& [low, high, way] = m_sides[i];
            sum += way;
            const bool isLast = i + 1 == m_sides.size() || m_sides[i + 1][0] != low || m_sides[i + 1][1] != high;
            if (isLast && sum)
                return false;
        }
        return true;
    }

    bool IsNear(int a, int b, int c) const
    {
        constexpr double kMuch = 3;
        const BRepAdaptor_Surface& surface = *m_face->GetSurface();
        const auto isTip = [this](int node) { return std::ranges::count(m_tips, node) > 0; }; // with any parameters
        if (surface.GetType() == GeomAbs_Plane || isTip(a) || isTip(b) || isTip(c))
            return true;
        // Only the middle of the triangle is looked at, and only its distance along the normal
        // counts. The normal isn't made a unit vector: its length is on both sides of the
        // comparison instead, so where it vanishes nothing is divided by 0.
        const gp_XY middle = (m_mesh->UVNode(a).XY() + m_mesh->UVNode(b).XY() + m_mesh->UVNode(c).XY()) / 3;
        const gp_Pnt flat((m_mesh->Node(a).XYZ() + m_mesh->Node(b).XYZ() + m_mesh->Node(c).XYZ()) / 3);
        gp_Pnt point;
        gp_Vec alongU, alongV;
        surface.D1(middle.X(), middle.Y(), point, alongU, alongV);
        const gp_Vec normal = alongU.Crossed(alongV);
        return std::abs(gp_Vec(point, flat.Transformed(m_location)).Dot(normal)) <=
               kMuch * m_deflection * normal.Magnitude();
    }

    const IMeshData::IFaceHandle& m_face;
    // Has to stay before m_mesh: members are made in this order, and reading the triangulation
    // fills in the location.
    TopLoc_Location m_location;
    const opencascade::handle<Poly_Triangulation> m_mesh;
    const double m_deflection;
    std::vector<std::array<int, 3>> m_sides; // its ends, the lower number first, and in which direction it goes
    std::vector<int> m_tips;
    bool m_leavesOutPoints = false; // of an edge, close to others: the face beside it may have them
};

class FaceMesher : public IMeshTools_MeshAlgo
{
public:
    explicit FaceMesher(opencascade::handle<IMeshTools_MeshAlgo> usual) : m_usual(std::move(usual)) {}

    // A plane for which our own way fails goes on to the kernel's like any other face, and is
    // checked like them.
    void Perform(const IMeshData::IFaceHandle& face, const IMeshTools_Parameters& parameters,
                 const Message_ProgressRange& range) override
    {
        if (face->GetSurface()->GetType() == GeomAbs_Plane) {
            FaceMesh mesh(face);
            if (mesh.AddOutlines() && mesh.FillPlane()) {
                mesh.Store();
                return;
            }
        }
        m_usual->Perform(face, parameters, range);
        if (FaceCheck(face, parameters.Deflection).IsRight())
            return;
        // Starts afresh and numbers the edges' points anew, in place of the kernel's numbers,
        // which belong to the triangles that Store replaces.
        FaceMesh mesh(face);
        if (mesh.AddOutlines()) {
            mesh.FillAnyhow(parameters.Deflection);
            mesh.Store();
            // The kernel's attempt may have left this mark, which no longer fits once the face has
            // a mesh from here.
            face->UnsetStatus(IMeshData_Failure);
        }
    }

private:
    const opencascade::handle<IMeshTools_MeshAlgo> m_usual;
};

class FaceMeshers : public BRepMesh_MeshAlgoFactory
{
public:
    opencascade::handle<IMeshTools_MeshAlgo> GetAlgo(const GeomAbs_SurfaceType type,
                                                     const IMeshTools_Parameters& parameters) const override
    {
        // Whatever the kernel would choose for this kind of surface is kept within, as the way to
        // try first on bent faces.
        return new FaceMesher(BRepMesh_MeshAlgoFactory::GetAlgo(type, parameters));
    }
};
} // namespace

VYxMeshContext::VYxMeshContext()
{
    SetFaceDiscret(new BRepMesh_FaceDiscret(new FaceMeshers));
}

// The kernel leaves out the outlines of some faces, though nothing is wrong with them.
bool VYxMeshContext::BuildModel()
{
    if (!BRepMesh_Context::BuildModel())
        return false;
    const opencascade::handle<IMeshData_Model>& model = GetModel();
    // Made only when a face without outlines turns up. It holds the model's edges in the model's
    // order, but counts from 1.
    std::optional<TopTools_IndexedMapOfShape> edges;
    for (int i = 0; i < model->FacesNb(); ++i) {
        const IMeshData::IFaceHandle& face = model->GetFace(i);
        if (face->WiresNb() > 0)
            continue;
        if (!edges) {
            edges.emplace();
            for (int edge = 0; edge < model->EdgesNb(); ++edge)
                edges->Add(model->GetEdge(edge)->GetEdge());
        }
        // On a reversed face the explorer would turn the edges round too, while their directions
        // here have to be those on the surface itself.
        const TopoDS_Face forward = TopoDS::Face(face->GetFace().Oriented(TopAbs_FORWARD));
        for (TopExp_Explorer wire(forward, TopAbs_WIRE); wire.More(); wire.Next()) {
            const IMeshData::IWireHandle& outline = face->AddWire(TopoDS::Wire(wire.Current()));
            // Gives the edges as they follow one another, which AddOutline relies on, whatever
            // their order in the wire.
            for (BRepTools_WireExplorer each(TopoDS::Wire(wire.Current()), forward); each.More(); each.Next()) {
                const int known = edges->FindIndex(each.Current());
                const IMeshData::IEdgeHandle& edge = known ? model->GetEdge(known - 1) : model->AddEdge(each.Current());
                // Keeps the map in step with the model, so that the next face with this edge finds
                // it instead of adding it twice.
                if (!known)
                    edges->Add(each.Current());
                edge->AddPCurve(face.get(), each.Current().Orientation());
                outline->AddEdge(edge.get(), each.Current().Orientation());
            }
        }
    }
    return true;
}

// Whether the lines into which its outlines are divided can't cross: straight ones stay where they are, and a round
// hole only gets smaller. So does a disk, over whose border its holes may then reach.
static bool HasSimpleOutlines(const IMeshData::IFaceHandle& face)
{
    const GeomAbs_SurfaceType surface = face->GetSurface()->GetType();
    if (surface != GeomAbs_Plane && surface != GeomAbs_Cylinder)
        return false;
    // Takes the first bend of the line: (1, 0), (0, 1), (-1, 0) gives 2, which is to the left.
    // That is no hole for a forward edge, but one for a reversed edge, which is walked the other
    // way.
    const auto isHole = [&](const IMeshData_Wire& circle) { // it goes round clockwise
        const TopAbs_Orientation direction = circle.GetEdgeOrientation(0);
        const IMeshData::IPCurveHandle& flat = circle.GetEdge(0)->GetPCurve(face.get(), direction);
        if (flat->ParametersNb() < 3 || !IsBordering(direction))
            return false;
        const gp_XY first = flat->GetPoint(0).XY(), next = flat->GetPoint(1).XY(), last = flat->GetPoint(2).XY();
        return ((next - first).Crossed(last - next) < 0) == (direction == TopAbs_FORWARD);
    };
    for (int i = 0; i < face->WiresNb(); ++i) {
        const IMeshData_Wire& wire = *face->GetWire(i);
        for (int edge = 0; edge < wire.EdgesNb(); ++edge) {
            const GeomAbs_CurveType curve = BRepAdaptor_Curve(wire.GetEdge(edge)->GetEdge()).GetType();
            // A circle on a cylinder goes straight across its parameters, at one height.
            const bool isStraight = curve == GeomAbs_Line || (curve == GeomAbs_Circle && surface == GeomAbs_Cylinder);
            const bool isCircle = curve == GeomAbs_Circle && wire.EdgesNb() == 1;
            // A circle that is the only outline has nothing to cross, whichever way it goes round.
            if (!isStraight && !(isCircle && (face->WiresNb() == 1 || isHole(wire))))
                return false;
        }
    }
    return true;
}

// A face that has triangles already keeps them, though one of its edges may have got more points here.
static bool HasOtherOutlines(const IMeshData::IFaceHandle& face)
{
    TopLoc_Location location;
    const opencascade::handle<Poly_Triangulation> before = BRep_Tool::Triangulation(face->GetFace(), location);
    for (int i = 0; i < face->WiresNb() && !before.IsNull(); ++i)
        for (int edge = 0; edge < face->GetWire(i)->EdgesNb(); ++edge) {
            const IMeshData_Edge& now = *face->GetWire(i)->GetEdge(edge);
            const auto line = BRep_Tool::PolygonOnTriangulation(now.GetEdge(), before, location);
            // Only the numbers of points are compared. If an edge had 5 and has 9 now because of
            // the face beside it, the old triangles no longer fit there.
            if (line.IsNull() || line->NbNodes() != now.GetCurve()->ParametersNb())
                return true;
        }
    return false;
}

// The kernel looks for crossings, which takes longer than the triangles, but not in a face with a failure.
bool VYxMeshContext::HealModel()
{
    // The mark is only borrowed to make healing pass over these faces, so it has to be set before
    // and taken away after.
    for (int i = 0; i < GetModel()->FacesNb(); ++i)
        if (HasSimpleOutlines(GetModel()->GetFace(i)))
            GetModel()->GetFace(i)->SetStatus(IMeshData_Failure);
    const bool isHealed = BRepMesh_Context::HealModel();
    for (int i = 0; i < GetModel()->FacesNb(); ++i) {
        // Cleared on all faces, also where healing itself has set it, as the kernel gives no
        // triangles to a face with this mark and FaceMesher would never see it.
        GetModel()->GetFace(i)->UnsetStatus(IMeshData_Failure);
        // Asked only after healing, which may still put more points on edges. The mark makes the
        // kernel replace the old triangles instead of keeping them.
        if (HasOtherOutlines(GetModel()->GetFace(i)))
            GetModel()->GetFace(i)->SetStatus(IMeshData_Outdated);
    }
    return isHealed;
}
