#include "JAx/ProcessCreator.h"

static std::vector<JAxProcessStart>& Starts()
{
    static std::vector<JAxProcessStart> starts;
    return starts;
}

JAxProcessCreator::JAxProcessCreator(std::wstring commandLine, uint32_t flags)
{
    Starts().push_back({std::move(commandLine), flags});
}

std::vector<JAxProcessStart> JAxProcessCreator::TakeStarts()
{
    return std::exchange(Starts(), {});
}
