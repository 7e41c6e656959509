// Solids joined and cut at random: counted points know how large the result is, and its triangles are closed.
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <gtest/gtest.h>

#include <numbers>
#include <random>

namespace {

// Makes its lengths straight from the numbers of mt19937, which the standard fixes. The library's
// distributions may differ between platforms, and a seed would then no longer stand for the same
// solids.
class Dice
{
public:
    explicit Dice(uint32_t seed) : m_source(seed) {}

    uint32_t Throw(uint32_t sides) { return uint32_t(m_source() % sides); }
    double Between(double least, double most) { return least + (most - least) * double(m_source()) / 4294967296.0; }
    // Rounds to a grid: 1.26 with a step of 0.5 becomes 1.5.
    double Length(double least, double most, double step) { return std::round(Between(least, most) / step) * step; }

private:
    std::mt19937 m_source;
};

// One shape told twice: as a body of the kernel and as a formula that says whether a point is in
// it. Both must describe the same shape, because the points counted with the formula are the
// measure for the kernel.
struct Solid
{
    std::string name;
    VYxBODY body;
    std::function<bool(const PkGePoint3d&)> contains;
};

Solid MakeBox(const PkGePoint3d& low, const PkGePoint3d& high, uint32_t feature)
{
    return {"box", vyx::create_box(low, high, {feature}), [=](const PkGePoint3d& at) {
                return at.x > low.x && at.x < high.x && at.y > low.y && at.y < high.y && at.z > low.z && at.z < high.z;
            }};
}

Solid MakeRound(uint32_t kind, const PkGePoint3d& place, double radius, double other, double height, uint32_t feature)
{
    const PkGeVector3d up{0, 0, 1};
    const auto fromAxis = [place](const PkGePoint3d& at) { return std::hypot(at.x - place.x, at.y - place.y); };
    switch (kind) {
    case 0:
        return {"sphere", vyx::create_sphere(place, radius, {feature}),
                [=](const PkGePoint3d& at) { return at.distanceTo(place) < radius; }};
    // The middle of the tube is radius + other from the axis, so the tube can't reach the axis.
    case 1:
        return {"torus", vyx::create_torus(place, up, radius + other, other, {feature}), [=](const PkGePoint3d& at) {
                    return std::hypot(fromAxis(at) - radius - other, at.z - place.z) < other;
                }};
    default: // a cylinder where both are the same
        // One formula serves both: from 2 at the bottom to 1 at the top, the radius halfway up is
        // 1.5.
        const double top = kind == 2 ? radius : other;
        return {kind == 2 ? "cylinder" : "cone", vyx::create_cone(place, up, radius, top, height, {feature}),
                [=](const PkGePoint3d& at) {
                    const double along = (at.z - place.z) / height;
                    return along > 0 && along < 1 && fromAxis(at) < std::lerp(radius, top, along);
                }};
    }
}

Solid MakeAny(Dice& dice, double step, uint32_t feature)
{
    // Braces evaluate from left to right and the other lengths follow in order, so a seed gives
    // the same solids each time. One throw more or less here changes what the seeds make.
    const PkGePoint3d place{dice.Length(-1, 4, step), dice.Length(-1, 3, step), dice.Length(-1, 2, step)};
    const double a = dice.Length(0.5, 2, step), b = dice.Length(0.5, 1.5, step), c = dice.Length(0.5, 3, step);
    const uint32_t kind = dice.Throw(5);
    if (kind == 4)
        return MakeBox(place, place + PkGeVector3d{a, b, c}, feature);
    return MakeRound(kind, place, a, b, c, feature);
}

// The faults are sides that no other triangle has, and triangles that lie over others.
double MeshVolume(const VYxBODY& body, int& faults)
{
    faults = 0;
    using Place = std::tuple<double, double, double>;
    // A side counts up in one direction and down in the other, so in a closed mesh each ends at 0.
    // Places are compared exactly: the triangles on both sides of an edge need the very same
    // numbers, not near ones.
    std::map<std::pair<Place, Place>, int> sides;
    double volume = 0;
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
    for (const VYxFACE& face : vyx::get_all_faces(body)) {
        const auto points = mesh->FacePoints(face);
        const auto corners = mesh->FaceTriangles(face);
        for (size_t i = 0; i < corners.size(); i += 3) {
            const PkGePoint3d triangle[] = {points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]};
            // Each triangle makes a signed tetrahedron with the origin. For a closed mesh that
            // looks outwards these add up to the volume, wherever the origin lies.
            volume +=
                triangle[0].asVector().dotProduct(triangle[1].asVector().crossProduct(triangle[2].asVector())) / 6;
            const PkGeVector3d across = (triangle[1] - triangle[0]).crossProduct(triangle[2] - triangle[0]);
            // On a flat face, a triangle that looks against the normal is folded over others.
            // Round faces aren't asked.
            faults += vyx::is_PlanarFace(face) && across.dotProduct(vyx::plane_normal(face)) < 0;
            for (int side = 0; side < 3; ++side) {
                const PkGePoint3d &from = triangle[side], &to = triangle[(side + 1) % 3];
                const Place start{from.x, from.y, from.z}, end{to.x, to.y, to.z};
                sides[std::minmax(start, end)] += start < end ? 1 : -1;
            }
        }
    }
    faults += int(std::ranges::count_if(sides, [](const auto& side) { return side.second != 0; }));
    return volume;
}

} // namespace

TEST(RandomSolids, AreAsLargeAsPointsCountAndClosed)
{
    int refused = 0;
    constexpr int kSolids = 24;
    for (uint32_t seed = 1; seed <= kSolids; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Dice dice(seed);
        const double step = seed % 3 ? 0.1 : 0.5; // in large steps surfaces touch
        Solid start = MakeBox({0, 0, 0}, {4, 3, 2}, 1);
        VYxBODY body = start.body;
        // Only the steps the kernel managed are added, so the formulas describe the same solid as
        // body does.
        std::vector<std::pair<Solid, vyx::BooleanOp>> steps{{start, vyx::BooleanOp::Unite}};
        std::string history = start.name;
        for (uint32_t feature = 2; feature < 5; ++feature) {
            const vyx::BooleanOp operation = dice.Throw(2) ? vyx::BooleanOp::Unite : vyx::BooleanOp::Subtract;
            const Solid tool = MakeAny(dice, step, feature);
            if (const VYxBODY result = vyx::combine(body, tool.body, operation)) {
                body = result;
                steps.emplace_back(tool, operation);
                history += (operation == vyx::BooleanOp::Unite ? " + " : " - ") + tool.name;
            } else
                ++refused;
        }
        SCOPED_TRACE(history);

        // One point in each of many cells.
        BBox box;
        // Cutting can't make a solid larger, so the united parts alone set the box.
        for (const auto& [solid, operation] : steps)
            if (operation == vyx::BooleanOp::Unite)
                box.Extend(vyx::get_entity_box(solid.body));
        constexpr int kCells = 32;
        int inside = 0;
        for (int cell = 0; cell < kCells * kCells * kCells; ++cell) {
            const int cells[] = {cell % kCells, cell / kCells % kCells, cell / kCells / kCells};
            PkGePoint3d at;
            for (int axis = 0; axis < 3; ++axis)
                at[axis] = std::lerp(box.Min()[axis], box.Max()[axis], (cells[axis] + dice.Between(0, 1)) / kCells);
            bool isIn = false;
            // Replays the steps in order. A solid is asked only where it could change the answer:
            // a united one while the point is outside, a subtracted one while it is inside.
            for (const auto& [solid, operation] : steps)
                if (isIn != (operation == vyx::BooleanOp::Unite) && solid.contains(at))
                    isIn = !isIn;
            inside += isIn;
        }
        const PkGeVector3d size = box.Max() - box.Min();
        const double all = size.x * size.y * size.z, counted = all * inside / (kCells * kCells * kCells);
        const double volume = vyx::get_mass_properties(body).volume;
        // Counting can go wrong only in cells that the surface passes through, so the allowance is
        // a share of the whole box.
        EXPECT_NEAR(volume, counted, 0.005 * all);
        int faults = 0;
        EXPECT_NEAR(MeshVolume(body, faults), volume, 0.02 * volume);
        EXPECT_EQ(faults, 0);
    }
    // That is 2 of 72 tries, three for each of the 24 seeds.
    EXPECT_LE(refused, kSolids / 12) << "what the kernel can't do is rare";
}

// The kernel takes points of an edge that nearly touch for one, and the face beside it doesn't always.
TEST(RandomSolids, FacesShareTheShortestPiecesOfTheirEdges)
{
    using enum vyx::BooleanOp;
    const PkGeVector3d up{0, 0, 1};
    VYxBODY body = vyx::create_torus({-0.88, 0, 2}, up, 1.5, 0.5, {1});
    body = vyx::combine(body, vyx::create_sphere({-0.84, 1.61, 1.5}, 0.76, {2}), Subtract);
    body = vyx::combine(body, vyx::create_cylinder({1, 2, -1.4}, up, 0.9, 3.7, {3}), Unite);
    body = vyx::combine(body, vyx::create_torus({0.96, -0.87, 2}, up, 2.82, 0.5, {4}), Unite);
    ASSERT_TRUE(body);
    int faults = 0;
    // Triangles cut round surfaces short, so the volume may differ a little. The faults may not,
    // as a point that only one face has leaves sides without a partner.
    EXPECT_NEAR(MeshVolume(body, faults), 27.293, 0.2);
    EXPECT_EQ(faults, 0);
}

// Between two points of a round border its lines come nearer to what is inside than the border does.
TEST(RandomSolids, HolesThatNearlyTouchTheBorderStayInside)
{
    const PkGeVector3d up{0, 0, 1};
    // The tools end 0.001 inside the border, at 2 * 0.9995 = 1.999. A line between border points
    // 0.2 apart in angle runs up to 0.01 inside it, so a tool's corner can lie beyond that line.
    constexpr double kRadius = 2, kNearly = 0.9995;
    const auto round = [&](const PkGePoint3d& middle, double seam) { // where the border begins
        const PkGeVector3d start(std::cos(seam), std::sin(seam), 0);
        const std::vector<vyx::OutlineCurve> outline{
            {std::make_shared<PkGeCircArc3d>(middle, up, start, kRadius, 0, 2 * std::numbers::pi), "side"}};
        return vyx::create_extrusion({&outline, 1}, up);
    };
    // The prism starts 1 below the middle and is 3 high, so it passes right through solids between
    // 0 and 1. The loop moves on its own copy of turn.
    const auto square = [&](const PkGePoint3d& middle, double turn) {
        std::vector<PkGePoint3d> corners;
        for (int i = 0; i < 4; ++i, turn += std::numbers::pi / 2)
            corners.push_back(middle + PkGeVector3d(std::cos(turn), std::sin(turn), 0) * kRadius * kNearly - up);
        return vyx::create_prism(corners, up * 3);
    };
    const VYxBODY plate = vyx::create_box({-2, -2, 0}, {2, 2, 1});
    const VYxBODY slot = vyx::combine(plate, round({2, 0, 0}, 0), vyx::BooleanOp::Unite);
    const PkGeMatrix3d slanted = PkGeMatrix3d().setToRotation(0.7, {1, 2, 0.5}, {3, 1, 0});
    for (int step = 0; step < 4; ++step) {
        const double turn = step * 0.05; // a quarter of the way between two points
        // The bore moves up by as much as its radius shrinks, so it ends at 1.999 in each step:
        // 0.1 + 1.899, for example.
        const std::tuple<const char*, VYxBODY, VYxBODY> cases[] = {
            {"corners in a disk", round({0, 0, 0}, turn), square({0, 0, 0}, 0)},
            {"corners at an arc", slot, square({2, 0, 0}, turn)},
            {"a bore in a plate", plate, vyx::create_cylinder({0, turn, -1}, up, kRadius * kNearly - turn, 3)},
        };
        for (const auto& [name, body, tool] : cases) {
            SCOPED_TRACE(name + (" " + std::to_string(step)));
            const VYxBODY cut = vyx::combine(body, tool, vyx::BooleanOp::Subtract);
            ASSERT_TRUE(cut);
            // Asked again after a slanting turn, where the same points are rounded differently and
            // must still be shared exactly.
            for (const VYxBODY& each : {cut, vyx::move_body(cut, slanted)}) {
                int faults = 0;
                const double volume = vyx::get_mass_properties(each).volume;
                EXPECT_NEAR(MeshVolume(each, faults), volume, 0.01 * volume);
                EXPECT_EQ(faults, 0);
            }
        }
    }
}
