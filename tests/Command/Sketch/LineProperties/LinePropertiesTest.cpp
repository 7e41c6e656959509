// How lines of sketches look, as the user changes it with the toolbar and the dialog.
#include "Bench.h"
#include "Command/Sketch/LineProperties/LinePropertiesCmd.h"
#include "Command/Sketch/LineProperties/LinePropertiesComboBox.h"
#include "JAx/UserFont.h"
#include "QvSrv/Style/LinePropertiesReq.h"
#include "Stage.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/LegacyAddIns.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {
// Two lines, one above the other, in a sketch that is edited below the toolbar.
class LineProperties : public testing::Test
{
protected:
    LineProperties()
    {
        bench.Play({"part", "sketch \"XY Plane\"", "line 0 0 4 0", "line 0 1 4 1", "edit sketch Sketch1", "view top",
                    "command ID_LINE_PROPERTIES_BAR"});
    }

    void SetLower(const QVxLinePropertiesData& data) { Set("Line3", data); }
    void SetUpper(const QVxLinePropertiesData& data) { Set("Line6", data); }
    std::string GetLower() { return Get("Line3"); }
    std::string GetUpper() { return Get("Line6"); }
    size_t CountSteps()
    {
        const std::string steps = bench.Print("undo");
        return std::ranges::count(steps, '\n');
    }

    Bench bench;

private:
    void Set(const std::string& name, const QVxLinePropertiesData& data)
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        const auto sketch = TQuRefCast<KYxPlanarSketch>(part->GetAllFeatures().front());
        for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
            if (geometry->GetName() == std::wstring(name.begin(), name.end())) {
                const auto request = MakeCounted<QVxLinePropertiesRequest>(KYxGeometries{geometry}, data);
                ASSERT_TRUE(document->ProcessChangeRequest(*request).IsOk());
            }
    }

    // What the model says of the line behind its place.
    std::string Get(const std::string& name)
    {
        const std::string model = bench.Print("model");
        const size_t line = model.find(name), to = model.find(" to ", line), end = model.find('\n', line);
        const size_t place = std::min(model.find(' ', model.find(' ', to + 4) + 1), end);
        return model.substr(place, end - place);
    }
};

const JOxColor kBlack{0, 0, 0, 1};
} // namespace

TEST_F(LineProperties, ChangingOneKeepsTheOthersExactly)
{
    const QVxLinePropertiesData unlisted{{{0.2f, 0.4f, 0.6f, 1}}, 28102, 0.0555, 0.125};
    const std::string color = " color #336699", type = " type 28102", weight = " weight 0.0555", scale = " scale 0.125";
    const struct
    {
        std::vector<std::string> steps;
        std::string expected;
    } cases[] = {
        {{"choose IDC_BAR_LINE_COLOR Green"}, " color #00FF00" + type + weight + scale},
        {{"choose IDC_BAR_LINE_COLOR Black"}, " color #000000" + type + weight + scale},
        {{"choose IDC_BAR_LINE_COLOR Default"}, type + weight + scale},
        {{"choose IDC_BAR_LINE_TYPE Dashed"}, color + " type 28101" + weight + scale},
        {{"choose IDC_BAR_LINE_WEIGHT 1 mm"}, color + type + " weight 0.1" + scale},
        {{"choose IDC_BAR_LINE_WEIGHT Default"}, color + type + scale},
        {{"command ID_LINE_PROPERTIES", "choose IDC_LINE_COLOR Green", "push IDOK"},
         " color #00FF00" + type + weight + scale},
        {{"command ID_LINE_PROPERTIES", "set IDC_LINE_WEIGHT 0.3 mm", "push IDOK"},
         color + type + " weight 0.03" + scale},
        {{"command ID_LINE_PROPERTIES", "set IDC_LINE_SCALE 0", "push IDOK"}, color + type + weight + " scale 0"},
        {{"command ID_LINE_PROPERTIES", "click on IDC_LINE_OWN_SCALE", "push IDOK"}, color + type + weight},
        {{"command ID_LINE_PROPERTIES", "choose IDC_LINE_COLOR Green", "push IDCANCEL"}, color + type + weight + scale},
        {{"command ID_LINE_PROPERTIES", "push IDOK"}, color + type + weight + scale},
    };
    for (const auto& [steps, expected] : cases) {
        SetLower(unlisted);
        bench.Play({"key Esc", "click at 2 0 0"});
        bench.Play(steps);
        EXPECT_EQ(GetLower(), expected) << steps.front() << ", " << steps.back();
        EXPECT_EQ(GetUpper(), "") << "it isn't selected";
    }
}

TEST_F(LineProperties, DialogLeavesAloneInWhatLinesDiffer)
{
    SetLower({.scale = 0.5});
    SetUpper({.color = kBlack, .scale = 2});
    bench.Play({"click at 2 0 0", "click shift at 2 1 0", "command ID_LINE_PROPERTIES", "choose IDC_LINE_WEIGHT 1 mm",
                "push IDOK"});
    EXPECT_EQ(GetLower(), " weight 0.1 scale 0.5");
    EXPECT_EQ(GetUpper(), " color #000000 weight 0.1 scale 2");

    // It stays open until the scale can be used.
    bench.Play({"command ID_LINE_PROPERTIES", "set IDC_LINE_SCALE -1", "answer OK", "push IDOK", "set IDC_LINE_SCALE 3",
                "push IDOK"});
    EXPECT_EQ(GetLower(), " weight 0.1 scale 3");
    EXPECT_EQ(GetUpper(), " color #000000 weight 0.1 scale 3");
}

TEST_F(LineProperties, ToolbarTellsNearWeightsApart)
{
    bench.Play({"click at 2 0 0", "command ID_LINE_PROPERTIES", "set IDC_LINE_WEIGHT 0.505 mm", "push IDOK"});
    EXPECT_EQ(bench.Print("format"), "Default, Default, 0.505 mm\n");
    SetLower({.weight = 0.05});
    bench.Play({"key Esc", "click at 2 0 0"});
    EXPECT_EQ(bench.Print("format"), "Default, Default, 0.5 mm\n");
}

TEST_F(LineProperties, WeightsFromElsewhereAreListed)
{
    SetLower({.weight = 0.033}); // as a file has it
    bench.Play({"click at 2 0 0"});
    EXPECT_EQ(bench.Print("format"), "Default, Default, 0.33 mm\n");
    bench.Play(
        {"key Esc", "click at 2 1 0", "command ID_LINE_PROPERTIES", "choose IDC_LINE_WEIGHT 0.33 mm", "push IDOK"});
    EXPECT_EQ(GetUpper(), " weight 0.033");
    EXPECT_EQ(GetLower(), " weight 0.033");
}

TEST_F(LineProperties, CancelledDialogsOfListsChangeNothing)
{
    SetUpper({.color = kBlack, .lineType = 28101});
    bench.Play({"click at 2 0 0", "click shift at 2 1 0"});
    const size_t steps = CountSteps();
    const std::string shown = bench.Print("format");
    EXPECT_EQ(shown, "varies, varies, Default\n");
    bench.Play({"answer Cancel", "choose IDC_BAR_LINE_COLOR More Colors..."});
    bench.Play({"choose IDC_BAR_LINE_TYPE Other Line Types...", "push IDCANCEL"});
    EXPECT_EQ(bench.Print("format"), shown);
    EXPECT_EQ(CountSteps(), steps);

    bench.Play({"answer #123456", "choose IDC_BAR_LINE_COLOR More Colors..."});
    EXPECT_EQ(bench.Print("format"), "(18)(52)(86), varies, Default\n");
    EXPECT_EQ(GetLower(), " color #123456");
    EXPECT_EQ(GetUpper(), " color #123456 type 28101");
    EXPECT_EQ(CountSteps(), steps + 1);
    bench.Play({"undo"});
    EXPECT_EQ(GetUpper(), " color #000000 type 28101");
    EXPECT_EQ(bench.Print("format"), shown);
}

TEST_F(LineProperties, SketchCanHideThem)
{
    EXPECT_THAT(bench.Print("command ID_HIDE_FORMAT"), HasSubstr("enabled"));
    EXPECT_THAT(bench.Print("command ID_HIDE_FORMAT"), Not(HasSubstr("ticked")));
    bench.Play({"command ID_HIDE_FORMAT"});
    EXPECT_THAT(bench.Print("command ID_HIDE_FORMAT"), HasSubstr("ticked"));
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("command ID_HIDE_FORMAT"), Not(HasSubstr("ticked")));
}

TEST_F(LineProperties, AreOfferedForLinesOnly)
{
    bench.Play({"end sketch", "box 6 0 0 8 2 1", "view top"});
    const struct
    {
        const char* place;
        const char* expected;
    } cases[] = {{"click at 2 0 0", "enabled"}, {"click at 7 1 1", "disabled"}};
    for (const auto& [place, expected] : cases) {
        bench.Play({"key Esc", place});
        EXPECT_THAT(bench.Print("command ID_LINE_PROPERTIES"), HasSubstr(expected)) << place;
    }
    bench.Play({"key Esc"});
    EXPECT_THAT(bench.Print("command ID_LINE_PROPERTIES"), HasSubstr("disabled")) << "nothing is selected";
}

TEST_F(LineProperties, SketchesOfAssembliesHideThemToo)
{
    bench.Play({"end sketch", "assembly", "sketch \"XY Plane\"", "line 0 0 4 0", "sketch \"XY Plane\"", "line 0 1 4 1",
                "view top", "browse Sketch1", "command ID_HIDE_FORMAT"});
    EXPECT_EQ(bench.Print("command ID_HIDE_FORMAT"), "enabled, ticked\n");
    bench.Play({"browse ctrl Sketch2"});
    EXPECT_EQ(bench.Print("command ID_HIDE_FORMAT"), "disabled\n") << "they differ";
    EXPECT_EQ(bench.Print("command ID_LINE_PROPERTIES"), "enabled\n");

    // The menu leaves alone what an application keeps to itself.
    bench.Play({"answer \"Line Properties...\"", "rightclick 10 10", "push IDCANCEL"});
    const auto assembly = KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb());
    assembly->GetAllFeatures().front()->SetFlag(KYxGeometry3::OfClient);
    bench.Play({"answer \"Line Properties...\"", "fails rightclick 10 10"});
}

TEST_F(LineProperties, WiresOfHarnessesHaveNone)
{
    bench.Play(
        {"end sketch", "sketch3d", "line 0 0 2 4 0 2", "edit sketch \"3D Sketch1\"", "view top", "click at 2 0 2"});
    EXPECT_THAT(bench.Print("command ID_LINE_PROPERTIES"), HasSubstr("enabled"));
    const JAxGUID harness = JAxGUID::FromName("Harness");
    KAxDocUtil::GetActiveDocument()->SetDocSubType(ZOxDocSubType(harness));
    ZOxLegacyAddIns::Register(harness, L"{C6107C9D-C53F-4323-8768-F65F857F9F5A}");
    EXPECT_TRUE(QVxLinePropertiesCmd::IsCableAndHarness(KAxDocUtil::GetActiveDocument()));
    EXPECT_THAT(bench.Print("command ID_LINE_PROPERTIES"), HasSubstr("disabled"));
}

TEST(LinePropertyLists, HaveTheUsersFont)
{
    Stage stage;
    const auto getRowHeight = [&] {
        QVxLineColorCombo list;
        list.Create(WS_CHILD | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS, {10, 10, 200, 200}, &stage, 1);
        list.FillList();
        return list.GetItemHeight(0);
    };
    const int usual = getRowHeight();
    VOxDisplayPreferences::GetDisplayPreferences()->SetApplicationFontSize(30);
    JAxUtil::SetUserFont(true, true);
    EXPECT_GT(getRowHeight(), 2 * usual);
}
