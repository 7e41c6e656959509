/*
 * Finds the command of a group that serves an id and passes messages on to it. A message tries the
 * group's own map first, then the commands in the order in which they were added.
 */
#include "ZOUI/Command/CommandGroup.h"

#include "MFC/CmdUI.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(ZOxCommandGroup, CCmdTarget)
BEGIN_MESSAGE_MAP(ZOxCommandGroup, CCmdTarget)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxDocCommandGroup, ZOxCommandGroup)
BEGIN_MESSAGE_MAP(ZOxDocCommandGroup, ZOxCommandGroup)
END_MESSAGE_MAP()

void ZOxCommandGroup::Add(std::unique_ptr<ZOxCommand> command)
{
    m_commands.push_back(std::move(command));
}

ZOxCommand* ZOxCommandGroup::FindCommand(UINT id) const
{
    // With a handler info, OnCmdMsg looks the handler up without calling it. The qualified call
    // skips the command's override, so the steps inside a running command aren't asked.
    AFX_CMDHANDLERINFO info;
    for (const auto& command : m_commands)
        if (command->CCmdTarget::OnCmdMsg(id, CN_COMMAND, nullptr, &info))
            return command.get();
    return nullptr;
}

BOOL ZOxCommandGroup::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    if (CCmdTarget::OnCmdMsg(id, code, extra, info))
        return TRUE;

    AFX_CMDHANDLERINFO handler;
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    const auto handles = [&](const std::unique_ptr<ZOxCommand>& command) {
        // ZOxSceneDocUI::OnCmdMsg asks such a command before the groups, so its handler would run
        // twice if it had let the message pass.
        const bool wasAskedFirst = command->IsActive() && !command->IsSuspended() &&
                                   (!active || command->GetDocUI() == active->UI()); // not in another window
        return !wasAskedFirst && command->CCmdTarget::OnCmdMsg(id, code, extra, &handler);
    };
    bool isEnabled = false;
    const uint64_t serial = GetSerial();
    for (size_t i = 0; i < m_commands.size(); ++i) {
        if (!handles(m_commands[i]))
            continue;
        if (info) {
            *info = handler;
            return TRUE;
        }
        // Asked once, at the first command that handles the id. If the answer is 0, an update is
        // consumed with the item disabled, while any other message returns FALSE.
        if (!isEnabled && !IsEnabled()) {
            if (code == CN_UPDATE_COMMAND_UI)
                static_cast<CCmdUI*>(extra)->Enable(FALSE);
            return code == CN_UPDATE_COMMAND_UI;
        }
        isEnabled = true;
        if (m_commands[i]->OnCmdMsg(id, code, extra, nullptr))
            return TRUE;
        // The handler may have destroyed the group, and m_commands with it.
        if (!SerialNumber::IsAlive(serial))
            return FALSE;
    }
    return FALSE;
}
