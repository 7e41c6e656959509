/*
 * Starts a Gaussian analysis by handing new data for the document to the base class; the static
 * entry ties the command class to its kind.
 */
#include "Command/Analysis/GaussianCmd.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"

namespace {
const QVxATCommandEntry s_gaussianCommand(QVxATCommandEntry::Gaussian, &QVxATCommandEntry::Make<QVxATGaussianCmd>);
} // namespace

BEGIN_MESSAGE_MAP(QVxATGaussianCmd, QVxATBaseCmd)
ON_COMMAND(ID_GAUSSIAN_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_GAUSSIAN_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

void QVxATGaussianCmd::OnActivate()
{
    StartNew(std::make_unique<QVxATGaussianData>(GetDocument()));
}
