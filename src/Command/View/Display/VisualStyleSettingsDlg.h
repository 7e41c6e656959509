// Asks how the illustration style shows the model, and shows each change in the active view at once.
#pragma once

#include "KU/VisualStyleSettings.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class ZOxIllustrationSettingsPage;

class QVxVisualStyleSettingsDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // A command target hears what the user does, and takes care of the settings. Without one the dialog does.
    explicit QVxVisualStyleSettingsDlg(const VisualStyleSettings& settings, CCmdTarget* target = nullptr,
                                       CWnd* parent = nullptr, UINT helpId = 0); // 0: its own

    UINT GetHelpID() const override { return m_helpId ? m_helpId : QVxDialog::GetHelpID(); }
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnDestroy();

    // --- For other modules
    const VisualStyleSettings& GetSettings() const { return m_settings; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void SetChanged(bool isChanged);
    static void Preview(const std::optional<VisualStyleSettings>& settings);
    void Keep(); // what is shown
    LRESULT OnSettingsChanged(WPARAM, LPARAM);
    void OnApply();

    UINT m_helpId;
    QojButton m_help;
    ZOxIllustrationSettingsPage* m_page = nullptr; // destroys itself with its window
    VisualStyleSettings m_settings;
};
