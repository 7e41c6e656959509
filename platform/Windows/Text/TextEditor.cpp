/*
 * Turns keys, typed characters, mouse and clipboard into changes of a text document, and keeps
 * caret, anchor, scroll position and coloured marks in step with it. User input is first checked
 * for read-only, protected text and room; then the document changes, its callbacks update the
 * layout and the marks, and the caret is scrolled into view. The host hears of the result last,
 * because it may act on the editor from within that call. Positions count characters of the
 * document, while points count pixels, with the scroll offset between the view and the text.
 */
#include "Windows/Text/TextEditor.h"

#include "Windows/Drawing/SystemColors.h"
#include "Windows/System/Clipboard.h"

#include <cwctype>

TextEditor::TextEditor(TextEditorHost& host) : m_host(host), m_flow(m_document)
{
    // The layout has to hear of changes that only touch formats as well, since these can alter
    // widths and line breaks.
    m_document.onChange = [this](int position, int removed, int inserted) {
        m_flow.OnChange(position, removed, inserted);
    };
    // Marks follow only real changes of characters. A change of format over 0 to 10, told as 10
    // removed and 10 inserted, would otherwise make a mark at 3 to 5 vanish in MoveMarks.
    m_document.onTextChange = [this](int position, int removed, int inserted) {
        MoveMarks(position, removed, inserted);
    };
}

void TextEditor::SetUp(const TextEditorSetup& setup, SIZE visible)
{
    m_setup = setup;
    // A line width of 0 means that the text is as wide as the control, so a new size needs another
    // call of this.
    m_setup.width = setup.lineWidth ? setup.lineWidth : visible.cx;
    m_size = visible;
    m_flow.SetUp(m_setup);
    // Must come after the layout is set up, because the bounds of scrolling are taken from its
    // height and widths.
    KeepScrollInside();
    m_host.OnTextRepaint();
}

void TextEditor::Report(bool text, bool selection)
{
    // The repaint is asked for first, as the second call may lead back into the editor. Callers
    // therefore finish all their own state before they report.
    m_host.OnTextRepaint();
    m_host.OnTextChange(text, selection); // nothing of the editor may be touched from here on
}

// --- Text -----------------------------------------------------------------------------------------------------------

static std::wstring ChangeCase(std::wstring text, LetterCase letterCase)
{
    // Each character becomes exactly one other, so the length stays the same and Fit can cut to
    // the limit before the case is changed.
    if (letterCase != LetterCase::Any)
        std::ranges::transform(text, text.begin(), letterCase == LetterCase::Upper ? std::towupper : std::towlower);
    return text;
}

void TextEditor::SetText(std::wstring_view text, const CHARFORMAT2W& format)
{
    const CHARRANGE old = Selection();
    // The new text goes on in the style of the old beginning, but without being protected, a link
    // or hidden. The given format is applied last, so it can still ask for these.
    CharStyle style = m_document.StyleAt(0);
    style.dwEffects &= ~(CFE_PROTECTED | CFE_LINK | CFE_HIDDEN);
    style.wKerning = 0;
    style.Apply(format);
    m_document.Replace(0, m_document.Length(), ChangeCase(std::wstring(text), m_setup.letterCase), style);
    // Replacing the whole text was recorded like any other change, so the history is emptied after
    // it, not before.
    m_document.ClearHistory();
    m_anchor = m_caret = 0;
    m_goalX = -1;
    m_scroll = {};
    m_isModified = false;
    Report(true, old != Selection());
}

std::wstring TextEditor::GetText(CHARRANGE range) const
{
    // The range must be in order and begin within the text: substr throws when the start lies
    // behind the end of the text, while an end that is too large is cut off.
    return std::wstring(m_document.Text().substr(range.cpMin, range.cpMax - range.cpMin));
}

// What may stand in the control of a text that is to be written there.
std::wstring TextEditor::Fit(std::wstring_view text, int replaced)
{
    std::wstring fitting;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != L'\r' && text[i] != L'\n') {
            fitting += text[i];
            continue;
        }
        if (!m_setup.isMultiLine)
            break; // the first line is what a single line takes
        // The comparison adds 1 for a CR LF pair, so that it counts as one break. With "\r" as the
        // line break, "a\r\nb" becomes "a\rb"; a lone CR or LF is a break as well.
        i += text.substr(i, 2) == L"\r\n";
        fitting += m_setup.lineBreak;
    }
    // What is replaced makes room: with a limit of 10, a text of 8 and 3 replaced, 5 characters
    // fit. The text may already be longer than the limit, as SetText doesn't check it, hence the
    // 0.
    const int room = std::max(0, m_limit - (m_document.Length() - replaced));
    if (int(fitting.size()) > room) {
        // The cut can fall in the middle of a two-character line break; the CR left over is then
        // dropped too.
        fitting.resize(room);
        if (fitting.ends_with(L'\r') && m_setup.lineBreak.size() > 1)
            fitting.pop_back();
        // The host is told, but what fits is still returned, and the caller decides whether to go
        // on with it.
        m_host.OnTextFull();
    }
    return ChangeCase(std::move(fitting), m_setup.letterCase);
}

// The common way for plain text into the document. It expects a range in order and a text that has
// been through Fit where that matters, and leaves the report to the caller, who may still have
// state to set.
void TextEditor::Replace(CHARRANGE range, std::wstring_view text, const CharStyle& style, TextChange change)
{
    // Has to be told before the change, so that undo can bring this selection back.
    m_document.SetSelection(Selection());
    m_document.Replace(range.cpMin, range.cpMax, text, style, change);
    m_anchor = m_caret = range.cpMin + static_cast<int>(text.size());
    m_goalX = -1;
    m_isModified = true;
    ScrollToCaret();
}

// Doesn't ask whether the text is read-only or protected, unlike Enter, but the limit and the line
// breaks are still seen to by Fit.
void TextEditor::ReplaceSelection(std::wstring_view text, bool canUndo)
{
    const CHARRANGE range = Selection();
    const std::wstring fitting = Fit(text, range.cpMax - range.cpMin);
    Replace(range, fitting, SelectionStyle(), TextChange::Single);
    // This drops all earlier steps as well, not just the one made here.
    if (!canUndo)
        m_document.ClearHistory();
    Report(true, true);
}

int TextEditor::Find(std::wstring_view text, CHARRANGE range, bool wholeWord, bool matchCase) const
{
    const std::wstring_view all = m_document.Text();
    const int length = static_cast<int>(text.size());
    // The last place where a match still ends inside the range: for 0 to 10 and a text of 3 it is
    // 7. A range shorter than the text gives a last place before the first, and the loop doesn't
    // run.
    const int first = std::min(range.cpMin, range.cpMax), last = std::max(range.cpMin, range.cpMax) - length;
    // A range given from back to front searches backwards: {10, 0} with a text of 3 tries 7 first
    // and 0 last.
    const int step = range.cpMin <= range.cpMax ? 1 : -1;
    const auto isPartOfWord = [&](int position) {
        return position >= 0 && position < int(all.size()) && std::iswalnum(all[position]);
    };
    const auto isSame = [&](wchar_t a, wchar_t b) {
        return a == b || (!matchCase && std::towlower(a) == std::towlower(b));
    };
    if (text.empty())
        return -1;
    // The neighbours for a whole word are looked up in the entire text, so a letter just outside
    // the range also rules a match out.
    for (int at = step > 0 ? first : last; at >= first && at <= last; at += step)
        if (std::ranges::equal(all.substr(at, length), text, isSame) &&
            (!wholeWord || (!isPartOfWord(at - 1) && !isPartOfWord(at + length))))
            return at;
    return -1;
}

void TextEditor::ReplaceSelection(const FormattedText& text)
{
    const CHARRANGE range = Selection();
    m_document.SetSelection(range);
    m_document.Replace(range.cpMin, range.cpMax, text);
    m_anchor = m_caret = range.cpMin + text.text.Length();
    m_goalX = -1;
    m_isModified = true;
    // The inserted text brings its own formats, so a style that was waiting for the old place no
    // longer applies.
    m_typingStyle.reset();
    ScrollToCaret();
    Report(true, true);
}

void TextEditor::ReplaceAll(const FormattedText& text)
{
    const CHARRANGE old = Selection();
    m_document.ReplaceAll(text);
    m_anchor = m_caret = 0;
    m_goalX = -1;
    m_scroll = {};
    m_isModified = true;
    m_typingStyle.reset();
    Report(true, old != Selection());
}

void TextEditor::Enter(const FormattedText& text)
{
    const std::optional<CHARRANGE> range = AskToChange(Selection());
    if (!range)
        return;
    // Reading the selection again in ReplaceSelection gives this same range, since AskToChange was
    // given the selection and returns the current one if it moved.
    const int room = m_limit - (m_document.Length() - (range->cpMax - range->cpMin));
    if (text.text.Length() <= room)
        return ReplaceSelection(text);
    FormattedText fitting = text;
    // The styles are cut along with the characters. Without any room the piece is empty and the
    // selection is still removed.
    fitting.text = text.text.Slice(0, std::max(0, room));
    m_host.OnTextFull();
    ReplaceSelection(fitting);
}

// What changes of what is to change, if anything may.
std::optional<CHARRANGE> TextEditor::AskToChange(CHARRANGE range)
{
    // An empty range has no characters to look at, so the style that typed text would get decides.
    const auto isProtected = [&] {
        return range.cpMin == range.cpMax ? (SelectionStyle().dwEffects & CFE_PROTECTED) != 0
                                          : m_document.HasEffect(range.cpMin, range.cpMax, CFE_PROTECTED);
    };
    // Remembered because the host may move the selection while it is asked; then the new selection
    // is what changes, not the range passed in.
    const CHARRANGE selection = Selection();
    // The order matters: a read-only text is refused without asking the host, and the host is
    // asked only about rich text that is protected.
    if (m_setup.isReadOnly || (m_setup.isRich && isProtected() && !m_host.MayChangeProtected(range))) {
        m_host.OnTextRefused();
        return std::nullopt;
    }
    return Selection() == selection ? range : Selection();
}

void TextEditor::Enter(std::wstring_view text, TextChange change, bool overtypes)
{
    CHARRANGE selection = Selection();
    // Overtyping replaces the next character, but stops at the end of the paragraph so that its
    // line break stays. In "abc" with the caret at 2 the range becomes 2 to 3; at 3 the text is
    // just inserted.
    if (overtypes && selection.cpMin == selection.cpMax && selection.cpMax < m_document.ParagraphEnd(selection.cpMax))
        ++selection.cpMax;
    const std::optional<CHARRANGE> changing = AskToChange(selection);
    if (!changing)
        return;
    const CHARRANGE range = *changing;
    const std::wstring fitting = Fit(text, range.cpMax - range.cpMin);
    // If there was text but none of it fits, the selection must not be deleted for nothing. An
    // empty text with a selection goes on, and removes it.
    if (fitting.empty() && (!text.empty() || range.cpMin == range.cpMax))
        return;
    // One character that isn't a digit refuses the whole text. An empty one passes, so deleting
    // stays possible.
    if (m_setup.takesOnlyDigits && !std::ranges::all_of(fitting, std::iswdigit))
        return m_host.OnTextRefused();
    // A single line that can't scroll takes no more than its width. The text is measured as it
    // would be after the change, and nothing is altered if it is too wide.
    if (!m_setup.scrollsSideways && !m_setup.isMultiLine && !fitting.empty()) {
        std::wstring all = GetText();
        all.replace(range.cpMin, range.cpMax - range.cpMin, fitting);
        if (TextLayout(m_setup.font, all).Size().cx > m_size.cx)
            return m_host.OnTextFull();
    }
    // Taken before the change, since Replace moves the selection from which the style is read.
    const CharStyle style = SelectionStyle();
    Replace(range, fitting, style, change);
    // At the start of a paragraph the document would offer the style of the text behind, so the
    // style of the line just left is kept for typing.
    if (m_setup.isRich && fitting == m_setup.lineBreak)
        m_typingStyle = style; // a new line goes on like the one before
    Report(true, true);
}

// --- Selection ------------------------------------------------------------------------------------------------------

CHARRANGE TextEditor::Selection() const
{
    // The anchor lies behind the caret when the selection was extended to the left, so the two are
    // put in order here.
    return {std::min(m_anchor, m_caret), std::max(m_anchor, m_caret)};
}

void TextEditor::Select(int anchor, int caret, bool scroll)
{
    const CHARRANGE old{m_anchor, m_caret};
    const int length = m_document.Length();
    m_anchor = std::clamp(anchor, 0, length);
    // A negative caret stands for the end of the text: 0 and -1 select everything.
    m_caret = caret < 0 ? length : std::min(caret, length);
    m_goalX = -1;
    // The anchor and the caret are compared one by one, so swapping them counts as a move though
    // the range stays the same.
    const bool hasMoved = old != CHARRANGE{m_anchor, m_caret};
    if (!hasMoved && !scroll)
        return;
    // Text typed after this is a new undo step. Setting the same selection without scrolling
    // returns above and leaves the running step open.
    m_document.EndTyping();
    if (hasMoved)
        m_typingStyle.reset();
    if (scroll)
        ScrollToCaret();
    Report(false, hasMoved);
}

void TextEditor::MoveCaret(int position, bool extend)
{
    Select(extend ? m_anchor : position, position, true);
}

void TextEditor::MoveByLines(int lines, bool extend)
{
    // The column is kept from the first step on, so that crossing a short line doesn't lose it.
    // This is also why Select isn't used here: it would forget the column.
    const int goal = m_goalX < 0 ? int(m_flow.CharBox(m_caret).left) : m_goalX;
    const int line = std::clamp(m_flow.LineAt(m_caret) + lines, 0, m_flow.LineCount() - 1);
    // One pixel below the top is surely inside the line, and the limit keeps the caret from
    // landing on the next one.
    const int position = std::min(m_flow.CharAt({goal, m_flow.LineTop(line) + 1}), m_flow.LastPlace(line));
    m_anchor = extend ? m_anchor : position;
    const bool moved = position != m_caret || !extend;
    m_caret = position;
    m_goalX = goal;
    m_document.EndTyping();
    m_typingStyle.reset();
    ScrollToCaret();
    Report(false, moved);
}

// --- Steps through the text -----------------------------------------------------------------------------------------

int TextEditor::Before(int position) const
{
    // A CR LF pair is stepped over as one: in "a\r\nb" this goes from 3 to 1, and Behind goes from
    // 1 to 3.
    if (position >= 2 && m_document.Text().substr(position - 2, 2) == L"\r\n")
        return position - 2;
    return std::max(0, position - 1);
}

int TextEditor::Behind(int position) const
{
    if (m_document.Text().substr(position, 2) == L"\r\n")
        return position + 2;
    return std::min(m_document.Length(), position + 1);
}

namespace {
// Moving by words and double clicks stop where this kind changes.
enum class CharKind
{
    Space,
    Word,
    Sign
};
} // namespace

static CharKind KindAt(std::wstring_view text, int index)
{
    const wchar_t character = text[index];
    if (std::iswspace(character))
        return CharKind::Space;
    // A point or comma between two digits belongs to the number, so "3.14" is one word, while the
    // point in "3." is a sign.
    const bool isInNumber = (character == L'.' || character == L',') && index > 0 && index + 1 < int(text.size()) &&
                            std::iswdigit(text[index - 1]) && std::iswdigit(text[index + 1]);
    return isInNumber || std::iswalnum(character) || character == L'_' ? CharKind::Word : CharKind::Sign;
}

int TextEditor::WordBefore(int position) const
{
    const std::wstring_view text = m_document.Text();
    // First over the spaces, then over characters of one kind: in "foo  bar" position 5 leads to 3
    // and then to 0. If only spaces were in front, the second loop ends before it looks at
    // anything.
    while (position > 0 && KindAt(text, position - 1) == CharKind::Space)
        --position;
    const int end = position;
    while (position > 0 && KindAt(text, position - 1) == KindAt(text, end - 1))
        --position;
    return position;
}

int TextEditor::WordBehind(int position) const
{
    const std::wstring_view text = m_document.Text();
    const int length = m_document.Length(), start = position;
    // Goes to the start of the next word, past the spaces: in "foo, bar" from 0 to 3, as the comma
    // is another kind, and from 3 to 5. Starting on a space, only spaces are skipped.
    while (position < length && KindAt(text, start) != CharKind::Space && KindAt(text, position) == KindAt(text, start))
        ++position;
    while (position < length && KindAt(text, position) == CharKind::Space)
        ++position;
    return position;
}

// --- Formats --------------------------------------------------------------------------------------------------------

CharStyle TextEditor::SelectionStyle() const
{
    // A style chosen for typing goes before what stands in the document, until the caret moves.
    if (m_typingStyle)
        return *m_typingStyle;
    const CHARRANGE range = Selection();
    CharStyle style = m_document.GetStyle(range.cpMin, range.cpMax);
    style.object = nullptr; // it isn't there a second time
    return style;
}

void TextEditor::SetSelectionStyle(const CHARFORMAT2W& change)
{
    const CHARRANGE range = Selection();
    if (range.cpMin != range.cpMax)
        return SetStyle(range, change);
    // Nothing in the document changes without a selection; the style waits for the next text.
    // Starting from the current one lets bold and then italic add up.
    CharStyle style = SelectionStyle();
    style.Apply(change);
    m_typingStyle = style;
}

void TextEditor::SetStyle(CHARRANGE range, const CHARFORMAT2W& change)
{
    m_document.SetSelection(Selection());
    m_document.SetStyle(range.cpMin, range.cpMax, change);
    m_isModified = true;
    Report(true, false);
}

ParagraphStyle TextEditor::SelectionParagraphStyle() const
{
    const CHARRANGE range = Selection();
    return m_document.GetParagraphStyle(range.cpMin, range.cpMax);
}

void TextEditor::SetSelectionParagraphStyle(const PARAFORMAT2& change)
{
    const CHARRANGE range = Selection();
    m_document.SetSelection(range);
    m_document.SetParagraphStyle(range.cpMin, range.cpMax, change);
    m_isModified = true;
    Report(true, false);
}

void TextEditor::InsertObject(std::shared_ptr<TextObject> object)
{
    CharStyle style = SelectionStyle();
    style.object = std::move(object);
    // The object is a single character in the text whose style holds it, so deleting, undo and
    // copying treat it like any other.
    Replace(Selection(), std::wstring(1, TextObject::kCharacter), style, TextChange::Single);
    m_typingStyle.reset();
    Report(true, true);
}

void TextEditor::OnObjectChange(const TextObject& object)
{
    const int position = m_document.PositionOf(object);
    if (position < 0)
        return;
    // Told as one character replaced by one, so that the layout measures it anew. It goes past the
    // document, which leaves history and marks alone.
    m_flow.OnChange(position, 1, 1);
    m_host.OnTextRepaint();
}

// --- History and clipboard ------------------------------------------------------------------------------------------

bool TextEditor::Undo()
{
    const std::optional<CHARRANGE> changed = m_document.Undo();
    if (!changed)
        return false;
    // The range that comes back is selected again, with the caret at its end, whereas Redo only
    // puts the caret behind what changed.
    m_anchor = changed->cpMin;
    m_caret = std::min(changed->cpMax, m_document.Length());
    m_isModified = true;
    ScrollToCaret();
    Report(true, true);
    return true;
}

bool TextEditor::Redo()
{
    const std::optional<CHARRANGE> changed = m_document.Redo();
    if (!changed)
        return false;
    m_anchor = m_caret = std::min(changed->cpMax, m_document.Length());
    m_isModified = true;
    ScrollToCaret();
    Report(true, true);
    return true;
}

void TextEditor::Copy() const
{
    const CHARRANGE range = Selection();
    // The host is asked last, when there is something to copy and no password to hide; if it
    // returns true, it has dealt with the copying itself.
    if (range.cpMin != range.cpMax && !m_setup.password && !m_host.OnTextCopy(range))
        SetClipboardText(GetText(range));
}

void TextEditor::Cut()
{
    // Checked here because Copy would silently do nothing for a password, and Clear would then
    // delete the text without a copy.
    if (m_setup.password)
        return m_host.OnTextRefused();
    Copy();
    Clear();
}

void TextEditor::Paste()
{
    if (m_host.OnTextPaste())
        return;
    const std::wstring text = GetClipboardText();
    if (!text.empty())
        Enter(text, TextChange::Single);
}

// --- What a person does ---------------------------------------------------------------------------------------------

void TextEditor::Delete(int from, int to)
{
    // At either end of the text the step leads nowhere, as Before(0) is 0, and the key is then
    // ignored without a refusal.
    if (from == to)
        return;
    const std::optional<CHARRANGE> range = AskToChange({std::min(from, to), std::max(from, to)});
    if (!range)
        return;
    Replace(*range, L"", SelectionStyle(), TextChange::Deleting);
    Report(true, true);
}

bool TextEditor::OnKey(int key, bool shift, bool control)
{
    const int line = m_flow.LineAt(m_caret);
    // As many whole lines as the view holds: 100 pixels with lines of 16 give 6. The inner limit
    // prevents a division by zero, the outer one makes a low control still move by one.
    const int page = std::max(1, int(m_size.cy) / std::max(1, m_flow.LineHeight()));
    const CHARRANGE selection = Selection();
    const bool hasSelection = selection.cpMin != selection.cpMax;
    if (!m_setup.isMultiLine && (key == VK_UP || key == VK_DOWN))
        key = key == VK_UP ? VK_LEFT : VK_RIGHT;
    switch (key) {
    case VK_LEFT:
        // Without Shift a selection collapses to its near edge instead of moving a step on. With
        // Ctrl the word is counted from the caret, selection or not.
        MoveCaret(control ? WordBefore(m_caret) : hasSelection && !shift ? selection.cpMin : Before(m_caret), shift);
        return true;
    case VK_RIGHT:
        MoveCaret(control ? WordBehind(m_caret) : hasSelection && !shift ? selection.cpMax : Behind(m_caret), shift);
        return true;
    case VK_UP:
        MoveByLines(-1, shift);
        return true;
    case VK_DOWN:
        MoveByLines(1, shift);
        return true;
    case VK_PRIOR:
        MoveByLines(-page, shift);
        return true;
    case VK_NEXT:
        MoveByLines(page, shift);
        return true;
    case VK_HOME:
        MoveCaret(control ? 0 : m_flow.LineStart(line), shift);
        return true;
    case VK_END:
        MoveCaret(control ? m_document.Length() : m_flow.LastPlace(line), shift);
        return true;
    case VK_DELETE:
        if (shift && hasSelection)
            Cut();
        else if (hasSelection)
            Clear();
        else
            Delete(m_caret, control ? WordBehind(m_caret) : Behind(m_caret));
        return true;
    case VK_INSERT:
        if (control)
            Copy();
        else if (shift)
            Paste();
        else if (m_setup.isRich)
            m_overtypes = !m_overtypes;
        return true;
    default:
        return false;
    }
}

void TextEditor::OnCharacter(wchar_t character)
{
    // Ctrl with a letter arrives as its place in the alphabet: A as 1, V as 22, Z as 26.
    constexpr auto letter = [](char key) { return wchar_t(key - 'A' + 1); }; // with Ctrl
    const CHARRANGE selection = Selection();
    switch (character) {
    case L'\b':
    case 0x7F: // Backspace with Ctrl
        if (selection.cpMin != selection.cpMax)
            return Clear();
        return Delete(m_caret, character == L'\b' ? Before(m_caret) : WordBefore(m_caret));
    case letter('A'):
        return Select(0, m_document.Length());
    case letter('C'):
        return Copy();
    case letter('V'):
        return Paste();
    case letter('X'):
        return Cut();
    case letter('Y'):
        if (!Redo())
            m_host.OnTextRefused();
        return;
    case letter('Z'):
        if (!Undo())
            m_host.OnTextRefused();
        return;
    case L'\r':
    case L'\n':
        if (m_setup.isMultiLine)
            return Enter(L"\r", TextChange::Typing);
        return m_host.OnTextRefused();
    case L'\t':
        if (m_setup.isMultiLine)
            return Enter(L"\t", TextChange::Typing);
        return;
    default:
        // Other control characters are dropped here without a refusal.
        if (character >= L' ')
            Enter(std::wstring_view(&character, 1), TextChange::Typing, m_overtypes);
    }
}

void TextEditor::OnPress(POINT point, bool shift)
{
    // Marks a plain press, so that dragging goes by characters. It is set first because MoveCaret
    // reports.
    m_pressedWord = {-1, -1};
    MoveCaret(CharAt(point), shift);
}

void TextEditor::OnDrag(POINT point)
{
    const int at = CharAt(point);
    if (m_pressedWord.cpMin < 0)
        return MoveCaret(at, true);
    // After a double click whole words are added.
    if (at < m_pressedWord.cpMin)
        return Select(m_pressedWord.cpMax, WordBefore(at + 1), true);
    Select(m_pressedWord.cpMin, at > m_pressedWord.cpMax ? WordBehind(at - 1) : m_pressedWord.cpMax, true);
}

void TextEditor::OnDoubleClick(POINT point)
{
    const std::wstring_view text = m_document.Text();
    int first = CharAt(point), last = first;
    // The character to the left when the click was behind the last one of a word.
    const bool isBehind = first > 0 && (first == m_document.Length() || KindAt(text, first) == CharKind::Space);
    if (text.empty())
        return;
    // At the end of the text there is no character to the right; isBehind covers that case, so the
    // index is valid. In "one two" a click at 3 takes its kind from the "e" and selects 0 to 3.
    const CharKind kind = KindAt(text, isBehind ? first - 1 : first);
    while (first > 0 && KindAt(text, first - 1) == kind)
        --first;
    while (last < m_document.Length() && KindAt(text, last) == kind)
        ++last;
    m_pressedWord = {first, last};
    Select(first, last, true);
}

void TextEditor::OnWheel(int lines)
{
    ScrollTo({m_scroll.x, m_scroll.y - lines * m_flow.LineHeight()});
}

// --- Places ---------------------------------------------------------------------------------------------------------

int TextEditor::CharAt(POINT point) const
{
    return m_flow.CharAt({point.x + m_scroll.x, point.y + m_scroll.y});
}

POINT TextEditor::PointOf(int position) const
{
    const RECT box = m_flow.CharBox(position);
    return {box.left - m_scroll.x, box.top - m_scroll.y};
}

int TextEditor::FirstVisibleLine() const
{
    return m_flow.LineAt(m_flow.CharAt({0, m_scroll.y}));
}

void TextEditor::ScrollTo(POINT position)
{
    const POINT old = m_scroll;
    m_scroll = position;
    KeepScrollInside();
    // Compared after the bounds are applied, so turning the wheel at the end of the text causes no
    // repaint.
    if (m_scroll != old)
        m_host.OnTextRepaint();
}

void TextEditor::KeepScrollInside()
{
    const int room = m_setup.isMultiLine ? std::max(0, m_flow.Height() - int(m_size.cy)) : 0;
    m_scroll.y = std::clamp(int(m_scroll.y), 0, room);
    m_scroll.x = std::max(0, int(m_scroll.x));
    if (!m_setup.isMultiLine && !m_setup.wraps) {
        // Text that was deleted at the end, and a control that grew, give room back.
        const int end = m_flow.CharBox(m_document.Length()).left;
        // One pixel is left for the caret: a text ending at 300 in a view of 100 scrolls to 201 at
        // most, which puts the caret in the last column.
        m_scroll.x = std::min(int(m_scroll.x), std::max(0, int(end - m_size.cx + 1)));
    }
    if (m_setup.lineWidth > m_size.cx) {
        // A text that is centered on a wide page has much empty room beside it.
        const RECT extent = m_flow.Extent();
        // Text from 200 to 900 in a view of 300 keeps the scroll between 200 and 601. The
        // condition also makes sure that the lower bound of clamp isn't above the upper one.
        if (extent.right - extent.left > m_size.cx)
            m_scroll.x = std::clamp(m_scroll.x, extent.left, extent.right - m_size.cx + 1);
    }
}

// Of a line that begins outside, as much is shown as there is room for.
void TextEditor::FollowCaret()
{
    // Catches up on the scrolling that ScrollToCaret put off while the text wasn't shown.
    if (!m_lostCaret || !m_host.IsTextShown())
        return;
    const int end = m_flow.CharBox(m_flow.LineEnd(m_flow.LineAt(m_caret))).left;
    // Puts the end of the line at the right edge, which ScrollToCaret corrects if it was too far.
    // In a view of 100 with the caret at 250, an end at 300 gives 201 and stays; an end at 600
    // gives 501, and then 217.
    if (m_flow.CharBox(m_caret).left >= m_scroll.x + m_size.cx)
        m_scroll.x = end - m_size.cx + 1;
    ScrollToCaret();
}

void TextEditor::ScrollToCaret()
{
    m_lostCaret = !m_host.IsTextShown();
    if (m_lostCaret)
        return;
    const RECT caret = m_flow.CharBox(m_caret);
    POINT to = m_scroll;
    // To the left it jumps a third of the width further, so that some text in front of the caret
    // can be seen.
    if (caret.left < to.x)
        to.x = std::max(0, int(caret.left - m_size.cx / 3));
    else if (caret.left >= to.x + m_size.cx)
        to.x = caret.left - m_size.cx + 1;
    if (caret.top < to.y)
        to.y = caret.top;
    else if (caret.bottom > to.y + m_size.cy)
        to.y = std::min(caret.top, caret.bottom - m_size.cy);
    m_scroll = to;
    KeepScrollInside();
}

// --- Marks ----------------------------------------------------------------------------------------------------------

void TextEditor::AddMark(const Mark& mark)
{
    const int length = m_document.Length();
    const CHARRANGE range{std::clamp(mark.range.cpMin, 0, length), std::clamp(mark.range.cpMax, 0, length)};
    // Empty and reversed ranges are left out, so each mark holds at least one character, which
    // DrawMark relies on.
    if (range.cpMin < range.cpMax)
        m_marks.push_back({range, mark.color});
    m_host.OnTextRepaint();
}

void TextEditor::EraseMarks(CHARRANGE range)
{
    std::vector<Mark> left;
    for (const Mark& mark : m_marks) {
        // What remains in front of and behind the range: a mark at 2 to 10 without 4 to 6 leaves 2
        // to 4 and 6 to 10. For a mark outside the range one of the parts is the whole mark and
        // the other is dropped.
        const CHARRANGE before{mark.range.cpMin, std::min(mark.range.cpMax, range.cpMin)};
        const CHARRANGE behind{std::max(mark.range.cpMin, range.cpMax), mark.range.cpMax};
        for (const CHARRANGE& part : {before, behind})
            if (part.cpMin < part.cpMax)
                left.push_back({part, mark.color});
    }
    m_marks = std::move(left);
    m_host.OnTextRepaint();
}

void TextEditor::MoveMarks(int position, int removed, int inserted)
{
    // Text put in at either edge doesn't join the mark, text inside does. With a mark at 4 to 8,
    // two characters at 4 give 6 to 10, at 8 change nothing, and at 6 give 4 to 10. An edge within
    // removed text moves to the near side of what remains.
    const auto moved = [&](int at, bool isEnd) {
        if (at < position || (isEnd && at == position))
            return at;
        return at >= position + removed ? at + inserted - removed : isEnd ? position : position + inserted;
    };
    for (Mark& mark : m_marks)
        mark.range = {moved(mark.range.cpMin, false), moved(mark.range.cpMax, true)};
    // If all the text of a mark was replaced, its start lands behind the insertion and its end in
    // front of it, so it goes.
    std::erase_if(m_marks, [](const Mark& mark) { return mark.range.cpMin >= mark.range.cpMax; });
}

void TextEditor::DrawMark(HDC dc, int x, int y, const Mark& mark) const
{
    const HPEN pen = CreatePen(PS_SOLID, 1, mark.color);
    const HGDIOBJ old = SelectObject(dc, pen);
    // The last character counts, not the end behind it, so that a mark ending at a line break
    // draws nothing on the next line.
    for (int line = m_flow.LineAt(mark.range.cpMin); line <= m_flow.LineAt(mark.range.cpMax - 1); ++line) {
        const RECT first = m_flow.CharBox(std::max(mark.range.cpMin, m_flow.LineStart(line)));
        const RECT last = m_flow.CharBox(std::min(mark.range.cpMax, m_flow.LineEnd(line)) - 1);
        std::vector<POINT> wave;
        // Points two pixels apart alternate between 1 and 3 pixels above the bottom of the line,
        // which makes the zigzag.
        for (int at = first.left; at <= last.right; at += 2)
            wave.push_back({x + at, y + last.bottom - 1 - int(wave.size() % 2) * 2});
        Polyline(dc, wave.data(), int(wave.size()));
    }
    // The pen has to be out of the device context before it is deleted.
    SelectObject(dc, old);
    DeleteObject(pen);
}

void TextEditor::Draw(HDC dc, const RECT& area, bool showSelection, bool showCaret, COLORREF text) const
{
    const CHARRANGE selection = showSelection ? Selection() : CHARRANGE{};
    // Where the start of the text would lie in the device context; scrolling moves it up and to
    // the left, out of the clipped area.
    const int x = area.left - m_scroll.x, y = area.top - m_scroll.y;
    const int saved = SaveDC(dc);
    IntersectClipRect(dc, area.left, area.top, area.right, area.bottom);
    m_flow.Draw(dc, x, y, area, selection, text, GetSysColor(COLOR_HIGHLIGHTTEXT), GetSysColor(COLOR_HIGHLIGHT));
    for (const Mark& mark : m_marks)
        DrawMark(dc, x, y, mark);
    if (showCaret) {
        const RECT box = m_flow.CharBox(m_caret);
        // Inverting what is already drawn makes the caret stand out on text and selection alike,
        // so it comes last.
        InvertRect(dc, {x + box.left, y + box.top, x + box.left + 1, y + box.bottom});
    }
    RestoreDC(dc, saved);
}
