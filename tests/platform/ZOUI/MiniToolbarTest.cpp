// Mini-toolbars: layouts, items and what is known of them, and what the notifier hears of mouse and keys.
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "MFC/FrameWnd.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/Question.h"

namespace {

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;

// Cuts each wide character down to a char, which keeps ASCII names intact, and the item names here
// have no others.
std::string Narrow(const std::wstring& text)
{
    return {text.begin(), text.end()};
}

// Turns each notification into one word such as 0:B<List or 8:List=40: the number of the event,
// the item, then its parent and the key where there are any. Words are parted by spaces, so a test
// can compare a whole sequence of events as one string.
class Recorder : public ZOxMiniToolbarNotifier
{
public:
    explicit Recorder(std::string& heard) : m_heard(heard) {}

    std::function<void(EEventType, const std::wstring&)> onEvent;

    void NotifyOfEvent(EEventType type, const std::wstring&, const std::wstring& item, EventArgs* args) override
    {
        m_heard += (m_heard.empty() ? "" : " ") + std::to_string(type) + ":" + Narrow(item);
        if (!args->parent.empty())
            m_heard += "<" + Narrow(args->parent);
        if (args->key)
            m_heard += "=" + std::to_string(args->key);
        // This comes last because the handler may delete the toolbar, which owns this recorder.
        // The event is already written down by then, and no member is used afterwards.
        if (onEvent)
            onEvent(type, item);
    }

private:
    std::string& m_heard;
};

class MiniToolbarTest : public testing::Test
{
protected:
    // Layouts are kept per class and not per toolbar, so one left over from another test is
    // removed first; otherwise AddMiniToolbar would return false and the old items would still be
    // there.
    MiniToolbarTest()
    {
        Clock::Set(1000);
        MTB::RemoveMiniToolbar(L"Test");
        MTB::AddMiniToolbar(L"Test");
        toolbar->ChangeMiniToolbar(L"Test", false);
        auto recorder = std::make_unique<Recorder>(heard);
        // The pointer is taken before ownership goes to the toolbar. It is valid only as long as
        // the toolbar keeps this notifier.
        notifier = recorder.get();
        toolbar->SetNotifier(std::move(recorder));
    }

    // Adds entries A, B and C at indexes 0 to 2, with texts such as "Entry A". With previews on,
    // an entry is told of when it is merely highlighted, not just when it is chosen.
    void AddList(bool previews)
    {
        toolbar->AddItem(L"List", MTB::DropList);
        toolbar->SetItemInfo(L"List", MTB::PreviewsEntries, previews);
        for (const wchar_t* name : {L"A", L"B", L"C"}) {
            toolbar->AddChildItem(L"List", name);
            toolbar->SetItemInfo(name, MTB::Text, std::wstring(L"Entry ") + name);
        }
    }

    // Gives screen coordinates, as Input::Move expects them. The item needs a window, so call this
    // after ShowMiniToolbar.
    CPoint MiddleOf(const wchar_t* item) const
    {
        CRect rect;
        CWnd::FromHandle(toolbar->GetItemWindow(item))->GetWindowRect(&rect);
        return rect.CenterPoint();
    }
    void MoveTo(CPoint point)
    {
        Input::Move(point);
        PumpMessages();
    }
    // The move is handled before the button goes down, so the item hears of the mouse before the
    // click. The second in between keeps successive clicks further apart than the usual
    // double-click time of 500 ms.
    void Click(CPoint point)
    {
        MoveTo(point);
        Clock::Advance(1000);
        Input::Press();
        Input::Release();
        PumpMessages();
    }
    void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    // Empties the record as well, so each check sees just the events since the last call. A bare
    // call drops events that don't matter.
    std::string Heard() { return std::exchange(heard, {}); }

    // Declared before the toolbar and thus destroyed after it, since the recorder inside the
    // toolbar holds a reference to this string.
    std::string heard;
    std::unique_ptr<MTB> toolbar = std::make_unique<MTB>();
    Recorder* notifier = nullptr;
};

TEST_F(MiniToolbarTest, KeepsTheItemsOfItsLayout)
{
    EXPECT_FALSE(MTB::AddMiniToolbar(L"Test"));
    EXPECT_TRUE(toolbar->AddItem(L"Go", MTB::Button, L"Go!"));
    EXPECT_FALSE(toolbar->AddItem(L"Go", MTB::Label)) << "names are unique";
    AddList(false);
    EXPECT_TRUE(toolbar->AddChildItem(L"List", L"First", false, 0));
    EXPECT_FALSE(toolbar->AddChildItem(L"Nothing", L"X"));
    // With First put at index 0, the list is First, A, B, C. Index 2 is therefore B, and once it
    // is gone the last index is 2, so removing 3 fails.
    EXPECT_TRUE(toolbar->RemoveChildItem(L"List", 2));
    EXPECT_FALSE(toolbar->RemoveChildItem(L"List", 3));

    bool isEnabled = false;
    EXPECT_TRUE(toolbar->GetItemInfo(L"Go", MTB::Enabled, isEnabled));
    EXPECT_TRUE(isEnabled);
    EXPECT_FALSE(toolbar->GetItemInfo(L"Stay", MTB::Enabled, isEnabled));
    toolbar->SetItemInfo(L"Go", MTB::Enabled, false);
    toolbar->SetItemInfo(L"First", MTB::Text, L"None");
    // The list takes its value from First, which now stands at index 0, though nobody has chosen
    // an entry.
    EXPECT_EQ(toolbar->Describe(), L"button \"Go\" text \"Go!\" disabled\n"
                                   L"list \"List\" value \"None\"\n"
                                   L"  entry \"First\" text \"None\"\n"
                                   L"  entry \"A\" text \"Entry A\"\n"
                                   L"  entry \"C\" text \"Entry C\"\n");

    // Another layout and back: the items are still there until the layout is removed.
    EXPECT_TRUE(toolbar->ChangeMiniToolbar(L"", false));
    EXPECT_TRUE(toolbar->GetItems().empty());
    EXPECT_TRUE(toolbar->ChangeMiniToolbar(L"Test", false));
    EXPECT_TRUE(toolbar->FindItem(L"C"));
    EXPECT_TRUE(MTB::RemoveMiniToolbar(L"Test"));
    EXPECT_FALSE(toolbar->ChangeMiniToolbar(L"Test", false));
    // A failed change leaves the toolbar with the id that it had.
    EXPECT_EQ(toolbar->ToolbarId(), L"Test");

    // A layout of the application comes fresh each time.
    EXPECT_TRUE(toolbar->ChangeMiniToolbar(L"OffsetWorkPlaneCmd", true));
    toolbar->SetItemInfo(MTB::OkButtonId, MTB::Enabled, false);
    EXPECT_TRUE(toolbar->ChangeMiniToolbar(L"OffsetWorkPlaneCmd", true));
    EXPECT_TRUE(toolbar->FindItem(MTB::OkButtonId)->GetNumber(MTB::Enabled));
}

TEST_F(MiniToolbarTest, TellsOfClicks)
{
    toolbar->AddItem(L"Title", MTB::Label, L"Title");
    toolbar->AddItem(L"", MTB::Separator);
    toolbar->AddItem(L"Common_Ok", MTB::Button);
    toolbar->AddItem(L"Stay", MTB::Button, L"Stay");
    toolbar->AddItem(L"", MTB::NewLine);
    toolbar->AddItem(L"Repeat", MTB::CheckBox, L"Repeat");
    toolbar->SetItemInfo(L"Stay", MTB::Enabled, false);
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, false);
    EXPECT_TRUE(toolbar->GetVisible());
    EXPECT_THAT(MTB::GetVisibleToolbars(), testing::ElementsAre(toolbar.get()));

    toolbar->SetItemInfo(L"Common_Ok", MTB::Tooltip, L"Done");
    MoveTo(MiddleOf(L"Common_Ok"));
    PumpMessagesFor(1000);
    EXPECT_TRUE(IsWindowVisible(FindWindow(TOOLTIPS_CLASS, {})));
    Click(MiddleOf(L"Common_Ok"));
    // The 2 stems from the move before the tooltip appeared. Click moves to the same spot again,
    // which isn't told a second time.
    EXPECT_EQ(Heard(), "2:Common_Ok 0:Common_Ok");
    // Leaves the button and comes back, so that the tooltip has to appear anew with the current
    // texts instead of staying up from before.
    const auto showsTip = [&] {
        MoveTo({600, 400});
        PumpMessagesFor(200);
        MoveTo(MiddleOf(L"Common_Ok"));
        PumpMessagesFor(1000);
        return IsWindowVisible(FindWindow(TOOLTIPS_CLASS, {}));
    };
    toolbar->SetItemInfo(L"Common_Ok", MTB::Tooltip, L"");
    EXPECT_FALSE(showsTip());
    toolbar->SetItemInfo(L"Common_Ok", MTB::Text, L"Finish");
    EXPECT_TRUE(showsTip()) << "the icon alone doesn't say it";
    Heard();
    Click(MiddleOf(L"Stay"));
    EXPECT_EQ(Heard(), "") << "disabled";
    Click(MiddleOf(L"Repeat"));
    // The disabled button hears nothing, and even the 3 for leaving Common_Ok waits until the
    // mouse reaches the next enabled item. A check box reports its click as 1, where a button
    // reports 0.
    EXPECT_EQ(Heard(), "3:Common_Ok 2:Repeat 1:Repeat");
    EXPECT_TRUE(toolbar->FindItem(L"Repeat")->GetNumber(MTB::Checked));

    // A handler may delete the toolbar.
    notifier->onEvent = [&](Event::EEventType type, const std::wstring&) {
        if (type == Event::Clicked)
            toolbar.reset();
    };
    Click(MiddleOf(L"Common_Ok"));
    EXPECT_FALSE(toolbar);
    // The list of visible toolbars is shared by the class, so a deleted toolbar has to drop out of
    // it.
    EXPECT_TRUE(MTB::GetVisibleToolbars().empty());
}

TEST_F(MiniToolbarTest, ChoosesFromAList)
{
    AddList(false);
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, true);
    Key(VK_DOWN);
    // While the list is closed, an arrow key chooses at once: from A at index 0 to B.
    EXPECT_EQ(Heard(), "8:List=40 13:List=40 0:B<List");
    Click(MiddleOf(L"List"));
    EXPECT_EQ(Heard(), "2:List 9:List");
    const CPoint field = MiddleOf(L"List");
    // C, the third entry, is expected 60 pixels below the middle of the field once the list is
    // open.
    const CPoint lastEntry = {field.x, field.y + 60};
    MoveTo(lastEntry);
    EXPECT_EQ(Heard(), "") << "only what is chosen counts";
    Click(lastEntry);
    // Choosing closes the list. The mouse is then outside the field, hence the 3 after the choice.
    EXPECT_EQ(Heard(), "0:C<List 3:List");
    EXPECT_EQ(toolbar->FindItem(L"List")->GetNumber(MTB::CurrentEntry), 2);
}

TEST_F(MiniToolbarTest, TellsWhichEntryTheUserNoLongerWants)
{
    AddList(false);
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, true);
    for (const bool losesEntries : {false, true}) {
        toolbar->SetItemInfo(L"List", MTB::LosesEntries, losesEntries);
        Click(MiddleOf(L"List"));
        // Highlights B, as A is current. Escape at the end of a round closes the list without
        // choosing, so the second round starts from A again and also lands on B.
        Key(VK_DOWN);
        Heard();
        Key(VK_DELETE);
        // If the list can lose entries, Delete names the highlighted one in an event of its own.
        // If not, it is told like other keys, with 46 being VK_DELETE.
        EXPECT_EQ(Heard(), losesEntries ? "11:B<List" : "8:List=46 14:List=46");
        Key(VK_ESCAPE);
    }
}

TEST_F(MiniToolbarTest, PreviewsTheEntriesOfAList)
{
    AddList(true);
    toolbar->SetItemInfo(L"List", MTB::OpensByItself, true);
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, true);
    const CPoint field = MiddleOf(L"List");
    MoveTo(field);
    // No click is needed here: OpensByItself makes the list open when the mouse arrives.
    EXPECT_EQ(Heard(), "2:List 9:List");
    MoveTo({field.x, field.y + 60});
    EXPECT_EQ(Heard(), "2:C<List");
    // The arrow goes on from the entry under the mouse, C, to B, and the preview follows. Return
    // then chooses B, which is told as 0 instead of 2.
    Key(VK_UP);
    EXPECT_EQ(Heard(), "8:List=38 14:List=38 2:B<List");
    Key(VK_RETURN);
    EXPECT_EQ(Heard(), "8:List=13 14:List=13 0:B<List");
}

TEST_F(MiniToolbarTest, OpensAMenuOfItsEntries)
{
    toolbar->AddItem(L"More", MTB::DropDown, L"More");
    for (const wchar_t* name : {L"Snap", L"PinMiniToolbarPosition"}) {
        toolbar->AddChildItem(L"More", name);
        toolbar->SetItemInfo(name, MTB::Text, name);
        toolbar->SetItemInfo(name, MTB::Checkable, true);
    }
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, false);
    // The answer must be ready before the click, because the menu opens and the choice is made
    // within Click.
    GiveAnswer(L"Snap");
    Click(MiddleOf(L"More"));
    EXPECT_EQ(Heard(), "2:More 9:More 0:Snap<More");
    EXPECT_TRUE(toolbar->FindItem(L"Snap")->GetNumber(MTB::Checked));

    // Pinned toolbars stay where the user wants them, unless a toolbar has its own place.
    const auto pin = [&] {
        GiveAnswer(L"PinMiniToolbarPosition");
        Click(MiddleOf(L"More"));
    };
    pin();
    toolbar->ShowMiniToolbar({300, 300}, nullptr, true, false);
    // The pin wins over the position passed to ShowMiniToolbar, so the toolbar stays at 100, 100
    // until SetIgnorePinned lets the new position count.
    EXPECT_EQ(toolbar->GetWindowRect().TopLeft(), CPoint(100, 100));
    toolbar->SetIgnorePinned(true);
    toolbar->ShowMiniToolbar({300, 300}, nullptr, true, false);
    EXPECT_EQ(toolbar->GetWindowRect().TopLeft(), CPoint(300, 300));
    // Choosing the checkable entry a second time takes the pin off again.
    pin();
}

TEST_F(MiniToolbarTest, FadesWhenTheMouseGoesAway)
{
    toolbar->AddItem(L"Go", MTB::Button, L"Go");
    toolbar->SetLocalAutoFade(true);
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, false);
    // Moves the clock on by 200 ms and handles what has become due; without the pumping no fading
    // would take place.
    const auto wait = [&] {
        Clock::Advance(200);
        PumpMessages();
    };
    MoveTo({500, 500});
    wait();
    EXPECT_EQ(Heard(), "") << "the mouse hasn't been there yet";
    MoveTo(MiddleOf(L"Go"));
    wait();
    // This point is off the button but still near enough to the toolbar to keep it up, so the only
    // news is that the mouse left Go.
    MoveTo({110, 150});
    wait();
    EXPECT_EQ(Heard(), "2:Go 3:Go");
    MoveTo({500, 500});
    wait();
    wait();
    // Fading concerns the whole toolbar, so the event carries no item name.
    EXPECT_EQ(Heard(), "12:");
    const HWND button = toolbar->GetItemWindow(L"Go");
    EXPECT_FALSE(IsWindowVisible(button));
    MoveTo({110, 150});
    wait();
    EXPECT_TRUE(IsWindowVisible(button));
}

TEST_F(MiniToolbarTest, FadesWhenTheMouseLeavesAsSoonAsItOpens)
{
    toolbar->AddItem(L"Go", MTB::Button, L"Go");
    toolbar->SetLocalAutoFade(true);
    // The mouse is there before the toolbar opens under it and leaves before any time has passed.
    // That must count as a visit, or the toolbar would wait for the mouse forever and not fade.
    MoveTo({105, 105});
    toolbar->ShowMiniToolbar({100, 100}, nullptr, true, false);
    MoveTo({500, 500});
    Clock::Advance(200);
    PumpMessages();
    EXPECT_FALSE(IsWindowVisible(toolbar->GetItemWindow(L"Go")));
}

} // namespace
