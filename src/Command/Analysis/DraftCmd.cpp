/*
 * Starts a draft analysis by handing new data for the document to the base class; the static entry
 * ties the command class to its kind.
 */
#include "Command/Analysis/DraftCmd.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"

namespace {
const QVxATCommandEntry s_draftCommand(QVxATCommandEntry::Draft, &QVxATCommandEntry::Make<QVxATDraftCmd>);
} // namespace

BEGIN_MESSAGE_MAP(QVxATDraftCmd, QVxATBaseCmd)
ON_COMMAND(ID_DRAFT_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DRAFT_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

void QVxATDraftCmd::OnActivate()
{
    StartNew(std::make_unique<QVxATDraftData>(GetDocument()));
}
