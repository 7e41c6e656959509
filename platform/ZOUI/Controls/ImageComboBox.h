// Combo boxes that draw each item as a picture with a text. The derived class gives both.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/GdiObject.h"
#include "ZOUI/Controls/ControlTip.h"

class ZOxImageComboBox : public CComboBox
{
    DECLARE_DYNAMIC(ZOxImageComboBox)

public:
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

protected:
    void PreSubclassWindow() override;

    // Fills the item's place, as selected if it is, and sets the colours for its text.
    void _DrawItemBackground(const DRAWITEMSTRUCT* draw);

    virtual int _GetItemHeight(); // that of a line of text, unless the pictures need more
    // Fills the bitmap and says how large to draw it. False: the item has no picture.
    virtual bool _GetItemImage(int /*index*/, uintptr_t /*data*/, CBitmap& /*image*/, CSize& /*size*/) { return false; }
    virtual bool _GetItemText(int index, uintptr_t data, CString& text); // the item's string
};

class ZOxImageComboBoxWithToolTip : public ZOxImageComboBox
{
    DECLARE_DYNAMIC(ZOxImageComboBoxWithToolTip)
    DECLARE_MESSAGE_MAP()

public:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void DrawItem(DRAWITEMSTRUCT* draw) override;

protected:
    // Of the highlighted item in the open list, and of the box itself. False: there is no tip.
    virtual bool _GetItemToolTip(int index, CString& text) = 0;
    virtual bool _GetComboBoxToolTip(CPoint point, CString& text) = 0;

private:
    CString GetBoxTip();
    CString GetItemTip();
    BOOL OnCloseUp();

    ZOxControlTip m_boxTip{[this] { return GetBoxTip(); }};
    ZOxControlTip m_itemTip{[this] { return GetItemTip(); }};
    int m_highlighted = -1;
};
