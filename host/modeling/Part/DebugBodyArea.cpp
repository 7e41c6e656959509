// The developer tools for bodies.
#include "Areas.h"
#include "DebugCommands/Dump/BodyBrowserDlg.h"
#include "DebugCommands/Model/BodySanityCheckCmd.h"
#include "DebugCommands/Model/DebugBodyCmd.h"
#include "DebugCommands/Model/WriteCsbCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const CommandArea debugBodyCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxBodySanityCheckCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxDebugBodyCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxDebugBodyBrowserCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxDebugWriteCsbCmd>(document));
});
} // namespace
