#include "Command/Analysis/CrossSection/CrossSectionCmd.h"

#include "Command/Analysis/Resources.h"

BEGIN_MESSAGE_MAP(QVxATCrossSectionCmd, QVxATBaseCmd)
ON_COMMAND(ID_AT_CROSS_SECTION, OnCommand)
ON_UPDATE_COMMAND_UI(ID_AT_CROSS_SECTION, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

void QVxATCrossSectionCmd::OnActivate()
{
    constexpr bool kInit = false; // sections have no usual geometry
    StartNew(std::make_unique<QVxATCrossSectionData>(GetDocument()), kInit);
}
