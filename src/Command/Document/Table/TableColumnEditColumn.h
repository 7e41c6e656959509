// Lets the user rename a column of a drawing's table, and say how its heading and its data are justified. Whoever shows
// the dialog applies what it answers.
#pragma once

#include "MFC/Edit.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "Ze/TableColumnDef.h"

#include <array>

class ZExTableColumnEditColumn : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    ZExTableColumnEditColumn(const ZExTableColumnDef* column, CWnd* parent); // the column isn't owned

    const std::wstring& GetHeading() const { return m_heading; } // empty until OK
    int GetNameAlign() const { return m_nameAlign; }
    int GetDataAlign() const { return m_dataAlign; }

    BOOL OnInitDialog() override;
    void OnOK() override;

    void OnNameLeftJustified() { SetNameAlign(ZExTableColumnDef::Left); }
    void OnNameCenterJustified() { SetNameAlign(ZExTableColumnDef::Center); }
    void OnNameRightJustified() { SetNameAlign(ZExTableColumnDef::Right); }
    void OnDataLeftJustified() { SetDataAlign(ZExTableColumnDef::Left); }
    void OnDataCenterJustified() { SetDataAlign(ZExTableColumnDef::Center); }
    void OnDataRightJustified() { SetDataAlign(ZExTableColumnDef::Right); }
    void UpdateNameAlignControls() { ShowAlignment(m_nameButtons, m_nameAlign); }
    void UpdateDataAlignControls() { ShowAlignment(m_dataButtons, m_dataAlign); }

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    using Buttons = std::array<QojButton, 3>; // by alignment

    void SetNameAlign(int alignment);
    void SetDataAlign(int alignment);
    static void ShowAlignment(Buttons& buttons, int alignment);

    const ZExTableColumnDef* const m_column;
    int m_nameAlign = ZExTableColumnDef::Center, m_dataAlign = ZExTableColumnDef::Center;
    std::wstring m_heading;
    CEdit m_defaultHeading, m_currentHeading;
    Buttons m_nameButtons, m_dataButtons;
};
