/*
 * Builds small triangle meshes and checks what a VYxMeshBody makes of them: which facets it keeps,
 * how they join into faces, edges and vertices, which side is outside, what is enclosed, and which
 * sides pass for circles and cylinders. The helpers turn shapes into a list of points and a list
 * of corner numbers, three to a facet. Several tests then reverse or damage these lists and ask
 * again, as the answers must follow from the shape and not from how it was written down.
 */
#include "Vy-Qoj/Geometry.h"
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
    // The bits of a corner are its coordinates: x is bit 0, y bit 1, z bit 2, so 6 is (0, 1, 1).
    // Each three run counterclockwise seen from outside, which the tests on sides rely on.
    constexpr int kCorners[] = {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4,
                                2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5};
    for (const int corner : kCorners) {
        cube.corners.push_back(uint32_t(cube.points.size()));
        cube.points.push_back({double(corner & 1), double(corner >> 1 & 1), double(corner >> 2)});
    }
    return cube;
}

// As in some files, some facets look inwards.
std::vector<uint32_t> TurnSome(std::vector<uint32_t> corners)
{
    // Nine corners are three facets, so every third facet is turned by swapping two of its
    // corners: 4 of the cube's 12.
    for (size_t i = 0; i < corners.size(); i += 9)
        std::swap(corners[i], corners[i + 1]);
    return corners;
}

struct Level
{
    double growth, height; // how much larger than the ground, and how far above it
};

// Stands on the points, which are the corners of its ground. The numbers are those of a file.
VYxMeshBody MakeTower(const std::vector<PkGePoint3d>& ground, const std::vector<Level>& levels)
{
    // Points are numbered level by level, and top is the first number of the last one: three
    // levels of 32 points give 64. Without any level, size() - 1 would wrap round.
    const auto count = uint32_t(ground.size()), top = uint32_t(levels.size() - 1) * count;
    std::vector<PkGePoint3d> points;
    for (const auto& [growth, height] : levels)
        for (const PkGePoint3d& each : ground)
            points.push_back({float(growth * each.x), float(growth * each.y), float(height + each.z)});
    std::vector<uint32_t> corners;
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        for (uint32_t level = 0; level < top; level += count)
            corners.insert(corners.end(), {level + i, level + next, level + count + next, level + i,
                                           level + count + next, level + count + i});
        // Both ends are fans from their first point, which needs a convex ground. The two sides
        // that meet there would give facets without area, so 32 points make 30 facets. The lower
        // fan runs backwards to look down.
        if (i > 0 && next > 0)
            corners.insert(corners.end(), {0, next, i, top, top + i, top + next});
    }
    return {points, corners};
}

// The end angle itself gets no point, as in a full turn it would repeat the first. An open arc has
// to add it where it is wanted.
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
    // SideInTwoPieces has a point within a straight side, which must not become a vertex. The
    // slopes of Roof share the ridge, so 4 + 4 - 1 edges remain. The last case keeps only 0, 1, 2
    // and 0, 2, 3: the others use a point 9 that isn't there, a NaN, one corner twice or three
    // points in a line, and the final two corners make no facet.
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
        // An id taken from one body has to lead to the same kind and number in another, so it must
        // not depend on the object.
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
        // The wrap comes before the 1 is added, so the last facet is 0, 20000, 1 and closes the
        // disk.
        corners.insert(corners.end(), {0, i + 1, (i + 1) % kSides + 1});
    }
    const VYxMeshBody mesh(points, corners);
    // A turn of 0.018 degrees from side to side is no corner. The test stops here on a wrong
    // count, as edge 0 is used next.
    ASSERT_EQ(mesh.GetTopology().edges.size(), 1);
    const VYxMeshEDGE rim(mesh, 0);
    EXPECT_EQ(vyx::get_start_vertex(rim), vyx::get_end_vertex(rim));
}

TEST(MeshBody, FacesAreAsFlatAsAsked)
{
    // A sheet that is bent by a hundredth.
    const VYxMeshBody sheet({{0, 0, 0}, {2, 0, 0}, {2, 1, 0}, {0, 1, 0}, {2, 2, 0.01}, {0, 2, 0.01}},
                            {0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5});
    // No plane comes nearer than about 0.0025 to all six points, as the middle row lies 0.005 off
    // the line between the outer two. So 0.02 allows one face and 0.001 must leave two.
    const VYxMeshBody fitted = sheet.WithFlatness(0.02);
    EXPECT_EQ(fitted.GetTopology().faces.size(), 1u);
    EXPECT_EQ(fitted.GetTopology().edges.size(), 4u);
    EXPECT_EQ(sheet.GetTopology().faces.size(), 2u);
    EXPECT_EQ(sheet.WithFlatness(0.02), fitted) << "what was picked on it is found again";
    EXPECT_EQ(sheet.WithFlatness(0.001).GetTopology().faces.size(), 2u);
}

// Files round the corners of each facet for themselves, and in some all facets look inwards.
TEST(MeshBody, KnowsWhatItEncloses)
{
    Case cube = MakeCube();
    // Points that belong together now differ by up to 2e-7 in height and still have to be joined
    // for the mesh to be closed.
    for (size_t i = 0; i < cube.points.size(); ++i)
        cube.points[i] = cube.points[i] + PkGeVector3d(3, 0, 1e-7 * double(i % 3));
    const std::vector<uint32_t> inwards(cube.corners.rbegin(), cube.corners.rend());
    for (const std::vector<uint32_t>& corners : {cube.corners, inwards, TurnSome(cube.corners)}) {
        const std::optional<vyx::MassProperties> found = VYxMeshBody(cube.points, corners).GetMassProperties();
        ASSERT_TRUE(found);
        EXPECT_NEAR(found->volume, 1, 1e-6);
        EXPECT_NEAR(found->area, 6, 1e-6);
        EXPECT_NEAR(found->center.distanceTo({3.5, 0.5, 0.5}), 0, 1e-6);
        // Taken about the center of mass, a unit cube gives (1 + 1) / 12. About the origin it
        // would be 2/3.
        EXPECT_NEAR(found->inertia[0][0], 1.0 / 6, 1e-6);
        EXPECT_NEAR(found->inertia[0][1], 0, 1e-6);
    }
    cube.corners.resize(cube.corners.size() - 3);
    EXPECT_FALSE(VYxMeshBody(cube.points, cube.corners).GetMassProperties());
}

// Where a point lies on the side of another facet, some programs close the mesh with a facet that has no area.
TEST(MeshBody, FacetsWithoutAreaCloseIt)
{
    Case cube = MakeCube();
    cube.points.push_back(cube.points[0] + (cube.points[1] - cube.points[0]) / 2);
    const auto middle = uint32_t(cube.points.size() - 1);
    std::vector<uint32_t> closed = cube.corners;
    closed.insert(closed.end(), {0, 1, middle});
    EXPECT_TRUE(VYxMeshBody(cube.points, closed).GetMassProperties()) << "it was closed before";
    // The first facet is split at the middle, but its neighbor keeps the undivided side, so three
    // sides have no partner.
    cube.corners[1] = middle;
    cube.corners.insert(cube.corners.end(), {middle, 1, 2});
    EXPECT_FALSE(VYxMeshBody(cube.points, cube.corners).GetMassProperties());
    // The sides 0-1, 1-middle and middle-0 pair with those three and close the mesh again.
    cube.corners.insert(cube.corners.end(), {0, 1, middle});
    const std::optional<vyx::MassProperties> found = VYxMeshBody(cube.points, cube.corners).GetMassProperties();
    ASSERT_TRUE(found);
    EXPECT_NEAR(found->volume, 1, 1e-9);
}

TEST(MeshBody, FacesLookOutside)
{
    const Case cube = MakeCube();
    const std::vector<uint32_t> inwards(cube.corners.rbegin(), cube.corners.rend());
    for (const std::vector<uint32_t>& corners : {cube.corners, inwards}) {
        const VYxMeshBody body(cube.points, corners);
        // Each corner of a face lies 0.5 from the center along the normal, so the first will do.
        // Looking inwards would give -0.5.
        for (const VYxMeshTopology::Face& face : body.GetTopology().faces)
            EXPECT_NEAR(face.normal.dotProduct(body.GetFacet(face.facets[0])[0] - body.GetBox().Center()), 0.5, 1e-9);
    }
}

// In some files one of several bodies has its facets the wrong way round.
TEST(MeshBody, OnlyWhatLiesInSomethingIsItsHollow)
{
    const Case cube = MakeCube();
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners;
    const auto add = [&](double size, double x, bool looksInwards) {
        for (size_t i = 0; i < cube.corners.size(); ++i) {
            const size_t corner = looksInwards ? cube.corners.size() - 1 - i : i;
            corners.push_back(uint32_t(points.size()));
            points.push_back(PkGePoint3d(x, x, x) + cube.points[cube.corners[corner]].asVector() * size);
        }
    };
    add(4, 0, false);
    add(1, 2, true); // the hollow
    add(2, 10, true);
    // This turns each facet over, yet the volume must stay: what counts is which cube lies within
    // which.
    const std::vector<uint32_t> inwards(corners.rbegin(), corners.rend());
    for (const std::vector<uint32_t>& each : {corners, inwards, TurnSome(corners)}) {
        const std::optional<vyx::MassProperties> found = VYxMeshBody(points, each).GetMassProperties();
        ASSERT_TRUE(found);
        EXPECT_NEAR(found->volume, 64 - 1 + 8, 1e-9);
        EXPECT_NEAR(found->center.x, (64 * 2 - 2.5 + 8 * 11) / 71, 1e-9);
    }
    // This cube reaches from 1 to 5. Its overlap with the first counts for both, but the hollow
    // from 2 to 3 is taken off only once.
    add(4, 1, false); // the hollow lies in this one, too
    for (int i = 0; i < 2; ++i) {
        EXPECT_NEAR(VYxMeshBody(points, corners).GetMassProperties()->volume, 64 - 1 + 8 + 64, 1e-9);
        // The second round sees the turned facet, and the second swap restores the list for the
        // check below.
        std::swap(corners[0], corners[1]); // a single facet that looks inwards
    }
    // Its facets look outwards, opposite to those of the cube from 10 to 12 around it, so it is
    // taken off there.
    add(1, 10.5, false); // a hollow of the body that looks inwards
    EXPECT_NEAR(VYxMeshBody(points, corners).GetMassProperties()->volume, 64 - 1 + 8 - 1 + 64, 1e-9);
}

TEST(MeshBody, ThinFacetsLookAsThoseBesideThem)
{
    auto [name, points, corners, facets, faces, edges, vertices] = MakeCube();
    for (int i = 35; i >= 0; --i) { // a hollow
        corners.push_back(uint32_t(points.size()));
        points.push_back(PkGePoint3d(0.2, 0.2, 0.2) + points[i].asVector() * 0.1);
    }
    for (size_t i = 36; i < 72; i += 3) {
        // Cuts a sliver from each facet of the hollow, about 1e-6 wide. The old corner is read
        // before it is overwritten, and the fixed bound of 72 keeps the added slivers from being
        // cut again.
        const uint32_t corner = corners[i + 1], beside = corners[i + 1] = uint32_t(points.size());
        points.push_back(points[corner] + (points[corners[i]] - points[corner]) * 1e-5);
        corners.insert(corners.end(), {beside, corner, corners[i + 2]});
    }
    // These are 12 facets outside, 12 in the hollow and 12 slivers. A 1 means that the order of
    // the corners already gives the right side.
    EXPECT_EQ(VYxMeshBody(points, corners).GetSides(), std::vector<int>(36, 1));
}

TEST(MeshBody, BodiesThatTouchLookOutside)
{
    const Case cube = MakeCube();
    std::vector<PkGePoint3d> points = cube.points;
    std::vector<uint32_t> corners = cube.corners;
    for (const uint32_t corner : cube.corners) {
        corners.push_back(uint32_t(points.size()));
        points.push_back(cube.points[corner] + PkGeVector3d(0, 0, 1));
    }
    EXPECT_EQ(VYxMeshBody(points, corners).GetSides(), std::vector<int>(24, 1));
    EXPECT_EQ(VYxMeshBody(points, {corners.rbegin(), corners.rend()}).GetSides(), std::vector<int>(24, -1));

    points.clear();
    corners.clear();
    // The bits of i give the place, and cubes 0 and 4, one on top of the other, are reversed.
    // Touching walls must not make one cube the hollow of another.
    for (int i = 0; i < 6; ++i) // of eight that would fill a larger one; two look inwards
        for (size_t j = 0; j < cube.corners.size(); ++j) {
            corners.push_back(uint32_t(points.size()));
            points.push_back(cube.points[cube.corners[i % 4 == 0 ? cube.corners.size() - 1 - j : j]] +
                             PkGeVector3d(i & 1, i >> 1 & 1, i >> 2));
        }
    EXPECT_NEAR(VYxMeshBody(points, corners).GetMassProperties()->volume, 6, 1e-9);
}

TEST(MeshBody, ASheetWithTwoSidesEnclosesNothing)
{
    const PkGePoint3d corner(0.1, 0.2, 0.3);
    const PkGeVector3d u(1.1, 0.7, 0.3), v(0.3, -0.9, 1.7);
    // The two layers use different diagonals, yet each side has its partner, so the mesh is
    // closed. That isn't enough: with such uneven corners the volume may come out tiny instead of
    // 0.
    const VYxMeshBody sheet({corner, corner + u, corner + u + v, corner + v}, {0, 1, 2, 0, 2, 3, 1, 0, 3, 1, 3, 2});
    EXPECT_FALSE(sheet.GetMassProperties());
}

TEST(MeshBody, ManySidesAreRound)
{
    // The ring stops short of 340 degrees, so that point is added next. The side from there to 20
    // degrees is the flat.
    std::vector<PkGePoint3d> flattened = MakeRing(30, 5, 5, 20, 340);
    flattened.push_back({float(5 * std::cos(M_PI / 9)), float(-5 * std::sin(M_PI / 9)), 0});
    std::vector<PkGePoint3d> scraped = MakeRing(32, 5, 5, 13, 347); // so little that its flat is as long as two sides
    // Being first, this point makes the flat side from -13 to 13 degrees the one that is looked
    // at.
    scraped.insert(scraped.begin(), {float(5 * std::cos(13 * M_PI / 180)), float(-5 * std::sin(13 * M_PI / 180)), 0});
    std::vector<PkGePoint3d> uneven = MakeRing(20, 5, 5, 0, 200);
    std::ranges::copy(MakeRing(9, 5, 5, 200, 360), std::back_inserter(uneven));
    std::vector<PkGePoint3d> corner = MakeRing(5, 5, 5, 0, 112.5);
    corner.insert(corner.end(), {{-5, 5, 0}, {-5, -5, 0}, {5, -5, 0}});
    // With slanting ends the wall is still a cylinder, but the rim is an ellipse and gives no arc.
    std::vector<PkGePoint3d> slanting = MakeRing(32);
    for (PkGePoint3d& each : slanting)
        each.z = each.x / 2;
    std::vector<Level> ball;
    for (int i = 1; i < 16; ++i)
        ball.push_back({std::sin(i * M_PI / 16), -5 * std::cos(i * M_PI / 16)});
    const std::vector<Level> straight{{1, 0}, {1, 8}};
    // A zero means that nothing round may be found there: Cone has a round rim but its wall is no
    // cylinder, and eight sides are too few.
    const struct
    {
        const char* name;
        std::vector<PkGePoint3d> ground;
        std::vector<Level> levels;
        size_t edges, faces; // that belong together
        size_t level = 0;    // from where on it is looked at
    } cases[] = {
        {"Pin", MakeRing(32), straight, 32, 32},
        {"FinePin", MakeRing(1000), straight, 1000, 1000},
        {"Uneven", uneven, straight, 29, 29},
        {"RoundedCorner", corner, straight, 4, 4},
        {"Slanting", slanting, straight, 0, 32},
        {"Dowel", MakeRing(32), {{0.92, 0}, {1, 1.5}, {1, 6.5}, {0.92, 8}}, 32, 32, 1},
        {"Cone", MakeRing(32), {{1, 0}, {0.5, 8}}, 32, 0},
        {"Ball", MakeRing(32), ball, 0, 0, 7},
        {"FlattenedPin", flattened, straight, 30, 30},
        {"FlatOfScrapedPin", scraped, straight, 0, 0},
        {"Nut", MakeRing(8), straight, 0, 0},
        {"Oval", MakeRing(32, 8, 5), straight, 0, 0},
    };
    for (const auto& [name, ground, levels, edges, faces, level] : cases) {
        SCOPED_TRACE(name);
        const VYxMeshBody mesh = MakeTower(ground, levels);
        const auto halfway = [](const PkGePoint3d& from, const PkGePoint3d& to) { return from + (to - from) * 0.5; };
        const auto* points = &mesh.GetPoints()[level * ground.size()];
        const PkGePoint3d place = halfway(points[0], points[1]);
        // The middle of a piece of wall, which needs one more level above the one that is named.
        const PkGePoint3d above = halfway(place, halfway(points[ground.size()], points[ground.size() + 1]));
        const auto find = [&](const PkGePoint3d& point) { return vyx::find_near_facets(mesh, point, 1e-5); };
        // The sides of FinePin are only 0.031 long, so their ends are 0.016 from the middle and
        // 0.001 still meets one edge alone.
        const std::optional<VYxMeshArc> arc = vyx::find_arc(vyx::find_near_edge(mesh, find(place), place, 0.001));
        const auto cylinder = vyx::find_cylinder({mesh, mesh.GetTopology().facetFaces[find(above).front()]});
        ASSERT_EQ(arc ? arc->edges.size() : 0, edges);
        ASSERT_EQ(cylinder ? cylinder->faces.size() : 0, faces);
        if (arc) {
            // The circle goes through the corners. With 32 sides, their middles are only 4.976
            // from the axis.
            EXPECT_NEAR(arc->curve.radius(), 5, 1e-5);
            EXPECT_LT(arc->curve.center().distanceTo({0, 0, levels[level].height}), 1e-5);
            EXPECT_EQ(arc->curve.isClosed(), edges == ground.size());
        }
        if (cylinder)
            EXPECT_NEAR(cylinder->radius, 5, 1e-5);
    }
}
