#include "Command/Analysis/DraftCmd.h"

#include "Command/Analysis/Resources.h"

BEGIN_MESSAGE_MAP(QVxATDraftCmd, QVxATBaseCmd)
ON_COMMAND(ID_DRAFT_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DRAFT_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

void QVxATDraftCmd::OnActivate()
{
    StartNew(std::make_unique<QVxATDraftData>(GetDocument()));
}
