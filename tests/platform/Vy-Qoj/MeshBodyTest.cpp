#include "Vy-Qoj/MeshRounds.h"

#include <cmath>
#include <numbers>

namespace {
struct Case
{
    const char* name;
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners;
    size_t facets, faces, edges, vertices;
};

const std::vector<PkGePoint3d> kSquare{{0, 0, 0}, {2, 0, 0}, {2, 2, 0}, {0, 2, 0}};

// Each triangle of a cube has points of its own, as in many files.
Case MakeCube()
{
    Case cube{"Cube", {}, {}, 12, 6, 12, 8};
    constexpr int kCorners[] = {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4,
                                2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5};
    for (const int corner : kCorners) {
        cube.corners.push_back(uint32_t(cube.points.size()));
        cube.points.push_back({double(corner & 1), double(corner >> 1 & 1), double(corner >> 2)});
    }
    return cube;
}

// Stands on the points, which are the corners of its ground; the top is so much larger.
VYxMeshBody MakePrism(const std::vector<PkGePoint3d>& ground, double height, double growth = 1)
{
    const auto count = uint32_t(ground.size());
    std::vector<PkGePoint3d> points = ground;
    for (const PkGePoint3d& each : ground)
        points.push_back({float(growth * each.x), float(growth * each.y), height}); // as files have them
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        corners.insert(corners.end(), {i, next, count + next, i, count + next, count + i});
        if (i > 0 && next > 0)
            corners.insert(corners.end(), {0, next, i, count, count + i, count + next});
    }
    return {points, corners};
}

std::vector<PkGePoint3d> MakeRing(int sides, double along = 5, double across = 5, double start = 0, double end = 360)
{
    std::vector<PkGePoint3d> ring;
    for (int i = 0; i < sides; ++i) {
        const double angle = (start + (end - start) * i / sides) * std::numbers::pi / 180;
        ring.push_back({float(along * std::cos(angle)), float(across * std::sin(angle)), 0});
    }
    return ring;
}
} // namespace

TEST(MeshBody, FindsFacesEdgesAndVertices)
{
    const Case cases[] = {
        MakeCube(),
        {"Square", kSquare, {0, 1, 2, 0, 2, 3}, 2, 1, 4, 4},
        {"SideInTwoPieces",
         {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {2, 2, 0}, {0, 2, 0}},
         {0, 1, 4, 1, 3, 4, 1, 2, 3},
         3,
         1,
         4,
         4},
        {"Roof",
         {{0, 0, 0}, {2, 0, 0}, {0, 1, 1}, {2, 1, 1}, {0, 2, 0}, {2, 2, 0}},
         {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4},
         4,
         2,
         7,
         6},
        {"WithFacetsThatCannotBe",
         {{0, 0, 0}, {2, 0, 0}, {2, 2, 0}, {0, 2, 0}, {NAN, 0, 0}, {1, 0, 0}},
         {0, 1, 2, 0, 1, 9, 0, 1, 4, 0, 0, 1, 0, 5, 1, 0, 2, 3, 1, 2},
         2,
         1,
         4,
         4},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const VYxMeshBody mesh(each.points, each.corners);
        const VYxMeshTopology& topology = mesh.GetTopology();
        EXPECT_EQ(mesh.CountFacets(), each.facets);
        EXPECT_EQ(topology.faces.size(), each.faces);
        EXPECT_EQ(topology.edges.size(), each.edges);
        EXPECT_EQ(topology.vertices.size(), each.vertices);

        // Files and transcripts name them.
        const VYxMeshBody again(each.points, each.corners);
        for (const auto& [kind, count] :
             {std::pair(VYxMeshENTITY::Kind::Face, each.faces), std::pair(VYxMeshENTITY::Kind::Edge, each.edges),
              std::pair(VYxMeshENTITY::Kind::Vertex, each.vertices)})
            for (uint32_t i = 0; i < count; ++i) {
                const VYxMeshENTITY entity{mesh, kind, i}, found = vyx::find_entity(again, entity.GetId());
                EXPECT_EQ(found, (VYxMeshENTITY{again, kind, i})) << entity.GetId().text;
            }
    }
    EXPECT_FALSE(VYxMeshBody(kSquare, {0, 0, 1}));
    EXPECT_FALSE(vyx::find_entity(VYxMeshBody(kSquare, {0, 1, 2}), {"V3"}));
}

TEST(MeshBody, ABorderWithoutCornersIsOneEdge)
{
    constexpr int kSides = 20'000; // so many that the next one always seems to go straight on
    std::vector<PkGePoint3d> points{{0, 0, 0}};
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < kSides; ++i) {
        points.push_back({std::cos(2 * M_PI * i / kSides), std::sin(2 * M_PI * i / kSides), 0});
        corners.insert(corners.end(), {0, i + 1, (i + 1) % kSides + 1});
    }
    const VYxMeshBody mesh(points, corners);
    ASSERT_EQ(mesh.GetTopology().edges.size(), 1);
    const VYxMeshEDGE rim(mesh, 0);
    EXPECT_EQ(vyx::get_start_vertex(rim), vyx::get_end_vertex(rim));
}

TEST(MeshBody, FacesAreAsFlatAsAsked)
{
    // A sheet that is bent by a hundredth.
    const VYxMeshBody sheet({{0, 0, 0}, {2, 0, 0}, {2, 1, 0}, {0, 1, 0}, {2, 2, 0.01}, {0, 2, 0.01}},
                            {0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5});
    const VYxMeshBody fitted = sheet.WithFlatness(0.02);
    EXPECT_EQ(fitted.GetTopology().faces.size(), 1u);
    EXPECT_EQ(fitted.GetTopology().edges.size(), 4u);
    EXPECT_EQ(sheet.GetTopology().faces.size(), 2u);
    EXPECT_EQ(sheet.WithFlatness(0.02), fitted) << "what was picked on it is found again";
    EXPECT_EQ(sheet.WithFlatness(0.001).GetTopology().faces.size(), 2u);
}

TEST(MeshBody, ManySidesAreRound)
{
    std::vector<PkGePoint3d> flattened = MakeRing(30, 5, 5, 20, 340);
    flattened.push_back({float(5 * std::cos(M_PI / 9)), float(-5 * std::sin(M_PI / 9)), 0});
    const struct
    {
        const char* name;
        VYxMeshBody mesh;
        size_t edges, faces; // that belong together
    } cases[] = {
        {"Pin", MakePrism(MakeRing(32), 8), 32, 32},      {"FinePin", MakePrism(MakeRing(1000), 8), 1000, 1000},
        {"Cone", MakePrism(MakeRing(32), 8, 0.5), 32, 0}, {"FlattenedPin", MakePrism(flattened, 8), 30, 30},
        {"Nut", MakePrism(MakeRing(8), 8), 0, 0},         {"Oval", MakePrism(MakeRing(32, 8, 5), 8), 0, 0},
    };
    for (const auto& [name, mesh, edges, faces] : cases) {
        SCOPED_TRACE(name);
        const uint32_t facets[] = {0}; // beside the first side
        const std::vector<PkGePoint3d>& points = mesh.GetPoints();
        const PkGePoint3d place = points[0] + (points[1] - points[0]) * 0.5;
        const std::optional<VYxMeshArc> arc = vyx::find_arc(vyx::find_near_edge(mesh, facets, place, 0.001));
        const auto cylinder = vyx::find_cylinder({mesh, mesh.GetTopology().facetFaces[0]});
        ASSERT_EQ(arc ? arc->edges.size() : 0, edges);
        ASSERT_EQ(cylinder ? cylinder->faces.size() : 0, faces);
        if (arc) {
            EXPECT_NEAR(arc->curve.radius(), 5, 1e-5);
            EXPECT_LT(arc->curve.center().distanceTo(PkGePoint3d::kOrigin), 1e-5);
            EXPECT_EQ(arc->curve.isClosed(), edges == points.size() / 2);
        }
        if (cylinder)
            EXPECT_NEAR(cylinder->radius, 5, 1e-5);
    }
}
