// What a transcript makes in a new part is the same to the last member.
#include "Bench.h"
#include "SavedPart.h"

TEST(Replay, MakesTheSameFile)
{
    Bench bench;
    bench.Play({"part", "record changes", "box 0 0 0  4 3 2", "view iso"});
    bench.Play({"command ID_CG_OFFSET_PLANE", "click at 4 1.5 1", "type 5 mm", "key Enter"});
    bench.Play({"drag at 4.5 3.3 2.2 to at 4.5 4.3 3.2", "save resized"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("normal 1 0 0 from")) << "dragged to its size";

    // A tolerance, in the dialog behind the arrow of its distance.
    bench.Play({"answer Edit Distance or Angle", "rightclick at 4.5 1.5 1"});
    bench.Play({"choose WorkPlane_DistanceRVEC Tolerance...", "choose IDC_TOLERANCE_TYPE Symmetric",
                "set IDC_TOLERANCE_UPPER 0.1 mm", "push IDOK"});
    bench.Play({"key Enter", "save recorded"});
    EXPECT_NE(ReadObjects("resized"), ReadObjects("recorded"));

    bench.Play({"part", "replay changes", "save replayed"});
    EXPECT_EQ(ReadObjects("replayed"), ReadObjects("recorded"));
}
