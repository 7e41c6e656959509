// The list that drops down under a word in an edit and takes the keys until a name is chosen.
#pragma once

#include "MFC/ListBox.h"

#include <functional>
#include <string>
#include <vector>

class QVxParamAutoCompleteListBox : public CListBox
{
    DECLARE_MESSAGE_MAP()

public:
    // Each may be missing.
    std::function<void()> onEnter, onEscape, onMouseReleased;
    std::function<void()> onLeave; // up from the first entry, or down from the last one

private:
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnLButtonUp(UINT keys, CPoint point);
};

// Only one is open at a time. While it is, it hears of every press of a mouse button.
class QVxParamAutoCompleteDropDown : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    ~QVxParamAutoCompleteDropDown() override { RemoveMouseHook(); }

    std::function<void(const std::wstring& name)> onPick; // an entry is highlighted
    std::function<void()> onClose;                        // the highlighted entry is the right one, or Esc
    std::function<void()> onBackToEdit;
    std::function<void(HWND clicked)> onClickOutside;

    BOOL Create(CWnd* owner); // hidden
    void SetItems(const std::vector<std::wstring>& names);
    void SetListFont(CFont* font) { m_list.SetFont(font); }
    void ShowAt(int x, int y, int width); // on the screen
    void Hide();
    bool IsShown() const { return m_hWnd && IsWindowVisible(); }
    void SelectFirst() { Select(0); }
    void SelectLast() { Select(m_list.GetCount() - 1); }
    bool RestoreFocus(); // false when it isn't shown

private:
    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    void OnDestroy();
    void Select(int index);
    void PickSelection();
    void PickAndClose();

    void InstallMouseHook();
    void RemoveMouseHook();
    static LRESULT MouseHookProc(int code, WPARAM wParam, LPARAM lParam);

    QVxParamAutoCompleteListBox m_list;
};
