// The application in the test's process: it plays the steps of scenarios, and what it prints tells what came of them.
// A new area begins here:
//
//     Bench bench;
//     bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "command ID_CG_OFFSET_PLANE", "click at 2 1.5 2"});
//     bench.Play({"type 1 cm", "key Enter"});
//     EXPECT_THAT(bench.Print("model"), testing::HasSubstr("plane \"Work Plane1\" origin 2 1.5 3"));
#pragma once

#include "Application.h"
#include "Steps.h"
#include "Windows/Input.h"
#include "Windows/System/Library.h"

#include <sstream>

class Bench
{
public:
    // Steps write their files into the folder.
    explicit Bench(const std::filesystem::path& folder = ".")
        : m_folders{folder, folder}, m_application(GetModuleFileName(nullptr).parent_path()), m_scenario(m_output)
    {
        Clock::Set(0); // steps take no time
        m_application.LoadModules();
        StepArea::AddAll(m_scenario, m_application, m_folders);
    }

    // Steps after one that opens a dialog work in it.
    void Play(const std::vector<std::string>& steps) { m_scenario.PlayLines(steps); }

    std::string Print(const std::string& what)
    {
        m_output.str({});
        m_scenario.PlayLine("print " + what);
        return m_output.str();
    }

    // What the steps print, also in a dialog that they open and close.
    std::string Show(const std::vector<std::string>& steps)
    {
        m_output.str({});
        Play(steps);
        return m_output.str();
    }

    const Application& GetApplication() const { return m_application; }

private:
    const Folders m_folders;
    Application m_application;
    std::ostringstream m_output;
    Scenario m_scenario;
};
