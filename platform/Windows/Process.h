// What is known of this process.
#pragma once

#include <cstddef>
#include <filesystem>

// The least and the most memory that the process asks for, in bytes. The system here gives as much as it has.
void GetProcessWorkingSetSize(size_t& minimum, size_t& maximum);
bool SetProcessWorkingSetSize(size_t minimum, size_t maximum); // false: refused, as more than the computer has
size_t GetWorkingSetSize();                                    // what it uses now; 0 when that isn't known

// Writes where the process is, as after a crash. It goes on. False: the file couldn't be written.
bool WriteCrashReport(const std::filesystem::path& file);
