// What a command gives away: into the clipboard, or where the user drops it.
#pragma once

#include "KU/SelectionSet.h"

class ZOxSourceObject
{
public:
    enum EOperation : uint32_t
    {
        Copy = 4,
        Drag = 16,
        CopyWithoutClipboard = 0x80,
    };

    ZOxSourceObject(SmartPtr<ZOxSelectionSet> selections, uint32_t operation)
        : m_selections(std::move(selections)), m_operation(operation)
    {
    }

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    uint32_t GetOperation() const { return m_operation; }

private:
    SmartPtr<ZOxSelectionSet> m_selections;
    uint32_t m_operation;
};
