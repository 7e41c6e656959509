// Asks with which visual style and shadows the views of a document begin.
#pragma once

#include "MFC/ComboBox.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOUI/Dialogs/Dialog.h"

class ZOxDisplayAppearanceDlg : public ZOxDialog
{
public:
    ZOxDisplayAppearanceDlg(const ZOxDisplayAppearanceData& data, CWnd* parent, const CString& title);

    void Init(const ZOxDisplayAppearanceData& data) { m_data = data; } // what it shows the next time
    void GetSettings(ZOxDisplayAppearanceData& data) const { data = m_data; }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    ZOxDisplayAppearanceData m_data;
    CString m_title;
    CComboBox m_visualStyle, m_shadows;
};
