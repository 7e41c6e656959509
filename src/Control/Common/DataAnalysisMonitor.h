// Shows the progress of an analysis of the model in a dialog.
#pragma once

#include "Control/Common/ProgressDialog.h"
#include "Control/Common/Resources.h"
#include "JAx/Util.h"
#include "ky/ProgressMonitor.h"

// Passes the progress calls of an analysis on to a dialog and lets the analysis ask there whether
// the user has cancelled. The dialog is used without a check, so it must exist as long as calls
// come.
class QUxDataAnalysisMonitor : public KYxProgressMonitor
{
public:
    explicit QUxDataAnalysisMonitor(QVxProgressDialog* dialog) : m_dialog(dialog) {}

    void ReportStage(int stage) override
    {
        // Stage 0 sets the title; later stages leave it alone.
        if (stage == 0)
            m_dialog->SetWindowText(JAxUtil::LoadJAxMessage(MSG_DATA_ANALYSIS));
    }
    void SetRange(int minimum, int maximum) override { m_dialog->SetRange(minimum, maximum); }
    void SetPos(int position) override { m_dialog->SetPos(position); }
    bool IsCanceled() override { return m_dialog->IsCanceled(); }

private:
    QVxProgressDialog* m_dialog; // not owned
};
