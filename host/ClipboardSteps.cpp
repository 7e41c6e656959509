// What the clipboard offers.
#include "Application.h"
#include "MFC/CmdUI.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Clipboard.h"
#include "ZOUI/MainFrame.h"
#include "ZOUI/Resources.h"

#include <algorithm>

namespace {
// Several formats share a name, so text offered in both encodings is printed as two lines.
std::string GetFormatName(UINT format)
{
    switch (format) {
    case CF_TEXT:
    case CF_UNICODETEXT:
        return "text";
    case CF_BITMAP:
    case CF_DIB:
        return "picture";
    case CF_HDROP:
        return "files";
    default: {
        const std::string name = ToUtf8(GetClipboardFormatName(format));
        // Without a colon, find gives npos and the whole name stays.
        return name.substr(0, name.find(':')); // what follows differs from run to run
    }
    }
}

const StepArea area([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("clipboard", [&application](std::ostream& output) {
        std::vector<std::string> names;
        for (const UINT format : GetClipboardFormats())
            names.push_back(GetFormatName(format));
        // Sorted, so that the output doesn't depend on the order in which the formats were
        // offered.
        std::ranges::sort(names);
        for (const std::string& name : names)
            output << name << "\n";
        // Asks for the state of Paste as a menu would, by a command update sent to the main frame.
        CTestCmdUI ui;
        ui.m_nID = ID_EDIT_PASTE;
        ui.DoUpdate(application.GetFrame(), TRUE);
        output << (ui.m_isEnabled ? "Paste is offered\n" : "Paste isn't offered\n");
    });
});
} // namespace
