// The framework's combo boxes.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/ToolTipCtrl.h"

class ZOxComboBox : public CComboBox
{
    DECLARE_DYNAMIC(ZOxComboBox)
    DECLARE_MESSAGE_MAP()

public:
    // With `fitsList` the list opens as wide as its widest text.
    explicit ZOxComboBox(bool fitsList = false) : m_fitsList(fitsList) {}

    int OnCreate(CREATESTRUCT* creation) { return CComboBox::OnCreate(creation); }
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type) { return CComboBox::OnCtlColor(dc, control, type); }

protected:
    virtual int GetAdditionalListBoxWidth() const { return 0; } // beside the texts

private:
    BOOL OnDropDown();

    bool m_fitsList;
};

// Shows the chosen text in a tip when the box cuts it off.
class ZOxComboBoxWithTip : public ZOxComboBox
{
    DECLARE_DYNAMIC(ZOxComboBoxWithTip)
    DECLARE_MESSAGE_MAP()

public:
    // With `showsAlways` the tip comes for texts that fit, too.
    explicit ZOxComboBoxWithTip(bool fitsList = true, bool showsAlways = false)
        : ZOxComboBox(fitsList), m_showsAlways(showsAlways)
    {
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    BOOL OnToolTipText(UINT id, NMHDR* header, LRESULT* result);
    CString GetTipText() const;

    bool m_showsAlways;
    CToolTipCtrl m_toolTip;
    CString m_tipText;
};
