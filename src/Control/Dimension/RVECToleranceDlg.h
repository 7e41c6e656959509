// Asks for the tolerance of a parameter, or of a value that is being typed.
#pragma once

#include "Control/Dimension/UIToleranceSupport.h"
#include "WJ/Dialog.h"

class QVxRVECToleranceDlg : public QVxDialog
{
public:
    explicit QVxRVECToleranceDlg(const QVxRealEditCtrlBase& edit); // which has a tolerance request
    explicit QVxRVECToleranceDlg(RVECModifyToleranceReq& request); // which has a parameter

    // Lets the user edit it. False: he has cancelled, and the request is as it was.
    static bool EditTolerance(const QVxRealEditCtrlBase& edit);
    static bool EditTolerance(RVECModifyToleranceReq& request);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void OnOK() override;

private:
    bool Edit(RVECModifyToleranceReq& request);

    QVxUIToleranceSupport m_tolerance;
};
