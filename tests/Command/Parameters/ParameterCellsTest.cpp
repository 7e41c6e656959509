// The cells of the Parameters dialog: what is open in them, and which rows are selected together.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "Control/ValueEntry/MenuData.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Hands.h"
#include "MFC/ComboBox.h"
#include "QvSrv/Assembly/AssemblyUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Part/Follower.h"
#include "tqu/RepDocument.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

using testing::HasSubstr;

namespace {

// Counts the updates of its part in parameters.
class UpdateCounter : public KYxFollower
{
    TQU_META(UpdateCounter)

private:
    // Leaves a trace that tests can see: each run adds one more parameter. The free name keeps a
    // second run from colliding with the first.
    void Follow() override
    {
        TQuRef<KYxReal> real;
        GetFragment()->NewUserParameter(GetFragment()->GetFreeName(L"Update"), L"1", KYxUnitSimple(), real);
    }
};
TQU_META_IMPL(UpdateCounter, KYxFollower)

class CountUpdatesRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(CountUpdatesRequest)

public:
    CountUpdatesRequest() : ZOxChangeRequest(0, TQU_CHANGES_MODEL) {}

    // Adds the follower inside a change request, so the document handles it like an edit of the
    // model.
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        KYxComponent::Of(document->GetTQuDb())->NewFollower<UpdateCounter>(L"Counter");
        return {};
    }
};
IMPLEMENT_CHANGE_REQUEST(CountUpdatesRequest, ZOxChangeRequest, L"CountUpdates")

struct ParameterCells : testing::Test
{
    // The names of the selected rows, in their order.
    std::string Selected()
    {
        std::istringstream lines(bench.Print("dialog"));
        std::string selected;
        // A row counts if its line is indented by six spaces and ends in " selected"; its name is
        // the first text in quotes. Each name is followed by a space, so two rows give "d0 d2 ".
        for (std::string line; std::getline(lines, line);)
            if (const size_t name = line.find('"'); line.starts_with("      ") && line.ends_with(" selected"))
                selected += line.substr(name + 1, line.find('"', name + 1) - name - 1) + " ";
        return selected;
    }

    // The entries of the list that is open in a cell.
    static std::vector<CString> Offered()
    {
        // The cast throws if the focus is not on a combo box, so a test fails here when the cell
        // has opened another kind of editor.
        const auto& list = dynamic_cast<CComboBox&>(*CWnd::GetFocus());
        std::vector<CString> offered(list.GetCount());
        for (int i = 0; i < list.GetCount(); ++i)
            list.GetLBText(i, offered[i]);
        return offered;
    }

    static QVxTreeListControl& Tree() { return EquationParamDlg::GetDlg()->GetTree(); }
    static CString Focused() // what is typed in the control with the focus
    {
        CString text;
        CWnd::GetFocus()->GetWindowText(text);
        return text;
    }
    // In the tree, from the left of that cell of the first row.
    void ClickBeside(int column, int right, int down)
    {
        const RECT cell = Tree().GetCellRect(Tree().GetVisibleNodes().front(), column);
        Click(*CWnd::FromHandle(Tree().Handle()), {cell.left + right, (cell.top + cell.bottom) / 2 + down});
    }

    Bench bench{testing::TempDir()};
};

} // namespace

TEST_F(ParameterCells, ANewRowThatWasScrolledAwayTakesNoOtherCellsText)
{
    bench.Play({"part"});
    // Ten more boxes bring enough rows to scroll the new one out of sight.
    for (int i = 0; i < 10; ++i)
        bench.Play({"box 0 0 0  4 3 2"});
    bench.Play({"command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A", "move on 2723", "wheel 20",
                "click cell d0 Equation", "type 5 cm", "key Enter"});
    // 5 cm must arrive in d0, as 50 mm, although the name of the new row was still being typed
    // when it was scrolled away.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"5 cm\" \"50.000000\""));
    bench.Play(
        {"push IDC_PARAM_ADD", "type B", "move on 2723", "wheel 20", "push IDC_PARAM_ADD", "type C", "key Enter"});
    // The same with a second new row in place of another cell: C must get its own name, not the
    // text left from B.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"C\" \"\" \"mm\""));
}

TEST_F(ParameterCells, RowsAreSelectedTogetherWithinOneKindOfFolder)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter", "push IDC_PARAM_ADD", "type B", "key Enter", "click cell d0 Comment", "type none",
                "click ctrl cell A Comment"});
    // A is a user parameter and d0 a dimension, so a click with ctrl does not join them.
    EXPECT_EQ(Selected(), "d0 ");
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723")); // no editor is left over a row
    bench.Play({"click ctrl cell d2 Comment"});
    EXPECT_EQ(Selected(), "d0 d2 ");
    // Esc closes the editor that the click has opened. The range from d1 towards B then ends at
    // d2, the last row of its folder.
    bench.Play({"click cell d1 Comment", "key Esc", "click shift cell B Comment"});
    EXPECT_EQ(Selected(), "d1 d2 ");
    bench.Play({"click cell A Comment", "key Esc", "key shift Down"});
    EXPECT_EQ(Selected(), "A B ");
    // Even selecting everything stays within the folder of the focused row.
    bench.Play({"key ctrl A"});
    EXPECT_EQ(Selected(), "A B ");
}

TEST_F(ParameterCells, EnterInTheFindBoxLeadsToTheRows)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "key ctrl F", "type d1", "key Enter"});
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
}

TEST_F(ParameterCells, ArrowKeysTickABoxAndStayOnIt)
{
    // Two steps back from the comment lies the first of two boxes. It must end as 1 and the second
    // as 0, so neither Right nor Enter may carry the tick on to the next box.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d0 Comment", "key shift Tab",
                "key shift Tab", "key Right", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"40.000000\" \"1\" \"0\" \"\""));
}

TEST_F(ParameterCells, KeysInADialogOfARowAreThatDialogsOwn)
{
    // The answer is given before the right click, because the menu and its dialog are handled
    // during that click. Ctrl+Z is pressed while the dialog has the focus and must not reach the
    // document.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter", "answer Add to Group...", "rightclick cell A Comment", "type Sizes", "key ctrl Z",
                "key Esc"});
    // A is still listed, so its creation was not undone.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"A\" \"\" \"mm\""));
}

TEST_F(ParameterCells, WhatIsGivenUpLeavesNoEditorAndNoStep)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter"});
    // Taken after A was created, so that any step added by the abandoned edits below would show as
    // a difference.
    const std::string before = bench.Print("undo");
    bench.Play({"click cell A Equation", "key ctrl A", "key Delete", "key Enter"});
    // An emptied equation is not accepted: Enter brings back the old one.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1.0 mm\" \"1.000000\""));
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
    bench.Play({"click cell A Unit/Type", "key Esc"});
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
    EXPECT_EQ(bench.Print("undo"), before);
}

TEST_F(ParameterCells, TheMenuOfAnExportedValueLeadsToItsFormat)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d0 Equation"});
    // Asks the editor with the focus for its menu, so the cell must be open when this is called.
    const auto offersFormat = [] {
        RECMenuData menu;
        dynamic_cast<QVxRealEditCtrl&>(*CWnd::GetFocus()).GetPopupMRUItems(&menu);
        return std::ranges::count(menu.GetItems(), int(ID_PARAM_EXPORT_FORMAT), &RECMenuItem::id) > 0;
    };
    EXPECT_FALSE(offersFormat());
    // The editor is closed first. Ticking Export is what makes the format appear in the menu the
    // next time.
    bench.Play({"key Esc", "click cell d0 Export", "click cell d0 Equation"});
    EXPECT_TRUE(offersFormat());
}

TEST_F(ParameterCells, ASimplifiedAssemblyIsOnlyRead)
{
    for (const auto& [kind, isOnlyRead] : {std::pair("part", false), {"assembly", true}}) {
        SCOPED_TRACE(kind);
        bench.Play({kind, "command ID_PARAMETERS"});
        const EquationParamDlg& dialog = *EquationParamDlg::GetDlg();
        ZOxSceneDoc& document = *dialog.GetSceneDoc();
        // Kept in order to put it back: the read-only state has to follow the representation both
        // ways.
        YAZxRep* const whole = document.GetYAZxRep();
        document.SetYAZxRep(whole->Document()->AddRep(L"Simplified", YAZxRep::Substitute));
        // A substitute representation locks the dialog for an assembly, but not for a part.
        EXPECT_EQ(dialog.IsReadOnly(), isOnlyRead);
        document.SetYAZxRep(whole);
        EXPECT_FALSE(dialog.IsReadOnly());
    }
}

TEST_F(ParameterCells, AListOffersEachValueOnceAndNoEmptyOne)
{
    bench.Play({"part",
                "box 0 0 0  4 3 2",
                "command ID_PARAMETERS",
                "choose IDC_PARAM_ADD Add Numeric",
                "type A",
                "key Enter",
                "click cell A Equation",
                "key ctrl A",
                "type 5 mm",
                "key Enter",
                "answer Make Value List...",
                "rightclick cell A Comment",
                "set IDC_VALUE_LIST_NEW 7 mm",
                "push IDC_VALUE_LIST_ADD",
                "set IDC_VALUE_LIST_NEW 0.7 cm",
                "push IDC_VALUE_LIST_ADD",
                "set IDC_VALUE_LIST_NEW 5",
                "push IDC_VALUE_LIST_ADD",
                "push IDOK",
                "click cell A Equation"});
    // Entries are compared by value, and the first spelling stays: 0.7 cm equals 7 mm, and 5
    // without a unit is read as the 5 mm already there.
    EXPECT_THAT(Offered(), testing::ElementsAre(L"5 mm", L"7 mm"));
    bench.Play({"key Esc", "key Esc", "choose IDC_PARAM_ADD Add Text", "type T", "key Enter",
                "answer Make Value List...", "rightclick cell T Comment", "set IDC_VALUE_LIST_NEW steel",
                "push IDC_VALUE_LIST_ADD", "set IDC_VALUE_LIST_NEW 1/2\"", "push IDC_VALUE_LIST_ADD", "push IDOK",
                "click cell T Equation"});
    // In a text parameter 1/2" is plain text and is not evaluated, and its quotation mark must
    // survive.
    EXPECT_THAT(Offered(), testing::ElementsAre(L"steel", L"1/2\""));
    // Confirming the list editor without a change must leave the chosen entry as the value.
    bench.Play(
        {"choose IDC_PARAM_LIST_EDITOR 1/2\"", "answer Edit Value List...", "rightclick cell T Comment", "push IDOK"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1/2\"\""));
}

TEST_F(ParameterCells, AListTakesNoExpressionThatNeedsItsOwnParameter)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter", "click cell d0 Equation", "type A * 40", "key Enter", "answer Make Value List...",
                "rightclick cell A Comment", "set IDC_VALUE_LIST_NEW A * 2", "push IDC_VALUE_LIST_ADD",
                "set IDC_VALUE_LIST_NEW d0 / 2", "push IDC_VALUE_LIST_ADD", "set IDC_VALUE_LIST_NEW d1 / 2",
                "push IDC_VALUE_LIST_ADD", "push IDOK", "click cell A Equation"});
    // A * 2 needs A directly, and d0 / 2 needs it through d0 = A * 40. Both would close a circle
    // and are left out, while d1 does not depend on A.
    EXPECT_THAT(Offered(), testing::ElementsAre(L"1.0 mm", L"d1 / 2"));
    bench.Play({"choose IDC_PARAM_LIST_EDITOR d1 / 2"});
    // d1 is 3 cm, so half of it is 15 mm.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"d1 / 2\" \"15.000000\""));
}

TEST_F(ParameterCells, TheToleranceButtonsFollowTheClickedRowOfEachDocument)
{
    const auto areEnabled = [] {
        return EquationParamDlg::GetDlg()->GetDlgItem(IDC_PARAM_RESET_TO_UPPER)->IsWindowEnabled();
    };
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Text", "type T",
                "key Enter", "click cell T Comment", "key Esc"});
    // Nothing has changed for this command, so the notice must not enable the buttons again: the
    // clicked row is still a text.
    EquationParamDlg::GetDlg()->OnManagedCommandDisablednessChanged(ID_PARAMETERS); // it is as it was
    EXPECT_FALSE(areEnabled());
    bench.Play({"part", "box 0 0 0  4 3 2"});
    // No row has been clicked in the new document, and the text row of the first one must not
    // count here.
    EXPECT_TRUE(areEnabled());
}

TEST_F(ParameterCells, ExpressionsInAListFollowANewName)
{
    // The parameter that is made and deleted first leaves a gap before A. The list of A is then
    // filled with an expression in d0, and d0 is renamed afterwards.
    bench.Play({"part",
                "box 0 0 0  4 3 2",
                "command ID_PARAMETERS",
                "choose IDC_PARAM_ADD Add Numeric",
                "type Gone",
                "key Enter",
                "answer Delete Parameter",
                "rightclick cell Gone Comment",
                "choose IDC_PARAM_ADD Add Numeric",
                "type A",
                "key Enter",
                "answer Make Value List...",
                "rightclick cell A Comment",
                "set IDC_VALUE_LIST_NEW d0 / 2",
                "push IDC_VALUE_LIST_ADD",
                "push IDOK",
                "click cell d0 \"Parameter Name\"",
                "type Width",
                "key Enter",
                "click cell A Equation",
                "choose IDC_PARAM_LIST_EDITOR Width / 2"});
    // The entry has followed the name and still gives half of 40 mm.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"A\" \"\" \"mm\" \"Width / 2\" \"20.000000\""));
    // The first undo takes back the choice from the list, the second the new name. The list must
    // then offer the old name again.
    bench.Play({"key ctrl Z", "key ctrl Z", "click cell A Equation", "choose IDC_PARAM_LIST_EDITOR d0 / 2"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"A\" \"\" \"mm\" \"d0 / 2\" \"20.000000\""));
}

TEST_F(ParameterCells, NoRowMovesUnderATextThatWaitsForItsCorrection)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "put dialog 20 20", "click cell d0 Equation"});
    struct Case
    {
        const char* where;
        int right, down;
    };
    // The height of a row, used below as the unit for reaching what lies above the rows.
    const int row = Tree().GetCellRect(Tree().GetVisibleNodes().front(), PARAM_NAME).bottom -
                    Tree().GetCellRect(Tree().GetVisibleNodes().front(), PARAM_NAME).top;
    for (const auto& [where, right, down] :
         {Case{"a column's title", 30, -row}, {"the button of a folder", 6, 0}, {"the find box", 30, -3 * row}}) {
        SCOPED_TRACE(where);
        const std::vector<int> rows = Tree().GetVisibleNodes();
        // The text is incomplete and cannot be applied. The answer is for the message that the
        // click will bring up.
        bench.Play({"key ctrl A", "type d0 *", "answer OK"});
        ClickBeside(PARAM_NAME, right, down);
        // The click must neither take the focus from the faulty text nor sort, fold or filter the
        // rows.
        EXPECT_EQ(Focused(), L"d0 *");
        EXPECT_EQ(Tree().GetVisibleNodes(), rows);
    }
    // What can be taken is applied before the rows move.
    bench.Play({"key ctrl A", "type 1 cm"});
    // Now the text is valid, so the same click on a title applies it first, as 10 mm, and closes
    // the editor.
    ClickBeside(PARAM_EQUATION, 30, -row);
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1 cm\" \"10.000000\""));
    EXPECT_THAT(bench.Print("focus"), HasSubstr("2723"));
    bench.Play({"click cell d1 Comment", "type deep"});
    // A click into the find box applies the comment of d1, before typing there hides its row.
    ClickBeside(PARAM_NAME, 30, -3 * row);
    bench.Play({"type d2"});
    EXPECT_EQ(Tree().GetVisibleNodes().size(), 2u);
    EXPECT_THAT(bench.Print("model"), HasSubstr("\"1 cm\""));
    // Emptying the find box brings d1 back, with the comment that was typed before the filter.
    bench.Play({"key ctrl A", "key Delete"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"deep\""));
}

TEST_F(ParameterCells, WhatIsTypedGoesIntoTheDocumentThatTheUserLeaves)
{
    // The part is saved before the edit, and 5 cm is typed without Enter. Creating the assembly is
    // what makes the user leave the cell.
    bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "command ID_PARAMETERS", "click cell d0 Equation",
                "type 5 cm", "assembly"});
    // The change belongs to the part, so the new assembly must have no step for it.
    EXPECT_THAT(bench.Print("undo"), testing::Not(HasSubstr("Parameter")));
    bench.Play({"place plate.qpk 0 0 0 A", "edit in place A"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"50.000000\""));
    // Ending the edit in place is another way to leave the document, and must apply the text as
    // well.
    bench.Play({"click cell d1 Equation", "type 6 cm", "end edit", "edit in place A"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"60.000000\""));
    // A text that cannot be applied is dropped after the message, and d2 keeps its 2 cm.
    bench.Play({"click cell d2 Equation", "type d2 *", "answer OK", "end edit", "edit in place A"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"2 cm\""));
}

TEST_F(ParameterCells, ImmediateUpdateLeavesTheButtonForEarlierChanges)
{
    // The first push turns immediate update off, so the new d0 waits. The second turns it on
    // again, which must not update the model by itself.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "push IDC_PARAM_IMMEDIATE_UPDATE",
                "click cell d0 Equation", "type 5 cm", "key Enter", "push IDC_PARAM_IMMEDIATE_UPDATE"});
    // Still 4 * 3 * 2. The button below brings 5 * 3 * 2 = 30 and has nothing left to do
    // afterwards.
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 24"));
    bench.Play({"push IDC_PARAM_UPDATE"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 30"));
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Updat&e\" disabled"));
}

TEST_F(ParameterCells, WhatTheUpdateAfterAnEditBringsIsListedAtOnce)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Numeric", "type A",
                "key Enter"});
    ZOxSceneDoc* document = EquationParamDlg::GetDlg()->GetSceneDoc();
    // From here on an update of the part also creates a parameter, so rows are added while the
    // user is moving from cell to cell.
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<CountUpdatesRequest>()).IsOk());
    bench.Play({"click cell d0 Equation", "type 5 cm", "key Tab", "key Tab"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Update\""));
    // The new row must disturb neither the selection nor the cell that Tab has opened.
    EXPECT_EQ(Selected(), "d0 ");
    EXPECT_THAT(bench.Print("focus"), HasSubstr("3210")) << "the next cell is open";
}

TEST_F(ParameterCells, UndoInAnOpenCellIsOnlyAboutItsText)
{
    // Nothing has been typed yet, so ctrl+Z has no text to take back and must not fall through to
    // the document.
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d0 Equation", "key ctrl Z"});
    EXPECT_EQ(Focused(), L"4 cm");
    bench.Play({"type 7", "key ctrl Z"});
    EXPECT_EQ(Focused(), L"4 cm");
    // The step that made the box is still there.
    EXPECT_THAT(bench.Print("undo"), HasSubstr("Solid"));
}

TEST_F(ParameterCells, ModulesOfAssembliesHearOfTheUpdateThatTheUserAskedFor)
{
    // Stands in for a module that wants to hear of updates. It is registered for as long as it
    // lives, and since OnUpdated is const, the list of names has to be mutable.
    struct Listener : QOxAssemblyDesignViewUtil, TQuStaticInterface
    {
        Listener() : TQuStaticInterface(JAxGuidForQOxAssemblyDesignViewUtil) {}
        void OnUpdated(ZOxDesignView& view) const override { heard.push_back(view.GetName()); }
        mutable std::vector<std::wstring> heard;
    } listener;
    for (const std::string kind : {"part", "assembly"}) {
        // Immediate update is turned off first, so that the update asked for with the button can
        // be told from the one that follows an edit.
        bench.Play({kind, "command ID_PARAMETERS", "push IDC_PARAM_IMMEDIATE_UPDATE"});
        ZOxSceneDoc& document = *EquationParamDlg::GetDlg()->GetSceneDoc();
        uint32_t step = 0;
        // The view is created and activated within a transaction of its own. Its name shows below
        // which document an update came from.
        ASSERT_TRUE(TQuTxnMgr::StartTxn(&document.GetTQuDb(), L"View", step).IsOk());
        ZOxDesignView::Activate(document, ZOxDesignView::New(document, L"Of the " + FromUtf8(kind)));
        ASSERT_TRUE(TQuTxnMgr::CommitTxn(step).IsOk());
        bench.Play({"push IDC_PARAM_UPDATE", "push IDC_PARAM_IMMEDIATE_UPDATE", "choose IDC_PARAM_ADD Add Numeric",
                    "type Gap", "key Enter", "click cell Gap Equation", "key ctrl A", "type 5 mm", "key Enter"});
    }
    // The assembly is heard twice: for the button, and for the edit made with immediate update on.
    // The part is not heard at all.
    EXPECT_THAT(listener.heard, testing::ElementsAre(L"Of the assembly", L"Of the assembly")) << "also at once";
}

TEST_F(ParameterCells, WhoMakesRoomForATextDoesNotLoseIt)
{
    bench.Play(
        {"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d0 Equation", "type 5 cm", "resize 30 20"});
    // After a change of size the editor is still open with its text.
    EXPECT_EQ(Focused(), L"5 cm");
    bench.Play({"push IDC_PARAM_COMPACT", "push IDC_PARAM_COMPACT"}); // the compact view and back
    // Switching the view may close the editor, but the text must have been applied: 5 * 3 * 2 =
    // 30.
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 30"));
}
