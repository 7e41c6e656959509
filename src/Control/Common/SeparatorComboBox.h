// A combo box whose open list has lines between groups of items.
#pragma once

#include "MFC/ListBox.h"
#include "ZOUI/Controls/ComboBox.h"

class QVxSeparatorComboBox;

// The list while it is open. It draws the lines whenever it has painted itself.
class QVxSeparatorListBox : public CListBox
{
    DECLARE_DYNAMIC(QVxSeparatorListBox)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSeparatorListBox(QVxSeparatorComboBox& owner) : m_owner(owner) {}

    void OnPaint();
    BOOL OnMouseWheel(UINT keys, short delta, CPoint point);

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override
    {
        return CWnd::OnChildNotify(message, wParam, lParam, result); // the combo box draws the items
    }

private:
    QVxSeparatorComboBox& m_owner;
};

class QVxSeparatorComboBox : public ZOxComboBox
{
    DECLARE_DYNCREATE(QVxSeparatorComboBox)
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    void AddSeparator(int index) { m_separators.push_back(index); } // before that item
    void AddSeparator() { AddSeparator(GetCount()); }               // behind the last one so far
    void SetSepLineStyle(int style, int width, COLORREF color);
    void AdjustItemHeight(int extra); // makes room for the lines

    void DrawSeparators();

    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
    void OnPaint();
    void OnDestroy();

protected:
    void PreSubclassWindow() override;

private:
    BOOL OnDropDown();
    BOOL OnCloseUp();
    void Initialize();
    void ReleaseList();

    std::unique_ptr<QVxSeparatorListBox> m_list; // null for a combo box without a list
    std::vector<int> m_separators;
    LOGPEN m_pen{PS_SOLID, 2, 0x02000000};
    int m_extraHeight = 0;
};
