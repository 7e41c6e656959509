#include "Control/ValueEntry/ParamAutoComplete.h"

#include <cwctype>

namespace {

bool IsWordCharacter(wchar_t c)
{
    return c == L'_' || std::iswalnum(c);
}

bool StartsWith(const CString& name, const CString& start)
{
    return name.Left(start.GetLength()).CompareNoCase(start) == 0;
}

} // namespace

// --- What the edit tells

void QVxParamAutoComplete::OnTextChanged()
{
    if (m_isTyping && GetFocus() == m_edit.GetSafeHwnd())
        Update();
}

void QVxParamAutoComplete::OnCaretMoved()
{
    if (m_dropDown.IsShown() && GetFocus() == m_edit.GetSafeHwnd())
        Update();
}

bool QVxParamAutoComplete::OnKeyDown(UINT key)
{
    m_isTyping = true;
    if (!m_dropDown.IsShown())
        return false;
    switch (key) {
    case VK_ESCAPE:
        Hide();
        return true;
    case VK_UP:
        m_typedWord = GetCurrentWord();
        m_dropDown.SelectLast();
        return true;
    case VK_DOWN:
        m_typedWord = GetCurrentWord();
        m_dropDown.SelectFirst();
        return true;
    case VK_LEFT:
    case VK_RIGHT:
        m_edit.PostMessage(kCaretMoved);
        return false;
    default:
        return false;
    }
}

bool QVxParamAutoComplete::OnKillFocus()
{
    if (HasFocus())
        return true;
    m_isTyping = false;
    Hide();
    return false;
}

// --- The list

void QVxParamAutoComplete::Hide()
{
    if (m_dropDown.IsShown())
        m_dropDown.Hide();
}

bool QVxParamAutoComplete::HasFocus() const
{
    const HWND focus = GetFocus();
    return m_dropDown.IsShown() && (focus == m_dropDown.m_hWnd || IsChild(m_dropDown.m_hWnd, focus));
}

bool QVxParamAutoComplete::EnsureDropDown()
{
    if (m_dropDown.m_hWnd)
        return true;
    if (!m_dropDown.Create(m_edit.GetParent()))
        return false;
    m_dropDown.SetListFont(m_edit.GetFont());
    m_dropDown.onPick = [this](const std::wstring& name) { ReplaceCurrentWord(name); };
    m_dropDown.onClose = [this] {
        Hide();
        m_edit.SetFocus();
    };
    m_dropDown.onBackToEdit = [this] { GoBackToEdit(); };
    m_dropDown.onClickOutside = [this](HWND clicked) {
        if (clicked != m_edit.m_hWnd && !IsChild(m_edit.m_hWnd, clicked))
            Hide();
    };
    return true;
}

void QVxParamAutoComplete::Update()
{
    const std::optional<Word> word = GetCurrentWord();
    Names names = word ? m_getNames() : Names();
    std::erase_if(names, [&](const std::wstring& name) { return !StartsWith(name, word->text); });
    if (names.empty() || !EnsureDropDown()) {
        Hide();
        return;
    }
    m_dropDown.SetItems(names);
    CPoint place = m_edit.PosFromChar(word->start);
    m_edit.ClientToScreen(&place);
    CRect edit;
    m_edit.GetWindowRect(&edit);
    m_dropDown.ShowAt(place.x, edit.bottom, edit.Width());
}

void QVxParamAutoComplete::GoBackToEdit()
{
    if (m_typedWord)
        ReplaceCurrentWord(m_typedWord->text);
    m_edit.SetFocus();
    Update();
}

// --- The word at the caret

std::optional<QVxParamAutoComplete::Word> QVxParamAutoComplete::GetCurrentWord() const
{
    CString text;
    m_edit.GetWindowText(text);
    int caret = 0, selectionEnd = 0;
    m_edit.GetSel(caret, selectionEnd);
    if (caret < 0 || caret > text.GetLength())
        return std::nullopt;
    int start = caret, end = caret;
    while (start > 0 && IsWordCharacter(text[start - 1]))
        --start;
    while (end < text.GetLength() && IsWordCharacter(text[end]))
        ++end;
    if (start == end || std::iswdigit(text[start])) // "12mm" is a number
        return std::nullopt;
    return Word{start, text.substr(start, end - start)};
}

void QVxParamAutoComplete::ReplaceCurrentWord(const std::wstring& name)
{
    const std::optional<Word> word = GetCurrentWord();
    if (!word)
        return;
    m_edit.SetSel(word->start, word->End());
    m_edit.ReplaceSel(name.c_str(), TRUE);
}
