// The pick buttons of dialogs: what they tell, what they count, and their menus.
#include "Control/Common/Resources.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "Control/Common/SelectButtonWithMenu.h"
#include "LoadedLibrary.h"
#include "Stage.h"

using testing::ElementsAre;

namespace {

class SelectButtons : public testing::Test
{
protected:
    // One notification in a form that can be compared. The filled notice doesn't tell who caused
    // it, so its isByUser is always 0 here.
    struct Notice
    {
        int code;
        int state; // down or filled
        int isByUser;
        bool operator==(const Notice&) const = default;
    };

    SelectButtons()
    {
        button->Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 100, 40}, &stage, 5);
        // The code decides which structure the header belongs to, so it is checked before the
        // cast. Other notifications are neither recorded nor able to delete the button.
        stage.answer = [this](const NMHDR* header) -> LRESULT {
            if (header->code == QVXN_SELECT_BUTTON_DOWN) {
                const auto* notice = reinterpret_cast<const QVxSelectButtonDown*>(header);
                heard.push_back({header->code, notice->isDown, notice->isByUser});
            } else if (header->code == QVXN_SELECT_BUTTON_FILLED)
                heard.push_back(
                    {header->code, int(reinterpret_cast<const QVxSelectButtonFilled*>(header)->isFilled), 0});
            else
                return 0;
            // This runs inside the button's own notification, so the button is destroyed while its
            // function is still on the stack. Nothing after the reset reads the header.
            if (header->code == deletesAt)
                button.reset();
            return 0;
        };
    }

    LoadedLibrary library;
    Stage stage;
    std::vector<Notice> heard;
    // 0 keeps the button alive.
    int deletesAt = 0;
    // Declared last and so destroyed first, while the stage and the list that the handler writes
    // to still exist.
    std::unique_ptr<QVxSelectButtonWithMenu> button = std::make_unique<QVxSelectButtonWithMenu>();
};

TEST_F(SelectButtons, TellWhatChangesAndWhoDidIt)
{
    constexpr int kDown = QVXN_SELECT_BUTTON_DOWN, kFilled = QVXN_SELECT_BUTTON_FILLED;
    // The down state is reported with each call, even if it is the same as before, but the filled
    // state only when it changes. That makes two notices for the first pair of calls and one for
    // the second.
    button->SetDownState(true);
    button->SetDownState(true);
    button->SetFilledState(true);
    button->SetFilledState(true);
    Click(*button, {10, 10});
    // The click is still reported, but the button stays up as the click before left it.
    button->DontChangeDownStateOnClick(true);
    Click(*button, {10, 10});
    EXPECT_FALSE(button->GetDownState());
    EXPECT_THAT(heard, ElementsAre(Notice{kDown, 1, 0}, Notice{kDown, 1, 0}, Notice{kFilled, 1, 0}, Notice{kDown, 0, 1},
                                   Notice{kDown, 0, 1}));
}

TEST_F(SelectButtons, MayBeDeletedWhenTheyTellIt)
{
    // The ways that lead to a notice: a setter, a click on the button's face, the menu opened by a
    // call, and a click at 80, which is on the arrow.
    const std::pair<int, std::function<void()>> cases[] = {
        {QVXN_SELECT_BUTTON_DOWN, [&] { button->SetDownState(true); }},
        {QVXN_SELECT_BUTTON_DOWN, [&] { Click(*button, {10, 10}); }},
        {QVXN_SELECT_BUTTON_DOWN, [&] { button->ActivatePopupMenu(); }},
        {QVXN_SELECT_BUTTON_DOWN, [&] { Click(*button, {80, 10}); }},
        {QVXN_SELECT_BUTTON_FILLED, [&] { button->SetFilledState(true); }},
    };
    for (const auto& [code, act] : cases) {
        // The case before has deleted its button, so each one needs a new one.
        button = std::make_unique<QVxSelectButtonWithMenu>();
        button->Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 100, 40}, &stage, 5);
        deletesAt = code;
        act();
        EXPECT_EQ(button, nullptr);
    }
}

// A selection with nothing but a type, used here to be counted.
class Pick : public ZOxSelection
{
public:
    std::wstring GetTypeName() const override { return L"pick"; }
    int32_t GetSelectionType() const override { return 1; }
};

TEST_F(SelectButtons, ShowTheCountBehindTheTextOfALabel)
{
    CStatic faces, plain;
    faces.Create(L"Faces", WS_CHILD | WS_VISIBLE, {10, 50, 20, 60}, &stage, 6);
    plain.Create(L"", WS_CHILD | WS_VISIBLE, {10, 70, 20, 80}, &stage, 7);
    const auto textOf = [](const CWnd& label) {
        CString text;
        label.GetWindowText(text);
        return text;
    };
    const auto set = MakeCounted<ZOxSelectionSet>();
    // The label is linked before the synchronizer is made, and the synchronizer hears of changes
    // only once it observes the set.
    button->SetLinkedControlID(6);
    QVxSelectButtonSyncronizer synchronizer(set, button.get());
    set->AddObserver(&synchronizer);
    const SmartPtr<ZOxSelection> picks[] = {MakeCounted<Pick>(), MakeCounted<Pick>(), MakeCounted<Pick>()};
    // Two picks are set together and the third is added alone, so both ways have to update the
    // count.
    set->SetSelections(ZOxSelectionSet::List(picks, picks + 2));
    set->Add(picks[2]);
    EXPECT_EQ(textOf(faces), L"Faces (3)");
    CRect place;
    faces.GetClientRect(&place);
    // The label was created only 10 wide.
    EXPECT_GT(place.Width(), 30) << "there is room for it";
    EXPECT_TRUE(button->GetFilledState());
    // Linking another label gives the first one its own text back. The new one has no text, so its
    // count stands without a blank before it.
    button->SetLinkedControlID(7);
    EXPECT_EQ(textOf(faces), L"Faces");
    set->Remove(picks[0]);
    EXPECT_EQ(textOf(plain), L"(2)");
    set->RemoveAll();
    EXPECT_EQ(textOf(plain), L"(0)");
    EXPECT_FALSE(button->GetFilledState());
    // The set still changes after the button's window is gone; the label must then keep its last
    // count.
    button->DestroyWindow();
    set->Add(picks[0]);
    EXPECT_EQ(textOf(plain), L"(0)");
}

TEST_F(SelectButtons, StayEnabledWhenTheyGetAnotherSet)
{
    auto set = MakeCounted<ZOxSelectionSet>();
    auto synchronizer = std::make_unique<QVxSelectButtonSyncronizer>(set, button.get());
    set->AddObserver(synchronizer.get());
    set = nullptr;
    synchronizer.reset();
    EXPECT_TRUE(button->IsWindowEnabled());
}

// A menu entry that runs what the test gives it. Its text is what GiveAnswer has to name to choose
// it.
class Entry : public QVxSelectButtonWithMenu::MenuCallback
{
public:
    explicit Entry(std::function<void()> run) : m_run(std::move(run)) {}
    void Run() override { m_run(); }
    void ClearPreview() override {}
    void Preview() override {}
    std::wstring GetText() const override { return L"Plane"; }

private:
    std::function<void()> m_run;
};

TEST_F(SelectButtons, MenuNeedsAnEnabledButtonAndMayCloseTheDialog)
{
    // Choosing the entry deletes the button while its menu is still being handled.
    button->AddMenuItem(std::make_shared<Entry>([&] { button.reset(); }));
    CWnd *cover = button->GetDlgItem(1), *arrow = button->GetDlgItem(2);
    CRect place;
    arrow->GetWindowRect(&place);
    button->ScreenToClient(&place);
    // The button is 90 by 30, and the arrow takes a square as wide as the button is high at its
    // right end.
    EXPECT_EQ(place, CRect(60, 0, 90, 30));
    // The arrow works only if both the menu and the button are enabled. In the other cases the
    // cover is shown.
    const auto setEnabled = [&](bool menu, bool control) {
        button->SetMenuEnabled(menu);
        button->EnableWindow(control);
        EXPECT_EQ(arrow->IsWindowEnabled() != 0, menu && control);
        EXPECT_EQ(cover->IsWindowVisible() != 0, !(menu && control));
    };
    setEnabled(true, false);
    setEnabled(false, true);
    // The button is enabled here but its menu isn't, so neither the key nor a click on the arrow
    // may open it or press the button.
    button->SetFocus();
    Press({VK_DOWN}); // a menu that nobody answers would be an error
    Click(*button, {80, 10});
    EXPECT_FALSE(button->GetDownState());
    setEnabled(true, true);
    // The answer is given in advance because the click doesn't return before the menu is closed.
    GiveAnswer(L"Plane");
    Click(*button, {80, 10});
    EXPECT_EQ(button, nullptr);
    EXPECT_THAT(heard, ElementsAre(Notice{QVXN_SELECT_BUTTON_DOWN, 1, 1})) << "picking has started first";
}

} // namespace
