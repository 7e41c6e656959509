// What the geometry kernel writes down of its operations.
#pragma once

#include "MFC/Button.h"
#include "WJ/Dialog.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugVKLOptionsCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugVKLOptionsCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class DebugVKLOptionsDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    DebugVKLOptionsDlg();

    BOOL OnInitDialog() override;
    void OnOK() override { OnApply(); } // Return
    void OnGetMinMaxInfo(MINMAXINFO* info);

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    // Ends the dialog as well, even after it has reported a bad folder or filter.
    void OnApply();
    // Leaves without OnApply. The command ignores the result, so IDOK does not mean that anything
    // was applied.
    void OnClose() { EndDialog(IDOK); }
    void OnBrowse();

    // BOOL rather than bool, because DDX_Check takes a reference to an int.
    BOOL m_isOn, m_matches, m_dumpsErrors;
    CString m_folder, m_filter;
    CSize m_minimum; // of the window
};
