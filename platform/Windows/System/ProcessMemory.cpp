/*
 * Reads the map of the process's memory line by line and turns it into regions. A line with
 * addresses starts a region, and the lines with names after it belong to that one. Whether a file
 * is a program or a library is known only after all its regions were read, so that is settled in a
 * second pass.
 */
#include "Windows/System/Path.h"
#include "Windows/System/Process.h"

#include <fstream>
#include <set>
#include <sstream>

// The system describes each region in a line, and what is in memory of it in one of those that follow:
//
//     7f1c2a400000-7f1c2a428000 r-xp 00028000 103:02 1835145     /usr/lib/libc.so.6
//     Rss:                 160 kB
std::optional<ProcessMemory> GetProcessMemory()
{
    std::ifstream stream("/proc/self/smaps");
    ProcessMemory memory;
    // The one heap, number 0, to which the region "[heap]" refers below.
    memory.heaps.push_back({.isOfRuntime = true, .isOfProcess = true});
    std::set<std::wstring> programs; // files from which something can run
    for (std::string line; std::getline(stream, line);) {
        std::istringstream words(line);
        std::string name;
        words >> name;
        // Region lines begin with addresses, the lines of details with a name and a colon.
        if (name.ends_with(':')) {
            size_t kilobytes = 0;
            if (name == "Rss:" && words >> kilobytes && !memory.regions.empty())
                memory.regions.back().inMemory = kilobytes * 1024;
            continue;
        }
        std::string access, offset, device, node, file;
        // Skips the padding, so that getline takes the file's name whole, spaces included.
        words >> access >> offset >> device >> node >> std::ws;
        std::getline(words, file);
        MemoryRegion& region = memory.regions.emplace_back();
        // stoull stops at the hyphen. In the example above, the size is 0x28000 = 163,840 bytes.
        region.start = std::stoull(name, nullptr, 16);
        region.size = std::stoull(name.substr(name.find('-') + 1), nullptr, 16) - region.start;
        region.isReserved = access.starts_with("---");
        if (file == "[heap]")
            region.heap = 0;
        // Unnamed regions and those such as "[stack]" stay private and without a file.
        if (!file.starts_with('/'))
            continue;
        region.file = FromPath(file);
        region.type = MemoryRegion::EType::Mapped;
        if (access.find('x') != std::string::npos)
            programs.insert(region.file);
    }
    // A library's data lies in regions that can't run; they count as its image because another
    // region of the same file can.
    for (MemoryRegion& region : memory.regions)
        if (programs.contains(region.file))
            region.type = MemoryRegion::EType::Image;
    return memory.regions.empty() ? std::nullopt : std::optional(std::move(memory));
}
