// How each kind of selection is highlighted, in the current colour scheme.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"

class QVxDebugSettingHighlightDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugSettingHighlightDlg(CWnd* parent);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    struct Entry
    {
        CString label;
        uint32_t options;
    };

    void OnKindChanged();
    void OnDropDown();
    void OnChanged();
    void OnDefaults();
    void OnApply();

    Entry* GetEntry(); // the chosen one, or null
    void ShowOptions();
    bool Apply(); // false: a value isn't valid

    CComboBox m_kinds;
    int m_flags[5] = {};
    float m_translucency = 0;
    std::vector<Entry> m_entries;
};
