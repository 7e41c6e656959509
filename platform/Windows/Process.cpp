#include "Windows/Process.h"

#include <cstdlib>
#include <execinfo.h>
#include <fstream>
#include <unistd.h>

namespace {
struct WorkingSetLimits
{
    size_t minimum = 200 * 1024, maximum = 1380 * 1024; // until somebody sets others
};
WorkingSetLimits workingSet;
} // namespace

void GetProcessWorkingSetSize(size_t& minimum, size_t& maximum)
{
    minimum = workingSet.minimum;
    maximum = workingSet.maximum;
}

bool SetProcessWorkingSetSize(size_t minimum, size_t maximum)
{
    const size_t memory = size_t(sysconf(_SC_PHYS_PAGES)) * size_t(sysconf(_SC_PAGESIZE));
    if (minimum == 0 || minimum > maximum || maximum > memory)
        return false;
    workingSet = {minimum, maximum};
    return true;
}

size_t GetWorkingSetSize()
{
    size_t all = 0, resident = 0; // pages
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * size_t(sysconf(_SC_PAGESIZE));
}

bool WriteCrashReport(const std::filesystem::path& file)
{
    std::ofstream stream(file);
    stream << "Process " << getpid() << "\n";
    void* frames[64];
    const int count = backtrace(frames, int(std::size(frames)));
    if (char** const names = backtrace_symbols(frames, count)) {
        for (int i = 0; i < count; ++i)
            stream << names[i] << "\n";
        std::free(names);
    }
    stream.close();
    return !stream.fail();
}
