// Prints what the toolbar of line properties says of the selected lines.
#include "Controls.h"
#include "Steps.h"
#include "Text.h"

#include "MFC/ComboBox.h"

#include <ostream>

namespace {
constexpr int kFirstList = 29732, kLastList = 29734;

// - `print format`: what the toolbar of line properties says
const StepArea s_linePropertiesSteps([](Scenario& scenario, Application&, const Folders&) {
    scenario.AddPrint("format", [](std::ostream& output) {
        for (int id = kFirstList; id <= kLastList; ++id) {
            const HWND list = FindControl(id);
            const auto selected = int(SendMessage(list, CB_GETCURSEL, 0, 0));
            std::wstring text(selected < 0 ? 0 : SendMessage(list, CB_GETLBTEXTLEN, selected, 0), L' ');
            if (selected >= 0)
                SendMessage(list, CB_GETLBTEXT, selected, reinterpret_cast<LPARAM>(text.data()));
            output << (id == kFirstList ? "" : ", ") << (selected < 0 ? "varies" : ToUtf8(text))
                   << (IsWindowEnabled(list) ? "" : " (disabled)");
        }
        output << "\n";
    });
});
} // namespace
