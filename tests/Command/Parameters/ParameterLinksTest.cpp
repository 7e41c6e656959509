// What the menu of a linked folder does in the Parameters dialog.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Links/Resources.h"
#include "Command/Parameters/Resources.h"
#include "QvSrv/Document/ModelStateRequests.h"
#include "QvSrv/Parameters/LinkedParamUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileUIEventsMgr.h"
#include "ky/Component/DesignUnit.h"

using testing::HasSubstr;
using testing::Not;

namespace {

// Each test starts with a closed plate.qpk (a box of 4 by 3 by 2), the workbook sizes.xlsx and a
// new part with a box of 1 by 1 by 1, whose Parameters dialog is open. With that box the volume
// equals d0 as long as the other two sides stay 1.
class ParameterLinks : public testing::Test
{
protected:
    ParameterLinks()
    {
        // Files of an earlier test would otherwise be linked or found again. The members are
        // initialized before this body runs, so the bench already has the path when the folder is
        // emptied and made anew.
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        // Row 2 of the workbook stays empty between Width in row 1 and Height in row 3. The tests
        // use A1 and A3 as two separate starts, and one of them fills the gap.
        bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "close",
                    "workbook sizes.xlsx A1 Width B1 25 C1 mm A3 Height B3 8 C3 mm", "part", "box 0 0 0  1 1 1",
                    "command ID_PARAMETERS"});
    }

    // With the menu of a parameter's row. The steps answer what it asks.
    void Choose(const wchar_t* parameter, UINT command, std::vector<std::string> steps = {})
    {
        // Finds the row through the variable of the active document and makes it the context row,
        // as a right click would. The command is posted and not sent: a dialog that it opens would
        // hold up a sent message until it closed, and the steps that answer it could never run.
        EquationParamDlg& dialog = *EquationParamDlg::GetDlg();
        const TQuRef<KYxFragment> fragment = KYxDesignUnit::Of(Document().GetTQuDb())->GetFragment();
        const int row = dialog.GetTree().FindRow(fragment->FindVariable(parameter));
        // Leaves only this function when the parameter has no row; the test that called it goes on
        // with the failure recorded.
        ASSERT_NE(row, VEQxTreeListNodes::kNone);
        dialog.GetTree().SetContextNode(row);
        dialog.PostMessage(WM_COMMAND, command);
        // Comes before the caller's steps, so that the posted command gets its turn before they
        // look for the dialog it opens.
        steps.insert(steps.begin(), "wait 0");
        bench.Play(steps);
    }
    // Goes by the focused row instead of the context row, and sends the command, so its work is
    // done on return. This suits commands that ask nothing; one with a dialog needs Choose.
    void EditFocused(const wchar_t* parameter, UINT command)
    {
        EquationParamDlg& dialog = *EquationParamDlg::GetDlg();
        const TQuRef<KYxFragment> fragment = KYxDesignUnit::Of(Document().GetTQuDb())->GetFragment();
        dialog.GetTree().SetFocusedNode(dialog.GetTree().FindRow(fragment->FindVariable(parameter)));
        dialog.SendMessage(WM_COMMAND, command);
    }
    // The answer is given before the push, because the question comes up while the button is still
    // being handled.
    void Link(const std::string& file) { bench.Play({"answer file " + file, "push IDC_PARAM_LINK"}); }
    // Looked up on each call, since the tests open and close other documents and the active one
    // changes with them.
    ZOxSceneDoc& Document() { return *bench.GetApplication().GetActiveDocument(); }
    std::string Print() { return bench.Print("model"); }

    // Must stay declared before the bench, which is constructed from it.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "parameter-links";
    Bench bench{folder};
};

TEST_F(ParameterLinks, WorkbooksAreReadAgainAndExchanged)
{
    Link("sizes.xlsx");
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5 linked"));
    // d0 takes Width as its equation, so the volume tells whether the model follows: 2.5 * 1 * 1
    // before the workbook is read again, and 3 after B1 became 30.
    bench.Play({"click cell d0 Equation", "type Width", "key Enter", "workbook sizes.xlsx B1 30"});
    Choose(L"Width", ID_PARAM_EDIT_WORKBOOK);
    EXPECT_THAT(Print(), HasSubstr("volume 3 ")) << "the model follows";
    bench.Play({"undo"});
    EXPECT_THAT(Print(), HasSubstr("volume 2.5 "));

    // What names no cell, and Cancel, change nothing.
    const std::string before = Print();
    // The message about the wrong cell gets its answer before IDOK is pushed, since that push
    // brings it up.
    Choose(L"Width", ID_PARAM_EDIT_START_CELL, {"set IDC_START_CELL 3A", "answer OK", "push IDOK"});
    EXPECT_EQ(bench.Print("questions"), "\"3A\" names no cell. OK\n");
    Choose(L"Width", ID_PARAM_EDIT_START_CELL, {"set IDC_START_CELL A3", "key Esc"});
    EXPECT_EQ(Print(), before);
    // Reading from A3 finds Height but no Width. Width isn't deleted then: it keeps its last value
    // and is marked as broken, so d0, which uses it, still has something to go by.
    Choose(L"Width", ID_PARAM_EDIT_START_CELL, {"set IDC_START_CELL A3", "push IDOK"});
    EXPECT_THAT(Print(), HasSubstr("\"Height\" equation \"8 mm\" value 0.8 linked"));
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5 linked broken"));

    // Who looks something up in the workbook, and saves that, goes on typing where he was.
    bench.Play({"click cell d1 Equation", "key ctrl A", "type 9 m", "workbook sizes.xlsx B3 8.5"});
    // Runs while the cell of d1 still holds the unfinished "9 m". The "m" typed afterwards must
    // complete it to "9 mm"; had the reading ended or reset the edit, d1 would have another
    // equation.
    QVxLinkedParamUtil::ReadChangedFolders();
    bench.Play({"wait 0", "type m", "key Enter"});
    EXPECT_THAT(Print(), AllOf(HasSubstr("\"d1\" equation \"9 mm\""), HasSubstr("\"Height\" equation \"8.5 mm\"")));
    bench.Play({"undo"});

    // The link starts at A3 by now, so Width is put there in the new workbook. The closing line
    // break in the check shows that "broken" is gone, and the volume is 0.7 * 1 * 1.
    bench.Play({"workbook other.xlsx A3 Width B3 7 C3 mm", "answer file other.xlsx"});
    Choose(L"Width", ID_PARAM_CHANGE_SOURCE);
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"7 mm\" value 0.7 linked\n"));
    EXPECT_THAT(Print(), HasSubstr("volume 0.7 "));
}

TEST_F(ParameterLinks, WhatWasMadeLocalFollowsNothing)
{
    // Fills the gap in row 2, so that Depth comes in along with Width when the workbook is linked.
    bench.Play({"workbook sizes.xlsx A2 Depth B2 4 C2 mm"});
    Link("sizes.xlsx");
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5 linked"));
    EditFocused(L"Width", ID_PARAM_LOCALIZE);
    // The line ends right after the value. With that line break in the expected text, a remaining
    // "linked" would fail the check.
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5\n"));
    // Both cells change, but only Depth may follow. Width must neither take the 30 nor come in a
    // second time as Width_1.
    bench.Play({"workbook sizes.xlsx B1 30 B2 5"});
    Choose(L"Depth", ID_PARAM_EDIT_WORKBOOK);
    EXPECT_THAT(Print(), HasSubstr("\"Depth\" equation \"5 mm\" value 0.5 linked"));
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5\n"));
    EXPECT_THAT(Print(), Not(HasSubstr("Width_1")));
    // The first undo takes back the reading of the workbook and the second the step that made
    // Width local, after which it is linked again.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5 linked"));
}

TEST_F(ParameterLinks, ACopyThatWasMadeLocalSurvivesItsSource)
{
    // The linked copy of d0 is called d0_1 because this part's own box already has a d0. OK
    // answers the question about a parameter that isn't exported.
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK",
                "choose IDC_LINK_PARAM_TREE \"Parameters/Model Parameters/d0\"", "answer OK", "push IDC_LINK_PARAM_ADD",
                "push IDOK"});
    const std::string local = "\"d0_1\" equation \"40 mm\" value 4\n";
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4 linked"));
    EditFocused(L"d0_1", ID_PARAM_LOCALIZE);
    EXPECT_THAT(Print(), HasSubstr(local));
    // Changes d0 in plate.qpk to 5 cm, saves and closes it, which brings cover.qpk back to the
    // front. A copy that was still linked could take the 50 mm from there.
    bench.Play({"save cover.qpk", "open plate.qpk", "command ID_PARAMETERS", "click cell d0 Equation", "key ctrl A",
                "type 5 cm", "key Enter", "save plate.qpk", "close"});
    EXPECT_THAT(Print(), HasSubstr(local));
}

TEST_F(ParameterLinks, TheFolderNamesTheLinkedModelStateAndNotTheActiveOne)
{
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK",
                "choose IDC_LINK_PARAM_TREE \"Parameters/Model Parameters/d0\"", "answer OK", "push IDC_LINK_PARAM_ADD",
                "push IDOK"});
    // The rows expected both before and after the other document changes its model state. The name
    // hides the fixture's path within this test.
    const std::string folder = "    \"plate.qpk\"\n      \"d0_1\" \"\" \"mm\" \"40 mm\"";
    EXPECT_THAT(bench.Print("dialog"), HasSubstr(folder));
    bench.Play({"open plate.qpk", "model state Short"});
    ASSERT_TRUE(Document().ProcessChangeRequest(*MakeCounted<QVxActivateLODRequest>(L"Short")).IsOk());
    // Short is active in plate.qpk at this moment, so the 2 cm belong to that state. The link goes
    // by the state it was made with and still shows 40 mm after the switch back.
    bench.Play({"text QVxEditParameter d0 \"2 cm\"", "menu Next Document"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr(folder));
    // Only choosing Short for the link itself changes the folder's name and the value to 20 mm.
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK", "choose IDC_LINK_PARAM_VARIANT Short", "push IDOK"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("    \"plate.qpk (Short)\"\n      \"d0_1\" \"\" \"mm\" \"20 mm\""));
}

TEST_F(ParameterLinks, AnotherProgramNamesTheWorkbook)
{
    // Answers in place of the file dialog: an empty path stops the command, any other is taken as
    // the chosen file.
    struct : ZOxFileUIEventsHandler
    {
        using ZOxFileUIEventsHandler::GetInsertFilename;
        int GetInsertFilename(const std::wstring&, const ZOxSceneDoc*, ZOxParametersFile& file) override
        {
            file = chosen;
            return chosen.path.empty() ? Stop : FileSupplied;
        }
        ZOxParametersFile chosen;
    } handler;
    bench.Play({"push IDC_PARAM_LINK"});
    EXPECT_THAT(Print(), Not(HasSubstr("linked")));
    // With the third field set, reading starts at A3 and finds only Height. In the second choice
    // it is left out, and Width from row 1 comes in although a cell is named.
    handler.chosen = {(folder / "sizes.xlsx").wstring(), L"A3", true};
    bench.Play({"push IDC_PARAM_LINK"});
    EXPECT_THAT(Print(), HasSubstr("\"Height\""));
    EXPECT_THAT(Print(), Not(HasSubstr("\"Width\"")));
    handler.chosen = {(folder / "sizes.xlsx").wstring(), L"$A$3"};
    bench.Play({"push IDC_PARAM_LINK"});
    EXPECT_THAT(Print(), HasSubstr("\"Width\"")) << "from the first cell on";
}

TEST_F(ParameterLinks, ParametersOfAnotherDocumentAreChosenAgain)
{
    const std::string add = "choose IDC_LINK_PARAM_TREE \"Parameters/Model Parameters/";
    // d1 isn't exported, so adding it raises a question. After Cancel nothing is linked, and
    // plate.qpk, which was opened for the choice, may not stay behind among the open documents.
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK", add + "d1\"", "answer Cancel",
                "push IDC_LINK_PARAM_ADD", "push IDOK"});
    EXPECT_THAT(Print(), Not(HasSubstr("linked"))) << "it isn't exported, and the user has thought better of it";
    EXPECT_EQ(KAxUtil::GetDocManager()->FindDocument((folder / "plate.qpk").wstring()), nullptr);
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK", add + "d1\"", "answer OK", "push IDC_LINK_PARAM_ADD",
                add + "d0\"", "push IDC_LINK_PARAM_ADD", "push IDOK"});
    // d1 was added first, but the copies are expected in the order of the source, d0_1 before
    // d1_1.
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4 linked\nparameter \"d1_1\""));

    // What is linked stays chosen, also where only exported parameters are shown.
    Choose(L"d0_1", ID_PARAM_EDIT_LINK,
           {"push IDC_LINK_PARAM_SHOW_ALL", add + "d1\"", "answer OK", "push IDC_LINK_PARAM_REMOVE", "push IDOK"});
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4 linked"));
    EXPECT_THAT(Print(), Not(HasSubstr("\"d1_1\"")));

    // The file is lost, and a copy of it takes its place.
    bench.Play({"push IDOK", "save cover.qpk", "close"});
    // Renamed while both documents are closed. On opening, cover.qpk can't find its source, and
    // d0_1 keeps its 40 mm but is marked as broken.
    std::filesystem::rename(folder / "plate.qpk", folder / "copy.qpk");
    bench.Play({"open cover.qpk", "command ID_PARAMETERS"});
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4 linked broken"));
    bench.Play({"answer file copy.qpk", "answer Yes"});
    Choose(L"d0_1", ID_PARAM_CHANGE_SOURCE, {"push IDOK"});
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4 linked\n"));
    // Opening the source leaves no Parameters dialog and makes copy.qpk the active document. Its
    // volume of 4 * 3 * 2 = 24 tells it from the cover's.
    Choose(L"d0_1", ID_PARAM_OPEN_LINKED_DOCUMENT);
    EXPECT_EQ(EquationParamDlg::GetDlg(), nullptr);
    EXPECT_EQ(Document().GetPathName(), (folder / "copy.qpk").wstring());
    EXPECT_THAT(Print(), HasSubstr("volume 24 "));
}

TEST_F(ParameterLinks, AnotherMemberOfAFamilyHasTheSameNames)
{
    // Adds a user parameter Width to the active document and exports it, so that linking it raises
    // no question. The returned reference is that of the active document, which has to stay open
    // while it is used.
    const auto addWidth = [&](const std::string& value) -> ZOxSceneDoc& {
        bench.Play({"text Length Width \"" + value + '"'});
        KYxDesignUnit::Of(Document().GetTQuDb())->GetFragment()->FindVariable(L"Width")->SetExportedParameter(true);
        return Document();
    };
    bench.Play({"part", "cylinder 0 0 0  1 2", "box 0 0 0  7 1 1", "save large.qpk"});
    const ZOxSceneDoc& large = addWidth("9 mm");
    bench.Play({"open plate.qpk"});
    const ZOxSceneDoc& plate = addWidth("5 mm");
    // Makes the two open documents members of one family. The third row has a name but no model
    // behind it, so choosing it has to fail.
    plate.GetYAZxRep()->Document()->SetFactory(std::make_unique<YAZxFactory>(
        std::vector{YAZxFactoryRow(L"Plate", plate.GetYAZxRep()), YAZxFactoryRow(L"Large", large.GetYAZxRep()),
                    YAZxFactoryRow(L"Not made yet")},
        0));
    const std::string width = "choose IDC_LINK_PARAM_TREE \"Parameters/User Parameters/Width\"";
    // The failed choice leaves Large selected, which is why the value is the 9 mm of large.qpk and
    // not the 5 mm of plate.qpk.
    bench.Play({"part", "command ID_PARAMETERS", "answer file plate.qpk", "push IDC_PARAM_LINK", width,
                "push IDC_LINK_PARAM_ADD", "choose IDC_LINK_PARAM_VARIANT Large", "answer OK",
                "choose IDC_LINK_PARAM_VARIANT \"Not made yet\"", "push IDOK"}); // without a table it can't be made
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"9 mm\" value 0.9 linked\n"));
    // Goes to Large and back before confirming. Width stays chosen on the way, as both members
    // have one, and ends with the 5 mm of plate.qpk. The name Width is taken by the first link,
    // hence Width_1.
    bench.Play({"answer file plate.qpk", "push IDC_PARAM_LINK", width, "push IDC_LINK_PARAM_ADD",
                "choose IDC_LINK_PARAM_VARIANT Large", "choose IDC_LINK_PARAM_VARIANT #1", "push IDOK"});
    EXPECT_THAT(Print(), HasSubstr("\"Width_1\" equation \"5 mm\" value 0.5 linked\n"));
}

TEST_F(ParameterLinks, WhoseLinkIsBrokenBelongsToTheDocument)
{
    bench.Play({"workbook both.xlsx A1 Width B1 25 C1 mm A2 Height B2 8 C2 mm"});
    Link("both.xlsx");
    // Breaks the link of Width alone through its menu, then changes both cells. Only Height may
    // follow when the workbook is read again.
    bench.Play({"answer Break Link", "rightclick cell Width Equation", "workbook both.xlsx B1 30 B2 9"});
    Choose(L"Height", ID_PARAM_EDIT_WORKBOOK);
    EXPECT_THAT(Print(), HasSubstr("\"Width\" equation \"25 mm\" value 2.5\n"));
    EXPECT_THAT(Print(), HasSubstr("\"Height\" equation \"9 mm\" value 0.9 linked\n"));
    EXPECT_THAT(Print(), Not(HasSubstr("Width_1")));
    const std::string rows = bench.Print("dialog");
    // The first and the last place of the name are the same when it isn't listed twice, as it
    // would be if it stood both in the workbook's folder and among the document's own parameters.
    EXPECT_EQ(rows.find("\"Width\""), rows.rfind("\"Width\"")) << "it left the folder of the workbook";

    // d0 is exported before plate.qpk is saved, so linking it needs no answer this time.
    bench.Play({"open plate.qpk", "click cell d0 Export", "save plate.qpk", "close", "answer file plate.qpk",
                "push IDC_PARAM_LINK", "choose IDC_LINK_PARAM_TREE \"Parameters/Model Parameters/d0\"",
                "push IDC_LINK_PARAM_ADD", "push IDOK"});
    // Makes the copy local by a request to the document instead of a command of the dialog. The
    // later change of d0 to 5 cm in plate.qpk must not reach it.
    QVxEditParamEqnReq request(KYxDesignUnit::Of(Document().GetTQuDb())->GetFragment()->FindVariable(L"d0_1"));
    request.Localize();
    ASSERT_TRUE(Document().ProcessChangeRequest(request).IsOk());
    bench.Play({"open plate.qpk", "click cell d0 Equation", "type 5 cm", "key Enter", "menu Next Document"});
    EXPECT_THAT(Print(), HasSubstr("\"d0_1\" equation \"40 mm\" value 4\n"));
}

} // namespace
