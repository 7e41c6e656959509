// The check of bodies.
#include "Areas.h"
#include "DebugCommands/Model/BodySanityCheckCmd.h"
#include "DebugCommands/Model/WriteCsbCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const CommandArea debugBodyCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxBodySanityCheckCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxDebugWriteCsbCmd>(document));
});
} // namespace
