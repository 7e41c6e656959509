// For tests that do anything in any order: each run has a folder of its own, with its steps, and tells what differs.
#pragma once

#include "SameMeaning.h"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string>

struct Fault : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// Throws a Fault with the first line that means something else.
inline void ExpectSame(const std::string& actual, const std::string& wanted, const std::string& when)
{
    if (actual == wanted)
        return;
    std::istringstream actualLines(actual), wantedLines(wanted);
    while (actualLines || wantedLines) {
        std::string actualLine = "(nothing)", wantedLine = "(nothing)";
        std::getline(actualLines, actualLine);
        std::getline(wantedLines, wantedLine);
        if (!MeanTheSame(actualLine, wantedLine))
            throw Fault(when + " there is\n  " + actualLine + "\ninstead of\n  " + wantedLine);
    }
}

inline std::filesystem::path MakeEmptyFolder(const std::string& kind, uint32_t seed)
{
    const std::filesystem::path folder = kind + "/" + std::to_string(seed);
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}

// Runs the first seeds, or those that RANDOM_SEEDS names.
template <class Run> void RunSeeds(const std::string& kind, uint32_t count, const Run& run)
{
    uint32_t first = 1;
    if (const char* seeds = std::getenv("RANDOM_SEEDS"))
        std::istringstream(seeds) >> first >> count;
    for (uint32_t seed = first; seed < first + count; ++seed)
        try {
            run(seed);
        } catch (const std::exception& error) {
            ADD_FAILURE() << kind << "/" << seed << "/steps: " << error.what();
        }
}
