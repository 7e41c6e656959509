// Steps that show the constraints of sketches.
#include "JAxShared/TextCommand.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"

namespace {
const StepArea area([](Scenario& scenario, Application&, const Folders&) {
    scenario.Add("show", [](Words& words) {
        if (!words.Take("constraints"))
            throw StepError("only constraints can be shown");
        // Messages are handled before the error is looked at, so that what the command has posted
        // is done even when the step fails.
        const std::wstring error = JAxTextCommand::Run(L"ShowConstraints");
        PumpMessages();
        if (!error.empty())
            throw StepError(ToUtf8(error));
    });
});
} // namespace
