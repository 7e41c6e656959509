// The operations of the kernel that make bodies. Only the sources of this folder include this file.
#pragma once

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Journal.h"

namespace vyx {
void WriteJournal(const std::string& operation, const VYxBODY& result);

// Like Try, with a journal of what came out when a developer wants that.
template <class Compute> VYxBODY Operate(const char* operation, const Compute& compute)
{
    const VYxBODY result = Try(compute);
    if (get_journal_flag())
        WriteJournal(operation, result);
    return result;
}
} // namespace vyx
