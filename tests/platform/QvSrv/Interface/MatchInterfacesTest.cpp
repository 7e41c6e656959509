/*
 * Builds components with many interfaces that share match names, puts them into an assembly and
 * lets "match" find the pairs that fit. Two tests limit the time of a match, one that succeeds and
 * one that must fail; the other two check where the moved component ends up. The parts are saved
 * first, because they are placed from their files, and the clock starts only after this
 * preparation.
 */
#include "Bench.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

#include <cmath>
#include <ctime>
#include <numbers>

// Each hole of one flange fits each of the other: thousands of pairs, looked through while the user waits.
TEST(MatchInterfaces, FlangesWithManyEqualHoles)
{
    // With 48 holes on both flanges there are 48 * 48 = 2304 pairs.
    constexpr int kHoles = 48;
    Bench bench;
    bench.Play({"part", "cylinder 0 0 0  12 1"});
    for (int i = 0; i < kHoles; ++i) {
        const double angle = i * 2 * std::numbers::pi / kHoles, x = 10 * std::cos(angle), y = 10 * std::sin(angle);
        // The last number of the hole is its diameter, so x + 0.2 is a point on its rim at the top
        // of the flange, where the interface finds its edge.
        bench.Play({"hole " + std::to_string(x) + " " + std::to_string(y) + " 1  0.4",
                    "interface Bolt" + std::to_string(i) + " insert edge " + std::to_string(x + 0.2) + " " +
                        std::to_string(y) + " 1 aligned matches bolt"});
    }
    bench.Play({"save flange.qpk", "assembly", "place flange.qpk 0 0 0 A", "place flange.qpk 30 0 0 B"});
    const std::clock_t start = std::clock();
    bench.Play({"match A B"});
    EXPECT_LT(std::clock() - start, 10 * CLOCKS_PER_SEC) << "minutes, when each pair looks for its geometry";
    // B was placed at 30 0 0 and has radius 12. These bounds say that it came onto the axis of A,
    // and being aligned, it covers the same height from 0 to 1.
    EXPECT_THAT(bench.Print("bounds"), testing::HasSubstr("component \"B\" from -12 -12 0 to 12 12 1"));
}

// None of them fits a second one, which distances tell at once.
TEST(MatchInterfaces, FlangesWithOtherBoltCirclesAreRefusedSoon)
{
    constexpr int kHoles = 48;
    Bench bench;
    // Holes opposite each other are 20 apart on one circle and 19.8 on the other, so once one pair
    // is joined the distances rule out another.
    for (const double circle : {10.0, 9.9}) {
        // The steps are collected in two lists, as the edges of the holes exist only after the
        // sketch has been extruded.
        std::vector<std::string> sketch{"part", "sketch \"XY Plane\"", "circle 0 0 12"},
            interfaces{"end sketch", "extrude 1 cm"};
        for (int i = 0; i < kHoles; ++i) {
            const double angle = i * 2 * std::numbers::pi / kHoles;
            const double x = circle * std::cos(angle), y = circle * std::sin(angle);
            sketch.push_back("circle " + std::to_string(x) + " " + std::to_string(y) + " 0.2");
            // The smaller circle has its interfaces on the lower rims and the larger one on the
            // upper, so that B can stand on A.
            interfaces.push_back("interface Bolt" + std::to_string(i) + " insert edge " + std::to_string(x + 0.2) +
                                 " " + std::to_string(y) + (circle < 10 ? " 0" : " 1") + " matches bolt");
        }
        interfaces.emplace_back(circle < 10 ? "save smaller.qpk" : "save larger.qpk");
        bench.Play(sketch);
        bench.Play(interfaces);
    }
    // The first match succeeds with a single pair. The answer is for the message of the next
    // match, which finds no further pair and is the one timed.
    bench.Play({"assembly", "place larger.qpk 0 0 0 A", "place smaller.qpk 0 0 5 B", "match A B", "answer OK"});
    const std::clock_t start = std::clock();
    bench.Play({"fails match A B"});
    EXPECT_LT(std::clock() - start, 10 * CLOCKS_PER_SEC) << "minutes, when each pair is tried";
}

// Each floor goes with each side and each back: thousands of places.
TEST(MatchInterfaces, PegComesIntoThePocketBeforeWhichItWasPut)
{
    // 22 floors, sides and backs make 22 * 22 * 22 = 10648 combinations. The last pocket goes from
    // 43 to 44, inside the length of 45.
    constexpr int kPockets = 22;
    Bench bench;
    std::vector<std::string> interfaces;
    bench.Play({"part", "box 0 0 0  45 3 3"});
    for (int i = 0; i < kPockets; ++i) {
        const std::string from = std::to_string(2 * i + 1), to = std::to_string(2 * i + 2), number = std::to_string(i);
        // A pocket is 1 wide, reaches from y = 1 to y = 2 and has its floor at height 1. For from
        // = 39, the text "39.5" below is the middle of its width.
        bench.Play({"box " + from + " 1 1  " + to + " 2 3 cut"});
        interfaces.push_back("interface Floor" + number + " mate face " + from + ".5 1.5 1 matches under");
        interfaces.push_back("interface Side" + number + " mate face " + from + " 1.5 2 matches side");
        interfaces.push_back("interface Back" + number + " mate face " + from + ".5 2 2 matches back");
    }
    bench.Play(interfaces);
    // The peg is 0.9 wide, so it has play in a pocket and needs all three faces for a definite
    // place. It starts at 39.2 1 4, above the pocket that begins at 39.
    bench.Play({"save row.qpk", "part", "box 0 0 0  0.9 0.9 3", "interface Under mate face 0.4 0.4 0 matches under",
                "interface Side mate face 0 0.4 1 matches side", "interface Back mate face 0.4 0.9 1 matches back",
                "save peg.qpk", "assembly", "place row.qpk 0 0 0 Row", "place peg.qpk 39.2 1 4 Peg", "match Row Peg",
                "match Row Peg", "match Row Peg"});
    // The side gives x = 39, the back y = 2 for the far side of the peg, and the floor height 1.
    // Another pocket would show in x.
    EXPECT_THAT(bench.Print("bounds"), testing::HasSubstr("component \"Peg\" from 39 1.1 1 to 39.9 2 4"));
}

// Other modules can flip an interface. Its partner then looks the same way, and the cube needn't turn over for that.
TEST(MatchInterfaces, FlippedFaceIsMetFromBehind)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "interface Seat mate face 2 1.5 2"});
    ZOxSceneDoc& plate = *bench.GetApplication().GetActiveDocument();
    // Seat is the only interface of the plate, so the first one is the right one.
    const auto seat = KYxCompInterfaceConstraint::GetAll(*KYxComponent::Of(plate.GetTQuDb())).front();
    // The request replaces the definition of the interface, so geometry and match name are given
    // again beside the flip.
    QVxAtomicInterfaceReq flip(
        {.isFlipped = true, .geometry = seat->GetGeometry()->GetReference(), .value = L"0", .matchNames = {L"Seat"}},
        {}, {seat});
    ASSERT_TRUE(plate.ProcessChangeRequest(flip).IsOk());
    bench.Play({"save plate.qpk", "part", "box 0 0 0  1 1 1", "interface Bottom mate face 0.5 0.5 0 matches Seat",
                "interface Top mate face 0.5 0.5 1 matches Seat", "save cube.qpk", "assembly",
                "place plate.qpk 0 0 0 A", "place cube.qpk 1 1 6 B", "match A B"});
    // The cube's Top lies in the seat at height 2 and looks up like it, so the cube reaches from 1
    // to 2. With Bottom on the seat its origin would be at height 2. The line break makes sure
    // that nothing, such as a turn, follows the origin.
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("component \"B\" origin 1 1 1\n"));
}
