#include "JAx/ProcessCreator.h"

#include "JAx/Resources.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"

#include <sstream>

static std::vector<JAxProcessStart>& Starts()
{
    static std::vector<JAxProcessStart> starts;
    return starts;
}

// A name without a folder is looked for where the desktop has its programs.
static std::filesystem::path FindProgram(const std::filesystem::path& name)
{
    const char* const folders = std::getenv("PATH");
    if (name.has_parent_path() || !folders)
        return name;
    std::istringstream list(folders);
    std::error_code error;
    for (std::string folder; std::getline(list, folder, ':');)
        if (const auto program = folder / name; std::filesystem::is_regular_file(program, error))
            return program;
    return name;
}

JAxProcessCreator::JAxProcessCreator(std::wstring commandLine, uint32_t flags)
{
    const bool isQuoted = commandLine.starts_with(L'"');
    const size_t end = std::min(commandLine.find(isQuoted ? L'"' : L' ', isQuoted), commandLine.size());
    const std::wstring program = commandLine.substr(isQuoted, end - isQuoted);
    if (!ShellStart(FindProgram(ToPath(program)),
                    std::wstring_view(commandLine).substr(std::min(end + 1, commandLine.size())), {}))
        m_result = JAxResult(MSG_JAX_NO_PROGRAM, {program});
    Starts().push_back({std::move(commandLine), flags});
}

std::vector<JAxProcessStart> JAxProcessCreator::TakeStarts()
{
    return std::exchange(Starts(), {});
}
