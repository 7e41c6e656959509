/*
 * Adds the group of analysis tools to the user interface of a document given to it.
 */
#include "Areas.h"
#include "Command/Analysis/AnalysisCmdGroup.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_analysisCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxAnalysisToolsCmdGroup>(document));
});
} // namespace
