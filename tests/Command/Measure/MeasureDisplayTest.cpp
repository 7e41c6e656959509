// What a result looks like in the view, and what becomes of it when the view goes.
#include "Bench.h"
#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/MeasureDisplayListNode.h"
#include "Command/Measure/Resources.h"
#include "Command/Measure/UIMMeasureDialog.h"
#include "VOData/DisplayListItems.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"
#include "tqu/Owned.h"

#include <gmock/gmock.h>

namespace {
class MeasureDisplay : public testing::Test
{
protected:
    Bench bench;
};

// A straight angle, and one of nothing, can't be drawn.
TEST_F(MeasureDisplay, OnlyRealAnglesHaveAnArc)
{
    const struct
    {
        PkGePoint3d first, second;
        bool isDrawn;
    } cases[] = {
        {{2, 0, 0}, {0, 3, 0}, true},     {{2, 0, 0}, {-3, 0.1, 0}, true}, {{2, 0, 0}, {3, 0, 0}, false},
        {{2, 0, 0}, {-3, 0, 0}, false},   {{2, 0, 0}, {0, 0, 0}, false},   {{2, 0, 0}, {-2, 0, 0}, false},
        {{1e-7, 0, 0}, {0, 1, 0}, false},
    };
    const TQuOwned<QVxMeasureDisplayListNode> node(new QVxMeasureDisplayListNode);
    for (const auto& [first, second, isDrawn] : cases) {
        node->Clear();
        node->AddAngleFromPoints({}, first, second, L"angle");
        EXPECT_EQ(node->GetDisplayList()->GetCount() > 0, isDrawn) << second.x << " " << second.y;
    }
}

TEST_F(MeasureDisplay, DirectionOfACurveLeadsIntoItsBend)
{
    const PkGeCircArc3d arc({1, 0, 0}, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis, 2, 0, 3);
    EXPECT_TRUE(QVxMeasureCurveNormal(arc, {1, 2, 0}).isEqualTo({0, -1, 0}));
    EXPECT_TRUE(QVxMeasureCurveNormal(arc, {3, 0, 0}).isEqualTo({-1, 0, 0})); // at its end
    const PkGeLineSeg3d line({0, 0, 0}, {0, 4, 0});
    EXPECT_NEAR(QVxMeasureCurveNormal(line, {0, 1, 0}).y, 0, 1e-9);
}

// Measuring ends with the view in which it was seen, also when that goes with its document.
TEST_F(MeasureDisplay, EndsWithItsView)
{
    const std::vector<std::string> start = {
        "part", "box 0 0 0  7 7 1", "view iso", "command ID_MEASURE_DISTANCE", "click at 0 0 1", "click at 7 0 1"};
    const auto isMeasuring = [](ZOxSceneDoc* document) {
        const ZOxCommand* command = document->UI()->FindCommand(ID_MEASURE_DISTANCE);
        return command && command->IsActive();
    };
    bench.Play(start);
    ZOxSceneDoc* first = KAxDocUtil::GetActiveDocument();
    EXPECT_TRUE(isMeasuring(first));
    ZOxUtil::GetActiveView()->DestroyWindow();
    bench.Play({"wait 100"});
    EXPECT_FALSE(isMeasuring(first));

    bench.Play(start);
    bench.Play({"close", "wait 100"});
    bench.Play(start);
    EXPECT_TRUE(isMeasuring(KAxDocUtil::GetActiveDocument()));
}

void CountInInches()
{
    KYxUnitSystem inches;
    inches.SetLength(KYxUnitSimple::Inch);
    KYxUnitManager::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb())->SetSystem(inches);
}

// Also what has changed in another window, whose document counts in inches.
TEST_F(MeasureDisplay, ResultsKeepTheUnitsOfTheirDocument)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "save measured.qpk"});
    CountInInches();
    bench.Play({"assembly", "place measured.qpk 0 0 0 A", "view iso", "command ID_MEASURE_DISTANCE",
                "command ID_MEASURE_FACE_EDGE_PRIORITY", "click at 0 0 2", "click at 4 0 2", "menu Next Document",
                "text QVxEditParameter d0 \"5 cm\"", "menu Next Document"});
    EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"Minimum distance\" \"50 mm\""));

    // The results have been arranged while nobody saw them.
    const ZOxCommand* command = KAxDocUtil::GetActiveDocument()->UI()->FindCommand(ID_MEASURE_DISTANCE);
    const auto* tool = static_cast<QVxMeasureDlgState*>(dynamic_cast<const QVxMeasureCmd&>(*command).GetDialogState());
    CRect priority, results;
    tool->GetMeasureDialog()->GetItem(IDC_MEASURE_PRIORITY)->GetWindowRect(priority);
    tool->GetMeasureDialog()->GetItem(IDC_MEASURE_RESULTS_TITLE)->GetWindowRect(results);
    EXPECT_GT(results.top, priority.bottom);
}

// A document that counts in the second unit itself doesn't offer it, and the others keep it.
TEST_F(MeasureDisplay, ChoicesOutliveThePanel)
{
    const std::vector<std::string> measure = {"command ID_MEASURE_DISTANCE", "click at 1 0 2"};
    const auto printAndEnd = [&] {
        const std::string printed = bench.Print("dialog");
        bench.Play({"key Esc"});
        return printed;
    };
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
    bench.Play(measure);
    bench.Play({"choose IDC_MEASURE_PRECISION 0.1", "choose IDC_MEASURE_DUAL_UNIT in", "key Esc", "part",
                "box 0 0 0  4 3 2", "view iso"});
    CountInInches();
    bench.Play(measure);
    EXPECT_THAT(printAndEnd(), testing::HasSubstr("\"Length\" \"1.575 in\" \"+\""));
    bench.Play({"menu Next Document"});
    bench.Play(measure);
    bench.Play({"choose IDC_MEASURE_DUAL_UNIT None", "choose IDC_MEASURE_DUAL_UNIT in",
                "choose IDC_MEASURE_PRECISION \"All digits\"", "choose IDC_MEASURE_PRECISION 0.12"});
    printAndEnd();
    bench.Play(measure);
    EXPECT_THAT(printAndEnd(), testing::HasSubstr("\"Length\" \"40 mm\" \"1.57 in\""));

    // The same when a document changes its unit while the panel is open.
    bench.Play(measure);
    CountInInches();
    bench.Play({"click at 4 1 2"});
    EXPECT_THAT(printAndEnd(), testing::AllOf(testing::HasSubstr("\"Minimum distance\" \"0 in\" \"+\""),
                                              testing::HasSubstr("\"None\" selected\n    \"ft\"")));
}

// It would look like a pick.
TEST_F(MeasureDisplay, NothingStaysSelectedBesideThePicks)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "view iso"});
    for (const char* next : {"push IDC_MEASURE_RESET", "click at 4 0 2"}) {
        bench.Play({"click at 2 1 2", "command ID_MEASURE_DISTANCE"});
        EXPECT_NE(bench.Print("selection"), "") << next;
        bench.Play({next});
        EXPECT_EQ(bench.Print("selection"), "") << next;
        bench.Play({"key Esc"});
    }
}

// Whatever the user did with the first pick's own values.
TEST_F(MeasureDisplay, TheSecondPickShowsTheDistance)
{
    bench.Play({"part", "box 0 0 0  7 7 1", "hole 1 1 1  1 1", "hole 4 5 1  2 1", "view iso",
                "command ID_MEASURE_DISTANCE", "click at 0.5 1 1", "push IDC_MEASURE_FIRST:2:4", "click at 3 5 1"});
    EXPECT_THAT(bench.Print("dialog"), testing::ContainsRegex("\"Minimum distance\" \"35 mm\"[^\n]* selected"));
}
} // namespace
