// The controls for how the illustration style shows the model, as a part of the dialog that holds them.
#pragma once

#include "KU/VisualStyleSettings.h"
#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"
#include "Pravik/ColorButton.h"

class ZOxIllustrationSettingsPage : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static const UINT kChanged; // "ZOxIllustrationSettingsChanged": the owner hears it when the user has changed one

    ZOxIllustrationSettingsPage(const VisualStyleSettings& settings, CWnd* owner);

    const VisualStyleSettings& GetSettings() const { return m_settings; }

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override
    {
        return CWnd::PreTranslateMessage(message); // the dialog around it has Tab, Enter and Esc
    }
    void PostNcDestroy() override { delete this; }

protected:
    void OnOK() override {} // is the owner's matter
    void OnCancel() override {}

private:
    void OnControl();
    void OnFaceColor();
    void OnEdgeColor();
    void ChooseColor(QVxColorButton& button, JOxColor& color);
    void EnableControls();

    VisualStyleSettings m_settings;
    CWnd* m_owner;
    CComboBox m_faceColors, m_edges, m_lineWeights;
    QVxColorButton m_faceColor, m_edgeColor;
};
