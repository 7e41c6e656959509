// List boxes with a check box before each item.
#pragma once

#include "MFC/ListBox.h"

// To the parent, in the high word of WM_COMMAND's wParam: the user has ticked or cleared items.
constexpr UINT CLBN_CHKCHANGE = 40;

class CCheckListBox : public CListBox
{
    DECLARE_DYNCREATE(CCheckListBox)
    DECLARE_MESSAGE_MAP()

public:
    int GetCheck(int index) const { return m_marks.at(index).check; }
    void SetCheck(int index, int check); // 0, 1; 2: in between
    void Enable(int index, BOOL enable = TRUE);

    void DrawItem(DRAWITEMSTRUCT* draw) override; // without the check box

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point) { OnLButtonDown(keys, point); }
    void OnKeyDown(UINT key, UINT repeats, UINT flags);

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PreSubclassWindow() override;
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Mark
    {
        int check = 0;
        bool isEnabled = true;
    };

    void Toggle(int index); // by the user

    std::vector<Mark> m_marks; // in the items' order
};
