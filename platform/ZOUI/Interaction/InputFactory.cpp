#include "ZOUI/Interaction/InputFactory.h"

namespace {
std::map<std::wstring, WAxInputTypeFactory*>& Types()
{
    static std::map<std::wstring, WAxInputTypeFactory*> types;
    return types;
}
} // namespace

WAxInputTypeFactory::WAxInputTypeFactory(std::wstring type) : m_type(std::move(type))
{
    Types()[m_type] = this;
}

WAxInputTypeFactory::~WAxInputTypeFactory()
{
    if (Find(m_type) == this)
        Types().erase(m_type);
}

WAxInputTypeFactory* WAxInputTypeFactory::Find(const std::wstring& type)
{
    const auto found = Types().find(type);
    return found == Types().end() ? nullptr : found->second;
}

WAxInput* WAxInputTypeFactory::Make(const std::wstring& key, WAxInteractor* interactor, const std::wstring& name) const
{
    const auto found = m_factories.find(key);
    return found == m_factories.end() ? nullptr : found->second->Create(interactor, name);
}

WAxInputFactory::WAxInputFactory(WAxInputTypeFactory* type, const std::wstring& key) : m_type(type), m_key(key)
{
    m_type->m_factories[m_key] = this;
}

WAxInputFactory::~WAxInputFactory()
{
    const auto found = m_type->m_factories.find(m_key);
    if (found != m_type->m_factories.end() && found->second == this)
        m_type->m_factories.erase(found);
}
