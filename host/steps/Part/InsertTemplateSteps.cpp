// The step in which the user places a feature template.
#include "Application.h"
#include "JAxShared/TextCommand.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"

namespace {
// - `insert template rib.qpk`: the command that places it, with its dialog
const StepArea s_insertTemplateStep([](Scenario& scenario, Application&, const Folders& folders) {
    scenario.Add("insert template", [&](Words& words) {
        const std::wstring file = FromPath(folders.Find(words.Next("file")));
        if (const std::wstring reply = JAxTextCommand::Run(L"InsertTemplate " + QuoteWord(file)); !reply.empty())
            throw StepError(ToUtf8(reply));
        PumpMessages();
    });
});
} // namespace
