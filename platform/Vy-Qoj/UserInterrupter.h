// Lets the user stop what takes the kernel long. What was stopped fails, and so does the change request that needed it.
#pragma once

#include <string>

namespace vyx {

// Finds out whether the user wants that. Start and Stop enclose one long operation.
class VYxIUserInterrupter
{
public:
    VYxIUserInterrupter(const VYxIUserInterrupter&) = delete;
    VYxIUserInterrupter& operator=(const VYxIUserInterrupter&) = delete;

    virtual void Start() = 0;
    virtual void Stop() = 0;
    virtual bool IsInterrupted() = 0;
    virtual ~VYxIUserInterrupter();

protected:
    VYxIUserInterrupter(); // from now on the kernel asks this one, until it is gone
};

// As long as it exists, what the kernel computes belongs to one operation. One inside another is a part of that.
class InterruptibleOperation
{
public:
    InterruptibleOperation();
    InterruptibleOperation(const InterruptibleOperation&) = delete;
    InterruptibleOperation& operator=(const InterruptibleOperation&) = delete;
    ~InterruptibleOperation();

    // For the kernel: the first question starts the watch. Once it was stopped an operation stays so.
    static bool AskUser();
    static bool IsInterrupted();

    // What is being computed, as the user calls it.
    static void SetStep(std::wstring name);
    static const std::wstring& GetStep();
};

} // namespace vyx
