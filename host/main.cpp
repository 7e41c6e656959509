// The host application: loads the library and plays a scenario.
#include "Application.h"
#include "Benchmark.h"
#include "Steps.h"
#include "Windows/Input.h"
#include "Windows/Registry.h"

#include <chrono>
#include <cstring>
#include <iostream>

int main(int argc, char** argv)
{
    const auto start = std::chrono::steady_clock::now();
    bool isBenchmark = false;
    std::filesystem::path scenarioFile;
    Folders folders{".", "."};
    for (int i = 1; i < argc; ++i) {
        if (!std::strcmp(argv[i], "--out") && i + 1 < argc)
            folders.output = argv[++i];
        else if (!std::strcmp(argv[i], "--benchmark"))
            isBenchmark = true;
        else
            scenarioFile = argv[i];
    }
    if (scenarioFile.empty() && !isBenchmark) {
        std::cerr << "usage: host [--out FOLDER] SCENARIO | --benchmark\n";
        return 2;
    }

    std::setlocale(LC_CTYPE, "C.UTF-8");
    Clock::Set(0);       // scenarios take no longer than their steps
    SetRegistryFile({}); // and leave no settings behind
    Application application(std::filesystem::canonical("/proc/self/exe").parent_path());
    try {
        application.LoadModules();
    } catch (const std::runtime_error& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    if (isBenchmark) {
        const std::chrono::duration<double, std::milli> startUp = std::chrono::steady_clock::now() - start;
        RunBenchmark(std::cout, startUp.count());
        return 0;
    }
    Scenario scenario(std::cout);
    folders.scenario = scenarioFile.parent_path();
    StepArea::AddAll(scenario, application, folders);
    return scenario.PlayFile(scenarioFile, std::cerr) ? 0 : 1;
}
