// What a panel asks the command that it belongs to.
#pragma once

#include "MFC/String.h"
#include "Pravik/PresetUnits.h"

#include <string>

class JEVxContextTarget
{
public:
    virtual ~JEVxContextTarget() = default;
};

// Something in a panel that has a name of its own.
class JEVxStateContext : public JEVxContextTarget
{
public:
    explicit JEVxStateContext(std::wstring name) : m_name(std::move(name)) {}

    const std::wstring& GetName() const { return m_name; }
    void SetName(std::wstring name) { m_name = std::move(name); }

private:
    std::wstring m_name;
};

class JEVxPropertyPanelContext : public JEVxStateContext
{
public:
    using JEVxStateContext::JEVxStateContext;

    virtual int Create() = 0; // 0: the panel couldn't be made
    virtual void OnCommandExit() {}
    virtual JEVxBuiltInPresetUnits GetDocumentUnits() { return JEVx_NO_PRESET_UNITS; }
    virtual void OnPreCommitByEnter() {} // OK comes next
    virtual void OnPreCancelByESC() {}   // Cancel comes next

    void SetHelpId(uint32_t id) { m_helpId = id; }
    void ClearsBrowserSelection(bool clears) { m_clearsBrowserSelection = clears; }

    // What the user reads while a select button is pressed.
    static std::wstring LoadSelectButtonPrompt(const std::wstring& key, bool several);

    // --- For other modules
    uint32_t GetHelpId() const { return m_helpId; } // 0: none
    bool ClearsBrowserSelection() const { return m_clearsBrowserSelection; }

private:
    uint32_t m_helpId = 0;
    bool m_clearsBrowserSelection = false;
};

class JEVxHUDContext
{
public:
    virtual ~JEVxHUDContext() = default;

    // Where fields beside the panel's geometry belong, on the screen: the vertical position first.
    virtual void GetHUDPosition(double& vertical, double& horizontal) { vertical = horizontal = 0; }
};
