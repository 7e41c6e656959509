// From where a work point at free coordinates starts, and when one can be moved.
#include "Bench.h"

namespace {
using testing::HasSubstr;
using testing::Not;

constexpr const char* kNowhere = "click 100 600"; // nothing is selected then

// Each test gets its own host with a fresh box, so undo lists and names start anew.
class FixedPoints : public testing::Test
{
protected:
    FixedPoints() { bench.Play({"part", "box 0 0 0  4 3 2", "view iso"}); }

    Bench bench;
};

TEST_F(FixedPoints, StartAtWhatIsSelectedIfThatIsAPoint)
{
    // The corner is selected before the command starts, so OK can follow at once.
    bench.Play({"click at 4 0 2", "command ID_CG_FIXED_POINT", "push Common_Ok"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("at 4 0 2"));

    // No toolbar means that the command still waits for a point. A face does not help, whether it
    // was selected before or is clicked now, but the click on an edge does.
    bench.Play({"click at 2 1.5 2", "command ID_CG_FIXED_POINT"});
    EXPECT_EQ(bench.Print("toolbar"), "") << "a face gives no point";
    bench.Play({"click at 2 1.5 2"});
    EXPECT_EQ(bench.Print("toolbar"), "");
    bench.Play({"click at 4 1.5 2", "push Common_Ok"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("at 4 1.5 2")) << "the middle of an edge";
}

TEST_F(FixedPoints, ApplyGoesOnFromThere)
{
    // Each click after the first takes the handle 0.5 beside the point along x. The first 1 cm
    // leads from 4 to 5, where the tool stays after Apply, so the next handle is at 5.5 and leads
    // to 6. Cancel takes back neither of them.
    bench.Play({"command ID_CG_FIXED_POINT", "click at 4 3 2", "click at 4.5 3 2", "type 1 cm", "push Common_Apply",
                "click at 5.5 3 2", "type 1 cm", "push Common_Apply", "push Common_Cancel"});
    EXPECT_THAT(bench.Print("model"), AllOf(HasSubstr("at 5 3 2"), HasSubstr("at 6 3 2")));
    EXPECT_EQ(bench.Print("undo"), "Solid\nWork Point\nWork Point\n");
}

TEST_F(FixedPoints, OnlyPointsAtCoordinatesAreMoved)
{
    bench.Play({"command ID_CG_POINT_ON_POINT", "click at 4 1.5 2", "key Esc", "click at 4 1.5 2"});
    ASSERT_THAT(bench.Print("selection"), HasSubstr("Work Point1"));
    bench.Play({"fails command ID_CG_EDIT_FIXED_POINT"}); // it follows the edge

    // The answer has to be given before the right click that opens the menu. The move then leads
    // from 5 to 6 and leaves no second point behind.
    bench.Play({kNowhere, "command ID_CG_FIXED_POINT", "click at 4 3 2", "click at 4.5 3 2", "type 1 cm",
                "push Common_Ok", //
                "answer Move Point", "rightclick at 5 3 2", "click at 5.5 3 2", "type 1 cm", "push Common_Ok"});
    EXPECT_THAT(bench.Print("model"), AllOf(HasSubstr("at 6 3 2"), Not(HasSubstr("at 5 3 2"))));
    // Neither a command that fails to start nor a move ended with Esc may add a step to this list.
    const std::string undo = bench.Print("undo");
    bench.Play({kNowhere, "fails command ID_CG_EDIT_FIXED_POINT"});
    bench.Play({"click at 6 3 2", "command ID_CG_EDIT_FIXED_POINT", "click at 6.5 3 2", "type 1 cm", "key Esc"});
    EXPECT_EQ(bench.Print("undo"), undo);
}
} // namespace
