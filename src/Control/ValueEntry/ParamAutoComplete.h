// Completes the names of parameters while an expression is typed into an edit.
//
// The list shows the names that begin with the word at the caret. The arrow keys go into it; each name that they reach
// stands in the edit at once, and the typed word comes back when they leave the list again.
#pragma once

#include "Control/ValueEntry/ParamAutoCompleteDropDown.h"
#include "MFC/Edit.h"

#include <optional>

class QVxParamAutoComplete
{
public:
    // Posted to the edit, which answers with Update, when the caret is about to move.
    static constexpr UINT kCaretMoved = WM_USER + 22;

    using Names = std::vector<std::wstring>;
    QVxParamAutoComplete(CEdit& edit, std::function<Names()> getNames) : m_edit(edit), m_getNames(std::move(getNames))
    {
    }

    void OnTextChanged(); // opens the list, unless the program writes the text
    void OnCaretMoved();
    bool OnKeyDown(UINT key); // whether the key has been used up
    bool OnKillFocus();       // whether the list has got the focus, so that the edit is still in use

    void Hide();
    bool HasFocus() const;
    bool RestoreFocus() { return m_dropDown.RestoreFocus(); }

private:
    struct Word
    {
        int start;
        std::wstring text;

        int End() const { return start + static_cast<int>(text.size()); }
    };
    std::optional<Word> GetCurrentWord() const;
    void ReplaceCurrentWord(const std::wstring& name);

    bool EnsureDropDown();
    void Update();
    void GoBackToEdit();

    CEdit& m_edit;
    std::function<Names()> m_getNames;
    QVxParamAutoCompleteDropDown m_dropDown;
    std::optional<Word> m_typedWord; // before names from the list stood in its place
    bool m_isTyping = false;         // a key was pressed since the edit got the focus
};
