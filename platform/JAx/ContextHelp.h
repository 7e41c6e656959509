// Finds the help topic of a dialog or command by its resource id.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct QojHelpButtonUnit
{
    uint32_t resourceId;
    const wchar_t* name; // the resource's symbolic name, under which its topic is known
    const void* reserved;
};

class JAxContextHelpManager
{
public:
    static JAxContextHelpManager& GetInstance();

    // Tables end with a record of zeros and stay with the library that brought them, which removes them again.
    void AppendContextHelpSection(const QojHelpButtonUnit* table);
    void RemoveContextHelpSection(const QojHelpButtonUnit* table);

    // --- For other modules
    std::wstring_view FindName(uint32_t resourceId) const; // empty when no table has it; the latest table wins

private:
    std::vector<const QojHelpButtonUnit*> m_tables;
};
