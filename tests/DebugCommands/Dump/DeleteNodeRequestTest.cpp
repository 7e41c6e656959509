/*
 * Deletes nodes of a part by sending change requests to the active document, and checks the model,
 * the undo steps and the transcript afterwards. Bench plays the user's part, while the fixture's
 * Delete sends the request itself. Both tests compare printed models, so a deletion taken back by
 * undo or replayed from a transcript has to end in the same text.
 */
#include "DebugCommands/Dump/DeleteNodeRequest.h"

#include "Bench.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

class DeleteNode : public testing::Test
{
protected:
    static TQuRef<KYxPart> GetPart()
    {
        return TQuRefCast<KYxPart>(KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb()));
    }
    static JAxResult Delete(const TQuRef<KYxNode>& node)
    {
        return KAxDocUtil::GetActiveDocument()->ProcessChangeRequest(*MakeCounted<QVxDeleteNodeRequest>(node));
    }

    Bench bench{testing::TempDir()};
};

TEST_F(DeleteNode, TakesNodesOfAllKindsUnlessOthersNeedThem)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "sketch \"XY Plane\"", "line 0 0  1 0", "line 5 5  7 7",
                "annotate text FLAT 1 1 2 at 1 2 2"});
    const std::string before = bench.Print("model");
    const TQuRef<KYxPart> part = GetPart();
    const auto sketch = TQuRefCast<KYxPlanarSketch>(part->GetAllFeatures().back());
    ASSERT_TRUE(sketch);
    // All three are looked up before the first deletion. A reference reads as null once its node
    // is gone, which is what the loop checks.
    const TQuRef<KYxNode> nodes[] = {sketch->GetGeometries().back(), part->GetFollowers().front(),
                                     part->GetAllFeatures().front()};
    for (const TQuRef<KYxNode>& node : nodes) {
        EXPECT_TRUE(Delete(node).IsOk());
        EXPECT_FALSE(node);
    }
    // Three undos for three deletions: a request that made no step, or two, would leave the model
    // different from the first print.
    bench.Play({"undo", "undo", "undo"});
    EXPECT_EQ(bench.Print("model"), before);

    // A refused request leaves no undo step.
    const std::string steps = bench.Print("undo");
    // The answer has to wait before the request is sent, because Delete returns only when the
    // request is over. The null node further down needs none.
    bench.Play({"answer OK"});
    EXPECT_TRUE(Delete(part->GetFragment()->FindVariable(L"d0")).IsError());
    bench.Play({"answer OK"});
    EXPECT_TRUE(Delete(part->GetOriginFeatures().front()).IsError());
    bench.Play({"answer OK"});
    EXPECT_TRUE(Delete(part->GetBodies().front()).IsError());
    EXPECT_TRUE(Delete({}).IsOk());
    EXPECT_EQ(bench.Print("undo"), steps);
    EXPECT_EQ(bench.Print("model"), before);
}

TEST_F(DeleteNode, IsReplayedSoThatALaterUndoTakesBackTheSame)
{
    bench.Play({"part", "record deleted.transcript", "box 0 0 0  4 3 2", "box 0 0 2  1 1 1"});
    ASSERT_TRUE(Delete(GetPart()->GetAllFeatures().back()).IsOk());
    EXPECT_TRUE(Delete({}).IsOk()); // does nothing, and writes nothing
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("transcript"), AllOf(HasSubstr("DeleteNode Node="), Not(HasSubstr("DeleteNode ;"))));
    const std::string model = bench.Print("model");
    EXPECT_THAT(model, HasSubstr("Box2"));
    bench.Play({"record", "part", "replay deleted.transcript"});
    EXPECT_EQ(bench.Print("model"), model);

    // A request made by name has no node set yet, and succeeds without a change just like Delete
    // with a null node.
    const auto empty = KAxUtil::GetTranscriptMgr()->NewRequest(L"DeleteNode");
    ASSERT_TRUE(empty);
    EXPECT_TRUE(KAxDocUtil::GetActiveDocument()->ProcessChangeRequest(*empty).IsOk());
    EXPECT_EQ(bench.Print("model"), model);
}
