// Statistics of all that the kernel has in memory.
#pragma once

#include "tqu/StrataqFileContent.h"

#include <iosfwd>

namespace vyx {
bool GatherStrataqData(StrataqFileContent& content); // false: the kernel has nothing
bool WriteStrataqReport(const StrataqFileContent& content, std::ostream& stream);
} // namespace vyx
