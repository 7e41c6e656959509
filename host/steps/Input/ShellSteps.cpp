// What the desktop was asked to open or to show.
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Shell.h"
#include "ZOUI/UIUtil.h"

namespace {
// - `print opened`: the addresses, folders, files to print and help topics that the desktop was asked for since the
//   last time
const StepArea s_shellSteps([](Scenario& scenario, Application&, const Folders& folders) {
    scenario.AddPrint("opened", [&](std::ostream& output) {
        for (const ShellRequest& request : TakeShellRequests()) {
            output << ToUtf8(request.verb);
            for (const std::filesystem::path& argument : request.arguments)
                output << " " << (argument.parent_path() == folders.output ? argument.filename() : argument).string();
            output << "\n";
        }
        for (const UINT topic : ZOxUIUtil::TakeHelpTopics())
            output << "help " << topic << "\n";
    });
});
} // namespace
