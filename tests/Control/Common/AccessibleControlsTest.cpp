// What assistive programs do with the controls of dialogs, and what is recorded of their users.
#include "Control/Common/GridCtrlAccessible.h"
#include "Control/Common/SelectButtonWithMenu.h"
#include "LoadedLibrary.h"
#include "QojUia/Client.h"
#include "Stage.h"
#include "Windows/Question.h"
#include "ZOUI/Uia.h"

namespace {
// Read once by the library.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

// These tests compare what a control records between StartRecording and StopRecording with what
// Replay, or a client's SetValue and Invoke, makes the same control do. Both directions use the
// same strings, so a recorded value can be read, changed and fed back. The recorder is reached
// through ZOxUia::Get rather than held by the fixture, so a test has to stop its recording itself.
// The stage is declared after the library and is therefore destroyed before it.
class AccessibleControls : public testing::Test
{
protected:
    LoadedLibrary library;
    Stage stage;
};

TEST_F(AccessibleControls, EditsOfAGridAreRecordedAndRepeated)
{
    QVxGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &stage, 7);
    grid.Initialize();
    grid.SetRowCount(4);
    grid.SetColCount(4);
    ZOxUia& uia = *ZOxUia::Get();
    uia.StartRecording();
    // An edit that ends with the text it began with adds no action. Of these two passes the one
    // with 12 mm is recorded, and the click after the loop makes the second of the two actions.
    for (const wchar_t* text : {L"12 mm", L""}) {
        grid.OnStartEditing(2, 3);
        QVxGridCtrlAccessible::Find<QVxGridCtrlAccessible>(grid)->PostCellValueChanged(2, 3, text);
    }
    grid.OnLButtonClickedRowCol(1, 2, 0, {});
    const std::vector<ZOxUia::Action> actions = uia.StopRecording();
    ASSERT_EQ(actions.size(), 2u) << "the second edit left the text as it was";
    EXPECT_EQ(actions[0].value, L"CellValueChanged|2|3|12 mm");
    // Nothing was put into cell (1, 2); its action still has the last field, filled with a blank.
    EXPECT_EQ(actions[1].value, L"CellSelected|1|2| ");

    EXPECT_TRUE(uia.Replay(actions));
    EXPECT_EQ(grid.GetValueRowCol(2, 3), L"12 mm");
    EXPECT_EQ(grid.GetCurrentCell(), (CGXCell{1, 2}));
    const UiaClientElement element = UiaClient::Find(L"QVxGridCtrlAccessible");
    // The first two values must leave the text of the replay alone: one has no field for a text,
    // the other names row 9 of a grid with 4. The third has an empty text after its last bar,
    // which does clear the cell, so it has to come last.
    for (const auto& [action, text] : {std::pair(L"CellValueChanged|2|3", L"12 mm"),
                                       {L"CellValueChanged|9|3|x", L"12 mm"},
                                       {L"CellValueChanged|2|3|", L""}}) {
        element.SetValue(action);
        EXPECT_EQ(grid.GetValueRowCol(2, 3), text) << testing::PrintToString(action);
    }
}

TEST_F(AccessibleControls, EntriesOfASelectButtonAreChosenByTheirNumber)
{
    class Entry : public QVxSelectButtonWithMenu::MenuCallback
    {
    public:
        // The count belongs to the test, because the entry itself is handed over to the button. It
        // must live as long as the entry can still run.
        explicit Entry(int& runs) : m_runs(runs) {}
        void Run() override { ++m_runs; }
        void ClearPreview() override {}
        void Preview() override {}
        std::wstring GetText() const override { return L"Entry"; }

    private:
        int& m_runs;
    };
    auto button = std::make_unique<QVxSelectButtonWithMenu>();
    button->Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 100, 40}, &stage, 1012);
    int runs = 0;
    button->AddMenuItem(std::make_shared<Entry>(runs));
    const UiaClientElement menu = UiaClient::Find(L"QVxSelectButtonWithMenuAccessible_1012_Menu");
    // Numbers start at 1, so with one entry 0 and 2 choose nothing. The result is Ok for them too;
    // what ran can be told from the count alone.
    for (const wchar_t* number : {L"0", L"2", L"1"})
        EXPECT_EQ(menu.SetValue(number), UiaResult::Ok);
    EXPECT_EQ(runs, 1);
    EXPECT_TRUE(button->GetDownState());

    // Opening the menu is one action, and what was chosen another.
    ZOxUia& uia = *ZOxUia::Get();
    // Choosing an entry left the button down. It is released here and again before the replay, so
    // that the last check of the state shows what the replay did.
    button->SetDownState(false);
    uia.StartRecording();
    // The answer has to be ready before the menu opens and asks for it.
    GiveAnswer(L"Entry");
    const std::wstring menuButton = L"QVxSelectButtonWithMenuAccessible_1012_MenuButton_2";
    EXPECT_EQ(UiaClient::Find(menuButton).Invoke(), UiaResult::Ok);
    PumpMessages();
    const std::vector<ZOxUia::Action> actions = uia.StopRecording();
    EXPECT_EQ(actions, (std::vector<ZOxUia::Action>{{menuButton, true},
                                                    {L"QVxSelectButtonWithMenuAccessible_1012_Menu", false, L"1"}}));
    EXPECT_EQ(runs, 2);
    button->SetDownState(false);
    EXPECT_TRUE(uia.Replay(actions));
    PumpMessages();
    EXPECT_EQ(runs, 3);
    EXPECT_TRUE(button->GetDownState());
    // The client's element outlives the button and must then report that it is gone.
    button.reset();
    EXPECT_EQ(menu.SetValue(L"1"), UiaResult::ElementNotAvailable);
}
} // namespace
