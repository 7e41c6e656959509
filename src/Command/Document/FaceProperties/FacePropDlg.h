// Asks which appearance the selected faces are to have.
#pragma once

#include "WJ/Dialog.h"
#include "ZOUI/Controls/ComboBox.h"

#include <map>

class ZOxSceneDoc;

class QVxFacePropDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFacePropDlg(ZOxSceneDoc* document, CWnd* parent = nullptr);

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override; // gives it to them

private:
    void OnShowWindow(BOOL show, UINT status);
    void FillAppearances();

    ZOxSceneDoc* m_document;
    ZOxComboBox m_appearances;
    std::map<std::wstring, std::wstring> m_keys; // of the texts that aren't names of appearances
};
