/*
 * Opens the debug tool sheet from the main frame and, on each page, unfolds and folds it,
 * comparing the places of all its windows before and after. The sheet is modal, so the checks sit
 * in a callback that runs while the command is still being sent.
 */
#include "DebugCommands/Model/DebugToolSheet.h"

#include "Bench.h"
#include "DebugCommands/Model/Resources.h"
#include "Windows/Question.h"
#include "ZOUI/Frame/MainFrame.h"

#include <map>

TEST(DebugToolSheet, UnfoldsAndFoldsBackExactly)
{
    // Set before the bench starts the application.
    setenv("ZedadaroTestToolbar", "1", true);
    Bench bench;
    bench.Play({"part"});
    const auto getPlaces = [](HWND sheet) {
        std::map<HWND, std::array<int, 4>> places;
        // A lambda can't name itself, so it gets itself as a parameter to descend into the child
        // windows.
        const auto add = [&](const auto& self, HWND window) -> void {
            CRect place;
            GetWindowRect(window, &place);
            places[window] = {place.left, place.top, place.right, place.bottom};
            for (HWND child = GetWindow(window, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT))
                self(self, child);
        };
        add(add, sheet);
        return places;
    };
    bool hasOpened = false;
    ModalTurn before = SetModalTurn([&](HWND window) {
        auto* const sheet = dynamic_cast<QVxDebugToolSheet*>(CWnd::FromHandlePermanent(window));
        // Without this flag the test would pass if no sheet ever came up, as no expectation in the
        // loop would run.
        hasOpened = sheet;
        for (int page = 0; sheet && page < sheet->GetPageCount(); ++page) {
            sheet->SetActivePage(page);
            const auto folded = getPlaces(window);
            const CWnd* const more = sheet->GetPage(page)->GetDlgItem(IDC_DEBUG_TOOL_MORE);
            more->SendMessage(BM_CLICK);
            EXPECT_TRUE(sheet->IsExpanded());
            EXPECT_NE(getPlaces(window), folded);
            more->SendMessage(BM_CLICK);
            EXPECT_EQ(getPlaces(window), folded);
        }
        // Closes the sheet; until then the SendMessage below doesn't return.
        SendMessage(window, WM_COMMAND, IDCANCEL, 0);
        return true;
    });
    bench.GetApplication().GetFrame()->SendMessage(WM_COMMAND, ID_DEBUG_NODES);
    SetModalTurn(std::move(before));
    unsetenv("ZedadaroTestToolbar");
    EXPECT_TRUE(hasOpened);
}
