// The dialog of the analyses that colour faces by their curvature. It can find out which curvatures there are.
#pragma once

#include "Command/Analysis/ColorDlg.h"
#include "MFC/ComboBox.h"

class QVxATGaussianDialog : public QVxATColorDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATGaussianDialog(QVxATCmdState& owner, QVxATGaussianData& data);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnChannel();
    void OnComputeRange();

    QVxATGaussianData& m_gaussian;
    CComboBox m_channel;
};
