// The text control of the text dialogs: it marks words that are spelled wrongly, and its menu offers others.
#pragma once

#include "Control/MTextEditor/PelmTextEdit.h"

#include <unordered_map>

class QVxRichEditCtrl : public CPelmTextEdit
{
public:
    static constexpr uint64_t kSpellCheck = 0x2000; // behaviours
    static constexpr uint64_t kCustomMenu = 0x4000;

    ~QVxRichEditCtrl() override;

    // --- Spelling
    void AllowSpellCheck();
    void ResetSpellCheckDictionaries(); // what the user has ignored counts again
    bool IsSpellCheckEnabled() const;
    void OnContentChange(EContentChangeType type) override;
    void OnCursorPosChange() override;
    void OnRightMenuPopup(CMenu* menu) override;

    // --- Texts with formats
    int LocateField(const KYxTextField* field, CHARRANGE& range); // −1: it isn't there
    void IgnoreEditorChange(bool ignore);

private:
    struct Word
    {
        int position = 0;
        std::wstring text{}; // empty: none
    };

    int FindWordBreakForSpellCheck(int code, int position);
    int GetTextRangeForSpellCheck(int start, int end, std::wstring& text);
    bool UpdateIgnoreWordsMap(int editPosition); // whether a word isn't ignored any more
    bool DrawRedSquiggle(const std::vector<std::pair<int, int>>& ranges, bool draw);
    bool IsMispelledWordInSelection();
    void AddSpellCheckPopupMenu(CMenu& menu);
    void AddCustomContextMenuItems(CMenu& menu);

    std::unordered_map<int, std::wstring> m_ignored; // words, by position
    std::vector<std::wstring> m_suggestions;
    Word m_pending; // that is being typed, or that the menu is about
};
