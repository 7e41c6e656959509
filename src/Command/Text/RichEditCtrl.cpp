/*
 * Marks misspelled words in a rich edit control and puts suggestions for them into its context
 * menu. A change of the text arrives in OnContentChange, which picks the stretch to check, lets
 * the shared spelling engine list the wrong words in it, leaves out the ignored ones and redraws
 * the marks. The word at the caret is held back in m_pending while it is typed, and gets its mark
 * when the caret moves or the focus goes. The menu uses the same m_pending for the word that it is
 * about, so its commands work only after IsMispelledWordInSelection has set it.
 */
#include "Command/Text/RichEditCtrl.h"

#include "Command/Text/Resources.h"
#include "Command/Text/SpellChecker.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "JAx/Message.h"
#include "MFC/Menu.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Text/TextObject.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Dialogs/SpellCheckOptionsDlg.h"
#include "ZOUI/Resources.h"

#include <cwctype>

// A range hands the id to its handler, so the ids of the suggestions have to be consecutive:
// OnSpellSuggestion takes the distance from the first one as an index.
BEGIN_MESSAGE_MAP(QVxRichEditCtrl, CPelmTextEdit)
ON_WM_ENABLE()
ON_WM_KILLFOCUS()
ON_COMMAND(ID_TEXT_UNDO, OnEditCommand)
ON_COMMAND(ID_TEXT_CUT, OnEditCommand)
ON_COMMAND(ID_TEXT_COPY, OnEditCommand)
ON_COMMAND(ID_TEXT_DELETE, OnEditCommand)
ON_COMMAND(ID_TEXT_PASTE, OnEditCommand)
ON_COMMAND(ID_TEXT_SELECT_ALL, OnEditCommand)
ON_COMMAND_RANGE(ID_SPELL_FIRST_SUGGESTION, ID_SPELL_LAST_SUGGESTION, OnSpellSuggestion)
ON_COMMAND(ID_SPELL_IGNORE, OnSpellCheckIgnore)
ON_COMMAND(ID_SPELL_IGNORE_ALL, OnSpellCheckIgnoreAll)
ON_COMMAND(ID_SPELL_ADD, OnSpellCheckAddToDictionary)
ON_COMMAND(ID_SPELL_SETTINGS, OnSpellCheckSettings)
ON_COMMAND_RANGE(ID_HYPERLINK_EDIT, ID_HYPERLINK_REMOVE, OnHyperlinkCommand)
END_MESSAGE_MAP()

static constexpr COLORREF kWrongWordColor = 0x0000FF; // red

QVxRichEditCtrl::~QVxRichEditCtrl()
{
    // The engine serves all texts of the application: what was ignored here is only ignored here.
    if (IsBehaviorAllowed(kAllowSpellCheck))
        QVxSpellChecker::Get(false).ResetIgnoredWords();
}

// --- Commands of the text -------------------------------------------------------------------------------------------

void QVxRichEditUtil::ExecuteEditCommand(CRichEditCtrl& text, UINT id)
{
    switch (id) {
    case ID_TEXT_UNDO:
        text.Undo();
        text.Invalidate();
        break;
    case ID_TEXT_CUT:
        text.Cut();
        break;
    case ID_TEXT_COPY:
        text.Copy();
        break;
    case ID_TEXT_DELETE:
        text.Clear();
        break;
    case ID_TEXT_PASTE:
        text.Paste();
        break;
    case ID_TEXT_SELECT_ALL:
        text.SetSel(0, -1);
        break;
    }
}

// SendMessage returns only when the parent is done with the message.
void QVxRichEditCtrl::TellParent(UINT message)
{
    if (CWnd* parent = GetParent())
        parent->SendMessage(message, WPARAM(m_hWnd));
}

void QVxRichEditCtrl::OnHyperlinkCommand(UINT id)
{
    // The ids of the menu and the messages have to keep the same order: the id two behind
    // ID_HYPERLINK_EDIT sends 0xCA7 + 2 = 0xCA9, kRichEditOpenHyperlink.
    TellParent(kRichEditEditHyperlink + id - ID_HYPERLINK_EDIT);
}

void QVxRichEditCtrl::IgnoreEditorChange(bool ignore)
{
    if (CMTextEditorDialog* dialog = GetParentDialog())
        dialog->IgnoreEditorChange(ignore);
}

// The text keeps its colours: a disabled control draws what has none in grey.
void QVxRichEditCtrl::OnEnable(BOOL enable)
{
    // The control handles the message itself first; the background is chosen after that. With TRUE
    // the system's colour is used and the 0 beside it doesn't count.
    Default();
    const CMTextEditorState* state = GetTextEditorState();
    if (!enable)
        SetBackgroundColor(FALSE, GetSysColor(COLOR_BTNFACE));
    else if (state && state->IsBkColorOverriden())
        SetBackgroundColor(FALSE, state->GetBkColor());
    else
        SetBackgroundColor(TRUE, 0);
}

// --- Texts with formats ---------------------------------------------------------------------------------------------

void QVxRichEditCtrl::InsertFormattedText(const CString& text, const CHARFORMAT2W& format)
{
    // yOffset means something only if the mask names it, hence both tests.
    const bool hasMarker = format.dwMask & CFM_OFFSET && format.yOffset == kStackMarkerOffset;
    CHARFORMAT2W before;
    GetSelectionCharFormat(before);
    {
        // The block ends the group before OnContentChange runs, so checking and marking are not
        // part of it.
        const CUndoGroup group(*this);
        if (!text.IsEmpty())
            ReplaceSelEx(L"", true); // a field that was there is none any more
        // Has to come before the text, which takes the format set at the selection. With an empty
        // text this is all that happens: the selection stays and only its format changes.
        SetPlainTypingFormat(format);
        if (!text.IsEmpty())
            CRichEditCtrl::ReplaceSel(text.c_str(), TRUE);
        if (hasMarker)
            SetSelectionCharFormat(before);
    }
    // kTextReplaced has the whole text checked, not just the words around the caret.
    OnContentChange(kTextReplaced);
}

// Searches the given range for the text that the field shows, then widens the hit to the whole
// field. The result is where the hit begins, while range receives the field's bounds. Without a
// parent dialog or an editor state there is no search.
int QVxRichEditCtrl::LocateField(const KYxTextField* field, CHARRANGE& range)
{
    if (!field || !GetParentDialog() || !GetTextEditorState())
        return -1;
    // The search structure only points into this string, which therefore has to live until the
    // search is over.
    CString shown = QVxRichEditUtil::GetShownText(*field);
    ConvertFieldTextForFind(shown);
    FINDTEXTEXW find{range, shown.c_str(), {}};
    if (!FindFieldByTextString(field, find) || !GetFieldRange(find.chrgText.cpMin, range))
        return -1;
    return find.chrgText.cpMin;
}

bool QVxRichEditCtrl::CanDeleteProtectedSelection(bool caretCheck)
{
    return CPelmTextEdit::CanDeleteProtectedSelection(caretCheck) && !IsValueProtected();
}

// Whether a dimension's value is selected, which has to stay.
bool QVxRichEditCtrl::IsValueProtected()
{
    return QVxRichEditUtil::AreDimValueFieldsProtected(*this) && QVxRichEditUtil::SelectionContainsDimValueField(*this);
}

// --- Which words are wrong ------------------------------------------------------------------------------------------

void QVxRichEditCtrl::AllowSpellCheck()
{
    RestoreBehavior(kAllowSpellCheck);
    ResetSpellCheckDictionaries();
}

// Two lists are emptied: the engine's, which serves "ignore all", and this control's own words by
// position. No mark is redrawn here; that takes a call of OnContentChange.
void QVxRichEditCtrl::ResetSpellCheckDictionaries()
{
    QVxSpellChecker::Get(false).ResetIgnoredWords();
    m_ignored.clear();
}

bool QVxRichEditCtrl::IsSpellCheckEnabled() const
{
    return IsBehaviorAllowed(kAllowSpellCheck) &&
           KAxUtil::GetPreferences()->GetSpellCheckPreferences()->GetSpellCheckEnabled() && !IsReadOnly();
}

// Null: spelling isn't checked. Asked for each step, since the user may choose another dictionary in between.
QVxSpellChecker* QVxRichEditCtrl::GetSpellChecker() const
{
    if (!m_hWnd || !IsSpellCheckEnabled())
        return nullptr;
    QVxSpellChecker& checker = QVxSpellChecker::Get(true);
    return checker.IsInitialized() ? &checker : nullptr;
}

// The result keeps the length of the range, so that index i is always position range.cpMin + i.
// That's why fields and objects are overwritten and not cut out: in a range from 10, a field at 14
// to 17 becomes three tabs from index 4.
std::wstring QVxRichEditCtrl::GetTextRangeForSpellCheck(CHARRANGE range)
{
    std::wstring text = Mid(range.cpMin, range.cpMax - range.cpMin);
    if (HasFields())
        ForEachRun(range, CFM_PROTECTED | CFM_KERNING, [&](CHARRANGE run, const CHARFORMAT2W& format) {
            if (IsField(format))
                std::fill_n(text.begin() + (run.cpMin - range.cpMin), run.cpMax - run.cpMin, L'\t');
        });
    std::ranges::replace(text, TextObject::kCharacter, L'\t');
    return text;
}

// Marks inside a word, as in "don't", don't end it.
int QVxRichEditCtrl::FindWordBreakForSpellCheck(UINT code, int position, const std::wstring& text) const
{
    const int length = int(text.size());
    int at = int(FindWordBreak(code, position));
    // A mark with a blank before it, like the opening quote in: say "no", already begins the word.
    // Another step left would cross the blank into the word before.
    if (code == WB_MOVEWORDLEFT && at > 0 && at < length && std::iswpunct(text[at]) && std::iswspace(text[at - 1]))
        return at;
    // In "don't" a break at 3 or 4 touches the mark, so the search goes on until neither neighbour
    // is one. The bounds keep both indexes inside the text.
    while (at > 0 && at < length && (std::iswpunct(text[at]) || std::iswpunct(text[at - 1]))) {
        const int next = int(FindWordBreak(code, at));
        // No progress: without this the loop wouldn't end.
        if (next == at)
            break;
        at = next;
    }
    return at;
}

// Widens both ends to the borders of words; a mere caret gives the word around it. The whole text
// is fetched because FindWordBreakForSpellCheck indexes it by position in the control.
CHARRANGE QVxRichEditCtrl::WordsAround(CHARRANGE range)
{
    const std::wstring text = GetTextRangeForSpellCheck({0, int32_t(GetTextLength())});
    return {FindWordBreakForSpellCheck(WB_MOVEWORDLEFT, range.cpMin, text),
            FindWordBreakForSpellCheck(WB_MOVEWORDRIGHT, range.cpMax, text)};
}

// False: the engine failed.
bool QVxRichEditCtrl::FindWrongWords(QVxSpellChecker& checker, CHARRANGE range, std::vector<Word>& words)
{
    const std::wstring text = GetTextRangeForSpellCheck(range);
    std::wstring word, replacement;
    // After the call, offset is where the found word stands. In a range from 20, a word of four
    // letters at offset 6 is stored with position 26, and the search goes on at offset 10.
    for (size_t offset = 0; offset < text.size(); offset += word.size()) {
        const int result = checker.CheckText(text, offset, word, replacement);
        if (result < 0)
            return false;
        // An empty word wouldn't move the offset on, and the loop would never end.
        if (result == 0 || word.empty())
            break;
        words.push_back({range.cpMin + int(offset), word});
    }
    return true;
}

// Compares the position only. It relies on UpdateIgnoreWordsMap to drop entries whose word has
// changed or moved.
bool QVxRichEditCtrl::IsIgnored(const Word& word) const
{
    return m_ignored.contains(word.position);
}

// A word is ignored in its place only, and for as long as it stays the same.
bool QVxRichEditCtrl::UpdateIgnoreWordsMap(QVxSpellChecker& checker, int editPosition)
{
    bool wasDropped = false;
    for (auto each = m_ignored.begin(); each != m_ignored.end();) {
        const Word ignored{each->first, each->second};
        const CHARRANGE range = ignored.Range();
        // An ignored word at 5 to 9 stays for an edit at 12, is looked at again for one at 9,
        // where letters may have joined it, and is dropped for one at 7, since its text or place
        // may have changed.
        bool stays = range.cpMax < editPosition;
        if (range.cpMax == editPosition) {
            std::vector<Word> words;
            if (!FindWrongWords(checker, WordsAround(range), words))
                return wasDropped;
            const auto covers = [&](const Word& word) {
                return word.Range().cpMin <= range.cpMin && word.Range().cpMax >= range.cpMax;
            };
            const auto word = std::ranges::find_if(words, covers);
            stays = word != words.end() && word->text == ignored.text;
        }
        wasDropped |= !stays;
        each = stays ? std::next(each) : m_ignored.erase(each);
    }
    return wasDropped;
}

void QVxRichEditCtrl::OnContentChange(EContentChangeType type)
{
    QVxSpellChecker* checker = GetSpellChecker();
    if (!checker && type == kDictionaryChanged && m_hWnd) { // the user has turned it off
        m_pending = {};
        GetTextDocument()->EraseMarks({0, int32_t(GetTextLength())});
    }
    if (!checker)
        return;
    if (type == kTabTyped && GetFocus() && GetFocus() != this)
        return; // the tab left the control

    CHARRANGE selection;
    GetSel(selection);
    // With a selection there is no caret; −1 lies before any word, so none counts as being typed.
    const int caret = selection.cpMin == selection.cpMax ? selection.cpMin : -1;
    const CHARRANGE whole{0, int32_t(GetTextLength())};
    CHARRANGE range = whole;
    if (type == kWordIgnored)
        range = WordsAround(selection);
    else if (type != kDictionaryChanged) {
        // A typed character stands before the caret: typed at 9, it leaves the caret at 10, so the
        // edit was at 9. After a deletion the caret itself is the place.
        const bool isAtCaret = type == kCharacterDeleted || type == kTextCut || type == kTextInserted;
        const bool wasDropped = UpdateIgnoreWordsMap(*checker, isAtCaret ? selection.cpMin : selection.cpMin - 1);
        // A dropped word may stand far from the caret and needs its mark again, so the range stays
        // the whole text then.
        if (!wasDropped && type != kTextReplaced) {
            range = WordsAround(selection);
            // Such a change may span many words before the caret, so the check starts at the
            // beginning of the text.
            if (type == kTextInserted || type == kUndoOrRedo)
                range.cpMin = 0;
        }
    }
    if (range.cpMin >= range.cpMax)
        return;
    // If the engine fails, the old marks stay, as nothing has been erased yet.
    std::vector<Word> words;
    if (!FindWrongWords(*checker, range, words))
        return;

    // A pending word outside the range isn't found by this check, so it gets its mark here. If it
    // is gone, its range is empty and DrawRedSquiggle skips it.
    std::vector<CHARRANGE> marks;
    if (const CHARRANGE pending = TakePendingWord(); pending.cpMax <= range.cpMin || pending.cpMin > range.cpMax)
        marks.push_back(pending);
    for (const Word& word : words) {
        const CHARRANGE place = word.Range();
        // For a word at 5 to 9, carets from 6 to 9 count as typing it; at 5 the caret is still
        // before it.
        const bool isBeingTyped =
            (type == kCharacterTyped || type == kCharacterDeleted) && place.cpMin < caret && caret <= place.cpMax;
        if (IsIgnored(word))
            continue;
        if (isBeingTyped)
            m_pending = word;
        else
            marks.push_back(place);
    }
    // Erasing comes first, or it would wipe the new marks as well.
    GetTextDocument()->EraseMarks(range);
    DrawRedSquiggle(marks);
}

void QVxRichEditCtrl::DrawRedSquiggle(const std::vector<CHARRANGE>& ranges)
{
    for (const CHARRANGE& range : ranges)
        if (range.cpMin < range.cpMax)
            GetTextDocument()->DrawMark(range, kWrongWordColor);
}

// Where it stands; empty when it doesn't any more.
CHARRANGE QVxRichEditCtrl::TakePendingWord()
{
    // The pending word is forgotten in either case. Its text is compared because an edit may have
    // moved or changed it since.
    const Word word = std::exchange(m_pending, {});
    const bool isThere = !word.text.empty() && Mid(word.position, int(word.text.size())) == word.text;
    return isThere ? word.Range() : CHARRANGE{0, 0};
}

// Once the caret moves, the word counts as finished and is marked without asking the engine again.
void QVxRichEditCtrl::OnCursorPosChange()
{
    if (!m_pending.text.empty() && m_hWnd)
        DrawRedSquiggle({TakePendingWord()});
}

void QVxRichEditCtrl::OnKillFocus(CWnd*)
{
    OnCursorPosChange();
    Default();
}

// --- The menu -------------------------------------------------------------------------------------------------------

// The word becomes the pending one.
bool QVxRichEditCtrl::IsMispelledWordInSelection()
{
    m_pending = {};
    QVxSpellChecker* checker = GetSpellChecker();
    if (!checker)
        return false;
    CHARRANGE selection;
    GetSel(selection);
    std::vector<Word> words;
    // The result isn't needed: words found before a failure still count.
    FindWrongWords(*checker, WordsAround(selection), words);
    for (const Word& word : words) {
        const CHARRANGE place = word.Range();
        int end = place.cpMax;
        if (selection.cpMin < selection.cpMax) // a double-click takes the blanks behind a word, too
            while (Mid(end, 1) == L" ")
                ++end;
        // The selection has to lie within one word. With "teh" at 5 to 8 and a selection of 5 to
        // 9, end has grown to 9 and the word still matches.
        if (!IsIgnored(word) && place.cpMin <= selection.cpMin && selection.cpMax <= end) {
            m_pending = word;
            return true;
        }
    }
    return false;
}

void QVxRichEditCtrl::OnRightMenuPopup(CMenu* menu)
{
    CPelmTextEdit::OnRightMenuPopup(menu);
    if (IsValueProtected())
        for (const UINT id :
             std::initializer_list<UINT>{ID_MTEXT_CUT, ID_EDIT_COPY, ID_EDIT_PASTE, ID_MTEXT_FIELD_TO_TEXT})
            menu->EnableMenuItem(id, MF_GRAYED);
    if (IsEverythingSelected())
        menu->EnableMenuItem(ID_MTEXT_MENU_SELECT_ALL, MF_GRAYED);
    AddSpellCheckPopupMenu(*menu);
    AddCustomContextMenuItems(*menu);
}

void QVxRichEditCtrl::AddSpellCheckPopupMenu(CMenu& menu)
{
    constexpr size_t kDirectSuggestions = 3;
    if (!IsBehaviorAllowed(kAllowSpellCheck) || IsReadOnly())
        return; // the options are offered also while checking is off: nothing else turns it on
    // Gives a word held back its mark now, since looking for the menu's word overwrites m_pending.
    OnCursorPosChange();

    // Counts up with each entry, so that these stand above what the menu already has, in the order
    // of the calls.
    UINT position = 0;
    const auto insert = [&](UINT id, const std::wstring& text, UINT flags = MF_ENABLED) {
        menu.InsertMenu(position++, MF_BYPOSITION | MF_STRING | flags, id, text);
    };
    m_suggestions.clear();
    if (IsMispelledWordInSelection()) {
        QVxSpellChecker& checker = *GetSpellChecker();
        checker.GetSuggestions(m_pending.text, m_suggestions);
        // No more suggestions than there are ids; others would run into the ids of other commands.
        constexpr size_t kMost = ID_SPELL_LAST_SUGGESTION - ID_SPELL_FIRST_SUGGESTION + 1;
        m_suggestions.resize(std::min(m_suggestions.size(), kMost));
        CMenu others;
        // Of five suggestions, the first three go into the menu itself and the last two into a
        // submenu, which is only made when it is needed.
        for (size_t i = 0; i < m_suggestions.size(); ++i) {
            const UINT id = ID_SPELL_FIRST_SUGGESTION + UINT(i);
            if (i < kDirectSuggestions) {
                insert(id, m_suggestions[i]);
                continue;
            }
            if (!others.m_hMenu)
                others.CreatePopupMenu();
            others.AppendMenu(MF_STRING, id, m_suggestions[i]);
        }
        if (others.m_hMenu) // goes with the menu
            menu.InsertMenu(position++, MF_BYPOSITION | MF_POPUP, uintptr_t(others.Detach()),
                            JAxUtil::LoadJAxMessage(MSG_SPELL_OTHERS));
        if (!m_suggestions.empty())
            menu.InsertMenu(position++, MF_BYPOSITION | MF_SEPARATOR);
        insert(ID_SPELL_IGNORE, JAxUtil::LoadJAxMessage(MSG_SPELL_IGNORE));
        insert(ID_SPELL_IGNORE_ALL, JAxUtil::LoadJAxMessage(MSG_SPELL_IGNORE_ALL));
        insert(ID_SPELL_ADD, JAxUtil::LoadJAxMessage(MSG_SPELL_ADD),
               checker.HasCustomDictionary() ? MF_ENABLED : MF_GRAYED);
    }
    insert(ID_SPELL_SETTINGS, JAxUtil::LoadJAxMessage(MSG_SPELL_SETTINGS));
    menu.InsertMenu(position, MF_BYPOSITION | MF_SEPARATOR);
}

// Both the control itself and its parent are asked, and their entries are in place when this
// returns.
void QVxRichEditCtrl::AddCustomContextMenuItems(CMenu& menu)
{
    if (!IsBehaviorAllowed(kAllowCustomMenu))
        return;
    SendMessage(kRichEditMenuOpens, WPARAM(menu.m_hMenu));
    if (CWnd* parent = GetParent())
        parent->SendMessage(kRichEditMenuOpens, WPARAM(menu.m_hMenu));
}

void QVxRichEditCtrl::OnSpellSuggestion(UINT id)
{
    const size_t index = id - ID_SPELL_FIRST_SUGGESTION;
    // Looks again whether the word still stands there, so that no other text is replaced.
    const CHARRANGE place = TakePendingWord();
    if (index >= m_suggestions.size() || place.cpMin == place.cpMax)
        return;
    SetSel(place);
    ReplaceSelEx(m_suggestions[index], true);
}

void QVxRichEditCtrl::OnSpellCheckIgnore()
{
    if (m_pending.text.empty() || !GetSpellChecker())
        return;
    // Has to be entered before the check, which then erases the mark and skips the word.
    m_ignored.try_emplace(m_pending.position, m_pending.text);
    OnContentChange(kWordIgnored);
}

void QVxRichEditCtrl::OnSpellCheckIgnoreAll()
{
    QVxSpellChecker* checker = GetSpellChecker();
    if (m_pending.text.empty() || !checker)
        return;
    // The engine now accepts the word wherever it stands, so the whole text is checked again, and
    // the parent hears of it afterwards.
    checker->IgnoreAll(m_pending.text);
    OnContentChange(kDictionaryChanged);
    TellParent(kRichEditWordIgnored);
}

void QVxRichEditCtrl::OnSpellCheckAddToDictionary()
{
    QVxSpellChecker* checker = GetSpellChecker();
    if (m_pending.text.empty() || !checker)
        return;
    checker->AddToDictionary(m_pending.text);
    OnContentChange(kDictionaryChanged);
    TellParent(kRichEditWordAdded);
}

void QVxRichEditCtrl::OnSpellCheckSettings()
{
    // The control may be destroyed while the modal dialog is open. The handle is kept in a local
    // variable so that the test below touches no member.
    const HWND window = m_hWnd;
    ZOxSpellCheckOptionsDlg dialog(GetParentOwner());
    if (dialog.DoModal() == IDOK)
        QVxSpellChecker::Get(false).TakePreferences();
    if (!::IsWindow(window))
        return;
    // Runs after a cancelled dialog, too. If checking is off now, this removes the marks.
    OnContentChange(kDictionaryChanged);
    TellParent(kRichEditSpellingSet);
}
