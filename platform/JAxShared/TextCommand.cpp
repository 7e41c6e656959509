/*
 * Each command enters itself in a shared map when it is constructed and leaves it when destroyed.
 * Run takes the first word of a line as the name, splits the rest into parameters and flags, and
 * passes them to the command found. Words are split by TakeWord in both places, so quotes work for
 * the name too.
 */
#include "JAxShared/TextCommand.h"

#include <algorithm>
#include <cwctype>
#include <map>

namespace {

struct IgnoringCase
{
    bool operator()(std::wstring_view a, std::wstring_view b) const
    {
        return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                            [](wchar_t c, wchar_t d) { return std::towlower(c) < std::towlower(d); });
    }
};

using Commands = std::map<std::wstring, JAxTextCommand*, IgnoringCase>;

Commands& All()
{
    static Commands& commands = *new Commands; // outlives the commands of libraries that stay loaded
    return commands;
}

struct Word
{
    std::wstring text;
    bool isQuoted = false;
};

// Takes the next word off the line; false at its end. A quote between quotes is written twice.
bool TakeWord(std::wstring_view& line, Word& word)
{
    // On a line of blanks the search gives npos, which min cuts to the length, so the line becomes
    // empty.
    line.remove_prefix(std::min(line.find_first_not_of(L" \t\r\n"), line.size()));
    if (line.empty())
        return false;
    word = {};
    bool isOpen = false;
    size_t length = 0;
    for (; length < line.size() && (isOpen || !std::iswspace(line[length])); ++length)
        if (isOpen && line.substr(length).starts_with(L"\"\"")) {
            // Adds one quote for two: the increment passes the first, the loop the second. So "say
            // ""hi""" becomes say "hi".
            word.text += line[++length];
        } else if (line[length] == L'"') {
            // A single quote only switches the mode and isn't kept. It may stand inside a word:
            // a"b c"d is the one word ab cd.
            isOpen = !isOpen;
            word.isQuoted = true;
        } else
            word.text += line[length];
    line.remove_prefix(length);
    return true;
}

} // namespace

JAxTextCommandParameters::JAxTextCommandParameters(std::wstring_view line)
{
    Word word;
    // The last slash must also be the first character: /all is a flag, /usr/lib a parameter.
    // Quotes make "/all" a parameter, too.
    while (TakeWord(line, word))
        if (word.text.rfind(L'/') == 0 && !word.isQuoted)
            AddFlag(word.text.substr(1));
        else
            AddParameter(word.text);
}

const std::wstring& JAxTextCommandParameters::Parameter(size_t index) const
{
    static const std::wstring none;
    return index < m_parameters.size() ? m_parameters[index] : none;
}

bool JAxTextCommandParameters::HasFlag(std::wstring_view name) const
{
    const IgnoringCase isLess;
    // Two names are equal when neither sorts before the other, the same rule by which the map of
    // commands compares.
    return std::any_of(m_flags.begin(), m_flags.end(),
                       [&](const std::wstring& flag) { return !isLess(flag, name) && !isLess(name, flag); });
}

JAxTextCommand::JAxTextCommand(std::wstring name, std::wstring help) : m_name(std::move(name)), m_help(std::move(help))
{
    // A later command of the same name takes the place of the earlier one.
    All()[m_name] = this;
}

JAxTextCommand::~JAxTextCommand()
{
    const auto found = All().find(m_name);
    // The entry may belong to a later command of that name by now, and that one must stay.
    if (found != All().end() && found->second == this)
        All().erase(found);
}

bool JAxTextCommand::IsKnown(const std::wstring& name)
{
    return name == L"help" || All().contains(name);
}

std::wstring JAxTextCommand::Run(std::wstring_view line)
{
    Word name;
    if (!TakeWord(line, name))
        return {};
    const JAxTextCommandParameters parameters(line);
    // Registered commands come before the built-in help, so one called help would replace it.
    if (const auto found = All().find(name.text); found != All().end())
        return found->second->Execute(parameters);
    if (name.text != L"help")
        return L"There is no text command " + name.text + L".";

    // Without a parameter this looks for an empty name. When nothing is found, as for an unknown
    // name, the list follows.
    if (const auto asked = All().find(parameters.Parameter(0)); asked != All().end())
        return asked->second->m_help;
    std::wstring names;
    // The map sorts without regard to case; the names are shown as the commands spell them.
    for (const auto& [each, command] : All())
        names += command->m_name + L"\r\n";
    return names;
}
