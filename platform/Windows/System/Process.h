// What is known of this process.
#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// The least and the most memory that the process asks for, in bytes. The system here gives as much as it has.
void GetProcessWorkingSetSize(size_t& minimum, size_t& maximum);
bool SetProcessWorkingSetSize(size_t minimum, size_t maximum); // false: refused, as more than the computer has
size_t GetWorkingSetSize();                                    // what it uses now; 0 when that isn't known

// The functions that run now, the innermost first, each in a line: "module!function [address]". Those whose names
// aren't known are called _NA_.
std::wstring GetCallStack();

// Writes where the process is, as after a crash. It goes on. False: the file couldn't be written.
bool WriteCrashReport(const std::filesystem::path& file);

// What lies in the process's addresses.
struct MemoryRegion
{
    enum class EType
    {
        Private,
        Mapped, // from a file
        Image,  // from a program or a library
    };

    uintptr_t start = 0;
    size_t size = 0;
    size_t inMemory = 0;     // of its bytes; the others were never used, or are swapped out
    bool isReserved = false; // nothing can be there yet
    EType type = EType::Private;
    std::wstring file = {};
    std::optional<size_t> heap = {}; // to which it belongs
};

struct ProcessMemory
{
    struct Heap
    {
        bool isOfRuntime = false; // malloc's
        bool isOfProcess = false;
        bool isValid = true; // the one of the system here ends the process itself when it finds damage
    };

    std::vector<Heap> heaps;
    std::vector<MemoryRegion> regions; // in the order of their addresses
};

std::optional<ProcessMemory> GetProcessMemory(); // empty when the system doesn't tell
