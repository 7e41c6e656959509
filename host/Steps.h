// The steps that scenarios can take.
#pragma once

#include "Scenario.h"

class Application;

// Where steps write their files, and where they look for files that aren't there.
struct Folders
{
    std::filesystem::path output;
    std::filesystem::path scenario;

    std::filesystem::path Find(const std::string& name) const
    {
        return std::filesystem::exists(output / name) ? output / name : scenario / name;
    }
};

void AddModelSteps(Scenario& scenario, Application& application, const Folders& folders); // part, box, undo, …
void AddInputSteps(Scenario& scenario, Application& application);                         // click, type, set, …
void AddPrintSteps(Scenario& scenario, Application& application, const Folders& folders); // print, picture
