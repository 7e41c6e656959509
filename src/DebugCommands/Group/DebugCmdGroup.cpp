/*
 * Collects the registered tools in one list and lets each add its command or listener to a new
 * document's group. Registration happens in constructors of static objects, so it has to precede
 * the making of a group. Messages go to the commands first, then to the listeners until one
 * handles them.
 */
#include "DebugCommands/Group/DebugCmdGroup.h"

#include "Util/Util.h"

#include <algorithm>

namespace {
std::vector<const QVxDebugToolRegistration*>& DebugTools()
{
    // Local to the function, so that it exists before the first registration, whatever the order
    // of static construction.
    static std::vector<const QVxDebugToolRegistration*> tools;
    return tools;
}
} // namespace

QVxDebugToolRegistration::QVxDebugToolRegistration(int place, AddTo addTo) : m_place(place), m_addTo(addTo)
{
    DebugTools().push_back(this);
}

QVxDebugToolRegistration::~QVxDebugToolRegistration()
{
    std::erase(DebugTools(), this);
}

QVxDebugCmdGroup::QVxDebugCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    if (!QVxUtil::AllowTestToolbar())
        return;
    std::vector<const QVxDebugToolRegistration*> tools = DebugTools();
    std::ranges::sort(tools, {}, &QVxDebugToolRegistration::m_place);
    for (const QVxDebugToolRegistration* tool : tools)
        tool->m_addTo(*this);
}

void QVxDebugCmdGroup::Add(std::unique_ptr<CCmdTarget> target)
{
    m_targets.push_back(std::move(target));
}

BOOL QVxDebugCmdGroup::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    // Taken beforehand, since a deleted group could not be asked for it.
    const uint64_t serial = GetSerial();
    if (ZOxDocCommandGroup::OnCmdMsg(id, code, extra, info))
        return TRUE;
    // Whoever hears something may close the document, and the group with it.
    for (size_t i = 0; SerialNumber::IsAlive(serial) && i < m_targets.size(); ++i)
        if (m_targets[i]->OnCmdMsg(id, code, extra, info))
            return TRUE;
    return FALSE;
}
