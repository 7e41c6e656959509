// The host application: loads the library and plays a scenario, whose screen a person may go on with.
#include "Application.h"
#include "JAx/Message.h"
#include "JAx/PostedErrors.h"
#include "LiveWindow.h"
#include "MaterialLibraries.h"
#include "Steps.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Windows/System/Registry.h"
#include "benchmarks/Benchmark.h"

#include <chrono>
#include <csignal>
#include <cstring>
#include <iostream>
#include <optional>

namespace {
// What one action throws doesn't take the user's work with it.
void HandleInput()
{
    try {
        PumpMessages();
    } catch (...) {
        JAx::SafeMessageBox(FromUtf8(TellCaught()), {}, MB_ICONERROR);
    }
}

struct Options
{
    bool isBenchmark = false, isLive = false;
    std::filesystem::path scenario, output = ".";
};

// False: it isn't clear what is wanted.
bool Read(int argc, char** argv, Options& options)
{
    for (int i = 1; i < argc; ++i) {
        if (!std::strcmp(argv[i], "--out") && i + 1 < argc)
            options.output = std::filesystem::absolute(argv[++i]).lexically_normal();
        else if (!std::strcmp(argv[i], "--benchmark"))
            options.isBenchmark = true;
        else if (!std::strcmp(argv[i], "--window"))
            options.isLive = true;
        else if (*argv[i] == '-' || !options.scenario.empty())
            return false;
        else
            options.scenario = argv[i];
    }
    return options.scenario.empty() == options.isBenchmark;
}

// Those from before the window is the user's, whom they are told then.
class StartErrors
{
public:
    void End() { m_posted.reset(); } // what comes from now on is told at once
    void Tell()
    {
        if (!m_texts.empty())
            PostWork([texts = std::exchange(m_texts, {})] {
                for (const std::wstring& text : texts)
                    JAx::SafeMessageBox(text, {}, MB_ICONERROR);
            });
    }

private:
    std::vector<std::wstring> m_texts;
    std::optional<JAxPostedErrors> m_posted{std::in_place, [this](const std::wstring& text) {
                                                m_texts.push_back(text);
                                                return true;
                                            }};
};

bool Play(Scenario& scenario, const std::filesystem::path& file)
{
    if (!scenario.PlayFile(file, std::cerr))
        return false;
    HandleInput();
    if (std::cout.flush())
        return true;
    std::cerr << "What the scenario prints can't be written.\n";
    return false;
}

// Where the scenario ends the user goes on. False: it has failed before.
bool PlayForUser(Scenario& scenario, const std::filesystem::path& file, const Application& application,
                 LiveWindow& window, const std::filesystem::path& settings, StartErrors& errors)
{
    HandleInput(); // what is posted is told
    errors.End();
    const auto handOver = [&] {
        window.HandOver(settings);
        OpenRememberedLibraries();
        errors.Tell();
    };
    const ModalTurn before = SetModalTurn([&](HWND) {
        if (!scenario.PlayNextLine()) { // it ends in a dialog
            handOver();
            window.GiveTurn();
        }
        return true;
    });
    const bool isHis =
        scenario.PlayFile(file, std::cerr) || window.IsHandedOver(); // he may have closed its last message
    if (isHis) {
        handOver();
        for (HandleInput(); !application.IsClosed(); HandleInput())
            window.GiveTurn();
    }
    SetModalTurn(before);
    return isHis;
}
} // namespace

int main(int argc, char** argv)
{
    const auto start = std::chrono::steady_clock::now();
    Options options;
    if (!Read(argc, argv, options)) {
        std::cerr << "usage: host [--out FOLDER] [--window] SCENARIO | --benchmark\n";
        return 2;
    }

    std::signal(SIGXFSZ, [](int) {}); // a file that may not grow is an error of which the user hears, as a full disk
    std::setlocale(LC_CTYPE, "C.UTF-8");
    const std::filesystem::path settings = GetRegistryFile();
    std::filesystem::path styles; // a person finds again what he saves there
    if (options.isLive && !settings.empty())
        styles = settings.parent_path() / "Styles";
    Clock::Set(0);       // scenarios take no longer than their steps
    SetRegistryFile({}); // and leave no settings behind
    StartErrors errors;
    Application application(std::filesystem::canonical("/proc/self/exe").parent_path(), styles);
    std::unique_ptr<LiveWindow> window;
    try {
        std::filesystem::create_directories(options.output);
        if (!options.isBenchmark) { // what is written on the way lies beside the pictures, also under a relative name
            setenv("TMPDIR", options.output.c_str(), true);
            options.scenario = std::filesystem::absolute(options.scenario).lexically_normal();
            std::filesystem::current_path(options.output);
        }
        application.LoadModules();
        if (options.isLive)
            window = std::make_unique<LiveWindow>(application);
    } catch (const std::runtime_error& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    if (options.isBenchmark) {
        const std::chrono::duration<double, std::milli> startUp = std::chrono::steady_clock::now() - start;
        RunBenchmark(application, std::cout, startUp.count());
        return 0;
    }
    Scenario scenario(std::cout);
    const std::filesystem::path folder = options.scenario.parent_path();
    const Folders folders{.output = options.output, .scenario = folder, .shared = folder.parent_path()};
    StepArea::AddAll(scenario, application, folders);
    if (window)
        return PlayForUser(scenario, options.scenario, application, *window, settings, errors) ? 0 : 1;
    errors.End();
    return Play(scenario, options.scenario) ? 0 : 1;
}
