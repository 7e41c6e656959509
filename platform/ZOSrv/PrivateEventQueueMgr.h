// Notes that modules of the application leave for each other. They stay until somebody takes them.
#pragma once

#include <cstdint>
#include <list>
#include <optional>
#include <string>
#include <string_view>

struct ZOxPrivateEvent
{
    std::wstring name;
    uint32_t value = 0;
    std::wstring text{}; // a path, or a description in XML
};

class ZOxPrivateEventQueueMgr
{
public:
    void PostPrivateEvent(ZOxPrivateEvent event) { m_events.push_back(std::move(event)); }

    std::optional<ZOxPrivateEvent> GetPrivateEvent()
    {
        return m_events.empty() ? std::nullopt : Take(m_events.begin());
    }
    std::optional<ZOxPrivateEvent> GetPrivateEvent(std::wstring_view name) // the oldest of that name
    {
        for (auto event = m_events.begin(); event != m_events.end(); ++event)
            if (event->name == name)
                return Take(event);
        return {};
    }
    void ClearPrivateEvents(std::wstring_view name)
    {
        std::erase_if(m_events, [&](const ZOxPrivateEvent& event) { return event.name == name; });
    }

private:
    std::optional<ZOxPrivateEvent> Take(std::list<ZOxPrivateEvent>::iterator event)
    {
        std::optional<ZOxPrivateEvent> taken = std::move(*event);
        m_events.erase(event);
        return taken;
    }

    std::list<ZOxPrivateEvent> m_events;
};
