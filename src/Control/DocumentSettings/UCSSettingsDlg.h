// What new coordinate systems of a document are like. Only OK changes the settings.
#pragma once

#include "Control/Common/DialogFields.h"
#include "WJ/Dialog.h"
#include "ky/Component/ModelingSettings.h"

class QVxUCSSettingsDlg : public QVxDialogWithFields<QVxDialog>
{
public:
    QVxUCSSettingsDlg(UCSSettings& settings, CWnd* parent);

protected:
    void OnOK() override;

private:
    UCSSettings& m_settings;
    UCSSettings m_edited;
};
