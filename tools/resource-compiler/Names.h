// The names that scripts may use: the numbers and texts of constants and enumerators in C++ headers.
#pragma once

#include "Tokens.h"

#include <cstdint>
#include <map>
#include <optional>

// A name that begins with ID_ is that of a command, wherever it stands.
struct CommandName
{
    std::string name;
    uint32_t number = 0;
    Place place;
};

class Names
{
public:
    Names() = default;
    explicit Names(const Names* outer) : m_outer(outer) {} // knows the names of `outer` too

    void ReadHeader(const std::filesystem::path& file);

    const std::vector<CommandName>& Commands() const { return m_commands; } // of the headers, not of `outer`

    const std::map<std::string, uint32_t>& Numbers() const { return m_numbers; } // the same
    std::optional<uint32_t> Number(const std::string& name) const;
    std::optional<std::string> Text(const std::string& name) const;
    bool HasText(const std::string& text) const;
    void AddCommon(const Names& area); // what the scripts of all areas may use: its commands and texts

    // A number, a name, or several of them joined by | or +.
    uint32_t TakeNumber(Tokens& tokens) const;
    // The same on top of a style, from which NOT takes bits away.
    uint32_t TakeStyle(Tokens& tokens, uint32_t style) const;

private:
    void Add(const std::string& name, uint32_t number, const Place& place);
    uint32_t TakeOperand(Tokens& tokens) const;

    const Names* m_outer = nullptr;
    std::map<std::string, uint32_t> m_numbers;
    std::map<std::string, std::string> m_texts;
    std::vector<CommandName> m_commands;
};
