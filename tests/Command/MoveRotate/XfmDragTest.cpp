// Dragging the parts of the triad, and placing it anew by geometry: the work point that is made at its origin tells
// where it went.
#include "Bench.h"
#include "Command/MoveRotate/XfmReferenceSelectors.h"

namespace {
using T = WAxTriadTypes;
using testing::HasSubstr;

// Starts the triad at a corner of a box, and answers where the point is after the steps.
class XfmDragTest : public testing::Test
{
protected:
    XfmDragTest() { bench.Play({"part", "box 0 0 0  4 3 2", "snap 5 mm 15 deg"}); }

    std::string MakePoint(const std::string& view, std::vector<std::string> steps)
    {
        steps.insert(steps.begin(), {"view " + view, "command ID_CG_FIXED_POINT", "click at 4 3 2"});
        steps.push_back("push Common_Ok");
        bench.Play(steps);
        const std::string model = bench.Print("model");
        bench.Play({"undo"});
        const size_t place = model.find(" at ");
        return place == std::string::npos ? "" : model.substr(place + 4, model.find('\n', place) - place - 4);
    }

    Bench bench;
};

TEST_F(XfmDragTest, EachPartMovesInItsOwnWay)
{
    const struct
    {
        const char *part, *view;
        std::vector<std::string> steps;
        const char* point;
    } cases[] = {
        {"X arrow", "top", {"drag at 4.5 3 2 to at 5.3 3.4 2"}, "5 3 2"},
        {"Y arrow", "top", {"drag at 4 3.5 2 to at 4.1 2.7 2"}, "4 2 2"},
        {"Z arrow", "back", {"drag at 4 3 2.3 to at 4 3 3.1"}, "4 3 3"},
        {"XY plane", "top", {"drag at 4.1 3.1 2 to at 4.6 4.1 2"}, "4.5 4 2"},
        {"XZ plane", "back", {"drag at 4.1 3 2.1 to at 4.6 3 3.1"}, "4.5 3 3"},
        {"YZ plane", "right", {"drag at 4 3.1 2.1 to at 4 3.6 3.1"}, "4 3.5 3"},
        {"two steps", "top", {"drag at 4.5 3 2 to at 5 3 2", "drag at 4.5 3.5 2 to at 4.5 4.5 2"}, "4.5 4 2"},
        {"one of them taken back",
         "top",
         {"drag at 4.5 3 2 to at 5 3 2", "drag at 4.5 3.5 2 to at 4.5 4.5 2", "push Common_Undo"},
         "4.5 3 2"},
        {"a step smaller than the snap distance", "top", {"drag at 4.5 3 2 to at 4.7 3 2"}, "4 3 2"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.part);
        EXPECT_EQ(MakePoint(each.view, each.steps), each.point);
    }
}

TEST_F(XfmDragTest, RingTurnsTheOtherParts)
{
    // By 85 degrees, which snaps to 90: the X arrow points along Y then.
    EXPECT_EQ(MakePoint("top", {"drag at 4.32 3.32 2 to at 3.7 3.35 2", "drag at 4 3.5 2 to at 4.3 4.5 2"}), "4 4 2");
}

TEST_F(XfmDragTest, StepWaitsWhenTheUserWantsThat)
{
    bench.Play({"view top", "command ID_CG_FIXED_POINT", "click at 4 3 2", "command ID_XFM_MENU_KEEP_PENDING",
                "drag at 4.5 3 2 to at 5.5 3 2"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("value \"10 mm\""));
    bench.Play({"command ID_XFM_MENU_KEEP_PENDING", "push Common_Undo"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("value \"40 mm\""));
}

TEST_F(XfmDragTest, TriadIsAlignedWithEdgesAndFaces)
{
    // The Z axis goes along the edge, and keeps its sense as far as it can.
    EXPECT_EQ(MakePoint("iso", {"push QVxTriadQtRedefineTriad", "click at 4.32 3.32 2", "click at 4 1.5 0",
                                "click at 4 3.5 2", "type 1 cm"}),
              "4 4 2");
    // The XY plane lies in the face, so the Z axis is its normal.
    EXPECT_EQ(MakePoint("iso", {"push QVxTriadQtRedefineTriad", "click at 4.13 3.13 2", "click at 4 1 0.6",
                                "click at 4.5 3 2", "type 1 cm"}),
              "5 3 2");
    // What the picked part can't use is left alone.
    bench.Play({"command ID_CG_FIXED_POINT", "click at 4 3 2", "push QVxTriadQtRedefineTriad", "click at 4.32 3.32 2",
                "click at 2 1.5 2"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"Common_Undo\" disabled"));
    EXPECT_THAT(bench.Print("status"), HasSubstr("edge"));
}

TEST(XfmAlignment, AxisTurnsByTheShorterWayAndTakesTheObjectAlong)
{
    const PkGeMatrix3d triad = PkGeMatrix3d().setToTranslation({1, 0, 0});
    const PkGeMatrix3d object = PkGeMatrix3d().setToTranslation({1, 0, 5});
    const PkGeVector3d along = PkGeVector3d{0, -3, -4}; // against it

    const auto [turned, moved] = AlignTriadToDirection(T::ZAxis, along, {triad, object});
    EXPECT_TRUE((turned * PkGeVector3d::kZAxis).isEqualTo({0, 0.6, 0.8}));
    EXPECT_TRUE((turned * PkGeVector3d::kXAxis).isEqualTo(PkGeVector3d::kXAxis)) << "as little as possible";
    EXPECT_TRUE(turned.translation().isEqualTo({1, 0, 0}));
    EXPECT_TRUE(moved.translation().isEqualTo({1, 3, 4})) << "it stays where it is in the triad";

    const auto [alone, same] = AlignTriadToDirection(T::XAxis, along, {triad, triad});
    EXPECT_TRUE(same.isEqualTo(alone));
    EXPECT_TRUE((alone * PkGeVector3d::kXAxis).isParallelTo(along));
}
} // namespace
