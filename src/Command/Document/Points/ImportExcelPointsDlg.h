// Asks for a workbook with points, and for what is made of them.
#pragma once

#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ZOUI/Files/FileDialog.h"

struct QVxPointImport
{
    // The values double as positions in the button array of
    // QVxImportFileOpenOptionsDlg::OnInitDialog, so they have to stay 0 to 2 in this order, and a
    // new one needs a button there.
    enum EImportOption : int
    {
        Points = 0,
        Lines = 1, // from each point to the next
        Spline = 2,
    };
};

class QVxImportExcelPointsDlg : public ZOxFileDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxImportExcelPointsDlg(const CString& filter,
                                     QVxPointImport::EImportOption option = QVxPointImport::Points);

    QVxPointImport::EImportOption GetImportOption() const { return m_option; }

protected:
    void OnFileNameChange() override;

private:
    void OnAdvanced();

    // Starts as the constructor's argument and changes only when the options dialog ends with OK.
    QVxPointImport::EImportOption m_option;
};

class QVxImportFileOpenOptionsDlg : public QVxDialog
{
public:
    explicit QVxImportFileOpenOptionsDlg(CWnd* parent = nullptr);

    QVxPointImport::EImportOption GetImportOption() const { return m_option; }
    // To be called before DoModal, because OnInitDialog checks the button from this value.
    void SetImportOption(QVxPointImport::EImportOption option) { m_option = option; }

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    QojButton m_points, m_lines, m_spline;
    // Holds the choice apart from the buttons, so it can be read when their windows are gone.
    QVxPointImport::EImportOption m_option = QVxPointImport::Points;
};
