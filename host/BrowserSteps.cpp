// What is printed of the model browser.
#include "Application.h"
#include "QE/DocManager.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"

#include <ostream>

namespace {
// Every entry in a line of its own, further in than the one that it is below.
void Print(std::ostream& output, const QExEntry& entry, size_t level)
{
    output << std::string(2 * level, ' ') << ToUtf8(entry.GetLabel()) << "\n";
    for (const TQuRef<QExEntry>& child : entry.GetChildren())
        Print(output, *child, level + 1);
}

const StepArea area([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("browser", [&application](std::ostream& output) {
        if (const QExDocManager* browser = QExDocManager::Of(NeedDocument(application).GetTQuDb()))
            Print(output, *browser->GetRoot(), 0);
    });
});
} // namespace
