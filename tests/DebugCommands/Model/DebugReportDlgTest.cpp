/*
 * Shows two reports in turn in one dialog that is created once, and checks that its copy button
 * puts the text on the clipboard and that OK only hides it.
 */
#include "DebugCommands/Model/DebugReportDlg.h"

#include "DebugCommands/Model/Resources.h"
#include "LoadedLibrary.h"
#include "Windows/System/Clipboard.h"
#include "Workbench.h"

namespace {

class DebugReport : public Workbench
{
protected:
    // The window has to go before the members do, the dialog first and the library after it.
    ~DebugReport() override { dialog.DestroyWindow(); }

    LoadedLibrary library;
    QVxDebugReportDlg dialog;
};

TEST_F(DebugReport, ShowsOneTextAfterTheOther)
{
    EXPECT_EQ(dialog.GetReportEdit(), nullptr);
    ASSERT_TRUE(dialog.Create(IDD_DEBUG_REPORT, frame));
    EXPECT_FALSE(dialog.IsWindowVisible());
    // The first text holds a doubled carriage return, which must reach the clipboard unchanged.
    for (const std::wstring text : {L"first line\r\r\nsecond line", L"another report"}) {
        dialog.GetReportEdit()->SetWindowText(text);
        dialog.ShowWindow(SW_SHOW);
        dialog.SendMessage(WM_COMMAND, IDC_DEBUG_REPORT_COPY);
        EXPECT_EQ(GetClipboardText(), text);
        dialog.SendMessage(WM_COMMAND, IDOK);
        EXPECT_FALSE(dialog.IsWindowVisible());
    }
}

} // namespace
