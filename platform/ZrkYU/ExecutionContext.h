// What a command keeps for one run; commands derive from it to add their data.
#pragma once

class YUxExecutionContext
{
public:
    YUxExecutionContext() = default;
    YUxExecutionContext(const YUxExecutionContext&) = delete;
    YUxExecutionContext& operator=(const YUxExecutionContext&) = delete;
    virtual ~YUxExecutionContext() = default;
};
