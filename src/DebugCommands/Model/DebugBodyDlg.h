// The dialog of the debug body command: what is to be done, and where the result is written.
#pragma once

#include "MFC/ListBox.h"
#include "WJ/Dialog.h"

class QVxDebugBodyState;

class QVxDebugBodyDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugBodyDlg(QVxDebugBodyState& state);

    // As they were when the user pressed OK.
    const CString& GetOperation() const { return m_operation; }
    const CString& GetOutputFile() const { return m_outputFile; }
    const CString& GetFaceText() const { return m_faceText; }
    bool ShowsReport() const { return m_showReport; }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnBrowse();
    void OnSelChangeOperation();
    void OfferFaces(); // only one operation wants them

    QVxDebugBodyState& m_state;
    CListBox m_operations;
    CString m_operation, m_outputFile, m_faceText;
    BOOL m_showReport = TRUE;
};
