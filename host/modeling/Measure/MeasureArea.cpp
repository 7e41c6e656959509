/*
 * Gives each document its measuring command when the document's commands are set up.
 */
#include "Areas.h"
#include "Command/Measure/MeasureCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_measureCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxMeasureCmd>(document));
});
} // namespace
