/*
 * Keeps one state for the whole process: the registered interrupters, how deeply operations are
 * nested, and whether the user stopped the current one. The first AskUser within an operation
 * starts the newest interrupter, and the end of the outermost operation stops it.
 */
#include "Vy-Qoj/UserInterrupter.h"

#include "Windows/Input.h"

#include <utility>
#include <vector>

namespace {
struct Operation
{
    std::vector<vyx::VYxIUserInterrupter*> interrupters; // the kernel asks the last one
    vyx::VYxIUserInterrupter* watching = nullptr;        // the operation
    int depth = 0;
    bool isInterrupted = false;
    std::wstring step;
};

Operation& TheOperation()
{
    static Operation operation;
    return operation;
}
} // namespace

vyx::VYxIUserInterrupter::VYxIUserInterrupter()
{
    TheOperation().interrupters.push_back(this);
}

vyx::VYxIUserInterrupter::~VYxIUserInterrupter()
{
    std::erase(TheOperation().interrupters, this);
    // Otherwise the end of the operation would call Stop on an object that is gone.
    if (TheOperation().watching == this)
        TheOperation().watching = nullptr;
}

vyx::InterruptibleOperation::InterruptibleOperation()
{
    // Only the outermost operation clears the flag; one nested in a stopped operation stays
    // stopped.
    if (TheOperation().depth++ == 0)
        TheOperation().isInterrupted = false;
}

vyx::InterruptibleOperation::~InterruptibleOperation()
{
    Operation& operation = TheOperation();
    if (--operation.depth == 0 && operation.watching)
        std::exchange(operation.watching, nullptr)->Stop();
}

bool vyx::InterruptibleOperation::AskUser()
{
    Operation& operation = TheOperation();
    // Outside an operation this gives false, and after a stop true, without asking again.
    if (!operation.depth || operation.interrupters.empty() || operation.isInterrupted)
        return IsInterrupted();
    if (!operation.watching) {
        operation.watching = operation.interrupters.back();
        operation.watching->Start();
    }
    Input::Fetch(); // nobody else does while the kernel computes
    return operation.isInterrupted = operation.watching->IsInterrupted();
}

bool vyx::InterruptibleOperation::IsInterrupted()
{
    // The flag outlives its operation, hence the look at the depth.
    return TheOperation().depth && TheOperation().isInterrupted;
}

void vyx::InterruptibleOperation::SetStep(std::wstring name)
{
    TheOperation().step = std::move(name);
}

const std::wstring& vyx::InterruptibleOperation::GetStep()
{
    return TheOperation().step;
}
