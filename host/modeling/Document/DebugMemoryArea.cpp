// The developer tools for memory.
#include "Areas.h"
#include "DebugCommands/AllocInfo.h"
#include "DebugCommands/ProcessCommands.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
// Each document gets its own three commands, and the unique pointers hand them over to its UI.
const CommandArea debugMemoryCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxDebugAllocInfoCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxDebugAdjustWorkingSetCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxCrashReportCmd>(document));
});
} // namespace
