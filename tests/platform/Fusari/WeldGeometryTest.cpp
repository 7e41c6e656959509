#include "Fusari/WeldGeometry.h"

#include "Vy-Qoj/Geometry.h"

#include <cmath>
#include <numbers>

namespace {
using Pieces = std::vector<KYxWeldGeometry::BeadPiece>;

// A corner of a seam on the floor. A piece that bends goes to the next one as an arc about the origin.
struct SeamCorner
{
    double x, y;
    bool bends = false;
};

// Anticlockwise around a post, or along the walls of a room.
Pieces MakeBeads(const std::vector<SeamCorner>& corners, const KYxWeldGeometry::Bead& bead, bool isRoom)
{
    const PkGeVector3d up = PkGeVector3d::kZAxis;
    Pieces pieces;
    for (size_t i = 0; i < corners.size(); ++i) {
        const SeamCorner &from = corners[i], &to = corners[(i + 1) % corners.size()];
        KYxSeamPiece seam{.start = {from.x, from.y, 0}, .end = {to.x, to.y, 0}, .secondLeg = up};
        if (from.bends) {
            seam.axis = up;
            seam.angle = seam.start.asVector().angleTo(seam.end.asVector(), up);
        }
        seam.firstLeg = seam.GetWay().crossProduct(up) * (isRoom ? -1 : 1);
        pieces.push_back({seam, bead, {1, 1, "1 "}});
    }
    return pieces;
}
} // namespace

// A body that turns about an edge is as large as its section times the way of the centroid. Up to the plane that halves
// a corner that way is the tangent of half the angle.
TEST(WeldGeometry, BeadsMeetAtCornersAndHaveNothingInCommon)
{
    constexpr double kLeg = 0.5, kHigh = 0.1, kUnknown = 0;
    const double half = kLeg / std::numbers::sqrt2, radius = (half * half + kHigh * kHigh) / (2 * kHigh),
                 turn = 4 * std::atan(kHigh / half), bow = radius * radius * (turn - std::sin(turn)) / 2,
                 rise = 4 * radius * std::pow(std::sin(turn / 2), 3) / (3 * (turn - std::sin(turn))) - radius + kHigh;
    struct Section
    {
        double bulge, area, moment; // about the seam
    };
    const double flat = kLeg * kLeg / 2, moment = flat * kLeg / 3;
    const Section sections[] = {{0, flat, moment},
                                {kHigh, flat + bow, moment + bow * (kLeg / 2 + rise / std::numbers::sqrt2)},
                                {-kHigh, flat - bow, moment - bow * (kLeg / 2 - rise / std::numbers::sqrt2)}};
    struct Case
    {
        const char* name;
        std::vector<SeamCorner> corners;
        double length, turns; // the sum of both sides' tangents; unknown where the bead is cut off or lacks room
        bool isRoom = false;
    };
    const double lean = std::tan(std::numbers::pi / 8);
    const std::vector<SeamCorner> square{{0, 0}, {4, 0}, {4, 4}, {0, 4}};
    const Case cases[] = {
        {"post", square, 16, 8},
        {"room", square, 16, -8, true},
        {"post with a corner off", {{0, 0}, {4, 0}, {4, 3}, {3, 4}, {0, 4}}, 14 + std::numbers::sqrt2, 6 + 4 * lean},
        {"room with a step", {{0, 0}, {4, 0}, {4, 2}, {2, 2}, {2, 4}, {0, 4}}, 16, -8, true},
        {"blade", {{0, 0}, {6, 0}, {0, 1}}, kUnknown, kUnknown},
        {"sharp room", {{0, 0}, {6, 0}, {0, 3}}, kUnknown, kUnknown, true},
        {"slot", {{0, 0}, {4, 0}, {4, 0.7}, {0, 0.7}}, kUnknown, kUnknown, true},
        {"half a disc", {{2, 0, true}, {-2, 0}}, 4 + 2 * std::numbers::pi, 4 + std::numbers::pi},
    };
    for (const Case& each : cases)
        for (const Section& section : sections) {
            SCOPED_TRACE(std::string(each.name) + " " + std::to_string(section.bulge));
            const std::vector<VYxBODY> beads =
                KYxWeldGeometry::Fill(MakeBeads(each.corners, {kLeg, kLeg, section.bulge}, each.isRoom));
            double volume = 0;
            for (const VYxBODY& bead : beads) {
                ASSERT_TRUE(bead);
                volume += vyx::get_mass_properties(bead).volume;
            }
            if (each.length != kUnknown) {
                EXPECT_NEAR(volume, section.area * each.length + section.moment * each.turns, 1e-6);
            }
            const VYxBODY whole = vyx::combine(beads[0], std::span(beads).subspan(1), vyx::BooleanOp::Unite);
            ASSERT_TRUE(whole);
            EXPECT_NEAR(vyx::get_mass_properties(whole).volume, volume, 1e-6);
            const BBox box = vyx::get_entity_box(whole); // sharp corners don't draw them out
            EXPECT_LT((box.Max() - box.Min()).length(), 8.5);
        }
}
