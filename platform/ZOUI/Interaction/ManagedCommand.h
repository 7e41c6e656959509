// Commands that others find by name, because they don't know the module that has them, or whether it is there.
#pragma once

#include "MFC/Idle.h"
#include "Windows/Types.h"

#include <string>
#include <string_view>

// Registers the command until it is destroyed. Whoever follows commands hears when it becomes disabled or enabled:
// QOxUIxUtil::OnManagedCommandDisablednessChanged.
class ZOxManagedCommand : private JAxIdle
{
public:
    ZOxManagedCommand(std::wstring_view name, UINT id); // "Rulekit.XmlExport"
    ~ZOxManagedCommand() override;

    static const ZOxManagedCommand* Find(std::wstring_view name); // null when no module has it

    UINT CommandId() const { return m_id; }

private:
    bool OnIdle(int count) override;

    std::wstring m_name;
    UINT m_id;
    bool m_isDisabled = false;
};
