// What each mode of the measure tool makes of clicks, and of what is selected already.
#include "Command/Measure/MeasureCmd.h"
#include "Bench.h"
#include "Command/Measure/Resources.h"
#include "QvSrv/Measure/Measurement.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

#include <gmock/gmock.h>

namespace {
const std::vector<std::string> kPlate = {"part", "box 0 0 0  7 7 1", "hole 1 1 1 1 1", "hole 4 5 1 2 1", "view iso"};
const std::string kDistance = "command 29641", kAngle = "command 29638", kLoop = "command 29643",
                  kArea = "command 29639";

const QVxMeasureDlgState* GetTool()
{
    const ZOxCommand* command = KAxDocUtil::GetActiveDocument()->UI()->FindCommand(ID_MEASURE_DISTANCE);
    return static_cast<QVxMeasureDlgState*>(dynamic_cast<const QVxMeasureCmd&>(*command).GetDialogState());
}

std::wstring GetResult()
{
    const QVxMeasurement* measurement = GetTool()->GetMeasurement();
    return measurement ? measurement->GetCurrentPrecisionString() : L"ended";
}

TEST(MeasureCmd, EachModeMeasuresWhatIsClickedOrSelected)
{
    const struct
    {
        const char* what;
        std::vector<std::string> steps;
        const wchar_t* result;
    } cases[] = {
        {"round edge", {kDistance, "click at 3 5 1"}, L"20 mm"},
        {"two edges", {kDistance, "click at 0.5 1 1", "click at 3 5 1"}, L"35 mm"},
        {"chain", {kDistance, "click at 0 0 1", "click at 7 0 1", "click at 7 7 1", "click at 0 7 1"}, L"70 mm"},
        {"angle by Shift", {kDistance, "click at 0 0 1", "click at 7 0 1", "click shift at 7 7 1"}, L"45 deg"},
        {"Shift on a face", {kDistance, "click at 0 0 1", "click at 7 0 1", "click shift at 4 0 0.5"}, L"0 mm"},
        {"two selected", {"click at 5 2 1", "click ctrl at 4 0 0.5", kDistance}, L"0 mm"},
        {"three corners selected",
         {"click at 0 0 1", "click ctrl at 7 0 1", "click ctrl at 7 7 1", kDistance},
         L"45 deg"},
        {"nothing left of the selection", {"click at 5 2 1", "click ctrl at 4 0 0.5", kLoop}, L""},
        {"two planes", {kAngle, "click at 5 2 1", "click at 4 0 0.5"}, L"90 deg"},
        {"three points", {kAngle, "click at 0 0 1", "click at 7 0 1", "click at 7 7 1"}, L"45 deg"},
        {"selected plane, then another", {"click at 5 2 1", kAngle, "click at 4 0 0.5"}, L"90 deg"},
        {"loop of a face", {kLoop, "click at 4 0 0.5"}, L"160 mm"},
        {"area", {kArea, "click at 4 0 0.5"}, L"700 mm^2"},
        {"selected areas", {"click at 5 2 1", "click ctrl at 4 0 0.5", kArea}, L"5207.301 mm^2"},
        {"a selected edge is no area", {"click at 3 5 1", kArea}, L""},
        {"click on nothing", {kDistance, "click at 0 0 1", "click at 7 0 1", "click 5 5"}, L""},
        {"Esc", {kDistance, "click at 0 0 1", "key Esc"}, L"ended"},
        {"OK", {kDistance, "click at 0 0 1", "push 1"}, L"ended"},
        {"another mode", {kDistance, "click at 0 0 1", kArea, "click at 4 0 0.5"}, L"700 mm^2"},
    };
    Bench bench;
    bench.Play(kPlate);
    const std::string before = bench.Print("undo");
    for (const auto& [what, steps, result] : cases) {
        bench.Play({"key Esc"}); // nothing is selected any more
        bench.Play(steps);
        EXPECT_EQ(GetResult(), result) << what;
        bench.Play({"key Esc"});
        EXPECT_EQ(GetResult(), L"ended") << what;
        EXPECT_EQ(bench.Print("undo"), before) << what;
        EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet"), "no such set\n") << what;
    }
}

// The last picks stay in sight, in the order of their colours: the vertex of an angle comes first.
TEST(MeasureCmd, ShowsTheLastPicksInTheirOrder)
{
    Bench bench;
    bench.Play(kPlate);
    bench.Play({kDistance, "click at 0 0 1", "click at 7 0 1", "click shift at 7 7 1"});
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet"), "vertex \"V8.front|8.left|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet2"), "vertex \"V8.front|8.right|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet3"), "vertex \"V8.back|8.right|8.top\"\n");
    bench.Play({"click at 0 7 1"});
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet"), "vertex \"V8.back|8.right|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet3"), "");
}

class MeasureAssembly : public testing::Test
{
protected:
    MeasureAssembly()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "save measured.qv", "assembly", "place measured.qv 0 0 0 A",
                    "place measured.qv 10 0 0 B turned 90", "view iso"});
    }

    Bench bench;
};

TEST_F(MeasureAssembly, PriorityComesFromTheSelectionOrTheLastChoice)
{
    QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance);
    bench.Play({"browse A", "browse ctrl B", kDistance});
    EXPECT_EQ(GetTool()->GetDistAngle(), QVxMeasurement::ComponentDistance);
    EXPECT_EQ(GetResult(), L"30 mm");

    bench.Play({"command 29642", "click at 4 3 2", "click at 7 4 2"}); // faces and edges
    EXPECT_EQ(GetResult(), L"31.623 mm");
    bench.Play({"command 29644", "key Esc", "click 5 5", kDistance});
    EXPECT_EQ(GetTool()->GetDistAngle(), QVxMeasurement::PartDistance);
    bench.Play({"click at 2 1.5 2", "click at 8 2 2"});
    EXPECT_EQ(GetResult(), L"30 mm");
}

// The user works on in other windows while the tool waits.
TEST_F(MeasureAssembly, FollowsWhatIsMeasured)
{
    QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance);
    bench.Play({kDistance, "click at 4 3 2", "click at 7 4 2", "menu Next Document",
                "text QVxEditParameter d0 \"3 cm\"", "menu Next Document"});
    EXPECT_EQ(GetResult(), L"40 mm");
    bench.Play({"menu Next Document", "undo", "undo", "menu Next Document"});
    EXPECT_TRUE(GetTool()->NoPreviousSelections());
    EXPECT_EQ(GetResult(), L"");
}
} // namespace
