/*
 * Checks how selections of faces, edges and vertices grow over meshes of quads, and what curvature
 * such a mesh has. The meshes are built from patches of rows and columns, and entities are named
 * by their index, counted row by row, so the expected lists can be read off the drawing of the
 * sheet. The selection calls change the list that they are given and return whether they could do
 * so. The sheet has borders at which a line ends, while the tube has none around it. The curvature
 * test builds its mesh from points instead.
 */
#include "QuadMesh.h"

#include <numbers>
#include <ranges>

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

template <class Entity> std::vector<uint32_t> Indices(const std::vector<Entity>& entities)
{
    std::vector<uint32_t> indices;
    for (const Entity& entity : entities)
        indices.push_back(entity.index);
    return indices;
}

// 8 9 10 11    a sheet of 3 rows and 4 columns; the first row is the lowest
// 4 5 6  7
// 0 1 2  3
class Sheet : public testing::Test
{
protected:
    // The sheet has faces 0 to 11 and, with 5 vertices in a row, vertices 0 to 19. The single quad
    // comes after it as face 12, which makes it a second lump.
    Sheet()
    {
        QuadMesh mesh;
        mesh.Add(3, 4);
        mesh.Add(1, 1); // apart from the rest
        body = mesh.Make();
    }

    // Gives the changed selection as indices, or an empty list if the call refuses. An empty list
    // in the expectations below therefore means that nothing could be selected.
    std::vector<uint32_t> Faces(std::vector<uint32_t> indices, kox::EModifyType type)
    {
        std::vector<KOxFACE> faces;
        for (const uint32_t index : indices)
            faces.emplace_back(body, index);
        return kox::ModifySelectionFaces(faces, type) ? Indices(faces) : std::vector<uint32_t>();
    }

    KOxBODY body;
};

TEST_F(Sheet, KnowsLumpsAndNeighbours)
{
    // There is no lump 9, so the call has to set the index itself. It becomes 1, the place in the
    // list of the lump with face 12.
    size_t index = 9;
    std::vector<std::vector<KOxFACE>> lumps;
    kox::PropagateToLumpFaces(body, KOxFACE(body, 12), index, lumps);
    ASSERT_EQ(lumps.size(), 2u);
    EXPECT_EQ(index, 1u);
    EXPECT_EQ(lumps[0].size(), 12u);
    EXPECT_THAT(Indices(lumps[1]), ElementsAre(12));
    EXPECT_EQ(kox::GetLumpId(body, KOxFACE(body, 0)), kox::GetLumpId(body, KOxVERTEX(body, 19)));

    std::vector<KOxFACE> faces;
    kox::GetNeighborFaces(KOxFACE(body, 5), faces);
    EXPECT_THAT(Indices(faces), UnorderedElementsAre(1, 4, 6, 9));
    std::vector<KOxVERTEX> vertices;
    kox::GetNeighborVertices(KOxVERTEX(body, 0), vertices);
    EXPECT_THAT(Indices(vertices), UnorderedElementsAre(1, 5));
}

TEST_F(Sheet, ExtendsFacesAlongRowsAndColumns)
{
    EXPECT_THAT(Faces({5, 6}, kox::WholeLine), UnorderedElementsAre(4, 5, 6, 7));
    EXPECT_THAT(Faces({5, 6, 9}, kox::WholeLine), UnorderedElementsAre(1, 4, 5, 6, 7, 9)) << "a row and a column";
    // The list runs from the first face given to the second, which is why the order is checked
    // here and 9, 5, 1 comes out backwards.
    EXPECT_THAT(Faces({0, 3}, kox::Between), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(Faces({9, 1}, kox::Between), ElementsAre(9, 5, 1));
    EXPECT_THAT(Faces({0, 5}, kox::Between), ElementsAre()) << "they are on no line";
    EXPECT_THAT(Faces({0, 12}, kox::Between), ElementsAre());
}

TEST_F(Sheet, FollowsEdgesStraightOn)
{
    std::vector<KOxEDGE> loop;
    kox::GetEdgeLoop(body, EdgeBetween(body, 6, 7), loop); // inside, in the direction of the rows
    EXPECT_THAT(loop, UnorderedElementsAre(EdgeBetween(body, 5, 6), EdgeBetween(body, 6, 7), EdgeBetween(body, 7, 8),
                                           EdgeBetween(body, 8, 9)));
    // The list still holds the four edges found before, so a size of 4 also shows that it is
    // replaced and not added to.
    kox::GetEdgeLoop(body, EdgeBetween(body, 0, 1), loop);
    EXPECT_EQ(loop.size(), 4u) << "along the border up to the corner";

    std::vector<KOxVERTEX> vertices{{body, 6}, {body, 7}};
    EXPECT_TRUE(kox::ModifySelectionVertices(vertices, kox::WholeLine));
    EXPECT_THAT(Indices(vertices), UnorderedElementsAre(5, 6, 7, 8, 9));
    vertices = {{body, 9}, {body, 7}};
    EXPECT_TRUE(kox::ModifySelectionVertices(vertices, kox::Between));
    EXPECT_THAT(Indices(vertices), ElementsAre(9, 8, 7));
}

TEST(Tube, GoesRound)
{
    QuadMesh mesh;
    // Two rows of 6 faces, closed to a ring. A ring has 6 vertices instead of 7, so the middle one
    // is 6 to 11.
    mesh.Add(2, 6, true);
    const KOxBODY body = mesh.Make();
    std::vector<KOxFACE> faces{{body, 0}, {body, 1}};
    EXPECT_TRUE(kox::ModifySelectionFaces(faces, kox::WholeLine));
    EXPECT_THAT(Indices(faces), UnorderedElementsAre(0, 1, 2, 3, 4, 5));
    // From 1 to 5 there is one face between them by way of 0, but three by way of 2, 3 and 4.
    faces = {{body, 1}, {body, 5}};
    EXPECT_TRUE(kox::ModifySelectionFaces(faces, kox::Between));
    EXPECT_THAT(Indices(faces), ElementsAre(1, 0, 5)) << "the shorter way";
    std::vector<KOxEDGE> loop;
    kox::GetEdgeLoop(body, EdgeBetween(body, 6, 7), loop);
    EXPECT_EQ(loop.size(), 6u);
    // These two are neighbours just where the ring closes, so the line must be found across that
    // place.
    std::vector<KOxVERTEX> vertices{{body, 6}, {body, 11}};
    EXPECT_TRUE(kox::ModifySelectionVertices(vertices, kox::WholeLine));
    EXPECT_EQ(vertices.size(), 6u);
}

TEST(FreeformCurvature, IsThatOfThePipeWhichAMeshStandsFor)
{
    constexpr uint32_t kColumns = 12, kRows = 3;
    constexpr double kRadius = 2;
    std::vector<PkGePoint3d> points;
    std::vector<KOxBODY::Quad> faces;
    for (uint32_t row = 0; row < kRows; ++row)
        for (uint32_t column = 0; column < kColumns; ++column) {
            const double angle = 2 * std::numbers::pi * column / kColumns;
            points.emplace_back(kRadius * cos(angle), kRadius * sin(angle), row);
            const uint32_t next = row * kColumns + (column + 1) % kColumns, here = row * kColumns + column;
            if (row + 1 < kRows)
                faces.push_back({here, next, next + kColumns, here + kColumns});
        }
    // Takes the faces by reference, so the second call sees them reversed. All vertices are
    // checked, those on the open ends too.
    const auto expect = [&](double greatest, double least) {
        const std::vector<VYxCurvatures> curvatures = kox::GetCurvatures(KOxBODY(points, faces));
        ASSERT_EQ(curvatures.size(), points.size());
        for (const VYxCurvatures& each : curvatures) {
            EXPECT_NEAR(each.greatest, greatest, 1e-9);
            EXPECT_NEAR(each.least, least, 1e-9);
        }
    };
    // Around a pipe of radius 2 the curvature is 1 / 2, and along it 0.
    expect(1 / kRadius, 0);
    // Reversing the corners turns the normals round and with them the sign: what was 0.5 becomes
    // -0.5 and is now the least, so 0 is the greatest.
    for (KOxBODY::Quad& face : faces)
        std::ranges::reverse(face);
    expect(0, -1 / kRadius); // seen from inside, the pipe is hollow
}

} // namespace
