// The cells of the Parameters dialog: what is open in them, and which rows are selected together.
#include "Bench.h"
#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/MenuData.h"
#include "Control/ValueEntry/RealEditCtrl.h"

using testing::HasSubstr;

namespace {

struct ParameterCells : testing::Test
{
    // The names of the selected rows, in their order.
    std::string Selected()
    {
        std::istringstream lines(bench.Print("dialog"));
        std::string selected;
        for (std::string line; std::getline(lines, line);)
            if (const size_t name = line.find('"'); line.starts_with("      ") && line.ends_with(" selected"))
                selected += line.substr(name + 1, line.find('"', name + 1) - name - 1) + " ";
        return selected;
    }

    Bench bench{testing::TempDir()};
};

} // namespace

TEST_F(ParameterCells, ANewRowThatWasScrolledAwayTakesNoOtherCellsText)
{
    bench.Play({"part"});
    for (int i = 0; i < 10; ++i)
        bench.Play({"box 0 0 0  4 3 2"});
    bench.Play({"command 29129", "choose 2694 Add Numeric", "type A", "move on 2723", "wheel 20",
                "click cell d0 Equation", "type 5 cm", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"5 cm\" \"50.000000\""));
    bench.Play({"push 2694", "type B", "move on 2723", "wheel 20", "push 2694", "type C", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"C\" \"\" \"mm\""));
}

TEST_F(ParameterCells, RowsAreSelectedTogetherWithinOneKindOfFolder)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "choose 2694 Add Numeric", "type A", "key Enter",
                "push 2694", "type B", "key Enter", "click cell d0 Comment", "type none", "click ctrl cell A Comment"});
    EXPECT_EQ(Selected(), "d0 ");
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723")); // no editor is left over a row
    bench.Play({"click ctrl cell d2 Comment"});
    EXPECT_EQ(Selected(), "d0 d2 ");
    bench.Play({"click cell d1 Comment", "key Esc", "click shift cell B Comment"});
    EXPECT_EQ(Selected(), "d1 d2 ");
    bench.Play({"click cell A Comment", "key Esc", "key shift Down"});
    EXPECT_EQ(Selected(), "A B ");
    bench.Play({"key ctrl A"});
    EXPECT_EQ(Selected(), "A B ");
}

TEST_F(ParameterCells, EnterInTheFindBoxLeadsToTheRows)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "key ctrl F", "type d1", "key Enter"});
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
}

TEST_F(ParameterCells, ArrowKeysTickABoxAndStayOnIt)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "click cell d0 Comment", "key shift Tab", "key shift Tab",
                "key Right", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"40.000000\" \"1\" \"0\" \"\""));
}

TEST_F(ParameterCells, KeysInADialogOfARowAreThatDialogsOwn)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "choose 2694 Add Numeric", "type A", "key Enter",
                "answer Add to Group...", "rightclick cell A Comment", "type Sizes", "key ctrl Z", "key Esc"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"A\" \"\" \"mm\""));
}

TEST_F(ParameterCells, WhatIsGivenUpLeavesNoEditorAndNoStep)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "choose 2694 Add Numeric", "type A", "key Enter"});
    const std::string before = bench.Print("undo");
    bench.Play({"click cell A Equation", "key ctrl A", "key Delete", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1.0 mm\" \"1.000000\""));
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
    bench.Play({"click cell A Unit/Type", "key Esc"});
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
    EXPECT_EQ(bench.Print("undo"), before);
}

TEST_F(ParameterCells, TheMenuOfAnExportedValueLeadsToItsFormat)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command 29129", "click cell d0 Equation"});
    const auto offersFormat = [] {
        RECMenuData menu;
        dynamic_cast<QVxRealEditCtrl&>(*CWnd::GetFocus()).GetPopupMRUItems(&menu);
        return std::ranges::count(menu.GetItems(), int(ID_PARAM_EXPORT_FORMAT), &RECMenuItem::id) > 0;
    };
    EXPECT_FALSE(offersFormat());
    bench.Play({"key Esc", "click cell d0 Export", "click cell d0 Equation"});
    EXPECT_TRUE(offersFormat());
}
