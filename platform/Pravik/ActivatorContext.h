// An entry of a panel through which the user goes on to another part of its command.
#pragma once

#include <string>

class JEVxActivatorContext
{
public:
    JEVxActivatorContext(std::wstring id, std::wstring description, std::wstring name)
        : m_id(std::move(id)), m_description(std::move(description)), m_name(std::move(name))
    {
    }
    JEVxActivatorContext(const JEVxActivatorContext&) = delete;
    JEVxActivatorContext& operator=(const JEVxActivatorContext&) = delete;
    virtual ~JEVxActivatorContext() = default;

    const std::wstring& GetId() const { return m_id; }
    const std::wstring& GetDescription() const { return m_description; }
    const std::wstring& GetName() const { return m_name; } // that the user sees
    void SetName(const std::wstring& name) { m_name = name; }

    virtual void OnActivated() = 0; // the user has chosen it

private:
    std::wstring m_id, m_description, m_name;
};
