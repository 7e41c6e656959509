// How lines of sketches look: the commands of documents, and the toolbar over the views, which the user can open and
// close.
#include "Areas.h"
#include "Command/Sketch/CloseSketchConstraintBarCmd.h"
#include "Command/Sketch/LineProperties/LinePropertiesCmd.h"
#include "Command/Sketch/LineProperties/Resources.h"
#include "MFC/App.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "Sketch/Resources.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"

namespace {
// Runs with a document and hands both commands over as unique_ptr, so the UI of that document owns
// them from then on.
const CommandArea s_linePropertiesCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxLinePropertiesCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxCloseSketchConstraintBarCmd>(document));
});

constexpr wchar_t kBarClass[] = L"LinePropertiesBar";

LRESULT BarProcedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    // The service is looked up anew for each message. While there is none, the window still gets
    // the default handling.
    auto* util = TQu::StaticInterfaceSet().Find<QOxEnvironmentUtil>(JAxGuidForQOxEnvironmentUtil);
    return util ? util->LinePropertiesHostWndProc(window, message, wParam, lParam)
                : DefWindowProc(window, message, wParam, lParam);
}

// One static object serves the whole process, so there is one bar at most, and m_bar alone tells
// whether it is open. OnCommand is the switch both ways.
class BarCommand : public ZOxCommandSupport
{
public:
    BarCommand() : ZOxCommandSupport(ID_LINE_PROPERTIES_BAR)
    {
        WNDCLASS bar;
        bar.lpfnWndProc = BarProcedure;
        bar.hCursor = LoadCursorW(nullptr, IDC_ARROW);
        bar.hbrBackground = GetSysColorBrush(COLOR_3DFACE);
        bar.lpszClassName = kBarClass;
        RegisterClass(bar);
    }
    ~BarCommand() override
    {
        // Windows does not unregister a class that still has a window, so an open bar is closed
        // first, by the same switch.
        if (m_bar)
            OnCommand();
        UnregisterClass(kBarClass);
    }

    bool ShouldSetCheck() const override { return m_bar != nullptr; }
    void OnCommand() override
    {
        // The cast also gives null when there is no main window at all, and then nothing changes.
        auto* frame = dynamic_cast<ZOxMainFrame*>(AfxGetMainWnd());
        if (!frame)
            return;
        // m_bar is cleared before the window goes, so SetToolBar below gets null on closing. If
        // creation fails it is null too, and the command stays unchecked.
        if (m_bar)
            DestroyWindow(std::exchange(m_bar, nullptr));
        else
            m_bar = CreateWindowEx(0, kBarClass, {}, WS_CHILD | WS_VISIBLE, 0, 0, 0, 0, frame->m_hWnd,
                                   IDC_LINE_PROPERTIES_BAR);
        frame->SetToolBar(m_bar);
    }

private:
    HWND m_bar = nullptr;
} s_barCommand;
} // namespace
