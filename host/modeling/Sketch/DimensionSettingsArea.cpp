// The settings of a dimension, from its context menu.
#include "Areas.h"
#include "Control/Dimension/DimensionSettingsCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_dimensionSettingsCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxDimensionSettingsSettingsCmd>(document));
});
} // namespace
