// Message boxes: a text, a picture and the buttons to answer it with.
#include "Windows/Question.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/Static.h"
#include "Windows/DialogWindow.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/ModalInput.h"

namespace {

// One button of the box. The id is what MessageBox returns; the name is what a Question lists and
// what its answer is compared with.
struct Choice
{
    int id;
    const wchar_t* label;

    // Drops the mark of the access key, so L"&Yes" is known as "Yes". A mark in the first place is
    // the one looked for, which suits the labels of GetAnswers and GetChoices.
    std::wstring Name() const { return label[0] == L'&' ? label + 1 : label; }
};

// The order counts: it is that of the buttons from left to right, the default button is picked by
// its index, and Procedure looks at the second entry. An unknown type gets OK alone, so the list
// is never empty.
std::vector<Choice> GetAnswers(UINT type)
{
    constexpr Choice ok{IDOK, L"OK"}, cancel{IDCANCEL, L"Cancel"}, yes{IDYES, L"&Yes"}, no{IDNO, L"&No"},
        retry{IDRETRY, L"&Retry"};
    switch (type & MB_TYPEMASK) {
    case MB_OKCANCEL:
        return {ok, cancel};
    case MB_ABORTRETRYIGNORE:
        return {{IDABORT, L"&Abort"}, retry, {IDIGNORE, L"&Ignore"}};
    case MB_YESNOCANCEL:
        return {yes, no, cancel};
    case MB_YESNO:
        return {yes, no};
    case MB_RETRYCANCEL:
        return {retry, cancel};
    default:
        return {ok};
    }
}

// Help comes last, so that the indices of the real answers stay as they are.
std::vector<Choice> GetChoices(UINT type)
{
    std::vector<Choice> choices = GetAnswers(type);
    if (type & MB_HELP)
        choices.push_back({IDHELP, L"&Help"});
    return choices;
}

// Null when the type names no picture; Arrange then leaves no room for one.
HICON GetPicture(UINT type)
{
    switch (type & MB_ICONMASK) {
    case MB_ICONERROR:
        return LoadIconW(nullptr, IDI_HAND);
    case MB_ICONQUESTION:
        return LoadIconW(nullptr, IDI_QUESTION);
    case MB_ICONWARNING:
        return LoadIconW(nullptr, IDI_EXCLAMATION);
    case MB_ICONINFORMATION:
        return LoadIconW(nullptr, IDI_ASTERISK);
    default:
        return nullptr;
    }
}

// DT_CALCRECT draws nothing but sets the rectangle to the size that the text takes when it is
// wrapped at the widest line. DT_NOPREFIX counts an ampersand as a character, as the static
// control with SS_NOPREFIX shows it.
SIZE MeasureText(const std::wstring& text)
{
    constexpr int widest = 480;
    const HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
    RECT rect{0, 0, widest, 0};
    DrawTextW(dc, text, rect, DT_CALCRECT | DT_WORDBREAK | DT_NOPREFIX | DT_EXPANDTABS);
    DeleteDC(dc);
    return {rect.right, rect.bottom};
}

// The window over which the question stands: without an owner that in which the user works. A toolbar may go while the
// question is open, so what it belongs to counts.
HWND FindWindowBelow(HWND owner)
{
    HWND window = owner ? GetAncestor(owner, GA_ROOT) : GetActiveWindow();
    // Climbs from tool windows to their owners. A tool window that has no owner is taken itself,
    // and without an active window the result is null.
    while (window && GetWindowLongPtr(window, GWL_EXSTYLE) & WS_EX_TOOLWINDOW && GetWindow(window, GW_OWNER))
        window = GetWindow(window, GW_OWNER);
    return window;
}

class MessageBoxWindow
{
public:
    // Makes the dialog hidden and its buttons without places; Arrange measures and places
    // everything before ShowWindow, so nothing is seen moving. The choices are kept by reference
    // and must outlive the window.
    MessageBoxWindow(HWND owner, const Question& question, const std::vector<Choice>& choices, UINT type)
        : m_choices(choices)
    {
        DialogTemplate dialog;
        dialog.caption = question.caption;
        dialog.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME;
        // MB_DEFBUTTON2 is 0x100, which gives index 1. An index past the end falls on the last
        // button: MB_DEFBUTTON3 with Yes and No gives min(2, 1) = 1, which is No.
        const size_t standard = std::min<size_t>((type & MB_DEFMASK) >> 8, choices.size() - 1);
        for (size_t i = 0; i < choices.size(); ++i)
            dialog.controls.push_back(
                {WC_BUTTON, choices[i].label, UINT(choices[i].id),
                 WS_VISIBLE | WS_TABSTOP | (i == standard ? DWORD(BS_DEFPUSHBUTTON) : DWORD(BS_PUSHBUTTON))});
        m_window = CreateDialogWindow(dialog, nullptr, owner);
        // The pointer must be there before the procedure is exchanged, because Procedure uses it
        // without asking for null.
        SetWindowLongPtr(m_window, GWLP_USERDATA, reinterpret_cast<intptr_t>(this));
        m_dialogProcedure = reinterpret_cast<WNDPROC>(
            SetWindowLongPtr(m_window, GWLP_WNDPROC, reinterpret_cast<intptr_t>(&MessageBoxWindow::Procedure)));
        Arrange(owner, question.text, GetPicture(type));
        ShowWindow(m_window, SW_SHOW);
        SetFocus(GetDlgItem(m_window, choices[standard].id));
    }
    MessageBoxWindow(const MessageBoxWindow&) = delete;
    ~MessageBoxWindow() { DestroyWindow(m_window); }

    HWND Window() const { return m_window; }
    int Result() const { return m_result; } // 0: not answered yet

private:
    // Places the parts from the top: picture and text side by side, then the row of buttons at the
    // right edge. With a text of 100 x 16, no picture and OK alone, the client area is max(116,
    // 102, 200) + 16 = 216 wide and 48 + 26 + 16 = 90 high.
    void Arrange(HWND owner, const std::wstring& text, HICON picture)
    {
        constexpr int margin = 16, gap = 8, pictureSize = 32, buttonWidth = 86, buttonHeight = 26;
        const SIZE textSize = MeasureText(text);
        const int textLeft = picture ? margin + pictureSize + margin : margin;
        const int textHeight = std::max<int>(textSize.cy, picture ? pictureSize : 0);
        // There is one gap less than there are buttons: two take 2 * 94 - 8 = 180.
        const int buttons = int(m_choices.size()) * (buttonWidth + gap) - gap;
        const int width = std::max<int>({textLeft + textSize.cx, margin + buttons, 200}) + margin;
        const int buttonTop = margin + textHeight + margin;

        if (picture) {
            const HWND image = AddStatic({}, SS_ICON, {margin, margin, margin + pictureSize, margin + pictureSize});
            SendMessage(image, STM_SETICON, reinterpret_cast<WPARAM>(picture), 0);
        }
        // Centres a text that is lower than the picture: 16 high beside 32 starts at 16 + 8 = 24.
        const int textTop = margin + (textHeight - textSize.cy) / 2;
        AddStatic(text, SS_LEFT | SS_NOPREFIX, {textLeft, textTop, textLeft + textSize.cx, textTop + textSize.cy});
        int left = width - margin - buttons;
        for (const Choice& choice : m_choices) {
            MoveWindow(GetDlgItem(m_window, choice.id), left, buttonTop, buttonWidth, buttonHeight);
            left += buttonWidth + gap;
        }

        // All places so far are in the client area; the window must be larger by its frame and
        // caption.
        RECT frame{0, 0, width, buttonTop + buttonHeight + margin}, over;
        AdjustWindowRectEx(&frame, DWORD(GetWindowLongPtr(m_window, GWL_STYLE)), FALSE,
                           DWORD(GetWindowLongPtr(m_window, GWL_EXSTYLE)));
        const int outerWidth = frame.right - frame.left, outerHeight = frame.bottom - frame.top;
        GetWindowRect(IsWindowVisible(owner) ? GetAncestor(owner, GA_ROOT) : GetDesktopWindow(), &over);
        const int x = (over.left + over.right - outerWidth) / 2, y = (over.top + over.bottom - outerHeight) / 2;
        // The box stays on the screen even when its owner is partly outside. The inner max keeps
        // the upper bound from falling below 0 for a box larger than the screen, which std::clamp
        // doesn't allow.
        MoveWindow(m_window, std::clamp(x, 0, std::max(0, GetSystemMetrics(SM_CXSCREEN) - outerWidth)),
                   std::clamp(y, 0, std::max(0, GetSystemMetrics(SM_CYSCREEN) - outerHeight)), outerWidth, outerHeight);
    }

    HWND AddStatic(const std::wstring& text, DWORD style, const RECT& place) const
    {
        // All statics share the id 0xFFFF, which is none of the buttons' ids.
        return CreateWindowEx(0, WC_STATIC, text, WS_CHILD | WS_VISIBLE | style, place.left, place.top,
                              place.right - place.left, place.bottom - place.top, m_window, 0xFFFF);
    }

    static LRESULT Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        auto* self = reinterpret_cast<MessageBoxWindow*>(GetWindowLongPtr(window, GWLP_USERDATA));
        if (message != WM_COMMAND)
            return CallWindowProc(self->m_dialogProcedure, window, message, wParam, lParam);
        // Esc and the close button stand for Cancel, or for the only answer there is.
        int id = LOWORD(wParam);
        // A second entry that is Help means that there is one real answer. With Yes and No the id
        // stays IDCANCEL, isn't found below, and the box remains open.
        if (id == IDCANCEL && (self->m_choices.size() == 1 || self->m_choices[1].id == IDHELP))
            id = self->m_choices.front().id;
        // Only notes the answer. The condition of the modal loop sees it, and the window goes with
        // its object.
        if (std::ranges::find(self->m_choices, id, &Choice::id) != self->m_choices.end())
            self->m_result = id;
        return 0;
    }

    const std::vector<Choice>& m_choices;
    HWND m_window = nullptr;
    WNDPROC m_dialogProcedure = nullptr;
    int m_result = 0;
};

} // namespace

int MessageBox(HWND owner, std::wstring_view text, std::wstring_view caption, UINT type)
{
    const std::vector<Choice> choices = GetChoices(type);
    Question question{QuestionKind::MessageBox, std::wstring(caption), std::wstring(text), {}, {}};
    for (const Choice& choice : choices)
        question.choices.push_back(choice.Name());
    const auto idOf = [&](const std::wstring& name) { return std::ranges::find(choices, name, &Choice::Name)->id; };
    // An answer that is already there spares the window altogether.
    if (const auto answer = TakeAnswer(question))
        return idOf(*answer);

    // Declared before the modal input but filled after it: destruction runs backwards, so the
    // other windows take input again before the box is destroyed.
    std::optional<MessageBoxWindow> box;
    const ModalInput modal;
    box.emplace(FindWindowBelow(owner), question, choices, type);
    const MessageTranslator keys([&](MSG& message) { return IsDialogMessage(box->Window(), message); });
    std::optional<std::wstring> answer;
    try {
        // Ends by a button or by an answer from outside, whichever comes first. The latter is kept
        // in the variable, because taking it and testing for it are one step.
        RunModalLoop(box->Window(), [&] { return box->Result() || (answer = TakeAnswer(question)).has_value(); });
    } catch (const UnansweredQuestion&) {
        // Thrown anew so that the exception carries the text of this box.
        throw UnansweredQuestion(text);
    }
    if (answer)
        return idOf(*answer);
    // Reached when a button was pressed; the question is then noted together with the name of that
    // button.
    question.answer = std::ranges::find(choices, box->Result(), &Choice::id)->Name();
    NoteQuestion(question);
    return box->Result();
}
