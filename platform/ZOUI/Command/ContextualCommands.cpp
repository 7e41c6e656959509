/*
 * Routes a contextual command to whoever can serve it now. The providers are asked in the order in
 * which they were added, and the first that answers true ends the search; after them comes the
 * active command of the active document. Without a document or a command the answer is false.
 */
#include "ZOUI/Command/ContextualCommands.h"

#include "MFC/CmdUI.h"
#include "MFC/String.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

#include <algorithm>

namespace {
ZOxCommand* GetRunningCommand()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->UI()->GetActiveCommand() : nullptr;
}
} // namespace

ZOxContextualCommands& ZOxContextualCommands::Get()
{
    static ZOxContextualCommands commands;
    return commands;
}

void ZOxContextualCommands::AddProvider(ZOxQOxContextualCommandsProvider* provider)
{
    m_providers.push_back(provider);
}

void ZOxContextualCommands::RemoveProvider(ZOxQOxContextualCommandsProvider* provider)
{
    std::erase(m_providers, provider);
}

bool ZOxContextualCommands::IsContextualCommandAvailable(UINT id)
{
    const auto offers = [&](ZOxQOxContextualCommandsProvider* provider) { return provider->IsCommandAvailable(id); };
    if (std::ranges::any_of(m_providers, offers))
        return true;
    // No provider offers the id, so the running command updates a test item: it has to know the
    // id, and the item has to end up enabled.
    CTestCmdUI ui;
    ui.m_nID = id;
    ZOxCommand* command = GetRunningCommand();
    return command && command->OnUpdateContextualCmd(id, &ui) && ui.m_isEnabled;
}

bool ZOxContextualCommands::Execute(UINT id)
{
    const auto execute = [&](ZOxQOxContextualCommandsProvider* provider) { return provider->ExecuteCommand(id); };
    // Goes through a copy, because executing may open or close a dialog and so add or remove
    // providers, which would invalidate the iteration.
    if (std::ranges::any_of(std::vector(m_providers), execute))
        return true;
    ZOxCommand* command = GetRunningCommand();
    return command && command->OnContextualCmd(id);
}

bool ZOxContextualCommands::Update(UINT id, CCmdUI* ui)
{
    const auto update = [&](ZOxQOxContextualCommandsProvider* provider) { return provider->UpdateCommandUI(id, ui); };
    if (std::ranges::any_of(m_providers, update))
        return true;
    ZOxCommand* command = GetRunningCommand();
    return command && command->OnUpdateContextualCmd(id, ui);
}

void ZOxContextualCommands::InsertContextualCommand(UINT position, ZOxMenuContext* menuContext, UINT id)
{
    CString text;
    // An id without a string resource adds nothing either.
    if (IsContextualCommandAvailable(id) && text.LoadString(id))
        menuContext->InsertMenuW(position, MF_BYPOSITION, id, text);
}
