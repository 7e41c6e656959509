/*
 * Answers the menu command for cross sections by starting a new analysis with fresh data for the
 * current document.
 */
#include "Command/Analysis/CrossSection/CrossSectionCmd.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"

BEGIN_MESSAGE_MAP(QVxATCrossSectionCmd, QVxATBaseCmd)
ON_COMMAND(ID_CROSS_SECTION_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CROSS_SECTION_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

static const QVxATCommandEntry crossSectionEntry(QVxATCommandEntry::CrossSection,
                                                 &QVxATCommandEntry::Make<QVxATCrossSectionCmd>);

void QVxATCrossSectionCmd::OnActivate()
{
    constexpr bool kInit = false; // sections have no usual geometry
    // The command keeps no pointer to the data; it hands it over here.
    StartNew(std::make_unique<QVxATCrossSectionData>(GetDocument()), kInit);
}
