// Curvature combs of curves in sketches.
#include "Areas.h"
#include "Command/Analysis/DispCurvatureCmd.h"
#include "Command/Analysis/ModifyCurvatureCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_combCommands([](ZOxSceneDoc* document) {
    // Showing a comb and modifying it are separate commands, both made for the same document,
    // whose user interface takes them over as unique pointers.
    document->UI()->AddCommand(std::make_unique<QVxDispCurvatureCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxModifyCurvatureCmd>(document));
});
} // namespace
