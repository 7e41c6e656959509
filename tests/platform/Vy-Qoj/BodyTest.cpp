/*
 * Builds small solids and compares their volumes, counts, names and geometry with expected values,
 * many of which can be worked out by hand. Bodies come from the create functions, often pass
 * through combine, and are then asked about entities that Face and Edge look up by id. The Body
 * tests cover making and combining, the Identity tests whether names and equality outlast a
 * recomputation, a split or a merge, the Geometry tests the queries, and the Mesh test the
 * triangles. The tests share constants and helpers but no changing state, so their order doesn't
 * matter.
 */
#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Spline3d.h"

#include <numbers>

using std::numbers::pi;

namespace {

constexpr PkGePoint3d kOrigin{0, 0, 0};
constexpr PkGeVector3d kUp{0, 0, 1};

// The common block, 4 x 3 x 2 with one corner at the origin, is where the 24 in many expected
// volumes comes from. Its faces are named after feature 1, as in "1.top". The owner matters for
// comparisons: without one, equally named faces of two boxes are not equal.
VYxBODY Box(uint64_t owner = 0)
{
    return vyx::create_box(kOrigin, {4, 3, 2}, {1, owner});
}

// Puts the "F" of face ids in front, so "1.top" is looked up as "F1.top". The result is empty if
// the body has no such face, and tests rely on that to show that a face is gone.
VYxFACE Face(const VYxBODY& body, const std::string& name)
{
    return VYxFACE(vyx::find_entity({&body, 1}, {"F" + name}));
}

// An edge is named by the two faces it lies between, joined by a bar: "1.front|1.top" is looked up
// as "E1.front|1.top".
VYxEDGE Edge(const VYxBODY& body, const std::string& name)
{
    return VYxEDGE(vyx::find_entity({&body, 1}, {"E" + name}));
}

bool Near(const PkGePoint3d& a, const PkGePoint3d& b)
{
    return a.distanceTo(b) < 1e-6;
}

// A set makes comparisons independent of the order in which entities are listed. It also drops
// duplicates, so a set smaller than the list it came from shows that a name was used twice.
std::set<std::string> Names(const auto& entities)
{
    std::set<std::string> names;
    for (const auto& entity : entities)
        names.insert(entity.GetId().text);
    return names;
}

// A box drilled through from top to bottom, and the lot cut in two along x = 2.
VYxBODY DrilledAndHalved(double height)
{
    // The drill and the slot start at z = -1 and end at height + 1, so that no end of a tool is
    // level with the top or bottom of the box. The slot is 0.2 wide around x = 2, narrower than
    // the bore of radius 0.5, and so leaves half a bore wall on either side.
    const VYxBODY box = vyx::create_box(kOrigin, {4, 3, height}, {1, 77});
    const VYxBODY drill = vyx::create_cylinder({2, 1.5, -1}, kUp, 0.5, height + 2, {2});
    const VYxBODY slot = vyx::create_box({1.9, -1, -1}, {2.1, 4, height + 1}, {3});
    return vyx::combine(vyx::combine(box, drill, vyx::BooleanOp::Subtract), slot, vyx::BooleanOp::Subtract);
}

// A quarter of a disc about the origin.
VYxBODY Quarter(double x, double y)
{
    // The three curves run end to end, from the origin along x, round to the y axis and back. The
    // height of 2 is that of Box(), so the volume is pi * x * y / 2: Quarter(2, 1) takes pi away
    // from the box and Quarter(1, 1) takes pi / 2.
    const std::vector<vyx::OutlineCurve> outline{
        {std::make_shared<PkGeLineSeg3d>(kOrigin, PkGePoint3d{x, 0, 0}), "front"},
        {std::make_shared<PkGeEllipArc3d>(kOrigin, PkGeVector3d{x, 0, 0}, PkGeVector3d{0, y, 0}, 0, pi / 2), "round"},
        {std::make_shared<PkGeLineSeg3d>(PkGePoint3d{0, y, 0}, kOrigin), "left"}};
    return vyx::create_extrusion({&outline, 1}, kUp * 2);
}

} // namespace

TEST(Body, FacesOfABoxAreNamedByTheirSides)
{
    // The normals point out of the solid. The second box below gets its corners with x and z
    // swapped, and its names must still follow the position of a side, not the order of the
    // corners.
    const std::pair<const char*, PkGeVector3d> sides[] = {{"1.left", {-1, 0, 0}},   {"1.right", {1, 0, 0}},
                                                          {"1.front", {0, -1, 0}},  {"1.back", {0, 1, 0}},
                                                          {"1.bottom", {0, 0, -1}}, {"1.top", {0, 0, 1}}};
    // Whichever corners are given.
    for (const VYxBODY& box : {Box(), vyx::create_box({4, 0, 2}, {0, 3, 0}, {1})})
        for (const auto& [name, normal] : sides) {
            ASSERT_TRUE(Face(box, name)) << name;
            EXPECT_TRUE(vyx::plane_normal(Face(box, name)).isEqualTo(normal)) << name;
        }
}

// The loops are counted on the face called "F0.side", since these bodies are made without a
// feature number. A volume of 0 means that the volume isn't compared.
struct RoundCase
{
    const char* name;
    VYxBODY body;
    size_t faces, edges, vertices, loopsOfSide;
    double volume;
};

// Seams and poles of the kernel don't show.
TEST(Body, RoundSolidsHaveOnlyEdgesThatAUserKnows)
{
    // A closed circle counts as one edge with one vertex, so a cylinder has two of each. The
    // truncated cone has pi * 3 / 3 * (4 + 2 + 1) = 7 * pi. In the drilled cylinder the two rims,
    // the hole with one edge and the hole with two make five edges, but the side has four loops.
    const RoundCase cases[] = {
        {"cylinder", vyx::create_cylinder(kOrigin, kUp, 1, 2), 3, 2, 2, 2, 2 * pi},
        {"truncated cone", vyx::create_cone(kOrigin, kUp, 2, 1, 3), 3, 2, 2, 2, 7 * pi},
        {"cone", vyx::create_cone(kOrigin, kUp, 2, 0, 3), 2, 1, 1, 1, 4 * pi},
        {"sphere", vyx::create_sphere(kOrigin, 1), 1, 0, 0, 0, 4 * pi / 3},
        {"torus", vyx::create_torus(kOrigin, kUp, 3, 1), 1, 0, 0, 0, 6 * pi * pi},
        // The drill crosses the kernel's seam: that hole has two edges, but one loop.
        {"drilled cylinder",
         vyx::combine(vyx::create_cylinder(kOrigin, kUp, 1, 2), vyx::create_cylinder({-2, 0, 1}, {1, 0, 0}, 0.5, 4),
                      vyx::BooleanOp::Subtract),
         4, 5, 5, 4, 0},
    };
    for (const RoundCase& each : cases) {
        SCOPED_TRACE(each.name);
        EXPECT_EQ(vyx::get_all_faces(each.body).size(), each.faces);
        EXPECT_EQ(vyx::get_all_edges(each.body).size(), each.edges);
        EXPECT_EQ(vyx::get_all_vertices(each.body).size(), each.vertices);
        for (const VYxFACE& face : vyx::get_all_faces(each.body))
            if (face.GetId().text == "F0.side") {
                EXPECT_EQ(vyx::get_all_loops(face).size(), each.loopsOfSide);
            }
        if (each.volume) {
            EXPECT_NEAR(vyx::get_mass_properties(each.body).volume, each.volume, 1e-6);
        }
    }
}

// What is drilled into a solved sketch's side gets the same edges as in a box.
TEST(Body, RoundingDoesntTurnTheSeamOfACylinder)
{
    // The vertex on a rim shows where the seam lies. A part of 1e-17 is lost in rounding beside 1
    // but isn't equal to zero, so a start direction chosen by an exact comparison with zero could
    // jump to another place.
    const auto getCorner = [](const PkGeVector3d& axis) {
        return vyx::get_position(vyx::get_all_vertices(vyx::create_cylinder(kOrigin, axis, 1, 2)).front());
    };
    EXPECT_TRUE(getCorner({1, 1e-17, 0}).isEqualTo(getCorner({1, 0, 0})));
}

TEST(Body, ImpossibleSizesGiveNoBody)
{
    // NaN needs its own place in this list because every ordered comparison with it is false: a
    // check written as "size <= 0" lets it pass. 1e299 is finite, but its square overflows a
    // double.
    for (const double bad : {std::nan(""), std::numeric_limits<double>::infinity(), 1e299, 0.0, -5.0}) {
        SCOPED_TRACE(bad);
        EXPECT_FALSE(vyx::create_cylinder(kOrigin, kUp, bad, 2));
        EXPECT_FALSE(vyx::create_cylinder(kOrigin, kUp, 1, bad));
        EXPECT_FALSE(vyx::create_cone(kOrigin, kUp, 1, 2, bad));
        EXPECT_FALSE(vyx::create_sphere(kOrigin, bad));
        EXPECT_FALSE(vyx::create_torus(kOrigin, kUp, bad, 1));
        EXPECT_FALSE(vyx::create_torus(kOrigin, kUp, 1, bad));
        if (bad == -5) // boxes and prisms may go either way, and anything may lie there
            continue;
        // With 0 the box and the prism are flat, so they enclose nothing. That is why 0 gets this
        // far while -5 has already left the loop.
        EXPECT_FALSE(vyx::create_box(kOrigin, {4, 3, bad}));
        EXPECT_FALSE(vyx::create_prism(std::vector<PkGePoint3d>{{0, 0, 0}, {1, 0, 0}, {0, 1, 0}}, {0, 0, bad}));
        // Zero is left out here because it is a valid coordinate: a sphere at {0, 0, 0} is fine.
        if (bad != 0) {
            EXPECT_FALSE(vyx::create_sphere({bad, 0, 0}, 1));
            EXPECT_FALSE(vyx::create_sheet(std::vector<PkGePoint3d>{{0, 0, 0}, {bad, 0, 0}, {0, 1, 0}}));
        }
    }
    // The tube's radius of 1.5 is larger than the ring's radius of 1, so the tube would reach
    // across the axis.
    EXPECT_FALSE(vyx::create_torus(kOrigin, kUp, 1, 1.5)) << "it would cut itself";
    EXPECT_FALSE(vyx::create_cylinder(kOrigin, {0, 0, 0}, 1, 2));
    // Two points enclose no area. In the next line the outline has four points, but its sides from
    // (0, 0) to (2, 2) and from (2, 0) to (0, 2) cross at (1, 1).
    EXPECT_FALSE(vyx::create_prism(std::vector<PkGePoint3d>{{0, 0, 0}, {1, 0, 0}}, kUp));
    EXPECT_FALSE(vyx::create_prism(std::vector<PkGePoint3d>{{0, 0, 0}, {2, 2, 0}, {2, 0, 0}, {0, 2, 0}}, kUp));
}

// A volume above 0 asks for a body with that volume and number of faces. A volume of 0 asks for no
// body, and then the fault is compared and the number of faces is ignored.
struct CombinationCase
{
    const char* name;
    VYxBODY target;
    vyx::BooleanOp operation;
    VYxBODY tool;
    double volume;
    size_t faces;
    vyx::BooleanFault fault = {}; // without a volume
};

TEST(Body, CombinationsAreWholeOrRefused)
{
    using enum vyx::BooleanOp;
    using enum vyx::BooleanFault;
    // A function pointer doesn't carry default arguments, so the calls below must pass the last
    // one as {}.
    const auto sphere = vyx::create_sphere;
    const VYxBODY ring = vyx::create_torus(kOrigin, kUp, 2, 0.5);
    // Some of the numbers can be followed by hand. The sphere that touches keeps 32 * pi / 3,
    // because it reaches x = 1.5 just where the box begins. The nearly level side adds 1 * 3 * 1
    // to 24 and two faces to six, as its other sides merge with the box despite the 2e-11. The
    // line in common joins 3 and 6 faces without losing any.
    const CombinationCase cases[] = {
        {"spheres that cross", sphere({-0.5, -1.5, -1}, 1, {}), Subtract, sphere({-1.5, -1.5, -1.5}, 1, {}), 3.14653,
         2},
        {"a sphere and a box that touch", sphere({-0.5, 0.5, 1.5}, 2, {}), Subtract,
         vyx::create_box({1.5, -0.5, -0.5}, {3.5, 3, 2.5}), 32 * pi / 3, 1},
        {"a ring without a corner", ring, Subtract, vyx::create_box({0.3, 0.2, -1}, {4, 4, 1}), 7.79612, 4},
        // The kernel overlooks at first that these cross.
        {"a sphere and a cylinder", sphere({1, 1, -1.5}, 2, {}), Subtract,
         vyx::create_cylinder({-0.5, 2, -1.5}, kUp, 1.5, 2.5), 28.818, 3},
        // It makes one corner of the piece of the sphere that stands out of the disc, and never comes back from
        // merging.
        {"a disc through whose rim a sphere looks", vyx::combine(Box(), sphere({-0.5, 2, 0}, 1, {}), Unite), Unite,
         vyx::create_cylinder({0.5, 4.5, -0.5}, kUp, 3.5, 0.5), 45.7253, 11},
        {"a sphere that takes in no more than a corner", vyx::create_box(kOrigin, {3.25, 2.5, 1.5}), Unite,
         sphere({-1, -0.75, 2.5}, 1.75, {}), 34.63398, 7},
        // Merging the faces of a bore that was drilled from both sides never ended.
        {"a bore that grows where another is",
         vyx::combine(vyx::combine(Box(), vyx::create_cylinder({2, 1, 2}, -kUp, 0.5, 1), Subtract),
                      vyx::create_cylinder({2, 1, 0.5}, kUp, 0.5, 3), Subtract),
         Subtract, vyx::create_cylinder({2, 2, 1}, -kUp, 1, 0.5), 21.42649, 10},
        // It leaves a sheet where the disc that is cut out stood on the block.
        {"a disc that stands on a block",
         vyx::combine(vyx::combine(Box(), vyx::create_torus({-0.5, 1.5, 1}, kUp, 1.5, 1), Subtract),
                      vyx::create_cylinder({0.5, 0.5, 1}, kUp, 1, 2.5), Unite),
         Subtract, vyx::create_cylinder({1.5, 2.5, 2}, kUp, 1.5, 2), 22.2085, 24},
        // The edge of the first cut passes the sphere's pole so near that it ends in another direction than it began.
        {"a sphere cut beside its pole",
         vyx::combine(sphere({2, -1, -1.59}, 1.64, {}), vyx::create_torus({0, -2, 1}, kUp, 2.5, 1), Subtract), Subtract,
         vyx::create_cylinder({2, 0.9, -1}, kUp, 1.33, 1.24), 17.7465, 4},
        // It leaves the round end looking inwards where that stands in the pocket.
        {"a slot's filling over an angled pocket",
         vyx::combine(
             Box(),
             vyx::create_prism(
                 std::vector<PkGePoint3d>{{1, 1, -1}, {2, 1, -1}, {2, 2, -1}, {1.5, 2, -1}, {1.5, 4, -1}, {1, 4, -1}},
                 kUp * 3, {2}),
             Subtract),
         Unite,
         vyx::combine(vyx::create_cylinder({2, 2, 0.5}, kUp, 1, 2, {3}),
                      vyx::create_box({2, 1, 0.5}, {4.5, 3, 2.5}, {4}), Unite),
         27.42413, 19},
        {"a side as level as solving a sketch makes it", Box(), Unite,
         vyx::create_prism(std::vector<PkGePoint3d>{{0, 0, 2}, {1, 0, 2}, {1, 3, 2}, {2e-11, 3, 2}}, kUp), 27, 8},
        {"a low ellipse", Box(), Subtract, Quarter(2, 1), 24 - pi, 7},
        {"a high ellipse", Box(), Subtract, Quarter(1, 2), 24 - pi, 7},
        {"a round ellipse", Box(), Subtract, Quarter(1, 1), 24 - pi / 2, 7},
        {"far apart", Box(), Intersect, vyx::create_box({9, 9, 9}, {10, 10, 10}), 0, 0, NothingLeft},
        {"all cut away", Box(), Subtract, vyx::create_box({-1, -1, -1}, {10, 10, 10}), 0, 0, NothingLeft},
        {"a sphere cut away by one that touches it inside", sphere({0, 1, -2}, 1, {}), Subtract,
         sphere({0, 2, -2}, 2, {}), 0, 0, NothingLeft},
        // It can join only the halves of the block.
        {"a block around a ball that touches a wall",
         vyx::combine(
             vyx::combine(vyx::create_box({0.5, 3, 0}, {3, 5, 1.6}),
                          std::vector{vyx::create_box({3.5, 3, 0}, {4.5, 6.5, 2.4}),
                                      vyx::create_cylinder({3.5, 2.5, 0}, kUp, 2, 0.7), sphere({2.5, 5, 0}, 1, {})},
                          Unite),
             std::vector{vyx::create_box({1, 3, 0}, {2.25, 5, 1.9}), vyx::create_box({1, 1, 0}, {3.5, 3, 1.9})},
             Subtract),
         Unite, vyx::create_box({0.5, 4, 0}, {4, 7.5, 2.3}), 41.8708, 24},
        // The kernel turns one of them inside out.
        {"a line in common", vyx::create_cylinder({-1, 1.5, 0}, kUp, 0.5, 1), Unite,
         vyx::create_box({-1.5, 0, -0.5}, {0, 1, 0.5}), 1.5 + pi / 4, 9},
        {"a surface", vyx::create_sheet(std::vector<PkGePoint3d>{{0, 0, 1}, {9, 0, 1}, {0, 9, 1}}), Subtract, Box(), 0,
         0, NotSolid},
    };
    for (const CombinationCase& each : cases) {
        SCOPED_TRACE(each.name);
        // Measured before the call so that the last check of the loop can compare exactly: combine
        // must leave its target alone, and an untouched body gives the same number again.
        const double before = vyx::get_mass_properties(each.target).volume;
        vyx::BooleanFault fault{};
        const VYxBODY result = vyx::combine(each.target, each.tool, each.operation, &fault);
        // The checks here are EXPECT and not ASSERT, so one case that fails doesn't keep the later
        // ones from running.
        EXPECT_EQ(bool(result), each.volume > 0);
        if (result) {
            EXPECT_NEAR(vyx::get_mass_properties(result).volume, each.volume, 1e-3);
            EXPECT_EQ(vyx::get_all_faces(result).size(), each.faces);
        } else
            EXPECT_EQ(fault, each.fault);
        EXPECT_EQ(vyx::get_mass_properties(each.target).volume, before) << "what went in is as it was";
    }
}

// The sphere can't be divided where an edge ends beside its pole: with what comes out the kernel would compute for
// good.
TEST(Body, ACombinationEndsAlsoWhereAFaceCantBeDivided)
{
    using enum vyx::BooleanOp;
    VYxBODY body = vyx::create_sphere({2, -1, -1.59}, 1.64);
    body = vyx::combine(body, vyx::create_cone({-1.5, 0, 1.98}, kUp, 1, 1.5, 1.47), Unite);
    body = vyx::combine(body, vyx::create_cone({-1.9, -1.5, 1}, kUp, 1.42, 1.16, 2), Unite);
    body = vyx::combine(body, vyx::create_torus({0, -2, 1}, kUp, 2.5, 1), Subtract);
    // The preparation has to succeed, or the last cut, the one this test is about, would get no
    // body to work on.
    ASSERT_TRUE(body);
    // No body is an accepted answer here, since the point is that the call returns at all. If
    // there is one, its volume must still be right, within a wider tolerance than in the cases
    // above.
    if (const VYxBODY cut = vyx::combine(body, vyx::create_cylinder({2, 0.9, -1}, kUp, 1.33, 1.24), Subtract)) {
        EXPECT_NEAR(vyx::get_mass_properties(cut).volume, 30.5999, 1e-2);
    }
}

// References and transcripts name what a pattern has made: it may not depend on how many tools the kernel gets at once.
TEST(Body, SeveralToolsDoTheSameAsOneAfterTheOther)
{
    using enum vyx::BooleanOp;
    // Copy number i is moved by i * step, so the first one stays in place. With {3, 0, 0} and 6
    // copies the drills stand at x = 1, 4, 7, 10, 13 and 16. The plate ends at 12, so four of them
    // make holes.
    const auto row = [](const VYxBODY& first, const PkGeVector3d& step, uint32_t count) {
        std::vector<VYxBODY> copies;
        for (uint32_t copy = 0; copy < count; ++copy)
            copies.push_back(vyx::copy_body(first, PkGeMatrix3d().setToTranslation(step * copy), {9}, copy));
        return copies;
    };
    const VYxBODY plate = vyx::create_box(kOrigin, {12, 3, 1}, {1, 77});
    // The pocket takes 2 * 1 * 0.5 = 1 from the plate's 36. Two fillings of 0.5 * 1 * 0.5 give
    // back 0.5, which makes the 35.5 expected below.
    const VYxBODY slotted = vyx::combine(plate, vyx::create_box({5, 1, 0.5}, {7, 2, 2}, {2}), Subtract);
    // The corner at {7, 0, 0} lies on a straight side and divides it into two level faces. The
    // solid fills the same space as the plate, so its volume is also 36, but combining may merge
    // the two.
    const std::vector<PkGePoint3d> corners{{0, 0, 0}, {7, 0, 0}, {12, 0, 0}, {12, 3, 0}, {0, 3, 0}};
    const VYxBODY halved = vyx::create_prism(corners, kUp, {4, 77});
    const VYxBODY drill = vyx::create_cylinder({1, 1, -1}, kUp, 0.4, 3, {3});
    // A volume of 0 means that it isn't compared with a fixed number, only with the result of one
    // tool after the other. The drill has a cross-section of 0.16 * pi and the plate is 1 thick,
    // so a full hole takes 0.16 * pi. A knob starts at half the plate's thickness and adds only
    // the 0.5 above it, which is 0.08 * pi.
    const struct
    {
        const char* name;
        VYxBODY target;
        vyx::BooleanOp operation;
        std::vector<VYxBODY> tools;
        double volume;
    } cases[] = {
        {"holes", plate, Subtract, row(drill, {1, 0, 0}, 11), 36 - 11 * 0.16 * pi},
        {"holes through the edge", plate, Subtract, row(drill, {1, -0.2, 0}, 6), 0},
        {"holes that overlap", plate, Subtract, row(drill, {0.5, 0, 0}, 4), 0},
        {"some beside the plate", plate, Subtract, row(drill, {3, 0, 0}, 6), 36 - 4 * 0.16 * pi},
        {"slots that cut it in pieces", plate, Subtract,
         row(vyx::create_box({1, -1, -1}, {2, 4, 2}, {3}), {3, 0, 0}, 3), 27},
        {"knobs", plate, Unite, row(vyx::create_cylinder({1, 1, 0.5}, kUp, 0.4, 1, {3}), {2, 0, 0}, 5),
         36 + 5 * 0.08 * pi},
        {"steps that are level with what they stand on", plate, Unite,
         row(vyx::create_box({0, 3, 0}, {1, 4, 1}, {3}), {2, 0, 0}, 4), 40},
        {"fillings of a slot", slotted, Unite, row(vyx::create_box({5, 1, 0.5}, {5.5, 2, 1}, {3}), {1.5, 0, 0}, 2),
         35.5},
        {"holes beside level sides that become one", halved, Subtract, row(drill, {2, 0, 0}, 3), 36 - 0.48 * pi},
        {"divided sides of what touches nothing", plate, Unite,
         row(vyx::move_body(halved, PkGeMatrix3d().setToTranslation({0, 4, 0})), {0, 4, 0}, 2), 108},
        {"blocks of which one only touches an edge", plate, Unite,
         row(vyx::create_box({1, 3, 1}, {2, 4, 2}, {3}), {3, 0, -0.5}, 2), 38},
        {"all cut away", Box(77), Subtract, row(vyx::create_box({-1, -1, -1}, {5, 4, 3}, {3}), {9, 0, 0}, 2), 0},
    };
    for (const auto& [name, target, operation, tools, volume] : cases) {
        SCOPED_TRACE(name);
        // Takes the slow way, one tool per call. Once nothing is left the remaining tools are
        // skipped, so expectedFault keeps the reason of the call that emptied the body.
        VYxBODY expected = target;
        vyx::BooleanFault expectedFault{}, fault{};
        for (const VYxBODY& tool : tools)
            if (expected)
                expected = vyx::combine(expected, tool, operation, &expectedFault);
        const VYxBODY result = vyx::combine(target, tools, operation, &fault);
        // Both ways must agree on whether a body is left. This has to stop the test, because the
        // lines below would otherwise ask an empty body for its faces.
        ASSERT_EQ(bool(result), bool(expected));
        if (!result) {
            EXPECT_EQ(fault, expectedFault);
            continue;
        }
        // Equal volumes wouldn't be enough: the names have to agree too, since later references
        // are looked up by them. As sets they may come in any order.
        EXPECT_EQ(Names(vyx::get_all_faces(result)), Names(vyx::get_all_faces(expected)));
        EXPECT_EQ(Names(vyx::get_all_edges(result)), Names(vyx::get_all_edges(expected)));
        EXPECT_EQ(Names(vyx::get_all_vertices(result)), Names(vyx::get_all_vertices(expected)));
        EXPECT_NEAR(vyx::get_mass_properties(result).volume, vyx::get_mass_properties(expected).volume, 1e-6);
        if (volume > 0) {
            EXPECT_NEAR(vyx::get_mass_properties(result).volume, volume, 1e-6);
        }
    }
}

TEST(Body, PrismsAreSolidWhicheverWayTheyGo)
{
    // An L of 4 * 1 + 1 * 2 = 6, so with a height of 2 the volume is 12 either way. It has an
    // inner corner, which a plain rectangle wouldn't test.
    const std::vector<PkGePoint3d> profile{{0, 0, 0}, {4, 0, 0}, {4, 1, 0}, {1, 1, 0}, {1, 3, 0}, {0, 3, 0}};
    for (const double height : {2.0, -2.0}) {
        const VYxBODY prism = vyx::create_prism(profile, {0, 0, height}, {5});
        ASSERT_TRUE(prism);
        EXPECT_NEAR(vyx::get_mass_properties(prism).volume, 12, 1e-9);
        // Gives 1 or -1: "top" is the end towards which the prism was drawn, even if that is the
        // lower one.
        EXPECT_EQ(vyx::plane_normal(Face(prism, "5.top")).z, height / 2);
        // Side 2 starts at the second corner and runs from (4, 0) to (4, 1), and side 6 closes the
        // outline from (0, 3) to (0, 0). Drawing downwards must not turn their normals inwards.
        EXPECT_TRUE(vyx::plane_normal(Face(prism, "5.side2")).isEqualTo({1, 0, 0}));
        EXPECT_TRUE(vyx::plane_normal(Face(prism, "5.side6")).isEqualTo({-1, 0, 0}));
    }
}

// What a transcript or a reference names is found again after a change, and is equal to what was picked before.
TEST(Identity, EveryEntityIsFoundAgainWhenTheBodyIsRecomputed)
{
    const VYxBODY before = DrilledAndHalved(2), after = DrilledAndHalved(5);
    ASSERT_TRUE(before);
    // Each half has five outer faces, half of the bore's wall, and a slot wall that the bore parts
    // in two: eight faces, and sixteen for both.
    ASSERT_EQ(vyx::get_all_faces(before).size(), 16);
    const auto check = [&](const auto& entities) {
        EXPECT_EQ(Names(entities).size(), entities.size()) << "names are not unique";
        for (const auto& entity : entities) {
            // Only the id goes into the search, and it comes from the lower body. What is found
            // belongs to the one that was built again with a height of 5.
            const VYxENTITY again = vyx::find_entity({&after, 1}, entity.GetId());
            ASSERT_TRUE(again) << entity.GetId().text;
            EXPECT_EQ(again.GetId(), entity.GetId());
            // Entities of separately built bodies are equal here because both boxes carry owner 77
            // and the names agree. Equal entities also need equal hashes, or a hashed container
            // wouldn't find them again.
            EXPECT_EQ(again, entity);
            EXPECT_EQ(again.Hash(), entity.Hash());
            // Only x and y are compared, because z changes with the height.
            const PkGePoint3d was = vyx::get_centroid_box(entity), is = vyx::get_centroid_box(again);
            EXPECT_TRUE(Near({was.x, was.y, 0}, {is.x, is.y, 0})) << entity.GetId().text;
        }
    };
    check(vyx::get_all_faces(before));
    check(vyx::get_all_edges(before));
    check(vyx::get_all_vertices(before));
    check(vyx::get_all_loops(before));
    // Equality of the parts doesn't extend to the bodies themselves.
    EXPECT_FALSE(before == after);
}

TEST(Identity, AFaceIsFoundBeforeAndAfterItIsSplit)
{
    const VYxBODY box = Box(5);
    const VYxBODY halves = vyx::combine(box, vyx::create_box({1, -1, -1}, {2, 4, 3}, {2}), vyx::BooleanOp::Subtract);
    const VYxFACE whole = Face(box, "1.top");
    // The slot leaves two pieces of the top, from x = 0 to 1 and from 2 to 4. The old id must lead
    // to a piece, though that isn't equal to the whole, and the piece's own id must lead back to
    // the whole in the uncut box.
    const VYxFACE piece(vyx::find_entity({&halves, 1}, whole.GetId()));
    ASSERT_TRUE(piece);
    EXPECT_TRUE(vyx::plane_normal(piece).isEqualTo(kUp));
    EXPECT_NE(piece, whole);
    EXPECT_EQ(vyx::find_entity({&box, 1}, piece.GetId()), whole);
    EXPECT_EQ(vyx::get_feature(piece), 1);

    // Two boxes side by side share one top; it keeps the first one's name.
    const VYxBODY joined = vyx::combine(box, vyx::create_box({4, 0, 0}, {6, 3, 2}, {2}), vyx::BooleanOp::Unite);
    // Both boxes have the same cross-section, so front, back, bottom and top each become one face.
    // The two ends make six.
    EXPECT_EQ(vyx::get_all_faces(joined).size(), 6);
    EXPECT_EQ(vyx::find_entity({&joined, 1}, whole.GetId()), whole);
}

// Beside a box stands another one, with a slot across its top.
TEST(Identity, WhatBelongsToAFaceIsFoundWhenThatBecomesAPartOfItsNeighbour)
{
    // The second box reaches from x = 4 to 8 and its slot from 5 to 6, cut 0.5 deep. At height 3
    // it rises above the first box and shows a step at x = 4. At height 2 the tops are level, so
    // the strip from 4 to 5 joins the first box's top.
    const auto make = [](double height) {
        const VYxBODY beside = vyx::create_box({4, 0, 0}, {8, 3, height}, {2});
        const VYxBODY slot = vyx::create_box({5, -1, height - 0.5}, {6, 4, height + 1}, {3});
        return vyx::combine(vyx::combine(Box(7), beside, vyx::BooleanOp::Unite), slot, vyx::BooleanOp::Subtract);
    };
    const VYxBODY before = make(3), level = make(2);
    ASSERT_EQ(vyx::get_all_faces(level).size(), vyx::get_all_faces(before).size() - 2) << "a top and a step";
    // What was merged must be remembered by the body itself, so the same questions go to a copy
    // that was written and read back, with the owner 7 given again, and to one that went through
    // move_body.
    const VYxBODY saved = vyx::read_bodies(vyx::write_bodies({&level, 1}), std::vector<uint64_t>{7}).at(0);
    const VYxBODY moved = vyx::move_body(level, {});
    const auto check = [&](const auto& entities) {
        for (const auto& entity : entities) {
            // Looks only at what lies beyond the slot. Its right wall stands at x = 6, and the
            // piece of the top between 6 and 8 has its middle at 7.
            const PkGePoint3d was = vyx::get_centroid_box(entity);
            if (was.x <= 6)
                continue;
            for (const VYxBODY& body : {level, saved, moved}) {
                const VYxENTITY now = vyx::find_entity({&body, 1}, entity.GetId());
                ASSERT_TRUE(now) << entity.GetId().text;
                const PkGePoint3d is = vyx::get_centroid_box(now);
                EXPECT_TRUE(Near({was.x, was.y, 0}, {is.x, is.y, 0})) << entity.GetId().text;
            }
        }
    };
    check(vyx::get_all_faces(Face(before, "2.right")));
    // The id asks for the piece of the second box's top that lies next to its right side. The slot
    // has parted this top, so "2.top" alone wouldn't say which piece is meant.
    check(vyx::get_all_edges(Face(before, "2.top~2.right")));
    check(vyx::get_all_vertices(Face(before, "2.top~2.right")));
    check(std::vector{Face(before, "2.top~2.right")});
    EXPECT_FALSE(Face(level, "2.left")) << "the step between them";
}

// Slots are cut across a box and filled again.
TEST(Identity, AFaceThatPartsAndBecomesOneManyTimesStaysSmall)
{
    VYxBODY body = vyx::create_box({0, 0, 0}, {33, 3, 2}, {1, 7});
    // The slots are 1 wide and start at x = 1, 3 and so on up to 31. Slots get the even feature
    // numbers from 2 and fillings the odd ones from 3, so the last filling is 33.
    for (uint32_t i = 0; i < 16; ++i) {
        const double x = 2 * i + 1;
        const VYxBODY slot = vyx::create_box({x, -1, 1}, {x + 1, 4, 3}, {2 * i + 2});
        const VYxBODY filling = vyx::create_box({x, 0, 1}, {x + 1, 3, 2}, {2 * i + 3});
        body = vyx::combine(body, slot, vyx::BooleanOp::Subtract);
        body = vyx::combine(body, filling, vyx::BooleanOp::Unite);
        // Each filling must merge completely before the next slot is cut, or the faces would add
        // up from round to round.
        ASSERT_EQ(vyx::get_all_faces(body).size(), 6u);
    }
    // The top parts and becomes one again sixteen times. If both pieces handed on their full
    // history each time, it would double in every round and end up 65536 times as long.
    EXPECT_LT(vyx::write_bodies({&body, 1}).size(), 200'000u);
    for (const char* filling : {"3.top", "33.top"}) {
        // The first and the last filling have no top of their own any more, but their names must
        // still lead to the face that took them in.
        ASSERT_TRUE(Face(body, filling)) << filling;
        EXPECT_EQ(Face(body, filling), Face(body, "1.top")) << filling;
    }
}

TEST(Identity, UnknownIdsNameNothing)
{
    const VYxBODY box = Box();
    // Covers an unknown feature, an unknown kind of entity, a face's name asked for as an edge,
    // and a name without the letter for its kind.
    for (const char* id : {"", "F", "F9.top", "X1.top", "E1.top", "1.top"})
        EXPECT_FALSE(vyx::find_entity({&box, 1}, {id})) << id;
    // Converting an entity of another kind gives an empty face.
    EXPECT_FALSE(VYxFACE(vyx::get_all_edges(box).front()));
    EXPECT_NE(vyx::get_all_faces(box)[0], vyx::get_all_faces(Box())[0]) << "of two bodies without owner";
}

TEST(Geometry, EdgesTellTheirCurveAndPoints)
{
    // The box is a temporary and is gone after this line, so the edge has to keep what the later
    // queries need.
    const VYxEDGE line = Edge(Box(), "1.front|1.top");
    ASSERT_TRUE(line);
    EXPECT_TRUE(vyx::is_LinearEdge(line));
    EXPECT_NEAR(vyx::edge_length(line), 4, 1e-9);
    EXPECT_TRUE(Near(vyx::edge_mid_len_position(line), {2, 0, 2}));
    const PkGeMatrix3d moved = PkGeMatrix3d().setToTranslation({0, 0, 1});
    // The matrix is applied to the result: halfway along the edge is {2, 0, 2}, and moving it up
    // by 1 gives {2, 0, 3}.
    EXPECT_TRUE(Near(vyx::edge_rel_param_position(line, 0.5, &moved), {2, 0, 3}));
    // The end point still counts as on the edge. {4.1, 0, 2} is on the same straight line but
    // beyond the end, so it doesn't.
    EXPECT_TRUE(vyx::is_point_on_edge({4, 0, 2}, line));
    EXPECT_FALSE(vyx::is_point_on_edge({4.1, 0, 2}, line));

    const VYxBODY cylinder = vyx::create_cylinder({1, 0, 0}, kUp, 2, 3, {1});
    const VYxEDGE circle = Edge(cylinder, "1.side|1.top");
    const vyx::CurveEquation equation = vyx::get_curve_equation(circle);
    EXPECT_EQ(equation.kind, vyx::CurveEquation::Kind::Circle);
    EXPECT_TRUE(Near(equation.origin, {1, 0, 3}));
    EXPECT_NEAR(equation.radius, 2, 1e-9);
    // A full circle starts and ends in the same vertex.
    EXPECT_EQ(vyx::get_start_vertex(circle), vyx::get_end_vertex(circle));
    EXPECT_NEAR(vyx::edge_length(circle), 4 * pi, 1e-9);

    // A slanted cut makes an ellipse.
    const VYxBODY cut = vyx::combine(
        vyx::create_cylinder(kOrigin, kUp, 1, 4, {1}),
        vyx::create_prism(std::vector<PkGePoint3d>{{-2, -2, 1}, {2, -2, 3}, {2, -2, 9}, {-2, -2, 9}}, {0, 4, 0}, {2}),
        vyx::BooleanOp::Subtract);
    const auto edges = vyx::get_all_edges(cut);
    const auto ellipse = std::ranges::find_if(edges, vyx::is_EllipticalEdge);
    ASSERT_NE(ellipse, edges.end());
    // The cutting plane rises from z = 1 to 3 while x goes from -2 to 2, a slope of 0.5. Along it
    // a radius of 1 becomes sqrt(1 + 0.25), so the radius of an ellipse is its longer half-axis.
    EXPECT_NEAR(vyx::get_curve_equation(*ellipse).radius, std::sqrt(1.25), 1e-6);
}

TEST(Geometry, FacesTellTheirSurface)
{
    PkGePoint3d point;
    PkGeVector3d axis, radiusVector;
    double one = 0, other = 0;
    const VYxBODY cone = vyx::create_cone({0, 0, 1}, kUp, 1, 2, 1, {1});
    // The radius grows from 1 to 2 over a height of 1, so the half-angle is 45 degrees and its
    // sine and cosine are both sqrt(0.5).
    ASSERT_TRUE(vyx::get_def_cone_signed(Face(cone, "1.side"), point, axis, one, other, radiusVector));
    EXPECT_NEAR(one, std::sqrt(0.5), 1e-9);
    EXPECT_NEAR(other, std::sqrt(0.5), 1e-9);
    // The point may lie at any height on the axis, so the expected radius is worked out from its
    // z: 1 at z = 1 and 2 at z = 2.
    EXPECT_NEAR(radiusVector.length(), 1 + (point.z - 1), 1e-9); // it opens upwards by 45 degrees
    EXPECT_TRUE(axis.isEqualTo(kUp));
    EXPECT_FALSE(vyx::get_def_sphere(Face(cone, "1.side"), point, one));

    ASSERT_TRUE(
        vyx::get_def_torus(vyx::get_all_faces(vyx::create_torus({1, 2, 3}, kUp, 3, 1))[0], point, axis, one, other));
    EXPECT_TRUE(Near(point, {1, 2, 3}) && one == 3 && other == 1);

    // The wall of a hole looks into the hole.
    const VYxBODY drilled =
        vyx::combine(Box(), vyx::create_cylinder({2, 1, -1}, kUp, 0.5, 4, {2}), vyx::BooleanOp::Subtract);
    const VYxFACE wall = Face(drilled, "2.side");
    // The point lies on the wall at the greatest x. The material is beyond it, so the normal
    // points back to the bore's axis at x = 2.
    EXPECT_TRUE(vyx::face_normal(wall, {2.5, 1, 1}).isEqualTo({-1, 0, 0}));
    EXPECT_TRUE(vyx::get_face_axis(wall, point, axis) && axis.isParallelTo(kUp));
}

TEST(Geometry, TheMiddleOfAFaceLiesOnIt)
{
    EXPECT_TRUE(Near(vyx::average_point(Face(Box(), "1.top")), {2, 1.5, 2}));
    const VYxBODY washer =
        vyx::combine(Box(), vyx::create_cylinder({2, 1.5, -1}, kUp, 1, 4, {2}), vyx::BooleanOp::Subtract);
    // The middle of this face's outline falls into the hole. The answer must therefore be more
    // than the bore's radius of 1 away from its axis, and still at the height of the top.
    const PkGePoint3d point = vyx::average_point(Face(washer, "1.top"));
    EXPECT_NEAR(point.z, 2, 1e-9);
    EXPECT_GT(std::hypot(point.x - 2, point.y - 1.5), 1);
}

TEST(Geometry, BoxesOfRoundShapesAreExact)
{
    const BBox box = vyx::get_entity_box(vyx::create_sphere({1, 2, 3}, 2));
    // A radius of 2 around {1, 2, 3} gives {-1, 0, 1} as the lowest corner. The lambda is called
    // at once, only to pass a tolerance of 1e-4 in place of the default.
    EXPECT_TRUE(box.Min().isEqualTo({-1, 0, 1}, [] {
        PkGeTol tol;
        tol.setEqualPoint(1e-4);
        return tol;
    }()));
    EXPECT_TRUE(vyx::get_entity_box(VYxENTITY()).IsEmpty());
}

TEST(Geometry, SmoothNeighboursAreFoundOverSeveralEdges)
{
    // A slab with half-round ends: its rim has four faces without a corner.
    const VYxBODY middle = vyx::create_box({0, -1, 0}, {4, 1, 1}, {1});
    VYxBODY slab = vyx::combine(middle, vyx::create_cylinder(kOrigin, kUp, 1, 1, {2}), vyx::BooleanOp::Unite);
    slab = vyx::combine(slab, vyx::create_cylinder({4, 0, 0}, kUp, 1, 1, {3}), vyx::BooleanOp::Unite);
    ASSERT_EQ(vyx::get_all_faces(slab).size(), 6);

    // The back doesn't touch the front and is reached only across the round ends. The face from
    // which the search starts isn't in the result.
    EXPECT_EQ(Names(vyx::find_tangent_faces(Face(slab, "1.front"))),
              (std::set<std::string>{"F1.back", "F2.side", "F3.side"}));
    // With these arguments the start is included and the search goes one step far, so the back is
    // missing.
    EXPECT_EQ(Names(vyx::find_tangent_faces(Face(slab, "1.front"), true, 1)),
              (std::set<std::string>{"F1.front", "F2.side", "F3.side"}));
    // The top meets the rim at right angles, so it has no smooth neighbour.
    EXPECT_TRUE(vyx::find_tangent_faces(Face(slab, "1.top")).empty());

    const auto chain = vyx::find_smooth_edge_seq(Edge(slab, "1.front|1.top"));
    EXPECT_EQ(Names(chain),
              (std::set<std::string>{"E1.front|1.top", "E1.back|1.top", "E1.top|2.side", "E1.top|3.side"}));
    // A set of names says nothing about order, so this checks that each edge touches the one
    // before it.
    for (size_t i = 1; i < chain.size(); ++i)
        EXPECT_LT(vyx::min_distance(chain[i - 1], chain[i]), 1e-9) << "the order follows the chain";
    EXPECT_EQ(vyx::find_smooth_edge_seq(Edge(Box(), "1.front|1.top")).size(), 1);
}

TEST(Geometry, TheRimOfASurfaceIsFollowedOnItsOwn)
{
    const VYxBODY sheet =
        vyx::create_sheet(std::vector<PkGePoint3d>{{0, 0, 0}, {2, 0, 0}, {4, 0, 0}, {4, 3, 0}, {0, 3, 0}}, {1});
    ASSERT_TRUE(sheet);
    EXPECT_FALSE(vyx::is_SolidBody(sheet) || vyx::is_WireBody(sheet));
    EXPECT_EQ(vyx::get_all_edges(sheet).size(), 5);
    for (const VYxEDGE& edge : vyx::get_all_edges(sheet)) {
        EXPECT_TRUE(vyx::is_boundary_edge(edge));
        // The point {2, 0, 0} divides a straight side into two edges of length 2, which continue
        // each other smoothly. The other edges are 3, 4 and 3 long and end at corners, so each
        // stays alone.
        EXPECT_EQ(vyx::find_smooth_boundary_edge_seq(edge).size(), vyx::edge_length(edge) < 2.5 ? 2 : 1);
        EXPECT_EQ(vyx::find_smooth_edge_seq(edge).size(), 1) << "beside it are only boundary edges";
    }
}

TEST(Geometry, RaysMeetTheNearestFaceAndEdgesWithinTheRadius)
{
    const VYxBODY box = Box();
    double parameter = 0;
    VYxENTITY hit;
    // The parameter counts in lengths of the direction, which isn't made a unit vector: from z =
    // 12 down to 2 are 10, and 10 / 2 = 5.
    ASSERT_TRUE(vyx::ray_test_entity({1, 1, 12}, {0, 0, -2}, 0.1, box, parameter, hit));
    EXPECT_NEAR(parameter, 5, 1e-9);
    EXPECT_EQ(hit, Face(box, "1.top"));
    // The same ray turned upwards must miss, since the box lies behind its start.
    EXPECT_FALSE(vyx::ray_test_entity({1, 1, 12}, {0, 0, 2}, 0.1, box, parameter, hit));

    const VYxEDGE edge = Edge(box, "1.front|1.top");
    // This ray passes outside the box, 0.05 from the edge and so within the radius of 0.1. The
    // next one passes at 0.5 and misses.
    EXPECT_TRUE(vyx::ray_test_entity({1, -0.05, 12}, {0, 0, -1}, 0.1, edge, parameter, hit));
    EXPECT_FALSE(vyx::ray_test_entity({1, -0.5, 12}, {0, 0, -1}, 0.1, edge, parameter, hit));
}

TEST(Geometry, WhatLiesBesideASplineIsMeasuredExactly)
{
    const std::vector<vyx::OutlineCurve> outline{
        {std::make_shared<PkGeSpline3d>(std::vector<PkGeSpline3d::FitPoint>{{{0, 0, 0}}, {{2, 1, 0}}, {{4, 0, 0}}}),
         "round"},
        {std::make_shared<PkGeLineSeg3d>(PkGePoint3d{4, 0, 0}, PkGePoint3d{0, 0, 0}), "flat"}};
    const vyx::MassProperties properties = vyx::get_mass_properties(vyx::create_extrusion({&outline, 1}, kUp));
    // From x = 0 to 2 the curve y = 0.75x - x^3 / 16 passes through the fit points and encloses
    // 1.25. Its mirror image adds the same, which makes 2.5. Straight lines between the points
    // would give only 2.
    EXPECT_NEAR(properties.volume, 2.5, 1e-6);
    EXPECT_NEAR(properties.center.x, 2, 1e-6);
    EXPECT_NEAR(properties.center.z, 0.5, 1e-6);
}

// Triangles look outwards, close the solid and carry the surface's normals.
TEST(Mesh, EnclosesTheVolume)
{
    const std::pair<VYxBODY, double> cases[] = {
        {Box(), 24},
        {vyx::create_sphere({5, 0, 0}, 1), 4 * pi / 3},
        {vyx::create_cone(kOrigin, kUp, 2, 0, 3), 4 * pi},
        {vyx::combine(Box(), vyx::create_cylinder({2, 1.5, -1}, kUp, 1, 4), vyx::BooleanOp::Subtract), 24 - 2 * pi},
        {vyx::combine(Box(), vyx::create_box({1, 1, 1}, {3, 2, 5}), vyx::BooleanOp::Subtract), 22},
    };
    for (const auto& [body, volume] : cases) {
        const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
        // Adds up the signed volumes of the tetrahedra that the triangles form with the origin.
        // The sum is the solid's volume only if the mesh is closed and its triangles look
        // outwards. The origin may lie outside, as for the sphere at x = 5, because the surplus
        // then cancels out.
        double sum = 0;
        for (const VYxFACE& face : vyx::get_all_faces(body)) {
            const auto points = mesh->FacePoints(face);
            const auto normals = mesh->FaceNormals(face);
            ASSERT_EQ(points.size(), normals.size());
            ASSERT_FALSE(mesh->FaceTriangles(face).empty());
            const auto corners = mesh->FaceTriangles(face);
            // Three indices in a row make a triangle, and they count within the points of this
            // face. Points and normals share these indices, which is why their numbers had to be
            // equal.
            for (size_t i = 0; i < corners.size(); i += 3) {
                const PkGePoint3d &a = points[corners[i + 0]], &b = points[corners[i + 1]], &c = points[corners[i + 2]];
                const PkGeVector3d across = (b - a).crossProduct(c - a);
                sum += a.asVector().dotProduct(across) / 6;
                // More than 0.5 means that the triangle and the surface's normal at its first
                // corner are less than 60 degrees apart. This leaves room for curvature, but a
                // triangle turned the wrong way fails.
                EXPECT_GT(across.normal().dotProduct(normals[corners[i + 0]]), 0.5);
            }
        }
        // Flat triangles only come near a curved surface, so the sum may be off by 2 percent: 0.48
        // for the plain box.
        EXPECT_NEAR(sum, volume, volume * 0.02);
        for (const VYxEDGE& edge : vyx::get_all_edges(body)) {
            const auto points = mesh->EdgePoints(edge);
            // An edge needs at least its two end points, and these must lie on the positions that
            // the edge itself reports.
            ASSERT_GE(points.size(), 2);
            EXPECT_TRUE(Near(points.front(), vyx::edge_start_position(edge)) &&
                        Near(points.back(), vyx::edge_end_position(edge)));
        }
    }
}
