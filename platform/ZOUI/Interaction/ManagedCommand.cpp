#include "ZOUI/Interaction/ManagedCommand.h"

#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

namespace {
std::vector<const ZOxManagedCommand*>& ManagedCommands()
{
    static std::vector<const ZOxManagedCommand*> commands;
    return commands;
}
} // namespace

ZOxManagedCommand::ZOxManagedCommand(std::wstring_view name, UINT id) : m_name(name), m_id(id)
{
    ManagedCommands().push_back(this);
}

ZOxManagedCommand::~ZOxManagedCommand()
{
    std::erase(ManagedCommands(), this);
}

const ZOxManagedCommand* ZOxManagedCommand::Find(std::wstring_view name)
{
    const auto& commands = ManagedCommands();
    const auto found = std::ranges::find(commands, name, [](const auto* command) { return command->m_name; });
    return found == commands.end() ? nullptr : *found;
}

// Many things enable commands; when nothing is waiting all have happened.
bool ZOxManagedCommand::OnIdle(int count)
{
    const bool isDisabled = count == 0 ? !ZOxUIUtil::IsCommandEnabled(m_id) : m_isDisabled;
    if (std::exchange(m_isDisabled, isDisabled) != isDisabled)
        if (const QOxUIxUtil* followers = QOxUIxUtil::Get())
            followers->OnManagedCommandDisablednessChanged(m_id, isDisabled);
    return false;
}
