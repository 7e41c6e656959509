// Stands in the place of the recover dialog while the user reads about a single object.
#pragma once

#include "Command/Recover/RecoverDlg.h"

class QVxRecoverExamineDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxRecoverExamineDlg(const CString& text, CWnd* parent);

    BOOL OnInitDialog() override;

private:
    void OnNext();

    CString m_text;
    CWnd* m_parent;
    QVxRecoverSteps m_steps;
};
