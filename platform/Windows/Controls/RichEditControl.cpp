// Rich edit controls: text controls whose characters and paragraphs have formats of their own.
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/RichEdit.h"
#include "Windows/Controls/TextControl.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/System/Clipboard.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/Rtf.h"

#include <cstring>

namespace {

// Translates the messages of rich edit controls into calls of m_editor, which holds text, formats,
// selection and history. OnMessage takes a message first, hands what it doesn't know to
// OnRichMessage, and that passes the rest to TextControl. The two private interfaces are the
// control itself: callers get them as pointers by message, so these are good only as long as the
// control lives.
class RichEditControl : public TextControl, private IRichEditOle, private ITextDocument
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
    bool OnTextCopy(CHARRANGE range) override;
    bool OnTextPaste() override;

    int GetObjectCount() const override;
    bool GetObject(int index, REOBJECT& object) const override;
    bool InsertObject(const REOBJECT& object) override;

    void BeginEditCollection() override { m_editor.GroupChanges(true); }
    void EndEditCollection() override { m_editor.GroupChanges(false); }
    void SuspendUndo() override { m_editor.SuspendHistory(true); }
    void ResumeUndo() override { m_editor.SuspendHistory(false); }
    void LinkSelection(std::wstring_view address) override;
    void DrawMark(CHARRANGE range, COLORREF color) override { m_editor.AddMark({Clamp(range), color}); }
    void EraseMarks(CHARRANGE range) override { m_editor.EraseMarks(Clamp(range)); }
    std::vector<CHARRANGE> GetMarks() const override;

    LRESULT OnRichMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<CHARRANGE> LinkAt(POINT point) const;
    bool IsTakenByLink(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT StreamIn(UINT format, std::string_view text);
    std::string StreamOut(UINT format) const;
    FormattedText ReadText(std::string_view text, bool isRtf, const CharStyle& around) const;
    bool Paste(UINT format);
    void SetTargetWidth(bool isForDevice, int twips);
    DWORD SetOptions(UINT operation, DWORD options);
    LRESULT SetCharFormat(UINT where, const CHARFORMATW* format);
    LRESULT FindText(UINT flags, FINDTEXTEXW& find) const;
    UINT SelectionType() const;
    size_t FindObject(size_t from) const;
    int CountObjects(CHARRANGE range) const;
    CHARRANGE Clamp(CHARRANGE range) const;

    // At 0 the parent hears of no selection change, link or protected text, and protected text
    // can't be changed.
    DWORD m_eventMask = 0;
    COLORREF m_background = CLR_DEFAULT;        // the window colour
    CHARFORMAT2W m_defaultFormat;               // of text that is set as a whole
    // Filled at the start of OnMessage, so that MayChangeProtected can tell the parent which
    // message led to the change.
    MSG m_current;                              // the message that is being handled
    IRichEditOleCallback* m_callback = nullptr; // not owned
    // Set at WM_CREATE and again by SetTargetWidth; MakeSetup prefers it to what the window style
    // says.
    std::optional<bool> m_wraps;                // else as the window was made
    int m_lineWidth = 0;                        // pixels; 0: that of the window
    // Holds ECO_VERTICAL or 0; SetOptions keeps the other options in the window style.
    DWORD m_layoutOptions = 0;
};

const bool s_richEditIsRegistered = RegisterTextControl<RichEditControl>(RICHEDIT_CLASS);

// Starts from the setup of plain text controls and overrides what differs. It is built anew from
// the fields at each call, so a changed field reaches the editor with the next SetUp.
TextEditorSetup RichEditControl::MakeSetup() const
{
    TextEditorSetup setup = TextControl::MakeSetup();
    setup.isRich = true;
    // A line break is one character in the text, so positions and lengths count it once.
    // WithLineFeeds and WithoutLineFeeds convert at the borders.
    setup.lineBreak = L"\r";
    // A control with a single line doesn't wrap, whatever m_wraps says.
    setup.wraps = m_wraps.value_or(setup.wraps) && setup.isMultiLine;
    setup.lineWidth = m_lineWidth;
    return setup;
}

void RichEditControl::Paint(HDC dc, const RECT& client, HBRUSH)
{
    BrushHandle ground;
    // CLR_DEFAULT is looked up at each painting, so the ground follows the system colour until a
    // message sets another.
    ground.color = m_background == CLR_DEFAULT ? GetSysColor(COLOR_WINDOW) : m_background;
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    TextControl::Paint(dc, client, &ground);
}

// Makes the window font the default format and gives it to the whole text, replacing the fonts
// that parts of it had.
void RichEditControl::OnFontChanged()
{
    const LOGFONTW& font = MakeSetup().font;
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE | CFM_FACE | CFM_WEIGHT | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT | CFM_CHARSET;
    // Pixels become twips, 15 to each: a height of -20 gives 300 twips, which is 15 points. The
    // sign is dropped because a negative lfHeight only tells how the height is measured.
    format.yHeight = 15 * std::abs(font.lfHeight);
    format.wWeight = static_cast<uint16_t>(font.lfWeight);
    format.dwEffects = FlagIf(font.lfItalic, CFE_ITALIC) | FlagIf(font.lfUnderline, CFE_UNDERLINE) |
                       FlagIf(font.lfStrikeOut, CFE_STRIKEOUT);
    format.bCharSet = font.lfCharSet;
    std::ranges::copy(font.lfFaceName, format.szFaceName);
    m_defaultFormat = format;
    SetUp();
    // A new font is no edit of the user: the modified flag is put back after SetStyle, and the
    // history is emptied so that undo can't bring back the old font.
    const bool wasModified = m_editor.IsModified();
    m_editor.SetStyle({0, m_editor.Document().Length()}, format);
    m_editor.SetModified(wasModified);
    m_editor.ClearHistory();
}

// --- Notifications --------------------------------------------------------------------------------------------------

void RichEditControl::Tell(UINT notification)
{
    // Three kinds of notification need their bit in the event mask. All others get ~0u, which
    // stands for no bit needed, and go out regardless.
    const UINT asked = notification == EN_CHANGE                                  ? ENM_CHANGE
                       : notification == EN_UPDATE                                ? ENM_UPDATE
                       : notification == EN_HSCROLL || notification == EN_VSCROLL ? ENM_SCROLL
                                                                                  : ~0u;
    if (asked == ~0u || m_eventMask & asked)
        TextControl::Tell(notification);
}

void RichEditControl::OnTextChange(bool text, bool selection)
{
    // The handle is copied first, as after a notification the object may be gone and even m_window
    // must not be read. IsWindow then decides whether to go on.
    const HWND window = m_window; // the parent may destroy the control
    TextControl::OnTextChange(text, selection);
    if (!IsWindow(window) || !selection || !(m_eventMask & ENM_SELCHANGE))
        return;
    SELCHANGE change;
    change.chrg = m_editor.Selection();
    change.seltyp = static_cast<WORD>(SelectionType());
    SendNotify(change.nmhdr, EN_SELCHANGE);
}

// Asks the parent whether protected text may change. Without ENM_PROTECTED in the mask nobody is
// asked and the answer is no; otherwise an answer of 0 allows it.
bool RichEditControl::MayChangeProtected(CHARRANGE range)
{
    if (!(m_eventMask & ENM_PROTECTED))
        return false;
    ENPROTECTED question;
    question.msg = m_current.message;
    question.wParam = m_current.wParam;
    question.lParam = m_current.lParam;
    // Backspace arrives here as a character, but the parent is to see a key-down, so message and
    // key are replaced. lParam stays that of the character.
    if (m_current.message == WM_CHAR && (m_current.wParam == L'\b' || m_current.wParam == 0x7F)) {
        // It deletes, as the Delete key does.
        question.msg = WM_KEYDOWN;
        question.wParam = VK_BACK;
    }
    question.chrg = range;
    return SendNotify(question.nmhdr, EN_PROTECTED) == 0;
}

// Between the line breaks of the control, one character each, and those of the world.
static std::wstring WithLineFeeds(std::wstring_view text)
{
    std::wstring result;
    for (const wchar_t character : text) {
        result += character;
        if (character == L'\r')
            result += L'\n';
    }
    return result;
}

// Brings the kinds of line break down to one character: a line feed behind a carriage return is
// dropped, and one that stands alone becomes a carriage return. "a\r\nb\nc" becomes "a\rb\rc".
static std::wstring WithoutLineFeeds(std::wstring_view text)
{
    std::wstring result;
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] != L'\n')
            result += text[i];
        else if (i == 0 || text[i - 1] != L'\r')
            result += L'\r';
    return result;
}

// --- Formatted text -------------------------------------------------------------------------------------------------

static UINT RtfFormat()
{
    // Registered at the first call and kept, so copying, pasting and EM_CANPASTE use the same
    // number.
    static const UINT format = RegisterClipboardFormat(L"Rich Text Format");
    return format;
}

// Turns bytes into formatted text without touching the document; the callers decide where it goes.
// The style around is that of the place where the text will stand.
FormattedText RichEditControl::ReadText(std::string_view text, bool isRtf, const CharStyle& around) const
{
    // Text that was announced as RTF but doesn't look like it is taken as plain UTF-8. All of it
    // gets the style around and the paragraph format of the selection.
    if (!isRtf || !IsRtf(text)) {
        const std::wstring plain = WithoutLineFeeds(FromUtf8(text));
        const int length = int(plain.size());
        const ParagraphStyle paragraph = m_editor.SelectionParagraphStyle();
        return {{plain, {length, around}, {length, paragraph}}, around, paragraph, std::nullopt};
    }
    RtfReaderSetup setup;
    // Face, height and colour hold until the text says otherwise; effects and fields don't go on in it.
    constexpr uint32_t kGoesOn = CFM_FACE | CFM_CHARSET | CFM_SIZE | CFM_COLOR | CFM_LCID;
    CHARFORMAT2W start = around;
    // Apply goes by the mask, so narrowing it keeps bold, links and the like of the surroundings
    // out of the text that is read.
    start.dwMask = kGoesOn;
    setup.start.Apply(start);
    // The plain style comes from the default format instead of the surroundings, cut down to the
    // same properties.
    start = m_defaultFormat;
    start.dwMask &= kGoesOn;
    setup.plain.Apply(start);
    // The callback may refuse a class of objects, and the reader then gets null for it. Without a
    // callback each class is tried.
    setup.makeObject = [this](const JAxGUID& id) -> std::shared_ptr<TextObject> {
        const bool isRefused = m_callback && m_callback->QueryInsertObject(id) == RichEditAnswer::Refuse;
        return isRefused ? nullptr : TextObjectClass::Create(id);
    };
    return ReadRtf(text, setup);
}

LRESULT RichEditControl::StreamIn(UINT format, std::string_view text)
{
    const bool isRtf = format & SF_RTF;
    // With SFF_SELECTION the text takes the place of the selection and starts from its style. Else
    // the whole text is replaced and starts from the default format.
    if (format & SFF_SELECTION)
        m_editor.ReplaceSelection(ReadText(text, isRtf, m_editor.SelectionStyle()));
    else {
        CharStyle style;
        style.Apply(m_defaultFormat);
        m_editor.ReplaceAll(ReadText(text, isRtf, style));
    }
    return text.size();
}

std::string RichEditControl::StreamOut(UINT format) const
{
    const TextDocument& document = m_editor.Document();
    const CHARRANGE range = format & SFF_SELECTION ? m_editor.Selection() : CHARRANGE{0, document.Length()};
    // SF_RTFNOOBJS is both low bits together, so both must be compared: 0x8002 writes objects,
    // 0x8003 leaves them out. The test for SF_RTF is true for either.
    if (format & SF_RTF)
        return WriteRtf(document, range.cpMin, range.cpMax, (format & SF_RTFNOOBJS) != SF_RTFNOOBJS);
    // What is to be read: addresses of hyperlinks are hidden.
    std::wstring text;
    const TextFragment part = document.Slice(range.cpMin, range.cpMax);
    // Goes through the runs of equal style, so a hidden run is left out as a whole.
    part.characters.ForEach(0, part.Length(), [&](int from, int to, const CharStyle& style) {
        if (!(style.dwEffects & CFE_HIDDEN))
            text += part.text.substr(from, to - from);
    });
    // The placeholder character of an object means nothing in plain text, so a blank stands for
    // it.
    std::ranges::replace(text, TextObject::kCharacter, L' ');
    return ToUtf8(WithLineFeeds(text));
}

// --- Clipboard ------------------------------------------------------------------------------------------------------

template <class Character> static std::vector<std::byte> ToBytes(const std::basic_string<Character>& text)
{
    const auto* first = reinterpret_cast<const std::byte*>(text.c_str());
    // The terminating zero is copied too, as readers of the clipboard look for it: "ab" in UTF-16
    // makes 6 bytes.
    return {first, first + (text.size() + 1) * sizeof(Character)};
}

// Puts the selection on the clipboard as Unicode text and as RTF. The answer is true even if the
// clipboard can't be opened.
bool RichEditControl::OnTextCopy(CHARRANGE range)
{
    RichEditData data;
    const std::string plain = StreamOut(SF_TEXT | SFF_SELECTION);
    data[CF_UNICODETEXT] = ToBytes(ToUtf16(FromUtf8(plain)));
    data[RtfFormat()] = ToBytes(StreamOut(SF_RTF | SFF_SELECTION));
    if (m_callback)
        m_callback->GetClipboardData(range, data);
    if (!OpenClipboard(m_window))
        return true;
    EmptyClipboard();
    for (auto& [format, bytes] : data)
        SetClipboardData(format, std::move(bytes));
    CloseClipboard();
    return true;
}

bool RichEditControl::OnTextPaste()
{
    return Paste(0);
}

// Pastes in a given format, or with 0 in the best one there is. The answer is true in every case,
// also when nothing could be pasted.
bool RichEditControl::Paste(UINT format)
{
    RichEditData data;
    if (!OpenClipboard(m_window))
        return true;
    // Everything is copied out and the clipboard closed before the callback runs, so that isn't
    // kept waiting by an open clipboard and sees all formats at once.
    for (const UINT each : GetClipboardFormats())
        data[each] = *GetClipboardData(each);
    if (const auto text = GetClipboardData(CF_UNICODETEXT))
        data[CF_UNICODETEXT] = *text;
    CloseClipboard();

    const HWND window = m_window;
    if (m_callback && m_callback->QueryAcceptData(data, format, true) == RichEditAnswer::Refuse)
        return true;
    // The callback may have destroyed the control; from here on members are used again.
    if (!IsWindow(window))
        return true;
    // RTF is preferred because it keeps the formats; the plain text is what remains.
    if (!format)
        format = data.contains(RtfFormat()) ? RtfFormat() : UINT(CF_UNICODETEXT);
    // CF_TEXT is served from the Unicode text, as there is no reader for the older format here.
    const auto found = data.find(format == CF_TEXT ? UINT(CF_UNICODETEXT) : format);
    if (found == data.end())
        return true;
    const std::vector<std::byte>& bytes = found->second;
    // Any format but Unicode text goes to the RTF reader, up to its first zero byte. ReadText
    // takes it as plain text if it isn't RTF.
    if (found->first != CF_UNICODETEXT) {
        std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        text = text.substr(0, text.find('\0'));
        m_editor.Enter(ReadText(text, true, m_editor.SelectionStyle()));
        return true;
    }
    std::u16string text(bytes.size() / sizeof(char16_t), u'\0');
    // Copied instead of cast, since the bytes needn't be aligned for char16_t. An odd byte at the
    // end is left behind.
    std::memcpy(text.data(), bytes.data(), text.size() * sizeof(char16_t));
    // A line break may take two units for one character, hence the factor: a limit of 10 lets 22
    // units through.
    const size_t most = 2 * (size_t(m_editor.GetLimit()) + 1); // what lies behind has no room, however lines break
    text.resize(std::min({text.find(u'\0'), text.size(), most}));
    m_editor.Enter(ReadText(ToUtf8(FromUtf16(text)), false, m_editor.SelectionStyle()));
    return true;
}

// --- Objects and marks ----------------------------------------------------------------------------------------------

// Text of other programs may have the character without an object.
size_t RichEditControl::FindObject(size_t from) const
{
    const TextDocument& document = m_editor.Document();
    const std::wstring_view text = document.Text();
    size_t at = text.find(TextObject::kCharacter, from);
    while (at != text.npos && !document.StyleOf(int(at)).object)
        at = text.find(TextObject::kCharacter, at + 1);
    return at;
}

int RichEditControl::CountObjects(CHARRANGE range) const
{
    int count = 0;
    // The end of the range isn't part of it. When no object is left, npos is larger than any end
    // and stops the loop.
    for (size_t at = FindObject(range.cpMin); at < size_t(range.cpMax); at = FindObject(at + 1))
        ++count;
    return count;
}

int RichEditControl::GetObjectCount() const
{
    return CountObjects({0, m_editor.Document().Length()});
}

bool RichEditControl::GetObject(int index, REOBJECT& object) const
{
    const CHARRANGE selection = m_editor.Selection();
    // An index counts objects from the start of the text, 0 being the first; REO_IOB_SELECTION
    // starts at the selection instead.
    size_t at = FindObject(index == REO_IOB_SELECTION ? selection.cpMin : 0);
    for (; index > 0 && at != std::wstring_view::npos; --index)
        at = FindObject(at + 1);
    // An object in the selection counts, and with an empty selection the one right behind the
    // caret: at 5 the bound is max(5, 6), so an object at 5 is found and one at 6 isn't.
    if (at == std::wstring_view::npos ||
        (index == REO_IOB_SELECTION && int(at) >= std::max(selection.cpMax, selection.cpMin + 1)))
        return false;
    const std::shared_ptr<TextObject>& found = m_editor.Document().StyleOf(int(at)).object;
    object.cp = int32_t(at);
    object.clsid = found->GetClassId();
    object.poleobj = found;
    object.dwFlags = found->flags;
    return true;
}

bool RichEditControl::InsertObject(const REOBJECT& object)
{
    if (!object.poleobj)
        return false;
    object.poleobj->flags = object.dwFlags;
    // Inserting works at the selection, so for another place the caret is moved there first.
    if (object.cp != REO_CP_SELECTION)
        m_editor.Select(object.cp, object.cp);
    m_editor.InsertObject(object.poleobj);
    return true;
}

std::vector<CHARRANGE> RichEditControl::GetMarks() const
{
    std::vector<CHARRANGE> ranges;
    for (const TextEditor::Mark& mark : m_editor.Marks())
        ranges.push_back(mark.range);
    return ranges;
}

// --- Links ----------------------------------------------------------------------------------------------------------

void RichEditControl::LinkSelection(std::wstring_view address)
{
    const HWND window = m_window;
    const CHARRANGE range = m_editor.Selection();
    if (range.cpMin == range.cpMax)
        return;
    const TextFragment old = m_editor.Document().Slice(range.cpMin, range.cpMax);
    FormattedText made;
    const auto append = [&](std::wstring_view text, CharStyle style) {
        const int length = int(text.size());
        made.text.Append({std::wstring(text), {length, style}, {length, old.paragraphs.At(0)}});
    };
    if (!address.empty()) {
        // The address takes the style of the first selected character and is hidden. LinkAt and
        // StreamOut tell it from the visible text by that effect.
        CharStyle style = old.characters.At(0);
        style.dwEffects |= CFE_HIDDEN | CFE_LINK;
        append(L"HYPERLINK \"" + std::wstring(address) + L"\"", style);
    }
    old.characters.ForEach(0, old.Length(), [&](int from, int to, CharStyle style) {
        constexpr uint32_t kAddress = CFE_HIDDEN | CFE_LINK;
        // Both effects together mark an old address. Skipping it keeps a link that is made anew
        // from getting two.
        if ((style.dwEffects & kAddress) == kAddress)
            return; // where the text has led until now
        style.dwEffects = address.empty() ? style.dwEffects & ~CFE_LINK : style.dwEffects | CFE_LINK;
        append(std::wstring_view(old.text).substr(from, to - from), style);
    });
    // Linking four characters at 10 to "x" puts 13 hidden ones in front, so the end is 10 + 13 + 4
    // = 27.
    const int end = range.cpMin + made.text.Length();
    // What follows the selection keeps its style, and the last paragraph its format.
    made.styleBehind = m_editor.Document().StyleOf(range.cpMax);
    made.lastParagraph = m_editor.SelectionParagraphStyle();
    m_editor.ReplaceSelection(made);
    // Replacing the text may notify the parent, which may destroy the control.
    if (IsWindow(window))
        m_editor.Select(range.cpMin, end);
}

// Finds the whole visible link under a point, or nothing if the point is beside the text.
std::optional<CHARRANGE> RichEditControl::LinkAt(POINT point) const
{
    const TextDocument& document = m_editor.Document();
    const auto isSeen = [&](int at) {
        return at >= 0 && at < document.Length() &&
               (document.StyleOf(at).dwEffects & (CFE_LINK | CFE_HIDDEN)) == CFE_LINK;
    };
    int at = m_editor.CharAt(point); // the nearest place between two characters
    const POINT place = m_editor.PointOf(at);
    // CharAt gives a gap, not a character. Left of gap 5 the point is on character 4, right of it
    // on character 5.
    if (point.x < place.x)
        --at;
    // The second test rules out points past the right edge of the character, such as the empty
    // space behind a line.
    if (!isSeen(at) || (point.x > place.x && m_editor.PointOf(at + 1).x < point.x))
        return std::nullopt;
    CHARRANGE link{at, at + 1};
    // Grows to both sides while characters are seen links. Hidden addresses and the ends of the
    // text stop it, as isSeen is false there.
    while (isSeen(link.cpMin - 1))
        --link.cpMin;
    while (isSeen(link.cpMax))
        ++link.cpMax;
    return link;
}

bool RichEditControl::IsTakenByLink(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The place is looked up only if the parent wants to hear of links.
    const std::optional<CHARRANGE> link = m_eventMask & ENM_LINK ? LinkAt(PointInText(lParam)) : std::nullopt;
    if (!link)
        return false;
    ENLINK click;
    click.msg = message;
    click.wParam = wParam;
    click.lParam = lParam;
    click.chrg = *link;
    return SendNotify(click.nmhdr, EN_LINK) != 0;
}

// --- Lines ----------------------------------------------------------------------------------------------------------

void RichEditControl::SetTargetWidth(bool isForDevice, int twips)
{
    // Lines of 65 feet never break; nor can they be aligned to the right.
    constexpr int kTwipsPerPixel = 15, kEndless = 0x10000;
    const int width = twips / kTwipsPerPixel;
    m_wraps = isForDevice ? width > 0 && width < kEndless : twips == 0;
    m_lineWidth = isForDevice && *m_wraps ? width : 0;
    SetUp();
    Redraw();
}

DWORD RichEditControl::SetOptions(UINT operation, DWORD options)
{
    constexpr DWORD kStyles = ECO_AUTOVSCROLL | ECO_AUTOHSCROLL | ECO_NOHIDESEL | ECO_READONLY | ECO_WANTRETURN;
    // The options are put together from the window style and m_layoutOptions, and split up again
    // below.
    const DWORD old = (Style() & kStyles) | m_layoutOptions;
    const DWORD changed = operation == ECOOP_SET   ? options
                          : operation == ECOOP_OR  ? old | options
                          : operation == ECOOP_AND ? old & options
                                                   : old ^ options;
    // EM_GETOPTIONS relies on this: it adds 0 and gets the options without a new layout.
    if (changed == old)
        return old;
    m_layoutOptions = changed & ECO_VERTICAL;
    SetWindowLongPtr(m_window, GWL_STYLE, (Style() & ~kStyles) | (changed & kStyles));
    // Comes last, so that the editor is set up from the new style and options.
    SetUp();
    return changed;
}

// --- Messages -------------------------------------------------------------------------------------------------------

CHARRANGE RichEditControl::Clamp(CHARRANGE range) const
{
    const int length = m_editor.Document().Length();
    const int last = range.cpMax < 0 ? length : std::min(range.cpMax, length);
    return {std::clamp(range.cpMin, 0, last), last};
}

UINT RichEditControl::SelectionType() const
{
    const CHARRANGE range = m_editor.Selection();
    const int length = range.cpMax - range.cpMin;
    if (length == 0)
        return SEL_EMPTY;
    const int objects = CountObjects(range);
    // Each object takes one character, so a length above their number means text. A single object
    // gives SEL_OBJECT alone; one object among three characters sets all three bits.
    return FlagIf(length > objects, SEL_TEXT) | FlagIf(objects > 0, SEL_OBJECT) | FlagIf(length > 1, SEL_MULTICHAR);
}

LRESULT RichEditControl::SetCharFormat(UINT where, const CHARFORMATW* format)
{
    CHARFORMAT2W change;
    // Callers may pass the shorter structure. No more than cbSize is read, and the mask bits of
    // fields it doesn't have are cleared, so their contents are not applied.
    std::memcpy(static_cast<void*>(&change), format, std::min<size_t>(format->cbSize, sizeof change));
    if (format->cbSize < sizeof change)
        change.dwMask &= ~(CFM_KERNING | CFM_WEIGHT | CFM_LCID | CFM_BACKCOLOR);
    // SCF_ALL wins over SCF_SELECTION if both are set; with neither the default format is changed.
    if (where & SCF_ALL)
        m_editor.SetStyle({0, m_editor.Document().Length()}, change);
    else if (where & SCF_SELECTION)
        m_editor.SetSelectionStyle(change);
    else {
        CharStyle style;
        style.Apply(m_defaultFormat);
        style.Apply(change);
        // The new default has what either format had set, the change winning where both do. The
        // mask is joined beforehand and put back, as the assignment overwrites it.
        const uint32_t mask = m_defaultFormat.dwMask | change.dwMask;
        m_defaultFormat = style;
        m_defaultFormat.dwMask = mask;
        // Without text there is nothing that could keep an older format, so the change holds there
        // at once.
        if (m_editor.Document().Length() == 0)
            m_editor.SetStyle({0, 0}, change);
    }
    return TRUE;
}

// Searches a range in either direction and reports the place both as the result and in chrgText,
// {7, 10} for three characters found at 7.
LRESULT RichEditControl::FindText(UINT flags, FINDTEXTEXW& find) const
{
    const int length = m_editor.Document().Length();
    const bool isDown = flags & FR_DOWN;
    CHARRANGE range{std::clamp(find.chrg.cpMin, 0, length), std::min(find.chrg.cpMax, length)};
    // A negative end means as far as possible: with 20 characters {5, -1} becomes {5, 20}
    // downwards and {5, 0} upwards.
    if (range.cpMax < 0)
        range.cpMax = isDown ? length : 0;
    const std::wstring_view text = find.lpstrText;
    // Upwards the range runs from cpMin down to cpMax, so it is the other way round. A range
    // against the direction finds nothing.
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
    const CHARRANGE selection = m_editor.Selection();
    switch (message) {
    case WM_CREATE:
        // Must come before OnFontChanged, whose SetUp already uses it.
        m_wraps = MakeSetup().wraps; // scrolling may be switched later, without new lines
        OnFontChanged();
        return TextControl::OnMessage(message, wParam, lParam);
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP: {
        const HWND window = m_window;
        const bool isTaken = IsTakenByLink(message, wParam, lParam);
        // The parent is asked first. If it took the click or destroyed the control, TextControl
        // must not see the message.
        return isTaken || !IsWindow(window) ? 0 : TextControl::OnMessage(message, wParam, lParam);
    }
    case WM_SETTEXT: {
        const std::wstring text = WithoutLineFeeds(lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"");
        m_editor.SetText(text, m_defaultFormat);
        return TRUE;
    }
    case WM_GETTEXTLENGTH:
        // Counts line breaks as the two characters that WM_GETTEXT delivers: "ab\rc" has 5 here
        // and 4 for EM_GETTEXTLENGTHEX.
        return WithLineFeeds(document.Text()).size();
    case WM_GETTEXT: {
        const std::wstring text = WithLineFeeds(document.Text());
        CopyText(text, reinterpret_cast<wchar_t*>(lParam), int(wParam));
        // The room includes the terminating zero, so 10 gives at most 9 characters. Room 0 is
        // handled apart, as 0 - 1 would wrap around.
        return wParam ? std::min<LRESULT>(text.size(), wParam - 1) : 0;
    }

    case EM_EXGETSEL:
        *reinterpret_cast<CHARRANGE*>(lParam) = selection;
        return 0;
    case EM_EXSETSEL: {
        const CHARRANGE range = *reinterpret_cast<const CHARRANGE*>(lParam);
        // A negative start drops the selection and leaves the caret at its end.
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
        // The message carries no size, so the caller's buffer must have room for the text and its
        // zero. EM_GETTEXTRANGE has the same rule.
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
        // The position comes in lParam here, but the older message expects it in wParam.
        return TextControl::OnMessage(EM_LINEFROMCHAR, lParam, 0);
    case EM_EXLIMITTEXT:
        // No limit given means 0x8000 characters.
        return TextControl::OnMessage(EM_LIMITTEXT, lParam ? lParam : 0x8000, 0);

    case EM_SETCHARFORMAT:
        return SetCharFormat(UINT(wParam), reinterpret_cast<const CHARFORMATW*>(lParam));
    case EM_GETCHARFORMAT: {
        auto* format = reinterpret_cast<CHARFORMATW*>(lParam);
        CHARFORMAT2W result = wParam & SCF_SELECTION ? m_editor.SelectionStyle() : m_defaultFormat;
        // The caller's size is put back first; the copy would otherwise overwrite it. No more than
        // that size is written.
        result.cbSize = format->cbSize;
        std::memcpy(static_cast<void*>(format), &result, std::min<size_t>(format->cbSize, sizeof result));
        return result.dwMask;
    }
    case EM_SETRANGEFORMAT:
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
        return std::exchange(m_background, wParam ? CLR_DEFAULT : COLORREF(lParam));

    case EM_UPDATEOBJECT:
        m_editor.OnObjectChange(*reinterpret_cast<const TextObject*>(lParam));
        return 0;
    case EM_SETEVENTMASK:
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
        return OnRichMessage(message, wParam, lParam);
    }
}

LRESULT RichEditControl::OnRichMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case EM_STREAMIN:
        return StreamIn(UINT(wParam), *reinterpret_cast<const std::string_view*>(lParam));
    case EM_STREAMOUT: {
        const std::string text = StreamOut(UINT(wParam));
        reinterpret_cast<std::string*>(lParam)->append(text);
        return text.size();
    }
    case EM_GETOLEINTERFACE:
        *reinterpret_cast<IRichEditOle**>(lParam) = this;
        return TRUE;
    case EM_GETDOCUMENT:
        *reinterpret_cast<ITextDocument**>(lParam) = this;
        return TRUE;
    case EM_SETOLECALLBACK:
        m_callback = reinterpret_cast<IRichEditOleCallback*>(lParam);
        return TRUE;
    case EM_CANPASTE:
        // Asks for the same formats that Paste(0) chooses from; a control that is only read
        // accepts none.
        return !m_editor.Setup().isReadOnly &&
               (wParam ? IsClipboardFormatAvailable(UINT(wParam))
                       : IsClipboardFormatAvailable(CF_UNICODETEXT) || IsClipboardFormatAvailable(RtfFormat()));
    case EM_PASTESPECIAL:
        Paste(UINT(wParam));
        return 0;
    case EM_SETTARGETDEVICE:
        SetTargetWidth(wParam, int(lParam));
        return TRUE;
    case EM_SETOPTIONS:
        return SetOptions(UINT(wParam), DWORD(lParam));
    case EM_GETOPTIONS:
        // Adding no bits reads the options without changing them.
        return SetOptions(ECOOP_OR, 0);
    case EM_GETTEXTLENGTHEX:
        return m_editor.Document().Length();
    case EM_CHARFROMPOS:
        return m_editor.CharAt(PointInText(lParam)); // a long text has more than fit into half an answer
    default:
        return TextControl::OnMessage(message, wParam, lParam);
    }
}

} // namespace
