// Starts other programs, which the desktop runs beside the application.
#pragma once

#include "JAx/Result.h"

#include <cstdint>
#include <string>
#include <vector>

struct JAxProcessStart
{
    std::wstring commandLine;
    uint32_t flags = 0;

    bool operator==(const JAxProcessStart&) const = default;
};

class JAxProcessCreator
{
public:
    enum : uint32_t // flags
    {
        NewConsole = 0x10,
        NoWindow = 0x8000000,
    };

    // The program may be a name that the desktop knows. With blanks it stands in quotes.
    JAxProcessCreator(std::wstring commandLine, uint32_t flags);

    const JAxResult& GetResult() const { return m_result; } // an error when there is no such program

    static std::vector<JAxProcessStart> TakeStarts(); // what was to be started since the last call

private:
    JAxResult m_result;
};
