// What each mode of the measure tool makes of clicks, and of what is selected already.
#include "Command/Measure/MeasureCmd.h"
#include "Bench.h"
#include "Command/Measure/Resources.h"
#include "MFC/Edit.h"
#include "QvSrv/Measure/Measurement.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "steps/CommandLine/Resources.h"

#include <gmock/gmock.h>

namespace {
// Plays scripted steps on small models and compares the measured text, the picks left in sight and
// the dialog with what is expected. A test hands its steps to a Bench, which drives the active
// document, and GetResult then asks that document's measure command for its current measurement.
// Model coordinates are in centimetres and results in millimetres, so a side from 0 to 7 reads 70
// mm. The chosen priority is static to the command and outlasts a test, so the assembly tests that
// depend on it set it first.
const std::vector<std::string> kPlate = {"part", "box 0 0 0  7 7 1", "hole 1 1 1 1 1", "hole 4 5 1 2 1", "view iso"};
const std::string kDistance = "command ID_MEASURE_DISTANCE", kAngle = "command ID_MEASURE_ANGLE",
                  kLoop = "command ID_MEASURE_LOOP", kArea = "command ID_MEASURE_AREA";

// One command serves distance, angle, loop and area, so the distance ID finds the tool whichever
// mode was started. It belongs to the active document: after a switch of documents this returns
// another tool.
const QVxMeasureDlgState* GetTool()
{
    const ZOxCommand* command = KAxDocUtil::GetActiveDocument()->UI()->FindCommand(ID_MEASURE_DISTANCE);
    return static_cast<QVxMeasureDlgState*>(dynamic_cast<const QVxMeasureCmd&>(*command).GetDialogState());
}

// Tells two empty states apart: "ended" means that there is no measurement at all, while an empty
// string means that the tool still runs but has nothing to show yet.
std::wstring GetResult()
{
    const QVxMeasurement* measurement = GetTool()->GetMeasurement();
    return measurement ? measurement->GetFullPrecisionString() : L"ended";
}

TEST(MeasureCmd, EachModeMeasuresWhatIsClickedOrSelected)
{
    // The holes are given by centre, diameter and depth. The second has its centre at 4 5 and a
    // radius of 1, so a click at 3 5 1 hits its rim and yields the diameter, 20 mm. The two
    // centres lie 5 apart; less the radii 0.5 and 1 that leaves 3.5, or 35 mm.
    const struct
    {
        const char* what;
        // With three corners the first one is the vertex: from 0 0 the others lie along the side
        // and along the diagonal, hence 45 deg and not the 90 deg at the second corner. Shift on a
        // face makes no angle; it measures from the last corner, which lies on that face, hence 0
        // mm.
        std::vector<std::string> steps;
        // The front face is 7 by 1, so its loop is 160 mm and its area 700 mm^2. The top is 4900
        // less both holes, pi * 25 and pi * 100, or 4507.3009183; with the front that makes
        // 5207.3009183. A second click on a face already counted leaves the sum as it was.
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
        {"the same area again", {kArea, "click at 4 0 0.5", "click at 5 0 0.5"}, L"700 mm^2"},
        {"selected areas", {"click at 5 2 1", "click ctrl at 4 0 0.5", kArea}, L"5207.3009183 mm^2"},
        {"a selected edge is no area", {"click at 3 5 1", kArea}, L""},
        {"click on nothing", {kDistance, "click at 0 0 1", "click at 7 0 1", "click 5 5"}, L""},
        {"Esc", {kDistance, "click at 0 0 1", "key Esc"}, L"ended"},
        {"OK", {kDistance, "click at 0 0 1", "push IDOK"}, L"ended"},
        {"Enter", {kDistance, "click at 0 0 1", "key Enter"}, L"ended"},
        {"another mode", {kDistance, "click at 0 0 1", kArea, "click at 4 0 0.5"}, L"700 mm^2"},
    };
    Bench bench;
    bench.Play(kPlate);
    // Taken once, after the plate is built, since measuring must add nothing to what can be undone
    // in any case of the table.
    const std::string before = bench.Print("undo");
    for (const auto& [what, steps, result] : cases) {
        bench.Play({"key Esc"}); // nothing is selected any more
        bench.Play(steps);
        EXPECT_EQ(GetResult(), result) << what;
        // A case may have ended the tool by itself, so this Esc must also be harmless when nothing
        // runs. Afterwards the set of picks has to be gone, not merely empty.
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
    // The picks are the corners 0 0 1, 7 0 1 and 7 7 1, and the first set holds the vertex at 0 0
    // 1.
    bench.Play({kDistance, "click at 0 0 1", "click at 7 0 1", "click shift at 7 7 1"});
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet"), "vertex \"V8.front|8.left|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet2"), "vertex \"V8.front|8.right|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet3"), "vertex \"V8.back|8.right|8.top\"\n");
    // A plain click after an angle starts from the last pick: the corner 7 7 1 moves from the
    // third set to the first. The third set still exists but is empty, which prints as nothing and
    // not as "no such set".
    bench.Play({"click at 0 7 1"});
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet"), "vertex \"V8.back|8.right|8.top\"\n");
    EXPECT_EQ(bench.Print("set PrevMeasureGeometrySelectionSet3"), "");
}

TEST(MeasureCmd, TakesBodiesForPartsInTheWindowOfAPart)
{
    Bench bench;
    // The first body is 4 by 3 by 2, so picking it alone gives its volume, 24000 mm^3. The second
    // begins at x = 7, which leaves a gap of 3 to the first, the 30 mm below.
    bench.Play({"part", "box 0 0 0  4 3 2", "box 7 0 0  9 3 2", "view iso", kDistance,
                "command ID_MEASURE_PART_PRIORITY", "click at 2 1.5 2"});
    EXPECT_EQ(GetResult(), L"24000 mm^3");
    const auto getCursor = [&] { return ZOxUtil::GetMainFrameWindow()->GetCursorShape(); };
    // These are places in the window, away from both bodies, while "move at" takes a point of the
    // model.
    bench.Play({"move 5 5", "move 6 5"});
    EXPECT_EQ(getCursor(), UINT(IDC_MEASURE_REFUSE_CURSOR));
    bench.Play({"move at 1 1 2", "move at 2 1 2"});
    EXPECT_EQ(getCursor(), UINT(IDC_MEASURE_CURSOR)) << "the body that is picked already";
    bench.Play({"click at 8 1.5 2"});
    EXPECT_EQ(GetResult(), L"30 mm");
}

// Each document keeps its own panel, and shows no other.
TEST(MeasureCmd, RunsInSeveralDocuments)
{
    Bench bench;
    // The last step opens a second document while the first is still measuring. Its own tool
    // hasn't been started, so no dialog may show there.
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso", kDistance, "click at 0 0 2", "part"});
    EXPECT_EQ(bench.Print("dialog"), "");
    // Both tools now hold one pick. The click after the switch must complete the pair of the first
    // document, 0 0 2 to 4 0 2, and leave the pick in the second alone.
    bench.Play({"box 0 0 0  6 3 2", "view iso", kDistance, "click at 0 0 2", "menu Next Document", "click at 4 0 2"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("40 mm"));
    bench.Play({"menu Next Document", "click at 6 0 2"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("60 mm"));
    // Cancelling ends only the tool of the document in front; the other still has its 40 mm when
    // it comes back.
    bench.Play({"push IDCANCEL"});
    EXPECT_EQ(bench.Print("dialog"), "");
    bench.Play({"menu Next Document"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("40 mm"));
}

// Of a sheet: a corner of the model in a view, or a line that was drawn on it.
class SheetSelection : public QVxMeasureableSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    explicit SheetSelection(bool isOfModel) : QVxMeasureableSelection({}, {}), m_isOfModel(isOfModel) {}

    // The kind of selection is all that matters here: a point that is a vertex, or a straight
    // curve. No geometry stands behind it, so the box is empty and nothing is drawn.
    void SetTypes() override
    {
        if (m_isOfModel)
            QVxMeasureableSelection::SetTypes(MeasuredPoint, VertexPoint, VertexGeom);
        else
            QVxMeasureableSelection::SetTypes(MeasuredCurve, StraightCurve, LineGeom);
    }

    // Equality is identity, so two selections of the same kind in one set still count as two
    // different things.
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override { return other == this; }
    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override { return {}; }

private:
    bool m_isOfModel;
};
const VOxSelectionRecord SheetSelection::kRecord{.type = 990701};

TEST(MeasureCmd, ComparesOnSheetsOnlyWhatViewsShowOfTheModel)
{
    Bench bench;
    bench.Play({"drawing"});
    const struct
    {
        // One entry for each selected thing, true for a corner of the model and false for a drawn
        // line. A mixture serves neither mode. Two lines serve only an angle, two corners only a
        // distance, and three corners are three points in both modes.
        std::vector<bool> areOfModel;
        EMeasurePreSelStauts distance, angle;
    } cases[] = {
        {{true}, PreSelOneForDistance, PreSelUnusable},
        {{false}, PreSelOneForDistance, PreSelLineForAngle},
        {{true, true}, PreSelTwoForDistance, PreSelUnusable},
        {{true, false}, PreSelUnusable, PreSelUnusable},
        {{false, false}, PreSelUnusable, PreSelTwoForAngle},
        {{true, true, true}, PreSelThreePoints, PreSelThreePoints},
    };
    // The tool is asked directly and never started. The cast is needed because GetTool hands it
    // out as const, while the mode and the status have to be set.
    auto& tool = const_cast<QVxMeasureDlgState&>(*GetTool());
    for (const auto& [areOfModel, distance, angle] : cases) {
        const auto selected = MakeCounted<ZOxSelectionSet>();
        for (const bool isOfModel : areOfModel)
            selected->Add(MakeCounted<SheetSelection>(isOfModel));
        // The mode has to be set before the selection is judged, as the same selection gets
        // another status in another mode. One tool serves all cases, so each call must judge
        // afresh.
        tool.SetDistAngle(QVxMeasurement::Distance);
        tool.SetPreSelSetStatus(selected);
        EXPECT_EQ(tool.GetPreSelSetStatus(), distance) << testing::PrintToString(areOfModel);
        tool.SetDistAngle(QVxMeasurement::Angle);
        tool.SetPreSelSetStatus(selected);
        EXPECT_EQ(tool.GetPreSelSetStatus(), angle) << testing::PrintToString(areOfModel);
    }
}

class MeasureAssembly : public testing::Test
{
protected:
    MeasureAssembly()
    {
        // B is turned about the vertical, so a point x y of the part lies at 10 - y, x. B
        // therefore covers x from 7 to 10 and y from 0 to 4, and A ends at x = 4: the gap is 3, or
        // 30 mm.
        bench.Play({"part", "box 0 0 0  4 3 2", "save measured.qpk", "assembly", "place measured.qpk 0 0 0 A",
                    "place measured.qpk 10 0 0 B turned 90", "view iso"});
    }

    Bench bench;
};

TEST_F(MeasureAssembly, PriorityComesFromTheSelectionOrTheLastChoice)
{
    QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance);
    // Two components selected beforehand outweigh the priority set above.
    bench.Play({"browse A", "browse ctrl B", kDistance});
    EXPECT_EQ(GetTool()->GetDistAngle(), QVxMeasurement::ComponentDistance);
    EXPECT_EQ(GetResult(), L"30 mm");

    // The corner 4 3 of the part lies at 7 4 in B. From 4 3 in A that is 3 across and 1 along, so
    // the root of 10, or 31.6227766 mm.
    bench.Play({"command ID_MEASURE_FACE_EDGE_PRIORITY", "click at 4 3 2", "click at 7 4 2"}); // faces and edges
    EXPECT_EQ(GetResult(), L"31.6227766 mm");
    // Esc and the click on nothing leave no selection behind, so that only the last choice, parts,
    // can decide what the next start measures.
    bench.Play({"command ID_MEASURE_PART_PRIORITY", "key Esc", "click 5 5", kDistance});
    EXPECT_EQ(GetTool()->GetDistAngle(), QVxMeasurement::PartDistance);
    bench.Play({"click at 2 1.5 2", "click at 8 2 2"});
    EXPECT_EQ(GetResult(), L"30 mm");
}

TEST_F(MeasureAssembly, IsOfferedInSketchesOfItsParts)
{
    QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance);
    // The sketch line from 0 -2 to 4 -2 lies in B from 12 0 to 12 4, so 12 3 is on it and its
    // length is 40 mm. An answer has to come before the right click whose menu it answers.
    bench.Play({"edit in place B", "sketch \"XY Plane\"", "line 0 -2 4 -2", "edit sketch Sketch1", "view top",
                "click at 12 3 0", "answer Measure", "rightclick at 12 3 0"});
    EXPECT_EQ(GetResult(), L"40 mm");
    bench.Play({"key Esc", "click at 12 3 0", "answer \"Section Properties\"", "rightclick at 12 3 0"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("Section Properties"));
}

// The user works on in other windows while the tool waits.
TEST_F(MeasureAssembly, FollowsWhatIsMeasured)
{
    QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance);
    // With d0 at 3 the corner in A moves to 3 3 and the one in B to 7 3. They are then 4 apart,
    // hence 40 mm, although neither was picked again.
    bench.Play({kDistance, "click at 4 3 2", "click at 7 4 2", "menu Next Document",
                "text QVxEditParameter d0 \"3 cm\"", "menu Next Document"});
    EXPECT_EQ(GetResult(), L"40 mm");
    // The first undo takes back the parameter, the second the box itself. The picks go with their
    // geometry, but the tool runs on and waits, so the result is empty and not "ended".
    bench.Play({"menu Next Document", "undo", "undo", "menu Next Document"});
    EXPECT_TRUE(GetTool()->NoPreviousSelections());
    EXPECT_EQ(GetResult(), L"");
}

// The pane beside the command line makes that one narrow, so that its answers take more lines.
TEST_F(MeasureAssembly, LeavesTheNewestAnswerInSight)
{
    // Long enough to need more lines once the command line gets narrower. The lines are entered
    // before the tool starts, as the change of width is what could push the newest answer out of
    // sight.
    const std::string longLine = "type " + std::string(140, 'o');
    bench.Play({"menu Command Line", longLine, "key Enter", longLine, "key Enter", kDistance});
    CWnd* window = bench.GetApplication().GetFrame()->GetDescendantWindow(IDC_ANSWERS);
    const auto& answers = dynamic_cast<const CEdit&>(*window);
    CRect inside;
    answers.GetClientRect(inside);
    EXPECT_LT(answers.PosFromChar(answers.GetWindowTextLength()).y, inside.bottom);
}
} // namespace
