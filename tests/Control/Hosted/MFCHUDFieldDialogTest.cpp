// The fields of the heads-up display: typed in the view, laid out beside the cursor or at places of their own.
#include "Bench.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QojUia/Client.h"
#include "Windows/Screen.h"
#include "Workbench.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Uia.h"
#include "ky/Part/Part.h"

namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using PositionField = ZOxHeadsUpDisplayPositionField;

// Read once by the library.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

// Takes numbers only, and writes down what it hears.
class Client : public ZOxHeadsUpDisplayCallback
{
public:
    // Called with the whole text before a change is reported. Cancelling from in here is
    // deliberate, as one of the tests needs the display to vanish in the middle of a check. An
    // empty text passes.
    bool HUDPreProcessInput(ZOxHeadsUpDisplayEditField*, const CString& text) override
    {
        if (text == cancelsAt)
            ZOxHeadsUpDisplay::GetHeadsUpDisplay()->CancelHUD(this);
        return text.find_first_not_of(L"0123456789.- ") == text.npos;
    }
    bool HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text) override
    {
        return Note("changed", field, text);
    }
    bool HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text) override
    {
        Note("committed", field, text);
        // A field with an error refuses the commit, which keeps it open for editing.
        return !field->HasError();
    }
    void HUDEditCanceled(ZOxHeadsUpDisplayEditField* field) override { Note("canceled", field, field->GetValue()); }
    bool HUDCommitLock(ZOxHeadsUpDisplayEditField* field, bool toggles) override
    {
        // With locks off nothing is written down and the answer is no, so values aren't settled in
        // tests that don't ask for it.
        return locks && Note(toggles ? "free" : "settled", field, field->GetValue());
    }
    bool HUDHandleLButtonDownInClient(ZOxHeadsUpDisplayEditField*, const CString&) override { return takesClicks; }
    CEdit* HUDRVECControl(ZOxHeadsUpDisplayEditField*) override { return valueEdit; }
    void HUDOnInitRVEC(CWnd* placeholder, CWnd*) override
    {
        // The display creates the placeholder window, and the client's edit takes over its handle.
        // The edit must therefore not have a window of its own yet.
        if (valueEdit)
            valueEdit->SubclassWindow(placeholder->m_hWnd);
    }

    // Empties the log as well, so each call reports only what came since the one before.
    std::vector<std::string> Take() { return std::exchange(m_log, {}); }

    CString cancelsAt = L"none";
    bool takesClicks = false, locks = false;
    QVxRealEditCtrl* valueEdit = nullptr;

private:
    bool Note(const char* what, const ZOxHeadsUpDisplayEditField* field, const CString& text)
    {
        // Gives entries such as "changed 2 35": the event, the number of the field and its text.
        m_log.push_back(what + (" " + std::to_string(field->GetId())) + " " + ToUtf8(text));
        return true;
    }

    std::vector<std::string> m_log;
};

class HUDFields : public Workbench
{
protected:
    HUDFields()
    {
        // The display stands beside the cursor, so the cursor is put at a known place first.
        Move(100, 100);
        x.SetHeader(L"X:");
        x.SetValue(L"10");
        y.SetHeader(L"Y:");
        y.SetValue(L"20");
    }
    // There is one display for the whole process, and it was given pointers to the client and the
    // fields. It has to let go of them before these members are destroyed.
    ~HUDFields() override { display.CancelHUD(&client); }

    void Show(const std::vector<ZOxHeadsUpDisplayField*>& fields)
    {
        display.InitHeadsUpDisplay(fields, &client);
        PumpMessages();
    }
    void Move(int left, int top)
    {
        CPoint point(left, top);
        view->ClientToScreen(&point);
        Input::Move(point);
        PumpMessages();
    }
    CRect GetPlace() const // in the view
    {
        CRect place;
        GetWindowRect(display.GetHUDWindow(), &place);
        view->ScreenToClient(&place);
        return place;
    }

    // Loaded before the next member is initialized, which already asks the library for its
    // display.
    LoadedLibrary library;
    ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    Client client;
    ZOxHeadsUpDisplayInformationField title{L"Offset", 1, true};
    // The numbers are what the log shows: x reports as 2 and y as 3. Tab passes over the field
    // that is constructed with false.
    ZOxHeadsUpDisplayEditField x{true, 2, true}, y{true, 3, true}, fixed{false, 4, true};
};

TEST_F(HUDFields, TestsTypeIntoTheActiveFieldAndRepeatWhatWasTyped)
{
    Show({&title, &x, &y});
    const UiaClientElement edit = UiaClient::Find(L"QVxMFCHUDFieldDialogValueAccessible");
    ZOxUia& uia = *ZOxUia::Get();
    uia.StartRecording();
    Type(L"35");
    const std::vector<ZOxUia::Action> actions = uia.StopRecording();
    ASSERT_FALSE(actions.empty());
    // The last action holds the whole text, not just the last key, so replaying it alone is
    // enough.
    EXPECT_EQ(actions.back(), (ZOxUia::Action{L"QVxMFCHUDFieldDialogValueAccessible", false, L"35"}));

    // Another value is set first, so that the replay has something to change back to 35.
    EXPECT_EQ(edit.SetValue(L"7"), UiaResult::Ok);
    EXPECT_EQ(x.GetValue(), L"7");
    EXPECT_TRUE(uia.Replay({actions.back()}));
    EXPECT_EQ(x.GetValue(), L"35");
    display.CancelHUD(&client);
    // The element was found while the display was up. Used later, it has to report that it is
    // gone.
    EXPECT_EQ(edit.SetValue(L"8"), UiaResult::ElementNotAvailable);
}

TEST_F(HUDFields, TypingInTheViewEditsTheActiveField)
{
    Show({&title, &x, &fixed, &y});
    EXPECT_EQ(display.GetHUDString(), L"Offset X:10 Y:20");
    Type(L"3");
    EXPECT_TRUE(display.IsEditing());
    Type(L"5");
    // The first character replaces the 10 that stood there, and the next one is added to it.
    EXPECT_THAT(client.Take(), ElementsAre("changed 2 3", "changed 2 35"));
    Press({VK_TAB});
    Type(L"7");
    // Tab commits x and opens y, where typing again replaces the old value.
    EXPECT_THAT(client.Take(), ElementsAre("committed 2 35", "changed 3 7"));
    Press({VK_ESCAPE});
    // The client is told the text that is being given up. After that the field has its 20 again,
    // and the focus is back in the view.
    EXPECT_THAT(client.Take(), ElementsAre("canceled 3 7"));
    EXPECT_EQ(y.GetValue(), L"20");
    EXPECT_FALSE(display.IsEditing());
    EXPECT_EQ(GetFocus(), view->m_hWnd);

    // What isn't valid can't be committed. An arrow key goes into the text that is there.
    Press({VK_RIGHT});
    // Right opened y with the caret behind its 20, so this makes "20x", which the client refuses.
    Type(L"x");
    Press({VK_RETURN});
    EXPECT_TRUE(y.HasError() && display.IsEditing());
    // After the refused commit the text is replaced as a whole, so what is left is "4" and not
    // "20x4".
    Type(L"4");
    // Enter commits the 4, and Left opens the field again with the caret in front, so that the
    // minus gives "-4".
    Press({VK_RETURN, VK_LEFT});
    Type(L"-");
    EXPECT_THAT(client.Take(),
                ElementsAre("changed 3 20x", "committed 3 20x", "changed 3 4", "committed 3 4", "changed 3 -4"));
    EXPECT_EQ(display.GetHUDString(), L"Offset X:35 Y:-4");
}

TEST_F(HUDFields, ACommittedValueStaysSettledUntilItIsGivenFree)
{
    client.locks = true;
    Show({&x, &y});
    Type(L"3");
    // Tab commits x and settles it. Escape then closes y, which was never committed and so isn't
    // locked.
    Press({VK_TAB, VK_ESCAPE});
    EXPECT_THAT(client.Take(), ElementsAre("changed 2 3", "committed 2 3", "settled 2 3", "canceled 3 20"));
    EXPECT_TRUE(x.IsLocked() && !y.IsLocked());
    Press({VK_BACK}); // y isn't settled
    display.SetActiveFieldById(x.GetId());
    // Backspace gives a settled value free without opening the field or changing its text.
    Press({VK_BACK});
    EXPECT_THAT(client.Take(), ElementsAre("free 2 3"));
    EXPECT_FALSE(x.IsLocked() || display.IsEditing());
}

TEST_F(HUDFields, StandsBesideTheCursorAndStaysInTheView)
{
    constexpr int kOffset = ZOxHeadsUpDisplayField::s_CursorOffset;
    Show({&title, &x, &y});
    const CSize size = GetPlace().Size();
    CRect room;
    view->GetClientRect(&room);
    // Near the right edge the display is held 2 pixels inside: in a view 800 wide, a display of
    // 150 starts at 648. Near the bottom it goes above the cursor instead: with a view 600 high
    // and a display of 24, at 600 - 20 - 10 - 24 - kOffset.
    const struct
    {
        CPoint cursor, place;
    } cases[] = {
        {{100, 100}, {100 + kOffset, 100 + kOffset}},
        {{room.right - 50, 100}, {room.right - size.cx - 2, 100 + kOffset}},
        {{100, room.bottom - 20}, {100 + kOffset, room.bottom - 20 - 10 - size.cy - kOffset}},
    };
    for (const auto& [cursor, place] : cases) {
        Move(cursor.x, cursor.y);
        EXPECT_EQ(GetPlace(), CRect(place, size)) << cursor.x << " " << cursor.y;
    }
    // This text is wider than the view. The left edge must then win over the right one, so that
    // the beginning can be read.
    title.SetInformationText(CString(200, L'M'));
    display.Repaint();
    EXPECT_EQ(GetPlace().left, 2);
}

TEST_F(HUDFields, FieldsMayStandAtPlacesOfTheirOwn)
{
    PositionField corner(nullptr, 10, true), beside(&x, 11, true), onScreen(&y, 12, true);
    // With the cursor at 100, 100 this field begins at 40, 60. The points tested below lie 5
    // pixels inside each field.
    beside.SetPosition(-60, -40, PositionField::ToCursor);
    onScreen.SetPosition(300, 250, PositionField::ToScreen);
    Show({&corner, &title, &beside, &onScreen});
    // Asks which window the mouse would meet there. The fields are child windows, so children of
    // the display count too.
    const auto isAt = [&](int left, int top) {
        const HWND found = WindowFromPoint({left, top});
        return found == display.GetHUDWindow() || IsChild(display.GetHUDWindow(), found);
    };
    // A point within the text of the strip beside the cursor.
    const CPoint strip = CPoint(100, 100) + CSize(ZOxHeadsUpDisplayField::s_CursorOffset + 2, 20);
    EXPECT_TRUE(isAt(45, 65) && isAt(305, 255));
    EXPECT_FALSE(isAt(100, 100) || isAt(290, 255) || isAt(strip.x, strip.y)); // a text lets the mouse through

    // A click goes to the field, and typing follows.
    Click(*view, {305, 255});
    Type(L"8");
    Press({VK_RETURN});
    EXPECT_THAT(client.Take(), ElementsAre("changed 3 8", "committed 3 8"));
    Move(200, 150);
    // The cursor moved by 100, 50, and the field bound to it went along from 45, 65 to 145, 115.
    // The other one stayed.
    EXPECT_TRUE(isAt(145, 115) && isAt(305, 255));
    EXPECT_FALSE(isAt(45, 65));

    // Without the field in front that keeps the corner, there is only the strip.
    Show({&title, &beside});
    // The display is as large as the title alone, so the position field takes up no room and isn't
    // shown.
    EXPECT_EQ(GetPlace().Size(), title.GetSize());
    Type(L"9");
    EXPECT_EQ(x.GetValue(), L"10") << "nobody sees it";
}

TEST_F(HUDFields, AnOpenFieldFollowsTheProgramUntilSomebodyTypes)
{
    Show({&x, &y});
    // Changes the value the way a running command would: a new value, then a repaint that carries
    // it into the open edit.
    const auto change = [&](const wchar_t* value) {
        y.SetValue(value);
        display.Repaint();
    };
    Type(L"1");
    Press({VK_TAB});
    // Nothing has been typed into y yet, so the edit takes the 21, and the 5 typed at its end
    // makes 215.
    change(L"21");
    Press({VK_END});
    Type(L"5");
    EXPECT_EQ(y.GetValue(), L"215");
    // Now y holds something typed. The 22 must not overwrite it, so the next key goes on from 215.
    change(L"22");
    Type(L"6");
    EXPECT_EQ(y.GetValue(), L"2156");
}

TEST_F(HUDFields, AClickActivatesAnotherFieldUnlessTheClientTakesIt)
{
    Show({&x, &y});
    const CWnd& window = *CWnd::FromHandle(display.GetHUDWindow());
    TakeScreenPicture();
    client.takesClicks = true;
    Click(window, y.FieldRect().CenterPoint());
    // The client took the click, so x stays active.
    EXPECT_EQ(display.GetActiveId(), 2);
    client.takesClicks = false;
    Click(window, x.FieldRect().CenterPoint());
    EXPECT_FALSE(display.IsEditing()); // it was active
    Click(window, y.FieldRect().CenterPoint());
    EXPECT_TRUE(display.GetActiveId() == 3 && display.IsEditing());

    // What was wrong in one field isn't shown as wrong in the next.
    const auto countRed = [&] {
        const Image& picture = TakeScreenPicture();
        CRect place = y.FieldRect();
        CWnd::FromHandle(display.GetHUDWindow())->ClientToScreen(&place);
        // A pixel counts as red if its red exceeds its green by more than 60: 255 over 32 counts,
        // while grey with equal parts doesn't.
        int count = 0;
        for (int top = place.top; top < place.bottom; ++top)
            for (int left = place.left; left < place.right; ++left)
                count += (picture.At(left, top) >> 16 & 0xFF) > (picture.At(left, top) >> 8 & 0xFF) + 60;
        return count;
    };
    Click(window, x.FieldRect().CenterPoint());
    // The client accepts no letters, so x is now marked as wrong when the click goes to y.
    Type(L"wrong");
    TakeScreenPicture();
    Click(window, y.FieldRect().CenterPoint());
    Press({VK_END});
    EXPECT_EQ(countRed(), 0);
}

TEST_F(HUDFields, AValueEditOfTheClientTurnsWithTheWheel)
{
    const auto model = KYxPart::Create(part->GetTQuDb());
    KYxUnitComplex length;
    ASSERT_TRUE(KYxUnitUtil::ParseUnit(L"cm", length));
    // No window is created for this edit here. It gets one when the display asks the client for
    // it.
    QVxRealEditCtrl edit(model->GetFragment()->GetUnitManager(), length);
    client.valueEdit = &edit;
    ZOxHeadsUpDisplayRVECField distance(true, 5, true, 80);
    distance.SetValue(L"2 cm");
    Show({&title, &distance});
    CRect place;
    edit.GetWindowRect(&place);
    view->ScreenToClient(&place);
    // The edit stands directly behind the title, like a field that the display draws itself.
    EXPECT_EQ(place.left, GetPlace().left + title.GetSize().cx);
    EXPECT_EQ(GetWindowText(edit.m_hWnd), L"2 cm");
    edit.SetFocus();
    const auto turn = [&](int notches) {
        // The high word of the message carries the turn, in multiples of WHEEL_DELTA.
        edit.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, notches * WHEEL_DELTA));
        double value = 0;
        edit.GetValueAsReal(value);
        return value;
    };
    // A notch forward lowers the last digit shown, from 2 to 1.9, and a notch back restores it.
    // The client hears of each.
    EXPECT_NEAR(turn(1), 1.9, 1e-9);
    EXPECT_NEAR(turn(-1), 2, 1e-9);
    EXPECT_EQ(client.Take().size(), 2u);

    // What is typed in one control after another goes to the field of each.
    ZOxHeadsUpDisplayEditField count(true, 6, true, 50);
    Show({&count, &distance});
    // Drops what was written down so far, so that only the typing below is compared.
    client.Take();
    Click(*CWnd::FromHandle(display.GetHUDWindow())->GetWindow(GW_CHILD), {30, 10});
    Type(L"12");
    Click(edit, {60, 10});
    // Selects the whole text, so that "34" replaces the value instead of joining it.
    edit.SetSel(0, -1);
    Type(L"34");
    EXPECT_THAT(client.Take(), ElementsAre("changed 6 1", "changed 6 12", "changed 5 3", "changed 5 34"));
    EXPECT_EQ(count.GetValue(), L"12");
    // Puts back the 2 that the next check with the wheel starts from.
    edit.SetValue(2.0);

    Show({&title, &distance});
    edit.SetFocus();
    distance.SetEditable(false);
    // The edit has the focus, but its field can't be edited, so the wheel leaves the 2 alone.
    EXPECT_NEAR(turn(1), 2, 1e-9);

    // A text in place of the value stays until the value is another one.
    distance.SetValue(L"3 cm");
    distance.SetSpecialDisplayValue(L"varies");
    display.Repaint();
    // The same value is set once more. That is no change, so the text in its place has to stay.
    distance.SetValue(L"3 cm");
    display.Repaint();
    EXPECT_EQ(GetWindowText(edit.m_hWnd), L"varies");

    // Fields that take turns may share the edit.
    ZOxHeadsUpDisplayRVECField angle(true, 7, true, 80);
    angle.SetValue(L"4 cm");
    // Both fields use the client's one edit. The hidden one comes later in the list and must
    // neither take the edit away nor hide it.
    distance.SetVisible(false);
    Show({&title, &angle, &distance});
    EXPECT_TRUE(edit.IsWindowVisible());
    EXPECT_EQ(GetWindowText(edit.m_hWnd), L"4 cm");

    Show({&title, &distance});
    display.Repaint();
    EXPECT_FALSE(edit.IsWindowVisible());
    // With its only value field hidden, the strip shrinks to the title.
    EXPECT_EQ(GetPlace().Width(), title.GetSize().cx);
    // The edit and its fields are locals of this test and are gone before the fixture's destructor
    // could cancel the display.
    display.CancelHUD(&client);
}

TEST_F(HUDFields, TheClientMayCancelWhileATextIsChecked)
{
    ZOxHeadsUpDisplayEditField locked(true, 6, true, 50);
    locked.SetValue(L"1");
    // The field's own value is the one to cancel at, so the client cancels while the display is
    // still being set up.
    client.cancelsAt = L"1";
    Show({&locked}); // checked as it appears
    EXPECT_EQ(display.GetHUDWindow(), nullptr);

    Show({&x});
    // Here the cancelling happens while a key is handled. The window goes, the view gets the focus
    // back, and no change is reported any more.
    Type(L"1");
    EXPECT_EQ(display.GetHUDWindow(), nullptr);
    EXPECT_EQ(GetFocus(), view->m_hWnd);
    EXPECT_THAT(client.Take(), IsEmpty());
}

TEST(HUDFieldsInTheApplication, TheViewMovesWhileAFieldIsTyped)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"});
    const std::string before = bench.Print("camera");
    Client client;
    ZOxHeadsUpDisplayEditField x{true, 2, true};
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->InitHeadsUpDisplay(std::vector<ZOxHeadsUpDisplayField*>{&x}, &client);
    // Dragging with F3 held moves the camera while the field is open with its "1".
    bench.Play({"type 1", "hold F3", "press 480 300", "move 480 350", "release", "let go F3"});
    EXPECT_NE(bench.Print("camera"), before);
    bench.Play({"type 2", "key Enter"});
    // The 2 was added to the 1, so the field kept its text and its caret while the view moved.
    EXPECT_THAT(client.Take(), ElementsAre("changed 2 1", "changed 2 12", "committed 2 12"));
}

} // namespace
