// Rich edit controls: text controls whose characters and paragraphs have formats of their own.
#include "Windows/ControlClasses.h"
#include "Windows/RichEdit.h"
#include "Windows/SystemColors.h"
#include "Windows/TextControl.h"

#include <cstring>

namespace {

// Handles the rich edit messages in OnMessage and leaves the others to TextControl, whose virtual
// hooks it overrides for painting, fonts and notifications. The text and its formats live in the
// inherited m_editor; this class adds the format for newly set text, the background and the filter
// for notifications.
class RichEditControl : public TextControl
{
public:
    using TextControl::TextControl;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    TextEditorSetup MakeSetup() const override;
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override;
    void Tell(UINT notification) override;
    void OnTextChange(bool text, bool selection) override;
    bool MayChangeProtected(CHARRANGE range) override;

    LRESULT SetCharFormat(UINT where, const CHARFORMATW* format);
    LRESULT FindText(UINT flags, FINDTEXTEXW& find) const;
    UINT SelectionType() const;
    CHARRANGE Clamp(CHARRANGE range) const;

    // ENM_ flags that Tell, OnTextChange and MayChangeProtected test. Until EM_SETEVENTMASK sets
    // some, the parent hears nothing of changes, scrolling or selection.
    DWORD m_eventMask = 0;
    COLORREF m_background = CLR_DEFAULT; // the window colour
    CHARFORMAT2W m_defaultFormat;        // of text that is set as a whole
    // OnMessage fills in just message, wParam and lParam, for MayChangeProtected to pass on.
    MSG m_current;                       // the message that is being handled
};

const bool theClassIsRegistered = RegisterTextControl<RichEditControl>(RICHEDIT_CLASS);

TextEditorSetup RichEditControl::MakeSetup() const
{
    TextEditorSetup setup = TextControl::MakeSetup();
    setup.isRich = true;
    // A line break counts as one character in positions and lengths. WithLineFeeds and
    // WithoutLineFeeds convert where whole texts go out or come in.
    setup.lineBreak = L"\r";
    return setup;
}

// The brush that is passed in is ignored, since the colour comes from EM_SETBKGNDCOLOR or the
// system. The replacement lives on the stack, so it is valid during this call only.
void RichEditControl::Paint(HDC dc, const RECT& client, HBRUSH)
{
    BrushHandle ground;
    ground.color = m_background == CLR_DEFAULT ? GetSysColor(COLOR_WINDOW) : m_background;
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    TextControl::Paint(dc, client, &ground);
}

void RichEditControl::OnFontChanged()
{
    const LOGFONTW& font = MakeSetup().font;
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE | CFM_FACE | CFM_WEIGHT | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT | CFM_CHARSET;
    // yHeight is in twips, 1440 to the inch, which makes 15 per pixel at 96 dpi. An lfHeight of
    // -16 gives 240 twips, or 12 points; the sign only tells how the font height is measured.
    format.yHeight = 15 * std::abs(font.lfHeight);
    format.wWeight = static_cast<uint16_t>(font.lfWeight);
    format.dwEffects = FlagIf(font.lfItalic, CFE_ITALIC) | FlagIf(font.lfUnderline, CFE_UNDERLINE) |
                       FlagIf(font.lfStrikeOut, CFE_STRIKEOUT);
    format.bCharSet = font.lfCharSet;
    std::ranges::copy(font.lfFaceName, format.szFaceName);
    m_defaultFormat = format;
    SetUp();
    // Restyling the whole text for a new font is no edit by the user, so the modified flag is put
    // back. The undo history is emptied, including the steps from before the font change.
    const bool wasModified = m_editor.IsModified();
    m_editor.SetStyle({0, m_editor.Document().Length()}, format);
    m_editor.SetModified(wasModified);
    m_editor.ClearHistory();
}

// --- Notifications --------------------------------------------------------------------------------------------------

void RichEditControl::Tell(UINT notification)
{
    // Notifications without a flag here get ~0u and are passed on whatever the mask says. With a
    // mask of 0, EN_CHANGE is dropped but a focus notification still goes out.
    const UINT asked = notification == EN_CHANGE                                  ? ENM_CHANGE
                       : notification == EN_UPDATE                                ? ENM_UPDATE
                       : notification == EN_HSCROLL || notification == EN_VSCROLL ? ENM_SCROLL
                                                                                  : ~0u;
    if (asked == ~0u || m_eventMask & asked)
        TextControl::Tell(notification);
}

void RichEditControl::OnTextChange(bool text, bool selection)
{
    // After the base call this object may be gone, so the handle is kept in a local variable.
    // IsWindow has to be the first test below, before m_eventMask or another member is read.
    const HWND window = m_window; // the parent may destroy the control
    TextControl::OnTextChange(text, selection);
    if (!IsWindow(window) || !selection || !(m_eventMask & ENM_SELCHANGE))
        return;
    SELCHANGE change;
    change.chrg = m_editor.Selection();
    change.seltyp = static_cast<WORD>(SelectionType());
    SendNotify(change.nmhdr, EN_SELCHANGE);
}

// Asks the parent whether protected text in the range may change; an answer of 0 permits it.
// Without ENM_PROTECTED nobody is asked and the change is refused.
bool RichEditControl::MayChangeProtected(CHARRANGE range)
{
    if (!(m_eventMask & ENM_PROTECTED))
        return false;
    ENPROTECTED question;
    question.msg = m_current.message;
    question.wParam = m_current.wParam;
    question.lParam = m_current.lParam;
    // The parent can tell deleting from typing by the message, so both characters are reported as
    // WM_KEYDOWN with VK_BACK. Only the copy in the question is altered, not m_current.
    if (m_current.message == WM_CHAR && (m_current.wParam == L'\b' || m_current.wParam == 0x7F)) {
        // It deletes, as the Delete key does.
        question.msg = WM_KEYDOWN;
        question.wParam = VK_BACK;
    }
    question.chrg = range;
    return SendNotify(question.nmhdr, EN_PROTECTED) == 0;
}

// --- Messages -------------------------------------------------------------------------------------------------------

// Between the line breaks of the control, one character each, and those of the world.
static std::wstring WithLineFeeds(std::wstring_view text)
{
    std::wstring result;
    for (const wchar_t character : text) {
        // "a\rb" becomes "a\r\nb", so three characters grow to four.
        result += character;
        if (character == L'\r')
            result += L'\n';
    }
    return result;
}

static std::wstring WithoutLineFeeds(std::wstring_view text)
{
    std::wstring result;
    // A line feed behind a carriage return is dropped and a lone one becomes a carriage return:
    // "a\r\nb\nc" gives "a\rb\rc".
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] != L'\n')
            result += text[i];
        else if (i == 0 || text[i - 1] != L'\r')
            result += L'\r';
    return result;
}

// A negative cpMax stands for the end of the text, and cpMin is held at or below the resulting
// end, so the range is never reversed. With a length of 10, {4, -1} gives {4, 10} and {8, 5} gives
// {5, 5}.
CHARRANGE RichEditControl::Clamp(CHARRANGE range) const
{
    const int length = m_editor.Document().Length();
    const int last = range.cpMax < 0 ? length : std::min(range.cpMax, length);
    return {std::clamp(range.cpMin, 0, last), last};
}

UINT RichEditControl::SelectionType() const
{
    const CHARRANGE range = m_editor.Selection();
    const std::wstring text = m_editor.GetText(range);
    if (text.empty())
        return SEL_EMPTY;
    // An object takes up one placeholder character in the text, so searching the string is enough
    // to find it. "ab" yields SEL_TEXT and SEL_MULTICHAR, a single object just SEL_OBJECT.
    const bool hasObject = text.find(TextObject::kCharacter) != text.npos;
    const bool hasText = text.find_first_not_of(TextObject::kCharacter) != text.npos;
    return FlagIf(hasText, SEL_TEXT) | FlagIf(hasObject, SEL_OBJECT) | FlagIf(text.size() > 1, SEL_MULTICHAR);
}

LRESULT RichEditControl::SetCharFormat(UINT where, const CHARFORMATW* format)
{
    CHARFORMAT2W change;
    // Callers may pass the short CHARFORMATW or the longer CHARFORMAT2W, and cbSize tells which.
    // The minimum keeps the copy within both structures.
    std::memcpy(static_cast<void*>(&change), format, std::min<size_t>(format->cbSize, sizeof change));
    // A shorter structure has not supplied these fields, so their mask bits are cleared; otherwise
    // the initial values in change would be applied as if the caller had asked for them.
    if (format->cbSize < sizeof change)
        change.dwMask &= ~(CFM_KERNING | CFM_WEIGHT | CFM_LCID | CFM_BACKCOLOR);
    if (where & SCF_ALL)
        m_editor.SetStyle({0, m_editor.Document().Length()}, change);
    else if (where & SCF_SELECTION)
        m_editor.SetSelectionStyle(change);
    else {
        // The change is laid over the default format, so fields outside its mask keep their
        // values. The joint mask is worked out before m_defaultFormat is overwritten and is put
        // back afterwards.
        CharStyle style;
        style.Apply(m_defaultFormat);
        style.Apply(change);
        const uint32_t mask = m_defaultFormat.dwMask | change.dwMask;
        m_defaultFormat = style;
        m_defaultFormat.dwMask = mask;
        if (m_editor.Document().Length() == 0)
            m_editor.SetStyle({0, 0}, change);
    }
    return TRUE;
}

LRESULT RichEditControl::FindText(UINT flags, FINDTEXTEXW& find) const
{
    const int length = m_editor.Document().Length();
    const bool isDown = flags & FR_DOWN;
    // Searching down goes from cpMin to a larger cpMax, searching up from cpMin to a smaller one.
    // A negative cpMax means as far as possible: with a length of 20, {5, -1} becomes 5 to 20
    // going down and 5 to 0 going up.
    CHARRANGE range{std::clamp(find.chrg.cpMin, 0, length), std::min(find.chrg.cpMax, length)};
    if (range.cpMax < 0)
        range.cpMax = isDown ? length : 0;
    const std::wstring_view text = find.lpstrText;
    // A range that runs against the direction of the search is not searched and counts as not
    // found, which gives -1 and {-1, -1}.
    const bool isEmpty = isDown ? range.cpMin > range.cpMax : range.cpMin <= range.cpMax;
    const int at = isEmpty ? -1 : m_editor.Find(text, range, flags & FR_WHOLEWORD, flags & FR_MATCHCASE);
    find.chrgText = at < 0 ? CHARRANGE{-1, -1} : CHARRANGE{at, at + int(text.size())};
    return at;
}

LRESULT RichEditControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    m_current.message = message;
    m_current.wParam = wParam;
    m_current.lParam = lParam;
    const TextDocument& document = m_editor.Document();
    // A copy from before the message is handled, whereas document refers to the live text.
    const CHARRANGE selection = m_editor.Selection();
    switch (message) {
    case WM_CREATE:
        // Fills m_defaultFormat before the base class handles the creation, so that it is ready
        // for text set from then on.
        OnFontChanged();
        return TextControl::OnMessage(message, wParam, lParam);
    case WM_SETTEXT: {
        const std::wstring text = WithoutLineFeeds(lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"");
        m_editor.SetText(text, m_defaultFormat);
        return TRUE;
    }
    case WM_GETTEXTLENGTH:
        // Counts the added line feeds too, so that a buffer of this size plus one holds what
        // WM_GETTEXT delivers.
        return WithLineFeeds(document.Text()).size();
    case WM_GETTEXT: {
        const std::wstring text = WithLineFeeds(document.Text());
        CopyText(text, reinterpret_cast<wchar_t*>(lParam), int(wParam));
        // wParam counts the terminating null, the result does not: four characters and a wParam of
        // 3 give 2. The test for zero keeps wParam - 1 from wrapping around.
        return wParam ? std::min<LRESULT>(text.size(), wParam - 1) : 0;
    }

    case EM_EXGETSEL:
        *reinterpret_cast<CHARRANGE*>(lParam) = selection;
        return 0;
    case EM_EXSETSEL: {
        const CHARRANGE range = *reinterpret_cast<const CHARRANGE*>(lParam);
        // A negative start drops the selection and leaves the caret at its former end.
        if (range.cpMin < 0)
            m_editor.Select(selection.cpMax, selection.cpMax);
        else
            m_editor.Select(range.cpMin, range.cpMax);
        return 0;
    }
    case EM_SELECTIONTYPE:
        return SelectionType();
    case EM_GETSELTEXT: {
        const std::wstring text = m_editor.GetText(selection);
        // The message carries no buffer size, so the caller must have room for the text and its
        // null. Line breaks stay single carriage returns here, unlike in WM_GETTEXT.
        CopyText(text, reinterpret_cast<wchar_t*>(lParam), int(text.size()) + 1);
        return text.size();
    }
    case EM_GETTEXTRANGE: {
        const auto& range = *reinterpret_cast<const TEXTRANGEW*>(lParam);
        const std::wstring text = m_editor.GetText(Clamp(range.chrg));
        CopyText(text, range.lpstrText, int(text.size()) + 1);
        return text.size();
    }
    case EM_FINDTEXTEXW:
        return FindText(UINT(wParam), *reinterpret_cast<FINDTEXTEXW*>(lParam));
    case EM_FINDWORDBREAK: {
        const int position = std::clamp(int(lParam), 0, document.Length());
        return wParam == WB_MOVEWORDLEFT ? m_editor.WordBefore(position) : m_editor.WordBehind(position);
    }
    case EM_EXLINEFROMCHAR:
        return TextControl::OnMessage(EM_LINEFROMCHAR, lParam, 0);
    case EM_EXLIMITTEXT:
        return TextControl::OnMessage(EM_LIMITTEXT, lParam ? lParam : 0x8000, 0);

    case EM_SETCHARFORMAT:
        return SetCharFormat(UINT(wParam), reinterpret_cast<const CHARFORMATW*>(lParam));
    case EM_GETCHARFORMAT: {
        auto* format = reinterpret_cast<CHARFORMATW*>(lParam);
        CHARFORMAT2W result = wParam & SCF_SELECTION ? m_editor.SelectionStyle() : m_defaultFormat;
        // The caller's cbSize is kept, as it limits the copy and would otherwise be overwritten by
        // it.
        result.cbSize = format->cbSize;
        std::memcpy(static_cast<void*>(format), &result, std::min<size_t>(format->cbSize, sizeof result));
        return result.dwMask;
    }
    case EM_SETRANGEFORMAT:
        // cbSize is not looked at here: lParam must point to a whole CHARFORMAT2W, and wParam to
        // the range.
        m_editor.SetStyle(Clamp(*reinterpret_cast<const CHARRANGE*>(wParam)),
                          *reinterpret_cast<const CHARFORMAT2W*>(lParam));
        return TRUE;
    case EM_GETRANGEFORMAT: {
        const CHARFORMAT2W format = m_editor.StyleOf(Clamp(*reinterpret_cast<const CHARRANGE*>(wParam)));
        *reinterpret_cast<CHARFORMAT2W*>(lParam) = format;
        return format.dwMask;
    }
    case EM_SETPARAFORMAT:
        m_editor.SetSelectionParagraphStyle(*reinterpret_cast<const PARAFORMAT2*>(lParam));
        return TRUE;
    case EM_GETPARAFORMAT: {
        const ParagraphStyle style = m_editor.SelectionParagraphStyle();
        *reinterpret_cast<PARAFORMAT2*>(lParam) = style;
        return style.dwMask;
    }
    case EM_SETBKGNDCOLOR:
        Redraw();
        // A nonzero wParam goes back to the window colour and lParam is ignored. The answer is the
        // former setting, CLR_DEFAULT if there was no colour of its own.
        return std::exchange(m_background, wParam ? CLR_DEFAULT : COLORREF(lParam));

    case EM_SETEVENTMASK:
        // Returns the former mask, so a caller can silence notifications for a while and then
        // restore it.
        return std::exchange(m_eventMask, DWORD(lParam));
    case EM_GETEVENTMASK:
        return m_eventMask;
    case EM_SETUNDOLIMIT:
        m_editor.SetUndoLimit(int(wParam));
        return wParam;
    case EM_REDO:
        return m_editor.Redo();
    case EM_CANREDO:
        return m_editor.CanRedo();
    default:
        return TextControl::OnMessage(message, wParam, lParam);
    }
}

} // namespace
