// The host plays steps in the test's process. What it prints tells what came of them.
#pragma once

#include "Application.h"
#include "Steps.h"
#include "Windows/Input.h"
#include "Windows/Library.h"

#include <sstream>

class Bench
{
public:
    Bench() : m_application(GetModuleFileName(nullptr).parent_path()), m_scenario(m_output)
    {
        Clock::Set(0); // steps take no time
        m_application.LoadModules();
        StepArea::AddAll(m_scenario, m_application, m_folders);
    }

    void Play(const std::vector<std::string>& steps)
    {
        for (const std::string& step : steps)
            m_scenario.PlayLine(step);
    }

    std::string Print(const std::string& what)
    {
        m_output.str({});
        m_scenario.PlayLine("print " + what);
        return m_output.str();
    }

private:
    const Folders m_folders{".", "."};
    Application m_application;
    std::ostringstream m_output;
    Scenario m_scenario;
};
