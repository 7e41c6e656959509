// The text control of the text dialogs: it marks words that are spelled wrongly, and its menu offers others.
#pragma once

#include "Control/MTextEditor/PelmTextEdit.h"

#include <unordered_map>

class QVxSpellChecker;

// What the control sends to the window around it. wParam: its window; of the menu, the menu's handle.
enum RichEditMessage : UINT
{
    kRichEditMenuOpens = 0xCA3,   // the receiver may add its own entries, which then are commands of the control
    kRichEditWordIgnored = 0xCA4, // everywhere
    kRichEditWordAdded = 0xCA5,   // to the user's dictionary
    kRichEditSpellingSet = 0xCA6, // the options dialog is closed
    kRichEditEditHyperlink = 0xCA7,
    kRichEditInsertHyperlink = 0xCA8,
    kRichEditOpenHyperlink = 0xCA9,
    kRichEditCopyHyperlink = 0xCAA,
    kRichEditRemoveHyperlink = 0xCAB,
};

// What changes while it lives is undone in one step.
class QVxUndoBufferFlattener : public CUndoGroup
{
public:
    using CUndoGroup::CUndoGroup;
};

// What changes while it lives can't be undone by itself.
class QVxUndoBufferSuspender : public CUndoSuspension
{
public:
    using CUndoSuspension::CUndoSuspension;
};

namespace QVxRichEditUtil {

void ExecuteEditCommand(CRichEditCtrl& text, UINT id); // `ID_TEXT_UNDO` and its like

} // namespace QVxRichEditUtil

class QVxRichEditCtrl : public CPelmTextEdit
{
    DECLARE_MESSAGE_MAP()

public:
    ~QVxRichEditCtrl() override;

    // --- Spelling
    void AllowSpellCheck();
    void ResetSpellCheckDictionaries(); // what the user has ignored counts again
    bool IsSpellCheckEnabled() const;
    void OnContentChange(EContentChangeType type) override;
    void OnCursorPosChange() override;
    void OnRightMenuPopup(CMenu* menu) override;

    // --- Texts with formats
    // In place of the selection, without undo. The format comes from `QVxRichEditUtil::BuildCharFormat`; what is typed
    // behind a text with the stack marker doesn't get the marker.
    void InsertFormattedText(const CString& text, const CHARFORMAT2W& format);
    int LocateField(const KYxTextField* field, CHARRANGE& range); // the range to search, then the field's; −1: none
    bool CanDeleteProtectedSelection(bool caretCheck) override;

    // --- For other modules
    void IgnoreEditorChange(bool ignore);

private:
    struct Word
    {
        int position = 0;
        std::wstring text{}; // empty: none

        CHARRANGE Range() const { return {position, position + int32_t(text.size())}; }
    };

    // --- Which words are wrong
    QVxSpellChecker* GetSpellChecker() const;
    bool IsIgnored(const Word& word) const;
    std::wstring GetTextRangeForSpellCheck(CHARRANGE range); // fields are tabs in it
    int FindWordBreakForSpellCheck(UINT code, int position, const std::wstring& text) const;
    CHARRANGE WordsAround(CHARRANGE range);
    bool FindWrongWords(QVxSpellChecker& checker, CHARRANGE range, std::vector<Word>& words);
    bool UpdateIgnoreWordsMap(QVxSpellChecker& checker, int editPosition); // whether a word isn't ignored any more
    CHARRANGE TakePendingWord();
    void DrawRedSquiggle(const std::vector<CHARRANGE>& ranges);

    // --- The menu and its commands
    bool IsMispelledWordInSelection();
    bool IsValueProtected();
    void AddSpellCheckPopupMenu(CMenu& menu);
    void AddCustomContextMenuItems(CMenu& menu);
    void OnSpellSuggestion(UINT id);
    void OnSpellCheckIgnore();
    void OnSpellCheckIgnoreAll();
    void OnSpellCheckAddToDictionary();
    void OnSpellCheckSettings();
    void OnHyperlinkCommand(UINT id);
    void OnEditCommand(UINT id) { QVxRichEditUtil::ExecuteEditCommand(*this, id); }
    void TellParent(UINT message);

    void OnEnable(BOOL enable);
    void OnKillFocus(CWnd* next);

    std::unordered_map<int, std::wstring> m_ignored; // words, by position
    std::vector<std::wstring> m_suggestions;
    Word m_pending; // that is being typed, or that the menu is about
};

// Spelling isn't checked while this exists; then the whole text is.
class BlockSpellcheck
{
public:
    explicit BlockSpellcheck(QVxRichEditCtrl& control)
        : m_control(control), m_wasAllowed(control.IsBehaviorAllowed(kAllowSpellCheck))
    {
        control.BlockBehavior(kAllowSpellCheck);
    }
    BlockSpellcheck(const BlockSpellcheck&) = delete;
    BlockSpellcheck& operator=(const BlockSpellcheck&) = delete;
    ~BlockSpellcheck()
    {
        if (!m_wasAllowed)
            return;
        m_control.RestoreBehavior(kAllowSpellCheck);
        m_control.OnContentChange(CPelmRichEdit::kTextReplaced);
    }

private:
    QVxRichEditCtrl& m_control;
    bool m_wasAllowed;
};
