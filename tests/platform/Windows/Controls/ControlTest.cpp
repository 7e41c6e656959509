// Edit, button and static controls as their parents and users meet them.
#include "Hands.h"
#include "Windows/Controls/Button.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/RichEdit.h"
#include "Windows/Controls/Static.h"
#include "Windows/Input.h"
#include "Windows/Menu.h"
#include "Windows/Question.h"
#include "Windows/Screen.h"
#include "Windows/System/Clipboard.h"
#include "Windows/Window.h"

namespace {

// A window that writes down what its controls tell it.
class Parent : public testing::Test
{
protected:
    // Sets s_parent before creating the window, because Procedure is called during the creation
    // and reads it for every message.
    Parent()
    {
        WNDCLASS windowClass;
        windowClass.lpszClassName = L"ControlTestParent";
        windowClass.lpfnWndProc = Procedure;
        RegisterClass(windowClass);
        s_parent = this;
        window = CreateWindowEx(0, L"ControlTestParent", L"Test", WS_POPUP | WS_VISIBLE, 100, 100, 400, 300, nullptr);
    }
    // The window goes first, while onMessage still exists for the messages of its destruction.
    // Input and questions are not part of the fixture, so they are reset for the next test.
    ~Parent() override
    {
        DestroyWindow(window);
        Input::Reset();
        ResetQuestions();
    }

    // The rectangle holds edges in the parent's client area, not a size: the default is 200 wide
    // and 24 high. The id returns in the low word of WM_COMMAND.
    HWND Add(std::wstring_view name, std::wstring_view text, DWORD style, int id, RECT rect = {10, 10, 210, 34})
    {
        return CreateWindowEx(0, name, text, WS_CHILD | WS_VISIBLE | style, rect.left, rect.top, rect.right - rect.left,
                              rect.bottom - rect.top, window, id);
    }

    // The notifications since the last call: "id:code id:code".
    std::string Heard() { return std::exchange(heard, {}); }

    // Goes to the window with the focus. The messages are pumped here, so their effects are there
    // on return.
    static void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    // Takes a point in the control's client area and turns its own copy into screen coordinates,
    // as Input needs them.
    static void Click(HWND control, POINT at)
    {
        ClientToScreen(control, &at);
        Input::Move(at);
        Input::Press();
        Input::Release();
        PumpMessages();
    }

    HWND window = nullptr;
    std::string heard;
    // Sees messages before DefWindowProc does. A result other than 0 ends the handling, while 0
    // lets it go on.
    std::function<LRESULT(UINT, WPARAM, LPARAM)> onMessage;

private:
    // Being static, it finds the fixture through s_parent, so only one fixture can be in use at a
    // time.
    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        // Noted before onMessage runs, so a command is heard even if the handler answers it or
        // destroys the control.
        if (message == WM_COMMAND)
            s_parent->heard += (s_parent->heard.empty() ? "" : " ") + std::to_string(LOWORD(wParam)) + ":" +
                               std::to_string(HIWORD(wParam));
        if (s_parent->onMessage)
            if (const LRESULT result = s_parent->onMessage(message, wParam, lParam))
                return result;
        return DefWindowProc(window, message, wParam, lParam);
    }
    static inline Parent* s_parent = nullptr;
};

// --- Edit controls --------------------------------------------------------------------------------------------------

using EditControl = Parent;

// The codes are EN_SETFOCUS (256), EN_KILLFOCUS (512), EN_CHANGE (768) and EN_UPDATE (1024). The
// update comes before the change.
TEST_F(EditControl, TellsOfEveryChangeAtOnce)
{
    const HWND edit = Add(WC_EDIT, L"d0", 0, 7);
    EXPECT_EQ(Heard(), "");
    SetFocus(edit);
    EXPECT_EQ(Heard(), "7:256");
    Input::Type(L"!");
    PumpMessages();
    EXPECT_EQ(Heard(), "7:1024 7:768");
    // The notifications are sent and not posted, so they are heard here without pumping.
    SetWindowText(edit, L"25 mm");
    EXPECT_EQ(Heard(), "7:1024 7:768");
    SendMessage(edit, EM_SETSEL, 0, 2);
    EXPECT_EQ(Heard(), "");
    SendMessage(edit, EM_REPLACESEL, TRUE, LPARAM(L"30"));
    EXPECT_EQ(Heard(), "7:1024 7:768");
    EXPECT_EQ(GetWindowText(edit), L"30 mm");
    SetFocus(nullptr);
    EXPECT_EQ(Heard(), "7:512");
}

// Each round destroys the edit inside a different notification. The control must not touch its own
// state after the parent returns, and the remaining input must do no harm with the edit gone.
TEST_F(EditControl, MayBeDestroyedByItsParentWhileItTells)
{
    for (const UINT code : {EN_UPDATE, EN_CHANGE, EN_SETFOCUS, EN_KILLFOCUS}) {
        const HWND edit = Add(WC_EDIT, L"", 0, 7);
        onMessage = [&](UINT message, WPARAM wParam, LPARAM) {
            if (message == WM_COMMAND && HIWORD(wParam) == code)
                DestroyWindow(edit);
            return 0;
        };
        // The click brings EN_SETFOCUS, the typing EN_UPDATE and EN_CHANGE, and the loss of the
        // focus EN_KILLFOCUS, so every code of the list gets its turn.
        Click(edit, {5, 5});
        Input::Type(L"x");
        PumpMessages();
        SetFocus(nullptr);
        EXPECT_FALSE(IsWindow(edit)) << code;
        // The handler refers to variables of this round, so it must be gone before they are.
        onMessage = {};
    }
}

TEST_F(EditControl, LineQueries)
{
    // A line break counts as two characters here, so the four lines start at 0, 5, 10 and 12. The
    // third one is empty.
    const HWND edit = Add(WC_EDIT, L"one\r\ntwo\r\n\r\nfour", ES_MULTILINE | ES_AUTOHSCROLL, 7, {0, 0, 300, 100});
    const auto ask = [&](UINT message, int wParam) { return int(SendMessage(edit, message, wParam, 0)); };
    EXPECT_EQ(ask(EM_GETLINECOUNT, 0), 4);
    EXPECT_EQ(ask(EM_LINEINDEX, 1), 5);
    // The last line has index 3, and a line that doesn't exist gives -1.
    EXPECT_EQ(ask(EM_LINEINDEX, 4), -1);
    EXPECT_EQ(ask(EM_LINEFROMCHAR, 6), 1);
    // EM_LINELENGTH takes the index of a character and not of a line: 13 lies in "four".
    EXPECT_EQ(ask(EM_LINELENGTH, 13), 4);
    SendMessage(edit, EM_SETSEL, 6, 14);
    EXPECT_EQ(ask(EM_LINEFROMCHAR, -1), 1);
    // The selection runs from the "w" of "two" up to the "u" of "four". That leaves "t" before it
    // and "ur" after it.
    EXPECT_EQ(ask(EM_LINELENGTH, -1), 1 + 2) << "what the lines of the selection hold besides it";
    EXPECT_EQ(SendMessage(edit, EM_GETSEL, 0, 0), MAKELPARAM(6, 14));

    // The first element tells EM_GETLINE how many characters fit. The others are zero, so the four
    // copied ones are followed by a terminator.
    wchar_t line[8] = {5};
    EXPECT_EQ(SendMessage(edit, EM_GETLINE, 3, LPARAM(line)), 4);
    EXPECT_STREQ(line, L"four");

    const LPARAM place = SendMessage(edit, EM_POSFROMCHAR, 6, 0);
    EXPECT_EQ(SendMessage(edit, EM_CHARFROMPOS, 0, place), MAKELPARAM(6, 1));
}

TEST_F(EditControl, ReturnAndTabBelongToTheDialogUnlessWanted)
{
    MSG key;
    key.message = WM_KEYDOWN;
    // Asks as a dialog does before it handles a key itself: WM_GETDLGCODE with the key's message
    // in lParam. DLGC_WANTMESSAGE in the answer means that the edit keeps the key.
    const auto wants = [&](DWORD style, int which) {
        const HWND edit = Add(WC_EDIT, L"", style, 7);
        key.wParam = which;
        const bool answer = SendMessage(edit, WM_GETDLGCODE, which, LPARAM(&key)) & DLGC_WANTMESSAGE;
        DestroyWindow(edit);
        return answer;
    };
    EXPECT_FALSE(wants(0, VK_RETURN));
    EXPECT_FALSE(wants(ES_MULTILINE, VK_RETURN));
    EXPECT_TRUE(wants(ES_MULTILINE | ES_WANTRETURN, VK_RETURN));
    EXPECT_FALSE(wants(ES_MULTILINE | ES_WANTRETURN, VK_TAB));
}

TEST_F(EditControl, ContextMenuActsOnTheSelection)
{
    const HWND edit = Add(WC_EDIT, L"one two", 0, 7);
    SetClipboardText(L"to paste");
    SendMessage(edit, EM_SETSEL, 0, 3);
    // The menu runs inside WM_CONTEXTMENU, so its answer must be given before the message is sent.
    GiveAnswer(L"Copy");
    SendMessage(edit, WM_CONTEXTMENU, WPARAM(edit), MAKELPARAM(200, 200));
    EXPECT_EQ(GetClipboardText(), L"one");
    EXPECT_EQ(TakeQuestions().at(0).choices,
              (std::vector<std::wstring>{L"Cut", L"Copy", L"Paste", L"Delete", L"Select all"}));
    SendMessage(edit, EM_SETREADONLY, TRUE, 0);
    GiveAnswer(L"Cancel");
    SendMessage(edit, WM_CONTEXTMENU, WPARAM(edit), MAKELPARAM(200, 200));
    // A read-only edit offers just what leaves its text alone. Copy is there because "one" is
    // still selected.
    EXPECT_EQ(TakeQuestions().at(0).choices, (std::vector<std::wstring>{L"Copy", L"Select all"}));
}

TEST_F(EditControl, RichEditTellsWhatItsMaskAsksFor)
{
    const HWND edit = Add(RICHEDIT_CLASS, L"", ES_MULTILINE, 7, {0, 0, 300, 100});
    std::vector<CHARRANGE> selections;
    onMessage = [&](UINT message, WPARAM, LPARAM lParam) {
        if (message == WM_NOTIFY && reinterpret_cast<NMHDR*>(lParam)->code == EN_SELCHANGE)
            selections.push_back(reinterpret_cast<SELCHANGE*>(lParam)->chrg);
        return 0;
    };
    SetWindowText(edit, L"one\r\ntwo");
    // Unlike a plain edit, a rich edit keeps quiet about changes until its event mask asks for
    // them.
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(GetWindowText(edit), L"one\r\ntwo");
    SendMessage(edit, EM_SETEVENTMASK, 0, ENM_CHANGE | ENM_SELCHANGE);
    // An end of -1 means the end of the text. With the break as one character "two" starts at 4,
    // whereas the text read from the window still has "\r\n".
    CHARRANGE second{4, -1};
    SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&second));
    EXPECT_EQ(selections, (std::vector<CHARRANGE>{{4, 7}})) << "a line break is one character";
    SendMessage(edit, EM_REPLACESEL, TRUE, LPARAM(L"2"));
    // The mask has no ENM_UPDATE, so EN_CHANGE comes alone.
    EXPECT_EQ(Heard(), "7:768");
}

// Colored text must not keep its own background when selected, or the selection couldn't be seen
// there.
TEST_F(EditControl, RichEditShowsASelectionWhateverTheColorsOfTheText)
{
    const HWND edit = Add(RICHEDIT_CLASS, L"plain colored", ES_MULTILINE, 7, {0, 0, 300, 100});
    CHARFORMAT2W format;
    format.dwMask = CFM_BACKCOLOR | CFM_COLOR;
    format.crBackColor = RGB(0, 200, 0);
    format.crTextColor = RGB(200, 0, 0);
    // The second range starts behind "plain " and so covers "colored". The last one is a mere
    // caret, which hides nothing.
    CHARRANGE second{6, -1}, all{0, -1}, none{0, 0};
    SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&second));
    SendMessage(edit, EM_SETCHARFORMAT, SCF_SELECTION, LPARAM(&format));
    SetFocus(edit);
    // Counts the pixels of the text's background color on the screen. The messages are pumped
    // first so that the new selection has been painted.
    const auto isSeen = [&](CHARRANGE& selection) {
        SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&selection));
        PumpMessages();
        return std::ranges::count(TakeScreenPicture().pixels, PixelOf(format.crBackColor)) > 0;
    };
    EXPECT_TRUE(isSeen(none));
    EXPECT_FALSE(isSeen(all));
}

TEST_F(EditControl, RichEditCopiesFormatsAndAsksAboutWhatComesIn)
{
    // Answers the rich edit's questions about the clipboard and notes what it was asked. The test
    // changes answer and asked between the pastes.
    struct Callback : IRichEditOleCallback
    {
        // Called before something is pasted. A format of 0 leaves the choice to the control, and
        // another value names the one to use.
        RichEditAnswer QueryAcceptData(const RichEditData& data, UINT& format, bool) override
        {
            offered = data.size();
            format = asked;
            return answer;
        }
        // Called when the edit copies. It adds a format of its own beside those the control
        // provides.
        void GetClipboardData(CHARRANGE range, RichEditData& data) override
        {
            copied = range;
            data[RegisterClipboardFormat(L"Extra")] = {std::byte(1)};
        }

        RichEditAnswer answer = RichEditAnswer::Default;
        UINT asked = 0;
        size_t offered = 0;
        CHARRANGE copied;
    } callback;
    const HWND edit = Add(RICHEDIT_CLASS, L"", ES_MULTILINE, 7, {0, 0, 300, 100});
    SendMessage(edit, EM_SETOLECALLBACK, 0, LPARAM(&callback));
    // The bold group holds "b", the paragraph break and "c", but not "a". EM_GETTEXTLENGTHEX
    // counts the break as one character, hence 4.
    const std::string_view rtf = "{\\rtf1 a{\\b b\\par c}}";
    SendMessage(edit, EM_STREAMIN, SF_RTF, LPARAM(&rtf));
    EXPECT_EQ(GetWindowText(edit), L"ab\r\nc");
    EXPECT_EQ(SendMessage(edit, EM_GETTEXTLENGTHEX, 0, 0), 4);

    CHARRANGE range{1, 4};
    SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&range));
    SendMessage(edit, WM_COPY, 0, 0);
    EXPECT_EQ(callback.copied, range);
    EXPECT_EQ(GetClipboardText(), L"b\r\nc");
    EXPECT_TRUE(IsClipboardFormatAvailable(RegisterClipboardFormat(L"Extra")));

    // Selects the character it asks about, so the caller's selection is lost. pasteAtStart sets
    // its own each time.
    const auto isBold = [&](int at) {
        CHARRANGE one{at, at + 1};
        SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&one));
        CHARFORMAT2W format;
        SendMessage(edit, EM_GETCHARFORMAT, SCF_SELECTION, LPARAM(&format));
        return (format.dwEffects & CFE_BOLD) != 0;
    };
    const auto pasteAtStart = [&] {
        CHARRANGE start;
        SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&start));
        SendMessage(edit, WM_PASTE, 0, 0);
    };
    pasteAtStart();
    // The three characters b, break and c now stand before the first four. The bold check shows
    // that the formatting came with them.
    EXPECT_EQ(GetWindowText(edit), L"b\r\ncab\r\nc");
    EXPECT_TRUE(isBold(0));
    EXPECT_EQ(callback.offered, 3u);
    callback.asked = CF_TEXT;
    pasteAtStart();
    EXPECT_EQ(GetWindowText(edit), L"b\r\ncb\r\ncab\r\nc");
    callback.answer = RichEditAnswer::Refuse;
    pasteAtStart();
    // Two pastes of 3 characters made 4 into 10, and the refused one adds nothing.
    EXPECT_EQ(SendMessage(edit, EM_GETTEXTLENGTHEX, 0, 0), 10);
    // The callback is a local variable while the edit lives until the fixture is destroyed, so it
    // has to be taken away first.
    SendMessage(edit, EM_SETOLECALLBACK, 0, 0);
}

// A link keeps its address as hidden text in front of the visible one. That text counts in
// positions but appears neither in plain text nor in the window's text.
TEST_F(EditControl, LinksHideTheirAddressAndTellOfClicks)
{
    const HWND edit = Add(RICHEDIT_CLASS, L"see norm here", ES_MULTILINE, 7, {0, 0, 300, 100});
    ITextDocument* document = nullptr;
    SendMessage(edit, EM_GETDOCUMENT, 0, LPARAM(&document));
    const auto select = [&](CHARRANGE range) { SendMessage(edit, EM_EXSETSEL, 0, LPARAM(&range)); };
    const auto selection = [&] {
        CHARRANGE range;
        SendMessage(edit, EM_EXGETSEL, 0, LPARAM(&range));
        return range;
    };
    const auto read = [&](UINT format) {
        std::string text;
        SendMessage(edit, EM_STREAMOUT, format, LPARAM(&text));
        return text;
    };
    select({4, 8});
    document->LinkSelection(L"https://example.org/a");
    // The first call leaves the whole link selected, so the second replaces its address instead of
    // nesting another link.
    document->LinkSelection(L"https://example.org/b");
    // The hidden part is the keyword, a blank and the quoted address, 33 characters in all. The
    // selection therefore ends at 8 + 33 = 41.
    const int address = int(std::wstring_view(L"HYPERLINK \"https://example.org/b\"").size());
    EXPECT_EQ(selection(), (CHARRANGE{4, 8 + address}));
    EXPECT_EQ(read(SF_TEXT), "see norm here");
    EXPECT_NE(read(SF_RTF).find(R"(HYPERLINK "https://example.org/b")"), std::string::npos);
    EXPECT_EQ(read(SF_RTF).find("example.org/a"), std::string::npos) << "it leads somewhere else now";

    std::vector<CHARRANGE> clicks;
    LRESULT answer = 1;
    onMessage = [&](UINT message, WPARAM, LPARAM lParam) {
        const auto* click = reinterpret_cast<const ENLINK*>(lParam);
        // The message is tested first, because only for WM_NOTIFY is lParam known to point to a
        // notification header.
        if (message != WM_NOTIFY || click->nmhdr.code != EN_LINK)
            return LRESULT(0);
        // EN_LINK can report other mouse messages too, so only the press is counted, once per
        // click.
        if (click->msg == WM_LBUTTONDOWN)
            clicks.push_back(click->chrg);
        return answer;
    };
    // EM_POSFROMCHAR gives the top left corner of a character. The few pixels added bring the
    // click inside it.
    const auto clickAt = [&](int position) {
        const CPoint place(SendMessage(edit, EM_POSFROMCHAR, position, 0));
        Click(edit, {place.x + 3, place.y + 5});
    };
    SendMessage(edit, EM_SETEVENTMASK, 0, ENM_LINK);
    // The visible "norm" lies behind the hidden address, from 37 to 41. This is the range the
    // notification reports.
    const CHARRANGE seen{4 + address, 8 + address};
    // Puts the selection away from the link, so a click that moved the caret would show.
    select({0, 1});
    clickAt(seen.cpMin);
    clickAt(seen.cpMax - 1);
    EXPECT_EQ(clicks, (std::vector<CHARRANGE>{seen, seen}));
    EXPECT_EQ(selection(), (CHARRANGE{0, 1})) << "the parent has taken the clicks";
    // This is the "h" of "here", one character past the blank that follows the link.
    clickAt(seen.cpMax + 1);
    EXPECT_EQ(clicks.size(), 2u);
    // With 0 the parent only listens, so the edit handles the click itself and sets the caret
    // there.
    answer = 0;
    clickAt(seen.cpMin + 1);
    EXPECT_EQ(clicks.size(), 3u);
    EXPECT_EQ(selection().cpMin, selection().cpMax);

    select({4, seen.cpMax});
    // An empty address takes the link away together with its hidden text. A single undo brings
    // both back.
    document->LinkSelection({});
    EXPECT_EQ(GetWindowText(edit), L"see norm here");
    SendMessage(edit, EM_UNDO, 0, 0);
    EXPECT_NE(read(SF_RTF).find("example.org/b"), std::string::npos);
}

// --- Buttons --------------------------------------------------------------------------------------------------------

using ButtonControl = Parent;

// BN_CLICKED is 0, so "1:0" is one push of the button with id 1, by whatever means it came.
TEST_F(ButtonControl, IsPushedByMouseKeyAndMessage)
{
    const HWND button = Add(WC_BUTTON, L"OK", BS_PUSHBUTTON, 1);
    Click(button, {5, 5});
    EXPECT_EQ(Heard(), "1:0");
    SetFocus(button);
    Key(VK_SPACE);
    EXPECT_EQ(Heard(), "1:0");
    SendMessage(button, BM_CLICK, 0, 0);
    EXPECT_EQ(Heard(), "1:0");

    // Leaving the button before the release takes the push back.
    POINT inside{5, 5};
    ClientToScreen(button, &inside);
    Input::Move(inside);
    Input::Press();
    // The press must be handled before the state is asked for.
    PumpMessages();
    EXPECT_TRUE(SendMessage(button, BM_GETSTATE, 0, 0) & BST_PUSHED);
    // The button is 24 pixels high, so 100 further down is well outside it.
    Input::Move({inside.x, inside.y + 100});
    Input::Release();
    PumpMessages();
    EXPECT_FALSE(SendMessage(button, BM_GETSTATE, 0, 0) & BST_PUSHED);
    EXPECT_EQ(Heard(), "");

    EnableWindow(button, FALSE);
    Click(button, {5, 5});
    EXPECT_EQ(Heard(), "");
}

// Clicks every box four times and packs the three states into one number per round, with the
// digits standing for box, three and manual.
TEST_F(ButtonControl, ChecksItselfAndItsGroup)
{
    const auto check = [](HWND button) { return SendMessage(button, BM_GETCHECK, 0, 0); };
    const HWND box = Add(WC_BUTTON, L"Box", BS_AUTOCHECKBOX, 1), three = Add(WC_BUTTON, L"3", BS_AUTO3STATE, 2),
               manual = Add(WC_BUTTON, L"Manual", BS_CHECKBOX, 3);
    std::vector<LRESULT> states;
    for (int i = 0; i < 4; ++i) {
        for (const HWND each : {box, three, manual})
            SendMessage(each, BM_CLICK, 0, 0);
        states.push_back(check(box) * 100 + check(three) * 10 + check(manual));
    }
    // The box alternates 1, 0, 1, 0 and the three-state one goes 1, 2, 0, 1. The manual one stays
    // 0, as BS_CHECKBOX leaves checking to the parent.
    EXPECT_EQ(states, (std::vector<LRESULT>{110, 20, 100, 10}));

    // WS_GROUP starts a new group, so A and B belong together and C stands alone.
    const HWND a = Add(WC_BUTTON, L"A", BS_AUTORADIOBUTTON | WS_GROUP, 4),
               b = Add(WC_BUTTON, L"B", BS_AUTORADIOBUTTON, 5),
               other = Add(WC_BUTTON, L"C", BS_AUTORADIOBUTTON | WS_GROUP, 6);
    for (const HWND each : {a, other, b})
        SendMessage(each, BM_CLICK, 0, 0);
    // Clicking B has unchecked A but not C, which gives 0, 1, 1.
    EXPECT_EQ(check(a) * 100 + check(b) * 10 + check(other), 11);
}

TEST_F(ButtonControl, OwnerDrawsOnItsPlaceOfTheScreen)
{
    const HWND button = Add(WC_BUTTON, L"", BS_OWNERDRAW, 9, {20, 30, 60, 50});
    // Sets the pushed state without any input, and the owner is to be told of it as ODS_SELECTED.
    SendMessage(button, BM_SETSTATE, TRUE, 0);
    UINT state = 0;
    onMessage = [&](UINT message, WPARAM, LPARAM lParam) {
        if (message != WM_DRAWITEM)
            return 0;
        const auto& item = *reinterpret_cast<DRAWITEMSTRUCT*>(lParam);
        state = item.itemState;
        EXPECT_EQ(item.hwndItem, button);
        const auto brush = std::unique_ptr<BrushHandle>(CreateSolidBrush(RGB(1, 2, 3)));
        // Fills far more than the button, to show that drawing is clipped to its place.
        FillRect(item.hDC, {-100, -100, 500, 500}, brush.get());
        return 1;
    };
    InvalidateRect(button, nullptr, TRUE);
    PumpMessages();
    EXPECT_TRUE(state & ODS_SELECTED);
    // Takes a point in the parent's client area and reads the color from the finished screen.
    const auto color = [&](int x, int y) {
        POINT at{x, y};
        ClientToScreen(window, &at);
        return ColorOf(GetScreenImage().At(at.x, at.y));
    };
    EXPECT_EQ(color(20, 30), RGB(1, 2, 3));
    // The right and bottom edges are exclusive: 59 and 49 are the last column and row of the
    // button, and 60 lies outside.
    EXPECT_EQ(color(59, 49), RGB(1, 2, 3));
    EXPECT_NE(color(19, 30), RGB(1, 2, 3));
    EXPECT_NE(color(60, 49), RGB(1, 2, 3));
}

TEST_F(ButtonControl, StaticTellsOfClicksOnlyWhenAsked)
{
    // SS_NOTIFY is what makes the second one report a click, with code 0 as for a button.
    const HWND quiet = Add(WC_STATIC, L"Name", 0, 1), loud = Add(WC_STATIC, L"Name", SS_NOTIFY, 2, {10, 50, 100, 70});
    Click(quiet, {5, 5});
    EXPECT_EQ(Heard(), "");
    Click(loud, {5, 5});
    EXPECT_EQ(Heard(), "2:0");
}

// --- Menus ----------------------------------------------------------------------------------------------------------

class PopupMenu : public Parent
{
protected:
    // The tests use these positions: Copy is 0, Paste 1, the separator 2 and View 3. Within View,
    // Top is 0 and Front is 1.
    PopupMenu()
    {
        AppendMenuW(menu.get(), MF_STRING, 1, L"&Copy\tCtrl+C");
        AppendMenuW(menu.get(), MF_GRAYED, 2, L"&Paste");
        AppendMenuW(menu.get(), MF_SEPARATOR);
        const HMENU views = CreatePopupMenu();
        AppendMenuW(views, MF_CHECKED, 11, L"Top");
        AppendMenuW(views, MF_STRING, 12, L"Front");
        AppendMenuW(menu.get(), MF_POPUP, uintptr_t(views), L"&View");
    }
    // With TPM_RETURNCMD the result is the id of the chosen item, or 0 if there is none. Without
    // it the command goes to the window.
    int Track(UINT flags = TPM_RETURNCMD) { return TrackPopupMenu(menu.get(), flags, 300, 300, window); }

    std::unique_ptr<MenuHandle> menu{CreatePopupMenu()};
};

TEST_F(PopupMenu, IsAnsweredFromOutside)
{
    GiveAnswer(L"Front");
    EXPECT_EQ(Track(), 12);
    // Only items that can be chosen are offered, with those of submenus among them. The mark of
    // the access key and the shortcut are left out of the names.
    EXPECT_EQ(TakeQuestions().at(0).choices, (std::vector<std::wstring>{L"Copy", L"Top", L"Front"}));
    GiveAnswer(L"Cancel");
    EXPECT_EQ(Track(), 0);
    GiveAnswer(L"Paste");
    EXPECT_ANY_THROW(Track()) << "it is greyed";
    // Clears the answer that didn't fit, so the next call really has none and throws for that
    // reason.
    ResetQuestions();
    EXPECT_THROW(Track(), UnansweredQuestion);

    GiveAnswer(L"Copy");
    // Without TPM_RETURNCMD the result only says that it worked. The command is posted, so it
    // isn't heard before the messages are pumped.
    EXPECT_EQ(Track(0), TRUE);
    EXPECT_EQ(Heard(), "");
    PumpMessages();
    EXPECT_EQ(Heard(), "1:0") << "the command comes after the menu has gone";
}

TEST_F(PopupMenu, IsWorkedWithKeysAndMouseWhileTheFocusStays)
{
    const HWND edit = Add(WC_EDIT, L"", 0, 7);
    SetFocus(edit);
    // The actions are a temporary of the calling expression, so they stay in force exactly until
    // Track has returned.
    const auto trackWith = [this](const ModalActions&) { return Track(); };
    // The place is relative to the popup, whose position is known only once it is open. The
    // conversion therefore happens inside the action.
    const auto clickAt = [](POINT place) {
        return ModalActions({[place](CWnd& popup) {
            POINT pixel = place;
            popup.ClientToScreen(&pixel);
            Input::Move(pixel);
            Input::Press();
            Input::Release();
        }});
    };
    // Up goes from no choice to the last item, View. Right opens its submenu at Top, Down moves on
    // to Front and Return takes it.
    EXPECT_EQ(trackWith(ModalActions({VK_UP, VK_RIGHT, VK_DOWN, VK_RETURN})), 12);
    EXPECT_EQ(trackWith(ModalActions({VK_ESCAPE})), 0);
    EXPECT_EQ(trackWith(ModalActions({'C'})), 1);
    EXPECT_EQ(trackWith(clickAt({30, 10})), 1);
    EXPECT_EQ(trackWith(clickAt({-5, -5})), 0) << "outside";
    EXPECT_EQ(GetFocus(), edit);
    // The edit had the focus throughout, yet the "C" that chose Copy wasn't typed into it.
    EXPECT_EQ(GetWindowText(edit), L"");
}

TEST_F(PopupMenu, SubmenuWaitsForAMouseThatCrossesOtherItems)
{
    // Lies right under View, so that the way from View to its submenu can lead across it.
    AppendMenuW(menu.get(), MF_STRING, 4, L"Below");
    const auto placeOf = [](HMENU of, UINT position) {
        RECT place;
        EXPECT_TRUE(GetMenuItemRect(of, position, &place));
        return place;
    };
    const auto cross = [&](bool rests) {
        return ModalActions({[&, rests](CWnd&) {
            const RECT view = placeOf(menu.get(), 3), below = placeOf(menu.get(), 4);
            Input::Move({view.left + 60, view.top + 5});
            // The submenu has to open first, as the place of its item Front is asked for next.
            PumpMessages();
            const RECT front = placeOf(GetSubMenu(menu.get(), 3), 1);
            // Moves one pixel every 10 milliseconds along the height of Below and stops just short
            // of the submenu. It must stay open all that way.
            for (LONG x = view.left + 61; x < front.left - 4; ++x) { // a slow hand
                Input::Move({x, below.top + 5});
                PumpMessagesFor(10);
            }
            if (rests)
                PumpMessagesFor(300);
            else
                Input::Move({front.left + 5, front.top + 5});
            Input::Press();
            Input::Release();
        }});
    };
    const auto trackWith = [this](const ModalActions&) { return Track(); };
    EXPECT_EQ(trackWith(cross(false)), 12);
    EXPECT_EQ(trackWith(cross(true)), 4);
}

// A context menu may open under a button that is still down. Letting go at nearly the same place
// belongs to that click, whereas dragging first makes it a choice.
TEST_F(PopupMenu, ClickThatOpenedItChoosesNothing)
{
    const auto press = [](POINT place) {
        Input::Move(place);
        Input::Press();
        PumpMessages();
    };
    // The shift is counted from the point of the press, (305, 310). The menu opens at (300, 300),
    // so that point lies inside it.
    const auto release = [](POINT by) {
        return [by](CWnd&) {
            Input::Move({305 + by.x, 310 + by.y});
            Input::Release();
        };
    };
    press({305, 310}); // where the first item comes to lie
    {
        // Nothing was chosen by the release, so the menu is still open and needs Escape to close.
        const ModalActions actions({release({1, 1}), [](CWnd&) { Press({VK_ESCAPE}); }});
        EXPECT_EQ(Track(), 0);
    }
    press({305, 310});
    const ModalActions actions({release({30, 4})});
    EXPECT_EQ(Track(), 1) << "dragged to the item";
}

// Works one open menu through a list of actions. Each step starts from where the previous one left
// the menu, so their order matters.
TEST_F(PopupMenu, ScrollsWhenItIsTallerThanTheScreen)
{
    menu.reset(CreatePopupMenu());
    for (int id = 1; id <= 100; ++id)
        AppendMenuW(menu.get(), MF_STRING, id, L"Line " + std::to_wstring(id) + (id % 40 ? L"" : L" &x"));
    // Ids start at 1 and positions at 0.
    const auto place = [&](int id) {
        RECT rect;
        GetMenuItemRect(menu.get(), UINT(id - 1), &rect);
        return rect;
    };
    const int bottom = GetSystemMetrics(SM_CYSCREEN);
    int first = 0, last = 0; // that can be seen whole between the arrows
    // Notes the first and last line that lie fully inside the popup, leaving 16 pixels at the top
    // and bottom for the arrows. It also checks that the popup stays on the screen.
    const auto look = [&](CWnd& popup) {
        RECT window;
        popup.GetWindowRect(&window);
        EXPECT_GE(window.top, 0);
        EXPECT_LE(window.bottom, bottom);
        first = last = 0;
        for (int id = 1; id <= 100; ++id)
            if (const RECT rect = place(id); rect.top >= window.top + 16 && rect.bottom <= window.bottom - 16) {
                first = first ? first : id;
                last = id;
            }
    };
    const auto key = [](int key) { return [key](CWnd&) { Press({key}); }; };
    // Makes an action that looks at the popup before it judges. The condition reads first and last
    // when the action runs, not when the list is built.
    const auto expect = [&](const char* what, std::function<bool()> holds) {
        return [&, what, holds = std::move(holds)](CWnd& popup) {
            look(popup);
            EXPECT_TRUE(holds()) << what << ": " << first << " to " << last;
        };
    };
    // Rests the mouse 4 pixels inside an edge, over the arrow. Ten seconds are enough to scroll
    // through to that end.
    const auto pointAt = [](bool atEnd) {
        return [atEnd](CWnd& popup) {
            RECT window;
            popup.GetWindowRect(&window);
            Input::Move({window.left + 20, atEnd ? window.bottom - 4 : window.top + 4});
            PumpMessagesFor(10'000);
        };
    };
    const ModalActions actions({
        expect("starts at the top", [&] { return first == 1 && last < 60; }),
        key(VK_UP),
        expect("the last one comes into sight", [&] { return last == 100 && first > 40; }),
        key(VK_DOWN),
        expect("the first one too", [&] { return first == 1; }),
        key('X'),
        key('X'),
        expect("so does what a letter reaches", [&] { return first <= 80 && last >= 80 && first > 1; }),
        pointAt(false),
        expect("the arrow above", [&] { return first == 1; }),
        pointAt(true),
        expect("the arrow below", [&] { return last == 100; }),
        [](CWnd& popup) {
            RECT window;
            popup.GetWindowRect(&window);
            Input::Move({window.left + 20, (window.top + window.bottom) / 2});
            // One notch scrolls up by three lines, which takes the last one seen from 100 to 97.
            Input::Wheel(1);
        },
        expect("the wheel", [&] { return last == 97; }),
        [](CWnd&) {
            // The mouse still rests in the middle of the popup, so the click chooses a line
            // between the two ends.
            Input::Press();
            Input::Release();
        },
    });
    const int chosen = Track();
    EXPECT_GT(chosen, 50) << "it is the one under the mouse";
    EXPECT_LT(chosen, 97);
}

TEST_F(PopupMenu, ItemsAreFoundByCommandInSubmenus)
{
    // Item 11 stands in the submenu, so a search by command has to look there as well.
    EXPECT_EQ(GetMenuState(menu.get(), 11, MF_BYCOMMAND) & MF_CHECKED, MF_CHECKED);
    // CheckMenuItem returns the state from before the change, hence still checked.
    EXPECT_EQ(CheckMenuItem(menu.get(), 11, MF_UNCHECKED), DWORD(MF_CHECKED));
    EXPECT_EQ(GetMenuState(menu.get(), 11, MF_BYCOMMAND) & MF_CHECKED, 0u);
    EXPECT_EQ(GetMenuState(menu.get(), 99, MF_BYCOMMAND), ~0u);
    // The new item goes in before item 12, wherever that is. In View it takes position 1 and Front
    // moves to 2.
    InsertMenuW(menu.get(), 12, MF_BYCOMMAND, 13, L"Right");
    EXPECT_EQ(GetMenuItemID(GetSubMenu(menu.get(), 3), 1), 13u);
    CheckMenuRadioItem(menu.get(), 11, 13, 12, MF_BYCOMMAND);
    // Checking 13 takes the mark from 12, as both lie in the range from 11 to 13.
    CheckMenuRadioItem(menu.get(), 11, 13, 13, MF_BYCOMMAND);
    EXPECT_FALSE(FindMenuItem(menu.get(), 12, MF_BYCOMMAND)->IsChecked());
    EXPECT_TRUE(FindMenuItem(menu.get(), 13, MF_BYCOMMAND)->IsChecked());
    EXPECT_TRUE(DeleteMenu(menu.get(), 13, MF_BYCOMMAND));
    // Top and Front are left.
    EXPECT_EQ(GetMenuItemCount(GetSubMenu(menu.get(), 3)), 2);
}

} // namespace
