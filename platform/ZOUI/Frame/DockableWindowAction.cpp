/*
 * Leads from a pane's internal name to the object that serves it. Objects enter the shared list in
 * their constructor and leave it in their destructor, so a pointer from Find holds only while its
 * object lives.
 */
#include "ZOUI/Frame/DockableWindowAction.h"

#include <algorithm>
#include <vector>

namespace {
std::vector<std::pair<std::wstring, ZOxDockableWindowAction*>>& ActionsOfPanes()
{
    // Made at the first call, so it is ready even for objects constructed during static
    // initialisation.
    static std::vector<std::pair<std::wstring, ZOxDockableWindowAction*>> actions;
    return actions;
}
} // namespace

ZOxDockableWindowAction::ZOxDockableWindowAction(std::wstring pane) : m_pane(std::move(pane))
{
    ActionsOfPanes().emplace_back(m_pane, this);
}

ZOxDockableWindowAction::~ZOxDockableWindowAction()
{
    // Name and address must both match, so another object for the same pane stays.
    std::erase(ActionsOfPanes(), std::pair(m_pane, this));
}

ZOxDockableWindowAction* ZOxDockableWindowAction::Find(const std::wstring& pane)
{
    // When two objects serve one pane, the one registered first is found.
    const auto found = std::ranges::find(ActionsOfPanes(), pane, [](const auto& each) { return each.first; });
    return found == ActionsOfPanes().end() ? nullptr : found->second;
}

bool ZOxDockableWindowAction::IsActionOverridenbyAPI(EDockPaneActions action, int& supported) const
{
    const auto found = m_overridden.find(action);
    if (found == m_overridden.end())
        return false;
    supported = found->second;
    return true;
}
