/*
 * Writes debug texts to the standard error stream while a tracer is attached to the process.
 */
#include "Windows/System/Debugger.h"

#include "Windows/Text/Format.h"

#include <fstream>
#include <iostream>

namespace {
bool IsDebuggerPresent()
{
    std::ifstream status("/proc/self/status");
    // Each line is a name and its value; a tracer's number of 0 means that there is none.
    for (std::string name, value; status >> name && std::getline(status, value);)
        if (name == "TracerPid:")
            return std::stol(value) != 0;
    return false;
}
} // namespace

void OutputDebugStringW(const wchar_t* text)
{
    if (IsDebuggerPresent())
        std::cerr << ToUtf8(text) << std::flush;
}
