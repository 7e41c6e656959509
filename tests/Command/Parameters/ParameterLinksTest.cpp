// What the menu of a linked folder does in the Parameters dialog.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Links/Resources.h"
#include "Command/Parameters/Resources.h"
#include "Windows/Path.h"
#include "Windows/Question.h"
#include "Windows/Shell.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/DesignUnit.h"

using testing::HasSubstr;

namespace {

class ParameterLinks : public testing::Test
{
protected:
    ParameterLinks()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "close", "workbook sizes.xlsx A1 Width B1 25 C1 mm",
                    "part", "box 0 0 0  1 1 1", "command 29129"});
    }

    // With the menu of a row.
    void Send(const wchar_t* parameter, UINT command)
    {
        EquationParamDlg& dialog = *EquationParamDlg::GetDlg();
        const TQuRef<KYxFragment> fragment =
            KYxDesignUnit::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb())->GetFragment();
        const int row = dialog.GetTree().FindRow(fragment->FindVariable(parameter));
        ASSERT_NE(row, VEQxTreeListNodes::kNone) << ToUtf8(parameter);
        dialog.GetTree().SetContextNode(row);
        dialog.SendMessage(WM_COMMAND, command);
        PumpMessages();
    }
    std::string Print() { return bench.Print("model"); }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "parameter-links";
    Bench bench{folder};
};

TEST_F(ParameterLinks, WorkbooksCanBeExchangedAndReadAgain)
{
    bench.Play({"answer file sizes.xlsx", "push 3445"});
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5 linked"));

    bench.Play({"workbook sizes.xlsx B1 30"});
    Send(L"Width", ID_PARAM_EDIT_WORKBOOK);
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"30 mm\" value 3 linked"));

    bench.Play({"workbook other.xlsx B2 Width C2 7 D2 mm", "answer file other.xlsx"});
    Send(L"Width", ID_PARAM_CHANGE_SOURCE);
    EXPECT_THAT(Print(), HasSubstr("value 3 linked broken"));
}

TEST_F(ParameterLinks, AnotherDocumentsParametersAreChosenAgain)
{
    bench.Play({"answer file plate.qpk", "push 3445", "choose 3460 \"Parameters/Model Parameters/d1\"", "answer OK",
                "push 3457", "push 1"});
    EXPECT_THAT(Print(), HasSubstr("\"d1_1\""));
}

} // namespace
