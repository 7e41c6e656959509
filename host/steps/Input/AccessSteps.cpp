// Steps of assistive programs, and those that do again what the user did with the inputs of commands.
#include "Application.h"
#include "QojUia/Client.h"
#include "Steps.h"
#include "Windows/System/Path.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Journal.h"

#include <cstdlib>
#include <ostream>

namespace {
void Require(UiaResult result, const std::string& name)
{
    switch (result) {
    case UiaResult::Ok:
        PumpMessages();
        return;
    case UiaResult::ElementNotAvailable:
        throw StepError("there is no element '" + name + "'");
    case UiaResult::NotSupported:
        throw StepError("the element '" + name + "' can't do that");
    case UiaResult::ReadOnly:
        throw StepError("the element '" + name + "' can't be changed");
    }
}

void Play(const Application& application, const std::filesystem::path& file)
{
    const WAxCommand* command = WAxCommand::GetActive(&NeedDocument(application));
    if (!command)
        throw StepError("no command with inputs is running");
    KUxXmlElement journal;
    if (!journal.load(FromPath(file)))
        throw StepError("'" + file.filename().string() + "' is no journal");
    std::wstring error;
    if (!WAxJournal::Play(journal, *command->RunningInteractor(), &error))
        throw StepError(ToUtf8(error));
    PumpMessages();
}

// - `switch NAME`, `switch NAME VALUE`: sets an environment variable; where the program reads it once, this has to come
//   first
// - `journal FILE`, `play FILE`: writes what was done with the triads and arrows of commands since the beginning or the
//   last such step (`print journal` shows it), but not what was picked; does it again in the running command
// - `print access`: what assistive programs see: names, ids and values
// - `invoke NAME`, `enter NAME 20 mm`: what such a program does with something, by its name or id
const StepArea s_accessSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("switch", [](Words& words) {
        const std::string name = words.Next("name");
        setenv(name.c_str(), words.AtEnd() ? "1" : words.Next("value").c_str(), true);
    });

    WAxJournal::Start();
    scenario.AddForPlay("journal", [&](Words& words) {
        const std::string name = words.Next("file");
        if (!WAxJournal::Stop().save(FromPath(folders.output / name)))
            throw StepError("'" + name + "' can't be written");
        WAxJournal::Start();
    });
    scenario.AddForPlay("play", [&](Words& words) { Play(application, folders.Find(words.Next("file"))); });
    scenario.AddPrint("journal", [](std::ostream& output) {
        const KUxXmlElement journal = WAxJournal::Get();
        for (const KUxXmlElement& event : journal.GetChildren())
            output << ToUtf8(event.xml());
    });

    scenario.AddPrint("access", [](std::ostream& output) { output << ToUtf8(UiaClient::Describe()); });
    scenario.AddForPlay("invoke", [](Words& words) {
        const std::string name = words.Rest();
        Require(UiaClient::Find(FromUtf8(name)).Invoke(), name);
    });
    scenario.AddForPlay("enter", [](Words& words) {
        const std::string name = words.Next("name");
        Require(UiaClient::Find(FromUtf8(name)).SetValue(FromUtf8(words.Rest())), name);
    });
});
} // namespace
