// The framework's combo boxes.
#pragma once

#include "MFC/ComboBox.h"
#include "ZOUI/Controls/ControlTip.h"

class ZOxComboBox : public CComboBox
{
    DECLARE_DYNAMIC(ZOxComboBox)
    DECLARE_MESSAGE_MAP()

public:
    // With `fitsList` the list opens as wide as its widest text.
    explicit ZOxComboBox(bool fitsList = false) : m_fitsList(fitsList) {}

protected:
    virtual int GetAdditionalListBoxWidth() const { return 0; } // that a derived class needs beside the texts

    BOOL OnDropDown();

private:
    bool m_fitsList;
};

// Shows its text in a tip when the box cuts it off.
class ZOxComboBoxWithTip : public ZOxComboBox
{
    DECLARE_DYNAMIC(ZOxComboBoxWithTip)

public:
    // With `showsAlways` the tip comes for texts that fit, too.
    explicit ZOxComboBoxWithTip(bool fitsList = true, bool showsAlways = false)
        : ZOxComboBox(fitsList), m_showsAlways(showsAlways)
    {
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    CString GetTipText() const;

    bool m_showsAlways;
    ZOxControlTip m_tip{[this] { return GetTipText(); }};
};
