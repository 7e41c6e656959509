// Asks how the view is to be recorded: with a profile of the system, or how much data a second and how large. Remembers
// what was chosen.
#pragma once

#include "Control/Picker/VideoSettings.h"
#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxASFProfDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxASFProfDlg(CWnd* parent, VIDPROPS* properties); // filled by OK

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    template <class Exchange> void ExchangeSettings(const Exchange& exchange);
    void ReadSettings();
    void WriteSettings();
    void EnableCustomFields(); // those of the chosen options, without a profile of the system
    void OnProfileChosen();
    UINT CheckValues(); // the message of what is wrong; 0: nothing

    VIDPROPS* m_properties;
    int m_bandwidthOption, m_sizeOption; // the chosen buttons
    int m_marker = 0;
    int m_bandwidth = 0; // kilobits per second
    int m_width = 0, m_height = 0;
    CComboBox m_profiles;
    QojButton m_help;
    std::vector<std::pair<int, CString>> m_systemProfiles; // their numbers and descriptions, in the order of the list
};
