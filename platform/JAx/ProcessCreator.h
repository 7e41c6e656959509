// Starts other programs. There is no desktop here that they could belong to: what would be started is recorded instead.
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

    JAxProcessCreator(std::wstring commandLine, uint32_t flags);

    JAxResult GetResult() const { return {}; }

    static std::vector<JAxProcessStart> TakeStarts(); // those since the last call
};
