// Text commands: a developer types a line into the console, the command answers with a text.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// What follows the command's name: words, and flags that begin with a slash; one with a second slash is a path. Quotes
// keep a text with blanks together; one that the text has itself is written twice.
class JAxTextCommandParameters
{
public:
    JAxTextCommandParameters() = default;
    explicit JAxTextCommandParameters(std::wstring_view line);

    size_t Parameters() const { return m_parameters.size(); }
    const std::wstring& Parameter(size_t index) const; // empty beyond the last one
    bool HasFlag(std::wstring_view name) const;        // without its slash; case doesn't count
    size_t Flags() const { return m_flags.size(); }

    void AddParameter(std::wstring text) { m_parameters.push_back(std::move(text)); }
    void AddFlag(std::wstring name) { m_flags.push_back(std::move(name)); }

private:
    std::vector<std::wstring> m_parameters;
    std::vector<std::wstring> m_flags;
};

// Can be typed while it exists.
class JAxTextCommand
{
public:
    JAxTextCommand(std::wstring name, std::wstring help);
    JAxTextCommand(const JAxTextCommand&) = delete;
    JAxTextCommand& operator=(const JAxTextCommand&) = delete;
    virtual ~JAxTextCommand();

    const std::wstring& GetName() const { return m_name; }

    virtual std::wstring Execute(const JAxTextCommandParameters& parameters) = 0;

    // Runs a line as the console does and answers the reply. The name's case doesn't count; "help" lists the commands,
    // "help NAME" tells what one does.
    static std::wstring Run(std::wstring_view line);
    static bool IsKnown(const std::wstring& name); // "help" too

private:
    std::wstring m_name;
    std::wstring m_help;
};
