// Text commands with which developers try out the layouts of mini-toolbars: one toolbar shows them all.
#include "JAxShared/TempFolder.h"
#include "JAxShared/TextCommand.h"
#include "Main/LibrarySetup.h"
#include "Windows/Input.h"
#include "Windows/System/Path.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "ZOUI/Util.h"

namespace {

constexpr UINT kDumpCommand = 24626;

std::unique_ptr<ZOxMiniToolbar> s_debugMiniToolbar; // since it was first shown
const QVxLibrarySetup s_closeDebugMiniToolbar([] {}, [] { s_debugMiniToolbar.reset(); });

ZOxMiniToolbar* GetDebugMiniToolbar()
{
    return s_debugMiniToolbar.get();
}

class DebugShowMTBCmd : public JAxTextCommand
{
public:
    DebugShowMTBCmd() : JAxTextCommand(L"DebugShowMTB", L"Displays the MTB") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        const std::wstring layout = parameters.Parameters() ? parameters.Parameter(0) : L"PartExtrudeCmd";
        const std::wstring reply = L"Displaying MiniToolbar for command: " + layout;
        if (!s_debugMiniToolbar)
            s_debugMiniToolbar = std::make_unique<ZOxMiniToolbar>();
        if (layout.empty() || !s_debugMiniToolbar->ChangeMiniToolbar(layout, true))
            return L"FAILED " + reply;
        CPoint cursor;
        GetCursorPos(&cursor);
        s_debugMiniToolbar->ShowMiniToolbar(cursor, ZOxUtil::GetActiveView(), true, false);
        return reply;
    }
};

class DebugDismissMTBCmd : public JAxTextCommand
{
public:
    DebugDismissMTBCmd() : JAxTextCommand(L"DebugDismissMTB", L"Dismisses the MTB") {}

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        if (ZOxMiniToolbar* toolbar = GetDebugMiniToolbar())
            toolbar->DismissMiniToolbar();
        return L"Hiding Mini Toolbar";
    }
};

// Also a command of the application, which writes to the usual place.
class DebugDumpMTBCmd : public ZOxCommandSupport, public JAxTextCommand
{
public:
    DebugDumpMTBCmd() : ZOxCommandSupport(kDumpCommand), JAxTextCommand(L"DebugDumpMTB", L"Dumps the MTB") {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        const std::wstring& given = parameters.Parameter(0);
        const std::wstring path = given.empty() ? GetUsualPath() : given;
        const std::wstring reply = L"Dumping Mini Toolbar to " + path;
        return ZOxMiniToolbar::DumpMTBToFile(path) ? reply : L"FAILED " + reply;
    }

    void OnCommand() override
    {
        JAxTextCommandParameters parameters;
        parameters.AddParameter(GetUsualPath());
        Execute(parameters);
    }

private:
    static std::wstring GetUsualPath() { return FromPath(JAxGetTempFolder() / "DumpMiniToolbar.xml"); }
};

DebugShowMTBCmd s_showCommand;
DebugDismissMTBCmd s_dismissCommand;
DebugDumpMTBCmd s_dumpCommand;

} // namespace
