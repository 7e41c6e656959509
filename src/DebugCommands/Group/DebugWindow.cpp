/*
 * Lists the open tool windows, so that those left can be destroyed when the library goes.
 */
#include "DebugCommands/Group/DebugWindow.h"

#include "Main/LibrarySetup.h"
#include "ZOUI/UIUtil.h"

namespace {
std::vector<QVxDebugWindow*>& OpenDebugWindows()
{
    static std::vector<QVxDebugWindow*> windows;
    return windows;
}

void CloseDebugWindows()
{
    // Ends because DestroyWindow leads to PostNcDestroy, which deletes the window, and the
    // destructor takes it off the list.
    while (!OpenDebugWindows().empty())
        OpenDebugWindows().back()->DestroyWindow();
}

const QVxLibrarySetup s_closesDebugWindows([] {}, CloseDebugWindows);
} // namespace

QVxDebugWindow::QVxDebugWindow()
{
    OpenDebugWindows().push_back(this);
}

QVxDebugWindow::~QVxDebugWindow()
{
    std::erase(OpenDebugWindows(), this);
}

BOOL QVxDebugWindow::OnInitDialog()
{
    const BOOL result = CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return result;
}
