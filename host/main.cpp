// The host application: loads the library and plays a scenario.
#include "Application.h"
#include "Steps.h"
#include "Windows/Input.h"
#include "Windows/Registry.h"

#include <cstring>
#include <iostream>

int main(int argc, char** argv)
{
    std::filesystem::path scenarioFile;
    Folders folders{".", "."};
    for (int i = 1; i < argc; ++i) {
        if (!std::strcmp(argv[i], "--out") && i + 1 < argc)
            folders.output = argv[++i];
        else
            scenarioFile = argv[i];
    }
    if (scenarioFile.empty()) {
        std::cerr << "usage: host [--out FOLDER] SCENARIO\n";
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
    Scenario scenario(std::cout);
    folders.scenario = scenarioFile.parent_path();
    AddModelSteps(scenario, application, folders);
    AddInputSteps(scenario, application);
    AddPrintSteps(scenario, application, folders);
    return scenario.PlayFile(scenarioFile, std::cerr) ? 0 : 1;
}
