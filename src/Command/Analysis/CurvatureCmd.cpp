/*
 * Routes the curvature command to its handlers and, through a static entry, makes its class known
 * to the analysis commands.
 */
#include "Command/Analysis/CurvatureCmd.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"

BEGIN_MESSAGE_MAP(QVxATCurvatureCmd, QVxATBaseCmd)
ON_COMMAND(ID_CURVATURE_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CURVATURE_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

static const QVxATCommandEntry s_curvature(QVxATCommandEntry::Curvature, &QVxATCommandEntry::Make<QVxATCurvatureCmd>);
