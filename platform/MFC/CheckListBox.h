// List boxes with a check box before each item.
#pragma once

#include "MFC/ListBox.h"

// To the parent, in the high word of WM_COMMAND's wParam: the user has ticked or cleared an item.
constexpr UINT CLBN_CHKCHANGE = 40;

class CCheckListBox : public CListBox
{
    DECLARE_DYNCREATE(CCheckListBox)
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id); // adds the style that lets the object draw

    int GetCheck(int index) const;
    void SetCheck(int index, int check); // 0, 1; 2: in between
    BOOL IsEnabled(int index) const;
    void Enable(int index, BOOL enable = TRUE);
    virtual CRect OnGetCheckPosition(CRect item, CRect proposed) { return proposed; }

    void DrawItem(DRAWITEMSTRUCT* draw) override; // the item without its check box
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);

protected:
    void PreSubclassWindow() override;
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Mark
    {
        int check = 0;
        bool isEnabled = true;
    };
    void Toggle(int index);
    CRect CheckRect(const CRect& item);

    std::vector<Mark> m_marks; // in the items' order
};
