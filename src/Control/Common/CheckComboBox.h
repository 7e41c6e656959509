// A combo box with a check box before each item. The first item stands for all others: it follows them, and they follow
// it. Clicks in the open list toggle items and leave it open.
#pragma once

#include "MFC/ListBox.h"
#include "ZOUI/Controls/ComboBox.h"

class QVxCheckComboBox : public ZOxComboBox
{
    DECLARE_DYNAMIC(QVxCheckComboBox)
    DECLARE_MESSAGE_MAP()

public:
    static CString s_separator; // between the texts of the checked items

    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // An index outside the items throws.
    bool GetCheck(int index) const { return m_checks.at(index); }
    bool SetCheck(int index, bool check); // the state before
    // The first item's text when it is checked, otherwise those of the checked ones. Throws without any items.
    CString GetCheckedText() const;

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point) { OnLButtonDown(keys, point); }

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    class List : public CListBox
    {
    public:
        explicit List(QVxCheckComboBox& owner) : m_owner(owner) {}
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    protected:
        BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override
        {
            return CWnd::OnChildNotify(message, wParam, lParam, result); // the combo box draws the items
        }

    private:
        QVxCheckComboBox& m_owner;
    };

    BOOL OnCloseUp();
    BOOL OnEditChange() { return m_isFilling; } // what it writes itself is no news
    void ToggleInList(int index);
    void Align(int toggled);
    void Tell(int notification) const;
    void FillField(const CString& text);
    int GetCheckWidth();

    std::vector<char> m_checks; // in the items' order
    List m_list{*this};         // once it was seen
    bool m_hasFieldHeight = false;
    bool m_isFilling = false;
};
