// Dialogs beside the view: how they and their commands end, and what happens to the values meanwhile.
#include "Control/Common/DialogState.h"
#include "Control/Common/DialogFields.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Resources.h"
#include "TestResources.h"
#include "Workbench.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Part/Part.h"
#include "tqu/TxnMgr.h"

namespace {
// A command opens a dialog through its state, the dialog's fields write into this record, and the
// state and the command note in one log how they ended. The tests end the dialog, the view's input
// or the command in turn and read from the log whether the others followed, and in which order.
// The record belongs to the state and not to the dialog, so its values outlast each dialog. It
// compares as a whole, which lets a test check that the other fields were left alone.
struct GridSettings
{
    bool isShown = true;
    double size = 1;
    int32_t lines = 10;

    bool operator==(const GridSettings&) const = default;
};

// Ties the controls to the members of a record that it refers to but doesn't own. The condition of
// EnableWhile reads the record too, so it follows both the check box and a Refresh.
class GridDlg : public QVxDialogWithFields<QVxDialog>
{
public:
    GridDlg(GridSettings& grid, CCmdTarget* target) : QVxDialogWithFields(IDD_GRID, target)
    {
        fields.Check(IDC_GRID_SHOWN, grid.isShown);
        fields.Value(IDC_GRID_SIZE, grid.size).SetLowerRange(0, false);
        fields.Number(IDC_GRID_LINES, grid.lines, 1, 100, IDC_GRID_LINES_SPIN);
        fields.EnableWhile([&] { return grid.isShown; }, {IDC_GRID_SIZE, IDC_GRID_LINES, IDC_GRID_LINES_SPIN});
    }
    void Refresh() { fields.Refresh(); }
};

class GridState : public QVxDialogState
{
public:
    GridSettings grid;
    std::string log;

private:
    // Each opening makes a new dialog over the same record, so a command that is executed again
    // starts with the values it had.
    bool OnOpen() override
    {
        SetDialog(std::make_unique<GridDlg>(grid, this));
        return true;
    }
    // The answer is logged before the command's end, which gives "OK done" or "Cancel given up".
    // When another command ends this one, there is no answer and the log has "given up" alone.
    void OnAnswered(bool isConfirmed) override { log += isConfirmed ? "OK " : "Cancel "; }
    void OnModelChanged() override { log += "changed "; }
};

class GridCmd : public ZOxDocStateCmd
{
public:
    explicit GridCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    // A reason of zero is the normal end; every other value is logged as given up.
    void OnTerminate(int64_t reason) override { state.log += reason ? "given up" : "done"; }

    GridState state;

private:
    ZOxTargetStateResolver m_resolver{&state};
};

// A command without a dialog that merely waits. Its flag decides what happens to a running
// command: with true that one is given up, with false it is interrupted and keeps its dialog.
class OtherCmd : public ZOxDocStateCmd
{
public:
    OtherCmd(ZOxSceneDoc* document, bool endsOthers) : ZOxDocStateCmd(document, endsOthers) {}
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    class Waiting : public ZOxTargetState
    {
        YUxEventTarget* OnActivate() override { return &m_target; }
        ZOxDocEventTarget m_target;
    };
    Waiting m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

class DialogState : public Workbench
{
protected:
    // Makes a command for the part, hands it to the UI and runs it. The reference is taken before
    // the move, as the pointer is empty afterwards, and is good as long as the UI keeps the
    // command.
    template <class Command, class... More> Command& Start(More... more)
    {
        auto owned = std::make_unique<Command>(part, more...);
        Command& command = *owned;
        UI().AddCommand(std::move(owned));
        command.Execute();
        PumpMessages();
        return command;
    }
    // Keys go to the window with the focus, so the view must get it first; otherwise the dialog
    // would receive them.
    static void PressInView(ZOxView& view, int key)
    {
        view.SetFocus();
        Press({key});
    }

    LoadedLibrary library;
    TestResources resources;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
};

TEST_F(DialogState, WhicheverEndsFirstTakesTheOtherWithIt)
{
    // Each case has its own way to end the dialog or the command, and the log expected from it.
    // The loop below then checks that the window is gone as well.
    const struct
    {
        const char* name;
        std::function<void(CWnd& dialog)> end;
        const char* log;
    } cases[] = {
        {"OK", [](CWnd& dialog) { dialog.SendDlgItemMessage(IDOK, BM_CLICK); }, "OK done"},
        {"Cancel", [](CWnd& dialog) { dialog.SendDlgItemMessage(IDCANCEL, BM_CLICK); }, "Cancel given up"},
        {"Enter in the view", [this](CWnd&) { PressInView(*view, VK_RETURN); }, "OK done"},
        {"Esc in the view", [this](CWnd&) { PressInView(*view, VK_ESCAPE); }, "Cancel given up"},
        {"another command", [this](CWnd&) { Start<OtherCmd>(true); }, "given up"},
        {"OK in the middle of one that interrupts it",
         [this](CWnd& dialog) {
             // The interrupted command's dialog stays visible and can be confirmed. That has to
             // end both commands, so no command context may be left.
             Start<OtherCmd>(false);
             EXPECT_TRUE(dialog.IsWindowVisible());
             dialog.SendDlgItemMessage(IDOK, BM_CLICK);
             EXPECT_FALSE(UI().IsCommandContext());
         },
         "OK done"},
        {"OK while another document is in front",
         [this](CWnd& dialog) {
             // The new document comes to the front, and OK in the dialog of the other one must
             // bring the part back.
             AddView(app.NewDocument(QOxDocument::PartDocument));
             dialog.SendDlgItemMessage(IDOK, BM_CLICK);
             EXPECT_EQ(app.GetActiveDocument(), part);
         },
         "OK done"},
    };
    GridCmd& command = Start<GridCmd>();
    for (const auto& [name, end, log] : cases) {
        SCOPED_TRACE(name);
        // Whatever still runs is ended before the log is cleared; in the other order its "given
        // up" would get into the log of this case.
        UI().ActivateStaticCommand();
        command.state.log.clear();
        command.Execute();
        // The handle is kept because the dialog object may be gone after its end, while IsWindow
        // can still be asked about a handle.
        const HWND window = command.state.GetDialog()->m_hWnd;
        ASSERT_TRUE(IsWindowVisible(window));
        end(*command.state.GetDialog());
        PumpMessages();
        EXPECT_EQ(command.state.log, log);
        EXPECT_FALSE(IsWindow(window));
    }
}

TEST_F(DialogState, WrongInputStaysAndIsToldOnce)
{
    GridCmd& command = Start<GridCmd>();
    QVxDialog& dialog = *command.state.GetDialog();
    // The record follows while the user types, but takes allowed values only: 700 lines become the
    // upper limit 100, and 5 kg, which is no length, leaves the size at 1.
    dialog.SetDlgItemText(IDC_GRID_LINES, L"700");
    dialog.SetDlgItemText(IDC_GRID_SIZE, L"5 kg");
    EXPECT_EQ(command.state.grid, (GridSettings{true, 1, 100})) << "the record has only what is allowed";
    GiveAnswer(L"OK");
    dialog.SendDlgItemMessage(IDOK, BM_CLICK);
    EXPECT_EQ(TakeQuestions().size(), 1u);
    // The user is put into the field that was refused, with the text still there. Typing then
    // replaces it, so nothing has to be erased first.
    EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(IDC_GRID_SIZE));
    CString text;
    dialog.GetDlgItemText(IDC_GRID_SIZE, text);
    EXPECT_EQ(text, L"5 kg");

    Type(L"5 mm"); // in its place
    // A no-break space after the number does no harm. The 5 mm typed above are stored as 0.5.
    dialog.SetDlgItemText(IDC_GRID_LINES, L"70\u00A0");
    dialog.SendDlgItemMessage(IDOK, BM_CLICK);
    EXPECT_EQ(command.state.grid, (GridSettings{true, 0.5, 70}));
    EXPECT_EQ(command.state.log, "OK done");
}

TEST_F(DialogState, ChangesFromElsewhereLeaveTheUsersAlone)
{
    GridCmd& command = Start<GridCmd>();
    auto& dialog = static_cast<GridDlg&>(*command.state.GetDialog());
    dialog.SetDlgItemText(IDC_GRID_SIZE, L"5 mm");
    // A transaction that has nothing to do with the dialog. The state hears of it once, when
    // messages are pumped.
    TQuTxnMgr::WrapInUnidentifiedTxn([&] {
        KYxModelingSettings::Of(part->GetTQuDb())->Set3dSnapDist(L"5 mm");
        return JAxResult();
    });
    PumpMessages();
    EXPECT_EQ(command.state.log, "changed ");

    // The size was typed by the user and the other two weren't. Refresh therefore keeps 0.5
    // against the 2 written here, but takes over false and 20 and shows them.
    command.state.grid = {false, 2, 20};
    dialog.Refresh();
    EXPECT_EQ(command.state.grid, (GridSettings{false, 0.5, 20}));
    EXPECT_EQ(dialog.GetDlgItemInt(IDC_GRID_LINES), 20u);
    EXPECT_FALSE(dialog.GetDlgItem(IDC_GRID_LINES)->IsWindowEnabled());
    // The click sets isShown again, and the field for the lines must be enabled without another
    // Refresh.
    dialog.SendDlgItemMessage(IDC_GRID_SHOWN, BM_CLICK);
    EXPECT_TRUE(dialog.GetDlgItem(IDC_GRID_LINES)->IsWindowEnabled());
}
} // namespace
