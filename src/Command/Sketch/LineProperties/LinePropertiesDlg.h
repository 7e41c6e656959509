// Changes how the selected lines of sketches look: their type, colour, weight and the scale of their pattern.
#pragma once

#include "Command/Sketch/LineProperties/LinePropertiesComboBox.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "WJ/Dialog.h"

class LinePropertiesDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    LinePropertiesDlg();

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void ShowSelection();
    void SetDirty(bool isDirty);
    uint32_t Read(); // answers the flags of what was chosen
    void Apply();

    void OnChange();
    void OnColorChange();
    void OnScaleChange();
    void OnOwnScaleClick();
    void OnApply();

    ZOxSceneDoc* const m_document; // null without one
    QVxLinePropertiesLists m_lists;
    QVxRealEditCtrl m_scale;
    QVxLinePropertiesData m_data;
    bool m_isScaleChosen = false;
    bool m_isDirty = false;
    bool m_isInitializing = true;
};
