// Editing a text: selection and caret, keys and mouse, scrolling, limits. Edit controls, combo boxes and rich edit
// controls are windows around it.
#pragma once

#include "Windows/Text/TextFlow.h"

enum class LetterCase
{
    Any,
    Upper,
    Lower
};

struct TextEditorSetup : TextFlowSetup
{
    std::wstring lineBreak = L"\r\n";
    bool isReadOnly = false;
    bool takesOnlyDigits = false; // from the user
    bool scrollsSideways = true;  // else the user can't write beyond the width
    int lineWidth = 0;            // where lines break; 0: at the visible width
    LetterCase letterCase = LetterCase::Any;
};

// The control around the editor.
class TextEditorHost
{
public:
    virtual ~TextEditorHost() = default;

    // Something looks different, or has moved.
    virtual void OnTextRepaint() = 0;
    // Tells the outside of a change, of the user's and of the program's own. It may end the control: the editor returns
    // without another look at itself.
    virtual void OnTextChange(bool text, bool selection) = 0;
    // Whether anybody sees the text. If not, the caret needn't be scrolled to before FollowCaret.
    virtual bool IsTextShown() const { return true; }
    // The text reached its limit, or a key did nothing.
    virtual void OnTextFull() {}
    virtual void OnTextRefused() {}
    // Puts more than the plain text on the clipboard, or takes more from there. Otherwise false.
    virtual bool OnTextCopy(CHARRANGE) { return false; }
    virtual bool OnTextPaste() { return false; }
    // Whether protected text may change. When the answer selects something else, that is what changes.
    virtual bool MayChangeProtected(CHARRANGE range) { return true; }
};

class TextEditor
{
public:
    explicit TextEditor(TextEditorHost& host);

    const TextEditorSetup& Setup() const { return m_setup; }
    void SetUp(const TextEditorSetup& setup, SIZE visible); // the width of the setup is that of the visible part
    const TextDocument& Document() const { return m_document; }
    const TextFlow& Flow() const { return m_flow; }

    // --- Text ---
    void SetText(std::wstring_view text, const CHARFORMAT2W& format = {}); // forgets the history
    std::wstring GetText() const { return std::wstring(m_document.Text()); }
    std::wstring GetText(CHARRANGE range) const;
    // Written by the program. What can't be undone takes the history with it.
    void ReplaceSelection(std::wstring_view text, bool canUndo);
    // Formatted text, written by the program: over the selection, or instead of everything. It can be undone.
    void ReplaceSelection(const FormattedText& text);
    void ReplaceAll(const FormattedText& text);
    // The same by the user, who may not be allowed to.
    void Enter(const FormattedText& text);
    void SetLimit(int characters) { m_limit = characters; } // of what is entered
    int GetLimit() const { return m_limit; }
    bool IsModified() const { return m_isModified; }
    void SetModified(bool modified) { m_isModified = modified; }

    // The first place of a text between the positions, from the last one on when they run backwards; -1 when there is
    // none.
    int Find(std::wstring_view text, CHARRANGE range, bool wholeWord, bool matchCase) const;
    int WordBefore(int position) const;
    int WordBehind(int position) const;

    // --- Selection ---
    CHARRANGE Selection() const; // in the order of the text
    int Caret() const { return m_caret; }
    void Select(int anchor, int caret, bool scroll = false); // -1 as caret: the end of the text
    void ScrollToCaret();
    void FollowCaret(); // after changes that nobody saw

    // --- Formats ---
    CharStyle SelectionStyle() const;
    void SetSelectionStyle(const CHARFORMAT2W& change); // at the caret: of what is typed next
    void SetStyle(CHARRANGE range, const CHARFORMAT2W& change);
    CharStyle StyleOf(CHARRANGE range) const { return m_document.GetStyle(range.cpMin, range.cpMax); }
    ParagraphStyle SelectionParagraphStyle() const;
    void SetSelectionParagraphStyle(const PARAFORMAT2& change);
    void InsertObject(std::shared_ptr<TextObject> object);
    void OnObjectChange(const TextObject& object); // it has got another size or look

    // --- History and clipboard ---
    bool CanUndo() const { return m_document.CanUndo(); }
    bool CanRedo() const { return m_document.CanRedo(); }
    bool Undo();
    bool Redo();
    void ClearHistory() { m_document.ClearHistory(); }
    void SetUndoLimit(int steps) { m_document.SetUndoLimit(steps); }
    void GroupChanges(bool begin) { begin ? m_document.BeginGroup(Selection()) : m_document.EndGroup(); }
    void SuspendHistory(bool begin) { begin ? m_document.SuspendHistory() : m_document.ResumeHistory(); }
    void Copy() const;
    void Cut();
    void Paste();
    void Clear() { Enter(L"", TextChange::Single); }

    // --- What a person does ---
    bool OnKey(int key, bool shift, bool control); // whether the key means something to the editor
    void OnCharacter(wchar_t character);           // codes below the blank are letters typed with Ctrl
    void OnPress(POINT point, bool shift);
    void OnDrag(POINT point);
    void OnDoubleClick(POINT point);
    void OnWheel(int lines);

    // --- Places ---
    int CharAt(POINT point) const; // in the control
    POINT PointOf(int position) const;
    int FirstVisibleLine() const;
    POINT ScrollPosition() const { return m_scroll; }
    void ScrollTo(POINT position);

    // --- Marks below the text: they move with it, and neither its formats nor its history know them ---
    struct Mark
    {
        CHARRANGE range;
        COLORREF color;
    };
    void AddMark(const Mark& mark);
    void EraseMarks(CHARRANGE range);
    const std::vector<Mark>& Marks() const { return m_marks; }

    void Draw(HDC dc, const RECT& area, bool showSelection, bool showCaret, COLORREF text) const;

private:
    void Enter(std::wstring_view text, TextChange change, bool overtypes = false);
    void Replace(CHARRANGE range, std::wstring_view text, const CharStyle& style, TextChange change);
    std::wstring Fit(std::wstring_view text, int replaced);
    std::optional<CHARRANGE> AskToChange(CHARRANGE range);
    void Delete(int from, int to);
    void MoveCaret(int position, bool extend);
    void MoveByLines(int lines, bool extend);
    void Report(bool text, bool selection);
    void KeepScrollInside();
    void MoveMarks(int position, int removed, int inserted);
    void DrawMark(HDC dc, int x, int y, const Mark& mark) const;
    int Before(int position) const; // the place in front, a line break being one step
    int Behind(int position) const;

    TextEditorHost& m_host;
    TextEditorSetup m_setup;
    TextDocument m_document;
    TextFlow m_flow;
    SIZE m_size;
    POINT m_scroll;
    int m_anchor = 0;
    int m_caret = 0;
    int m_goalX = -1; // where the caret wants to be while it moves from line to line
    int m_limit = 32767;
    bool m_isModified = false;
    bool m_lostCaret = false; // it has moved unseen
    bool m_overtypes = false; // what is typed takes the place of what stands there
    CHARRANGE m_pressedWord;  // the word that a drag goes on from
    std::optional<CharStyle> m_typingStyle;
    std::vector<Mark> m_marks;
};
