/*
 * Turns events of accessible elements into a list of actions, and plays such a list back through
 * the client side. The listener lives only from StartRecording to StopRecording; that it exists is
 * what marks recording as on, and NotifyRvecValueChanged posts nothing without it. Notices of the
 * second class gather in a list of their own, which starting or stopping a recording leaves alone.
 */
#include "ZOUI/Uia.h"

#include "Pravik/UiaObserver.h"

#include <algorithm>

ZOxUia* ZOxUia::Get()
{
    static ZOxUia recorder;
    return &recorder;
}

void ZOxUia::StartRecording()
{
    m_actions.clear();
    // Other events are dropped. An invocation is stored with the flag true, a value that becomes
    // "5" with the flag false and "5".
    m_listener = std::make_unique<UiaListener>([this](const UiaEvent& event) {
        const bool isValue = event.kind == UiaEvent::PropertyChanged && event.property == UiaEvent::ValueProperty;
        if (event.kind == UiaEvent::Invoked || isValue)
            m_actions.push_back({event.element->GetAutomationId(), !isValue, event.newValue});
    });
}

std::vector<ZOxUia::Action> ZOxUia::StopRecording()
{
    m_listener.reset();
    return std::exchange(m_actions, {});
}

bool ZOxUia::Replay(const std::vector<Action>& actions)
{
    // The result is computed before this object is destroyed, so the flag and the observers'
    // notice span the whole replay, also when it ends early.
    struct Replaying
    {
        explicit Replaying(bool& flag) : flag(flag)
        {
            flag = true;
            JEVxUiaObserver::Notify(true);
        }
        ~Replaying()
        {
            flag = false;
            JEVxUiaObserver::Notify(false);
        }
        bool& flag;
    } const replaying(m_isReplaying);

    return std::ranges::all_of(actions, [](const Action& action) {
        const UiaClientElement element = UiaClient::Find(action.automationId);
        return (action.isInvocation ? element.Invoke() : element.SetValue(action.value)) == UiaResult::Ok;
    });
}

void ZOxUia::NotifyRvecValueChanged(HWND field, const std::wstring& value)
{
    if (!IsRecording())
        return;
    UiaAccessibleBase* element = UiaAccessible::GetElement(field);
    for (size_t i = 0; element && i < element->GetChildCount(); ++i)
        if (element->GetChild(i)->interface_cast<UiaAccessibleValueInterface>())
            UiaAccessible::PostPropertyChangedEvent(*element->GetChild(i), UiaEvent::ValueProperty, {}, value);
}

namespace {
std::vector<std::wstring> s_notices;
}

void ZOxUiaAccessibleCmd::NotifyClient(std::wstring notice)
{
    s_notices.push_back(std::move(notice));
}

std::vector<std::wstring> ZOxUiaAccessibleCmd::TakeNotices()
{
    return std::exchange(s_notices, {});
}
