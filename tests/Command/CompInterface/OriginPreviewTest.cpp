/*
 * Follows the width of an origin plane on screen while a preview starts, two picks are made, the
 * preview ends and the picks are dropped one by one. The plane must keep fitting the part as long
 * as one pick is left, and then go back to its own extent.
 */
#include "Command/CompInterface/OriginPreview.h"

#include "Bench.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "QvVoObjects/ComponentNode.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

// The user has made the plane larger than the part and hidden it again.
TEST(OriginPreview, APickedPlaneFitsThePartUntilTheLastPickOfItIsDropped)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    const ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    const TQuRef<KYxComponent> part = KYxComponent::Of(document.GetTQuDb());
    const auto plane = TQuRefCast<KYxPlane>(part->GetOriginFeatures()[2]);
    TQuTxnMgr::WrapInUnidentifiedTxn([&] {
        plane->SetExtent({-20, -20, 0}, {20, 20, 0});
        return JAxResult();
    });
    VOxScenePath path(document.GetSceneRoot());
    path.Push(QVxComponentNode::GetNodeOf(part));
    const auto pick = [&] { return SmartPtr<ZOxSelection>(QVxWorkFeatureSelection::Make(plane, path)); };
    const SmartPtr<ZOxSelection> first = pick(), second = pick();
    // Measures the node of the first pick throughout: 20 - (-20) = 40 before the preview, less
    // than 6 while fitted to the box of 4 by 3.
    const auto getWidth = [&] {
        const BBox box = DynamicCast<QVxWorkFeatureSelection>(first)->GetSceneNode()->BoundingBox(nullptr);
        return box.Max().x - box.Min().x;
    };
    ASSERT_DOUBLE_EQ(getWidth(), 40);

    QVxOriginPreviewHelper preview;
    EXPECT_FALSE(preview.ShowPreview(path, false)); // of no component
    ASSERT_TRUE(preview.CollectOriginGeometries(path));
    ASSERT_TRUE(preview.ShowPreview(path, false));
    EXPECT_FALSE(preview.ShowPreview(path, true));
    EXPECT_LT(getWidth(), 6);
    // Both picks are of the same plane, so dropping the first must not yet end the fitting.
    preview.OnGeometrySelected(first);
    preview.OnGeometrySelected(second);
    ASSERT_TRUE(preview.HidePreview());
    EXPECT_LT(getWidth(), 6);

    preview.OnGeometryDeselected(first);
    EXPECT_LT(getWidth(), 6);
    preview.OnGeometryDeselected(second);
    EXPECT_DOUBLE_EQ(getWidth(), 40);
    EXPECT_FALSE(plane->IsAutoResizable());
}
