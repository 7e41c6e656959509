// An entry of a panel through which the user goes on to another part of its command.
#pragma once

#include "Pravik/PropertyPanelContext.h"

class JEVxActivatorContext : public JEVxStateContext
{
public:
    JEVxActivatorContext(std::wstring id, std::wstring description, std::wstring name)
        : JEVxStateContext(std::move(name)), m_id(std::move(id)), m_description(std::move(description))
    {
    }
    JEVxActivatorContext(const JEVxActivatorContext&) = delete;
    JEVxActivatorContext& operator=(const JEVxActivatorContext&) = delete;

    const std::wstring& GetId() const { return m_id; }
    const std::wstring& GetDescription() const { return m_description; }

    virtual void OnActivated() = 0; // the user has chosen it

private:
    std::wstring m_id, m_description;
};
