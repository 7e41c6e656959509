// What developers set about drawing: what of it is shown, how much detail pictures have, and how selections look.
#pragma once

#include "MFC/Dialog.h"

class QVxDebugSettingsDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugSettingsDlg();

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

    virtual void OnReload();
    virtual void OnApply();
    virtual void OnWriteCrashLog();
    virtual void OnHighlightSettings();

private:
    void ReadPreferences();
    bool SetPreferences(); // false: a value isn't valid

    int m_showFacets = 0;
    int m_postStat = 0;
    int m_isStatByTime = 0;
    double m_statInterval = 0;
    double m_minFullRate = 0, m_minShowPartsRate = 0;
    double m_lodFactor = 0;
    int m_boxShortcut = 0;
    double m_icosaTolerance = 0;
};
