// Asks for the tolerance of a value edit.
#pragma once

#include "Control/Dimension/UIToleranceSupport.h"
#include "WJ/Dialog.h"

class QVxRVECToleranceDlg : public QVxDialog
{
public:
    explicit QVxRVECToleranceDlg(const QVxRealEditCtrlBase& edit); // which has a tolerance request

    // Lets the user edit it. False: he has cancelled, and the request is as it was.
    static bool EditTolerance(const QVxRealEditCtrlBase& edit);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnOK() override;

private:
    QVxUIToleranceSupport m_tolerance;
};
