#include "ZOUI/Interaction/EventArgs.h"

#include "ZOUI/Interaction/Input.h"

#include <algorithm>
#include <vector>

std::wstring WAxEventArgs::Description() const
{
    return L"event " + std::to_wstring(m_event) + (m_subject ? L" of " + m_subject->InternalName() : L"");
}

namespace {
std::vector<const WAxEventArgsFactory*>& Factories()
{
    static std::vector<const WAxEventArgsFactory*> factories;
    return factories;
}
} // namespace

WAxEventArgsFactory::WAxEventArgsFactory(std::string key, std::string recordedAs)
    : m_key(std::move(key)), m_recordedAs(std::move(recordedAs))
{
    Factories().push_back(this);
}

WAxEventArgsFactory::~WAxEventArgsFactory()
{
    std::erase(Factories(), this);
}

const WAxEventArgsFactory* WAxEventArgsFactory::Find(const std::string& name)
{
    const auto found = std::ranges::find_if(
        Factories(), [&](const auto* factory) { return factory->m_key == name || factory->m_recordedAs == name; });
    return found == Factories().end() || name.empty() ? nullptr : *found;
}
