// The check of bodies.
#include "Areas.h"
#include "DebugCommands/Model/BodySanityCheckCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// The document's type isn't tested here, so the check isn't limited to parts.
const CommandArea s_debugBodyCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxBodySanityCheckCmd>(document));
});
} // namespace
