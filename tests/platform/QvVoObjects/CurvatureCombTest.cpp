// A comb of a sketch's curve follows the curve; an analysis has some on a cylinder.
#include "QvVoObjects/Analysis/CurvatureCombNode.h"

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

TEST(CurvatureComb, FollowsItsCurve)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    const TQuRef<VOxGroupNode> root = TQuNew<VOxGroupNode>(database.TransientSegment());
    const TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *root);
    // Runs one change as a transaction of its own. The part is updated before the commit, so that
    // what it computes belongs to the same transaction, and the scene node after it. ASSERT_TRUE
    // needs a function that returns void, and when it fails it leaves this lambda, not the test.
    const auto transact = [&](const auto& change) {
        uint32_t id = 0;
        ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"change", id).IsOk());
        change();
        ASSERT_TRUE(part->Update().IsOk());
        ASSERT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
        node->Update();
    };
    TQuRef<KYxPlanarSketch> sketch;
    TQuRef<KYxArc2> circle;
    transact([&] {
        ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        circle = sketch->NewCircle(sketch->NewPoint({1, 1}), 2);
    });
    // Looks the comb up afresh at each call, from the sketch's scene node down to its children,
    // because an update may have added, replaced or removed it. The result is null when no child
    // is a comb.
    const auto findComb = [&] {
        const auto shown = VOxDataUtil::GetSceneTagMap().GetScene<QVxSketchNodeBase>(sketch);
        TQuRef<QVxATCurvatureCombCurveDLNode> comb;
        for (const TQuRef<VOxSceneNode>& child : shown->GetChildren())
            if (const auto each = TQuRefCast<QVxATCurvatureCombCurveDLNode>(child))
                comb = each;
        return comb;
    };
    EXPECT_FALSE(findComb());
    transact([&] { KYxCurvatureComb::Show(*circle, {10, 0.5F}); });
    ASSERT_TRUE(findComb());
    // A circle of radius 2 has curvature 1 / 2, and the scale 0.5 makes teeth of 0.25 from it.
    // With scale 1 below they are 0.5 long.
    EXPECT_NEAR(findComb()->GetLongestTooth(), 0.25, 1e-6);
    transact([&] { KYxCurvatureComb::Show(*circle, {10, 1}); });
    EXPECT_NEAR(findComb()->GetLongestTooth(), 0.5, 1e-6);
    transact([&] { KYxCurvatureComb::Hide(*circle); });
    EXPECT_FALSE(findComb());

    VOxAnalysisSetup::Ref setup;
    transact([&] {
        ASSERT_TRUE(KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Cylinder,
                                                   .origin = {0, 8, 0},
                                                   .dimensions = {L"0.5 cm", L"2 cm"}})
                        .IsOk());
    });
    // The analysis comes in a transaction after the cylinder's, so the body is there when the
    // combs are made.
    transact([&] {
        VOxAnalysisSetup::Definition definition;
        definition.style.kind = VOxAnalysisStyle::Curvature;
        definition.style.curvature.scale = 1;
        ASSERT_TRUE(VOxAnalysisSetup::Create(*part, L"Curvature1", definition, &setup).IsOk());
        VOxAnalysisSetup::Activate(*part, setup);
    });
    const auto combs = VOxDataUtil::GetSceneTagMap().GetScene<QVxATCurvatureNode>(setup);
    ASSERT_TRUE(combs);
    // The radius of 0.5 cm gives curvature 1 / 0.5 = 2, which scale 1 leaves as it is. The flat
    // ends and the straight direction add nothing longer.
    EXPECT_NEAR(combs->GetLongestTooth(), 2, 1e-6);
}
