// Combo boxes that draw each item as a picture with a text. The derived class gives both.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/GdiObject.h"
#include "MFC/ToolTipCtrl.h"

class ZOxImageComboBox : public CComboBox
{
    DECLARE_DYNAMIC(ZOxImageComboBox)

public:
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

protected:
    void _DrawItemBackground(const DRAWITEMSTRUCT* draw); // with the selection, and the colours of the text

    virtual int _GetItemHeight() = 0;
    // The bitmap is filled by the derived class, and the size tells how large to draw it. False: there is none.
    virtual bool _GetItemImage(int index, uintptr_t data, CBitmap& image, CSize& size) = 0;
    virtual bool _GetItemText(int index, uintptr_t data, CString& text) = 0;
};

class ZOxImageComboBoxWithToolTip : public ZOxImageComboBox
{
    DECLARE_DYNAMIC(ZOxImageComboBoxWithToolTip)
    DECLARE_MESSAGE_MAP()

public:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    // False: no tip. The first is for an item of the open list, the second for the box itself.
    virtual bool _GetItemToolTip(int index, CString& text) = 0;
    virtual bool _GetComboBoxToolTip(CPoint point, CString& text) = 0;

private:
    void ShowTipOfHighlighted();
    BOOL OnToolTipText(UINT id, NMHDR* header, LRESULT* result);

    CToolTipCtrl m_toolTip;
    CString m_tipText;
};
