// Moving and turning a coordinate system by its triad, with the mouse and with values beside the cursor.
#include "Bench.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/HeadsUpDisplay.h"

namespace {
using testing::HasSubstr;

class UCSDragTest : public testing::Test
{
protected:
    // The triad of a new system at (1, 2, 0), whose arrows are 0.8 cm long.
    void Place()
    {
        bench.Play({"part", "box 0 0 -2  4 3 0", "view iso", "snap 5 mm 15 deg", "command 31233", "move 300 100",
                    "type 10 mm", "key Tab", "type 20 mm", "key Tab", "type 0 mm", "key Enter"});
    }
    static std::wstring GetFields() { return ZOxHeadsUpDisplay::GetHeadsUpDisplay()->GetHUDString(); }

    Bench bench;
    const std::string arrowX = "at 1.73 2 0", shaftZ = "at 1 2 0.35";
    const std::string turnedBy15 = "at 0.134 2.5 0"; // seen along the shaft, that is where the drag starts + 15 degrees
};
} // namespace

TEST_F(UCSDragTest, TypedValuesDoWhatDragsDo)
{
    const std::string moved = "origin 2.5 2 0 x 1 0 0", turned = "origin 1 2 0 x 0.965926 0.258819 0";
    const struct
    {
        std::vector<std::string> steps;
        std::string expected;
    } cases[] = {
        {{"drag " + arrowX + " to at 3.13 2 0"}, moved},
        {{"click " + arrowX, "type 25 mm", "key Enter"}, moved},
        {{"drag " + shaftZ + " to " + turnedBy15}, turned},
        {{"click " + shaftZ, "type 15 deg", "key Enter"}, turned},
        {{"click " + shaftZ, "type 375 deg", "key Enter"}, turned},
        {{"click " + shaftZ, "type 15 mm", "key Enter", "key Esc"}, "origin 1 2 0 x 1 0 0"},
    };
    for (const auto& each : cases) {
        Place();
        bench.Play(each.steps);
        bench.Play({"key Enter"});
        EXPECT_THAT(bench.Print("model"), HasSubstr(each.expected)) << each.steps.back();
    }
}

TEST_F(UCSDragTest, FieldsFollowADrag)
{
    Place();
    bench.Play({"press " + arrowX, "move at 2.33 2 0", "move at 3.13 2 0"});
    EXPECT_EQ(GetFields(), L"Move from here ∆X15 mm");
    bench.Play({"release"});
    EXPECT_THAT(GetFields(), Not(HasSubstr(L"mm")));

    // When drags stay pending, the field stays and tells where the system is now.
    KAxUtil::GetPreferences()->GetPartPreferences()->SetKeepDragPending(true);
    bench.Play({"drag at 3.23 2 0 to at 3.73 2 0"});
    EXPECT_EQ(GetFields(), L"Move from the reference ∆X30 mm");
    bench.Play({"type 5 mm", "key Enter", "key Enter"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("origin 0.5 2 0"));
}
