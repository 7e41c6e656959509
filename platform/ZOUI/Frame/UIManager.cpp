/*
 * Looks up controls in the main window, makes icons from bitmap resources and keeps a list of
 * developer commands that each run a text command. MakeTextCmdIntoDebugCmd picks a free id and
 * hands back an object whose constructor enters the command in the list and whose destructor takes
 * it out, so the list holds just the living ones.
 */
#include "ZOUI/Frame/UIManager.h"

#include "JAx/Message.h"
#include "JAxShared/TextCommand.h"
#include "MFC/App.h"
#include "MFC/ExtensionModule.h"
#include "Windows/System/Resource.h"

HWND ZOxUIManager::AnyControl(UINT id)
{
    const CWnd* frame = AfxGetMainWnd();
    const CWnd* control = frame && frame->m_hWnd ? frame->GetDescendantWindow(int(id)) : nullptr;
    return control ? control->m_hWnd : nullptr;
}

namespace {

std::vector<ZOxUIManager::DebugCmd>& GetTextDebugCmds()
{
    static std::vector<ZOxUIManager::DebugCmd> commands; // by their ids
    return commands;
}

UINT FindFreeDebugId()
{
    UINT id = 31900; // no other command has this one or those after it
    // One pass is enough only because the list is sorted: with 31900, 31901 and 31903 taken, id
    // rises to 31902 and stays there.
    for (const ZOxUIManager::DebugCmd& each : GetTextDebugCmds())
        id += each.id == id;
    return id;
}

class TextDebugCmd : public ZOxCommandSupport
{
public:
    TextDebugCmd(ZOxUIManager::DebugCmd command, std::wstring text)
        : ZOxCommandSupport(command.id), m_id(command.id), m_text(std::move(text))
    {
        std::vector<ZOxUIManager::DebugCmd>& all = GetTextDebugCmds();
        // Inserted at its place by id, since FindFreeDebugId relies on that order.
        all.insert(std::ranges::upper_bound(all, m_id, {}, &ZOxUIManager::DebugCmd::id), std::move(command));
    }
    ~TextDebugCmd() override
    {
        std::erase_if(GetTextDebugCmds(), [this](const auto& each) { return each.id == m_id; });
    }

    void OnCommand() override
    {
        if (const std::wstring reply = JAxTextCommand::Run(m_text); !reply.empty())
            JAx::SafeMessageBox(reply);
    }

private:
    UINT m_id;
    std::wstring m_text;
};

} // namespace

std::unique_ptr<ZOxCommandSupport> ZOxUIManager::MakeTextCmdIntoDebugCmd(std::wstring name, std::wstring textCommand,
                                                                         std::wstring label, std::wstring description)
{
    DebugCmd command{FindFreeDebugId(), std::move(name), std::move(label), std::move(description)};
    return std::make_unique<TextDebugCmd>(std::move(command), std::move(textCommand));
}

std::vector<ZOxUIManager::DebugCmd> ZOxUIManager::GetDebugCmds()
{
    // A copy, so the caller's list stays valid when commands come and go.
    return GetTextDebugCmds();
}

HICON ZOxUIManager::CreateIconFromBitmap(UINT id, CSize size)
{
    const HGDIOBJ loaded = LoadImageW(AfxFindResourceHandle(id, RT_BITMAP), id, IMAGE_BITMAP, size.cx, size.cy, 0);
    // Owns the loaded bitmap, so it is freed on return; only its image goes on into the icon.
    const std::unique_ptr<BitmapHandle> bitmap(static_cast<HBITMAP>(loaded));
    return bitmap ? CreateIconFromImage(std::move(bitmap->image)) : nullptr;
}
