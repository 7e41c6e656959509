/*
 * Tells how much memory the process uses and which functions it is in. The limits of the working
 * set are only remembered here, while its present size comes from /proc. WriteCrashReport puts the
 * call stack into a file and returns.
 */
#include "Windows/System/Process.h"

#include "Windows/System/Path.h"

#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fstream>
#include <unistd.h>

namespace {
struct WorkingSetLimits
{
    size_t minimum = 200 * 1024, maximum = 1380 * 1024; // until somebody sets others
};
WorkingSetLimits s_workingSet;
} // namespace

void GetProcessWorkingSetSize(size_t& minimum, size_t& maximum)
{
    minimum = s_workingSet.minimum;
    maximum = s_workingSet.maximum;
}

bool SetProcessWorkingSetSize(size_t minimum, size_t maximum)
{
    // Pages times the bytes of a page: the computer's whole memory.
    const size_t memory = size_t(sysconf(_SC_PHYS_PAGES)) * size_t(sysconf(_SC_PAGESIZE));
    if (minimum == 0 || minimum > maximum || maximum > memory)
        return false;
    s_workingSet = {minimum, maximum};
    return true;
}

size_t GetWorkingSetSize()
{
    size_t all = 0, resident = 0; // pages
    // If this can't be read, both stay 0. With pages of 4096 bytes, 2500 resident ones make
    // 10,240,000 bytes.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * size_t(sysconf(_SC_PAGESIZE));
}

std::wstring GetCallStack()
{
    void* frames[64];
    // Takes at most 64 frames; the outermost ones of a deeper stack are missing.
    const int count = backtrace(frames, int(std::size(frames)));
    std::string text;
    for (int i = 1; i < count; ++i) { // the first is this function
        Dl_info info{};
        const bool isKnown = dladdr(frames[i], &info) && info.dli_sname;
        int status = 0;
        // Null for names that aren't mangled, such as those of C functions, which are then written
        // as they are.
        char* const name = isKnown ? abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status) : nullptr;
        char address[32];
        std::snprintf(address, sizeof address, " [%p]\n", frames[i]);
        text += (info.dli_fname ? std::filesystem::path(info.dli_fname).filename().string() : std::string()) + "!" +
                (name      ? name
                 : isKnown ? info.dli_sname
                           : "_NA_") +
                address;
        // The demangled name was allocated with malloc; free accepts null.
        std::free(name);
    }
    return FromPath(text);
}

bool WriteCrashReport(const std::filesystem::path& file)
{
    std::ofstream stream(file);
    stream << "Process " << getpid() << "\n" << ToUtf8(GetCallStack());
    // Closing writes what is still buffered, so that fail() sees those errors too.
    stream.close();
    return !stream.fail();
}
