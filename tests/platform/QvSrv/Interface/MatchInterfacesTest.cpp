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
    constexpr int kHoles = 48;
    Bench bench;
    bench.Play({"part", "cylinder 0 0 0  12 1"});
    for (int i = 0; i < kHoles; ++i) {
        const double angle = i * 2 * std::numbers::pi / kHoles, x = 10 * std::cos(angle), y = 10 * std::sin(angle);
        bench.Play({"hole " + std::to_string(x) + " " + std::to_string(y) + " 1  0.4",
                    "interface Bolt" + std::to_string(i) + " insert edge " + std::to_string(x + 0.2) + " " +
                        std::to_string(y) + " 1 aligned matches bolt"});
    }
    bench.Play({"save flange.qpk", "assembly", "place flange.qpk 0 0 0 A", "place flange.qpk 30 0 0 B"});
    const std::clock_t start = std::clock();
    bench.Play({"match A B"});
    EXPECT_LT(std::clock() - start, 10 * CLOCKS_PER_SEC) << "minutes, when each pair looks for its geometry";
    EXPECT_THAT(bench.Print("bounds"), testing::HasSubstr("component \"B\" from -12 -12 0 to 12 12 1"));
}

// Other modules can flip an interface. Its partner then looks the same way, and the cube needn't turn over for that.
TEST(MatchInterfaces, FlippedFaceIsMetFromBehind)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "interface Seat mate face 2 1.5 2"});
    ZOxSceneDoc& plate = *bench.GetApplication().GetActiveDocument();
    const auto seat = KYxCompInterfaceConstraint::GetAll(*KYxComponent::Of(plate.GetTQuDb())).front();
    QVxAtomicInterfaceReq flip(
        {.isFlipped = true, .geometry = seat->GetGeometry()->GetReference(), .value = L"0", .matchNames = {L"Seat"}},
        {}, {seat});
    ASSERT_TRUE(plate.ProcessChangeRequest(flip).IsOk());
    bench.Play({"save plate.qpk", "part", "box 0 0 0  1 1 1", "interface Bottom mate face 0.5 0.5 0 matches Seat",
                "interface Top mate face 0.5 0.5 1 matches Seat", "save cube.qpk", "assembly",
                "place plate.qpk 0 0 0 A", "place cube.qpk 1 1 6 B", "match A B"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("component \"B\" origin 1 1 1\n"));
}
