#include "Vy-Qoj/MeshBody.h"

#include <cmath>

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
