// The developer tools: each document has them, and the main window a menu, when the test toolbar is allowed.
#include "Areas.h"
#include "Debug/Resources.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/View/DebugHotkeyListener.h"
#include "MFC/ExtensionModule.h"
#include "Util/Util.h"
#include "Windows/Menu.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/UIManager.h"
#include "ZOUI/Util.h"

namespace {

// The frame has one menu bar for all documents.
void AddDebugMenu(ZOxMainFrame& frame)
{
    // Without a menu bar nothing is loaded, so the one test of the loaded menu covers both cases.
    const HMENU bar = frame.GetMenuBar();
    const HMENU tools = bar ? LoadMenuW(AfxGetResourceHandle(), IDR_DEBUG_TOOLS) : nullptr;
    if (!tools)
        return;
    std::wstring name, last;
    GetMenuStringW(tools, 0, name, MF_BYPOSITION);
    GetMenuStringW(bar, UINT(GetMenuItemCount(bar) - 1), last, MF_BYPOSITION);
    // This runs for each document, but the bar is shared: a last entry with the same caption means
    // that the tools are already there, and the bar is left as it is.
    if (last != name) {
        const HMENU popup = GetSubMenu(tools, 0);
        // The popup has to leave the loaded menu first, because DestroyMenu also destroys the
        // submenus that a menu still holds. Once appended, it belongs to the bar.
        RemoveMenu(tools, 0, MF_BYPOSITION);
        for (const ZOxUIManager::DebugCmd& command : ZOxUIManager::GetDebugCmds())
            AppendMenuW(popup, 0, command.id, command.label);
        AppendMenuW(bar, MF_POPUP, uintptr_t(popup), name);
        frame.RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
    }
    // Reached in both cases: the loaded menu is only a carrier and is not needed after its popup
    // has moved.
    DestroyMenu(tools);
}

const CommandArea s_debugTools([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxDebugCmdGroup>(document));
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (frame && QVxUtil::AllowTestToolbar())
        AddDebugMenu(*frame);
});

// When the test toolbar is not allowed, no listener is made and the result is null.
const CommonListener s_hotkeys(CommonListener::DebugKeys, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return QVxUtil::AllowTestToolbar() ? std::make_unique<QVxDebugHotkeyListener>() : nullptr;
});

} // namespace
