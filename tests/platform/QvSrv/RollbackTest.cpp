// Taking a part back to an earlier place of its history.
#include "QvSrv/Document/RollbackReq.h"
#include "QvSrv/Feature/FeatureRequests.h"
#include "Vy-Qoj/Geometry.h"
#include "Windows/Question.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

TEST(Rollback, ShowsThePartAsItWasBeforeAFeature)
{
    using Shape = KYxSolidFeature::EShape;
    using Operation = KYxSolidFeature::EOperation;
    ZOxSceneDoc document(1, L"Part");
    const TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
    // Adds up the bodies as they are at the time of the call. Rounding to six decimals lets the
    // tests below compare with whole numbers exactly.
    const auto volume = [&] {
        double sum = 0;
        for (const VYxBODY& body : part->GetSolidModelerBodies())
            sum += vyx::get_mass_properties(body).volume;
        return std::round(sum * 1e6) / 1e6;
    };
    TQuRef<KYxSolidFeature> boss, other;
    ASSERT_TRUE(KYxSolidFeature::Create(part, {.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}}).IsOk());
    // Needs the box to exist already, as its body is the target to join.
    const KYxSolidFeature::Definition onTop{.shape = Shape::Box,
                                            .origin = {0, 0, 2},
                                            .dimensions = {L"2 cm", L"3 cm", L"1 cm"},
                                            .operation = Operation::Join,
                                            .target = part->GetBodies().at(0)};
    ASSERT_TRUE(KYxSolidFeature::Create(part, onTop, &boss).IsOk());
    ASSERT_TRUE(KYxSolidFeature::Create(
                    part, {.shape = Shape::Box, .origin = {9, 0, 0}, .dimensions = {L"1 cm", L"1 cm", L"1 cm"}}, &other)
                    .IsOk());
    // 24 for the box, 2 × 3 × 1 = 6 for the boss and 1 for the separate cube.
    ASSERT_EQ(volume(), 31);

    RollbackReq back{TQuRef<KYxFeature>(boss)};
    ZOxPreviewer previewer{[] {}, [] {}};
    ASSERT_TRUE(document.PreviewChangeRequest(back, previewer).IsOk());
    // The part stops before the boss, so the later cube is missing as well.
    EXPECT_EQ(volume(), 24);
    EXPECT_EQ(part->GetStopNode(), boss);
    KYxSolidFeature::Definition smaller = onTop;
    smaller.dimensions = {L"1 cm", L"1 cm", L"1 cm"};
    uint32_t next = kNoTxn;
    // Opens a second preview inside the first. Completing it and then aborting the outer one
    // removes the small box too and returns to 31.
    TQuTxnMgr::StartPreview(&document.GetTQuDb(), L"Next", &previewer, next);
    ASSERT_TRUE(KYxSolidFeature::Create(part, smaller).IsOk());
    EXPECT_EQ(volume(), 25) << "it builds on what is there now";
    TQuTxnMgr::CompletePreview(next);
    back.AbortTxn();
    EXPECT_EQ(volume(), 31);

    RollbackReq toOther{TQuRef<KYxFeature>(other)}, there;
    QVxMoveEndReq forward;
    ASSERT_TRUE(document.ProcessChangeRequest(toOther).IsOk());
    // This request names no feature. The part stays where toOther took it, without the cube: 31 -
    // 1 = 30.
    ASSERT_TRUE(document.ProcessChangeRequest(there).IsOk());
    EXPECT_EQ(volume(), 30);
    ASSERT_TRUE(document.ProcessChangeRequest(forward).IsOk());
    EXPECT_EQ(volume(), 31);
    EXPECT_FALSE(part->GetStopNode());

    ZOxSceneDoc drawing(4, L"Drawing");
    // No part was made in this document, so there is no history to go back in and the request must
    // report an error.
    RollbackReq nowhere;
    EXPECT_TRUE(drawing.PreviewChangeRequest(nowhere, previewer).IsError());
}
