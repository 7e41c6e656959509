// The steps that scenarios can take.
#pragma once

#include "Scenario.h"

#include <source_location>

class Application;
class JAxResult;
class ZOxChangeRequest;
class ZOxSceneDoc;

// Where steps write their files, and where they look for files that aren't there.
struct Folders
{
    std::filesystem::path output;
    std::filesystem::path scenario;
    std::filesystem::path shared = scenario; // what scenarios of several folders use

    std::filesystem::path Find(const std::string& name) const
    {
        for (const std::filesystem::path& folder : {output, scenario, shared})
            if (std::filesystem::exists(folder / name))
                return folder / name;
        return scenario / name;
    }
};

// Each area adds its steps, and what can be printed of it, with a static object in a file of its own.
class StepArea
{
public:
    using Add = void (*)(Scenario& scenario, Application& application, const Folders& folders);

    explicit StepArea(Add add, std::source_location where = std::source_location::current());

    // The folders are used as long as the scenario is.
    static void AddAll(Scenario& scenario, Application& application, const Folders& folders);
};

ZOxSceneDoc& NeedDocument(const Application& application); // in whose views the user works; a step error without one
ZOxSceneDoc& NeedEditedDocument(const Application& application); // the same, or the component that is edited in it

void NeedMainWindow(const Application& application); // a step error while a dialog locks it

// Whoever types a step is asked before it replaces a file. Lines of scenarios may.
bool MayWrite(const Scenario& scenario, const std::filesystem::path& file);

void Expect(const JAxResult& result); // once the application has caught up; an error fails the step
void Process(const Application& application, ZOxChangeRequest& request); // by the document that is edited
