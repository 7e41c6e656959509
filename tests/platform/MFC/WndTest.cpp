// Windows as objects: message maps, commands and notifications, and objects that end in their own handlers.
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/FrameWnd.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/Notify.h"
#include "Windows/Screen.h"

namespace {

// Sends messages and simulated mouse input to windows made from CWnd classes and checks which
// handlers run. Handlers add words to one shared log through Note; a test reads and empties it
// with TakeLog, so an expectation covers what ran since the last read. Control answers
// notifications that its parent hands back to it, and Panel plays that parent. View and App both
// handle kCommand, which shows the order in which a frame asks them. Input reaches the handlers
// during PumpMessages, so the log is read after that call.
constexpr UINT kCommand = 0x8001, kNotification = 0x123;
const UINT s_registeredMessage = RegisterWindowMessage(L"WndTestMessage");
std::string s_log;

void Note(const std::string& what)
{
    // A blank separates entries but never leads, so "create" and "size200x100" are read as "create
    // size200x100".
    s_log += (s_log.empty() ? "" : " ") + what;
}
std::string TakeLog()
{
    // The exchange leaves the log empty, so a second call in a row gives "".
    return std::exchange(s_log, {});
}

class Control : public CWnd
{
public:
    // Answer of OnNotification: while false, the parent's handler for the same notification runs
    // as well.
    bool takes = false;

    void OnClicked() { Note("control.clicked"); }
    BOOL OnNotification(NMHDR*, LRESULT* result)
    {
        Note("control.notified");
        *result = 5;
        // The result 5 is already written when FALSE is returned; a parent that then handles the
        // notification overwrites it.
        return takes;
    }
    HBRUSH CtlColor(CDC*, UINT type)
    {
        // The type is part of the entry, so a static control's color message, type 6, is noted as
        // "control.color6".
        Note("control.color" + std::to_string(type));
        return nullptr;
    }
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(Control, CWnd)
ON_CONTROL_REFLECT(7, OnClicked)
ON_NOTIFY_REFLECT(kNotification, OnNotification)
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

class Panel : public CWnd
{
public:
    bool isEnabled = true;
    // Set this for a Panel made with new alone, because PostNcDestroy then deletes the object.
    bool deletesItself = false;

    // The window has no border and stands at the screen's origin, so its client area is the full
    // 200x100 and screen and client coordinates agree.
    BOOL Show() { return CreateEx(0, {}, L"Panel", WS_POPUP | WS_VISIBLE, CRect(0, 0, 200, 100), nullptr, 0); }

    int OnCreate(CREATESTRUCT* creation)
    {
        Note("create");
        return CWnd::OnCreate(creation);
    }
    void OnSize(UINT, int width, int height) { Note("size" + std::to_string(width) + "x" + std::to_string(height)); }
    void OnLButtonDown(UINT keys, CPoint point)
    {
        // Noted before DestroyWindow, since with deletesItself the object is gone when that call
        // returns and no member may be touched.
        Note("down" + std::to_string(keys) + "@" + std::to_string(point.x));
        if (deletesItself)
            DestroyWindow();
    }
    void OnCommandHandler() { Note("command"); }
    void OnUpdateCommand(CCmdUI* state) { state->Enable(isEnabled); }
    void OnEvent() { Note("event"); }
    void OnButton(UINT id) { Note("button" + std::to_string(id)); }
    void OnNotification(NMHDR* header, LRESULT* result)
    {
        Note("notified" + std::to_string(header->idFrom));
        *result = 9;
    }
    // Adds both parameters, so that 40 and 2 giving 42 shows that each arrived and that the result
    // came back.
    LRESULT OnRegistered(WPARAM wParam, LPARAM lParam) { return LRESULT(wParam) + lParam; }

    DECLARE_MESSAGE_MAP()

protected:
    // Runs last for a window. Deleting must stay the final step here, as nothing of the object is
    // left after it.
    void PostNcDestroy() override
    {
        Note("end");
        if (deletesItself)
            delete this;
    }
};
// The ranges overlap on purpose of the tests: code 7 is taken for controls 10 to 12, the
// notification for control 11 alone.
BEGIN_MESSAGE_MAP(Panel, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
ON_COMMAND(kCommand, OnCommandHandler)
ON_UPDATE_COMMAND_UI(kCommand, OnUpdateCommand)
ON_FRAMEWORK_EVENT(kCommand, OnEvent)
ON_CONTROL_RANGE(7, 10, 12, OnButton)
ON_NOTIFY(kNotification, 11, OnNotification)
ON_REGISTERED_MESSAGE(s_registeredMessage, OnRegistered)
END_MESSAGE_MAP()

TEST(Wnd, HandlesMessagesThroughItsMap)
{
    // The log is shared by all tests of the file, so leftovers of an earlier one must go first.
    TakeLog();
    Panel panel;
    ASSERT_TRUE(panel.Show());
    EXPECT_EQ(TakeLog(), "create size200x100");
    EXPECT_EQ(CWnd::FromHandle(panel.m_hWnd), &panel);
    EXPECT_EQ(panel.SendMessage(s_registeredMessage, 40, 2), 42);
    // The point lies inside the panel. The left button alone is key state 1, hence "down1@50".
    Input::Move({50, 50});
    Input::Press();
    PumpMessages();
    EXPECT_EQ(TakeLog(), "down1@50");

    // The command is sent twice but logged once: the second time OnUpdateCommand disables it, and
    // the handler is skipped.
    panel.SendMessage(WM_COMMAND, kCommand);
    panel.isEnabled = false;
    panel.SendMessage(WM_COMMAND, kCommand);
    EXPECT_EQ(TakeLog(), "command") << "a disabled command doesn't run";
    panel.DestroyWindow();
    EXPECT_EQ(TakeLog(), "end");
    EXPECT_EQ(panel.m_hWnd, nullptr);
}

TEST(Wnd, ControlHearsItsNotificationsBeforeTheParent)
{
    Panel panel;
    panel.Show();
    Control control;
    ASSERT_TRUE(control.Create({}, {}, WS_VISIBLE, CRect(0, 0, 10, 10), &panel, 11));
    TakeLog();
    const auto notify = [&] {
        NMHDR header{control.m_hWnd, 11, kNotification};
        return panel.SendMessage(WM_NOTIFY, 11, LPARAM(&header));
    };
    // Both handlers run, the control's first with 5, then the panel's with 9, which is the value
    // that remains.
    EXPECT_EQ(notify(), 9);
    EXPECT_EQ(TakeLog(), "control.notified notified11");
    control.takes = true;
    // Now the control keeps the notification, so its 5 stands and the panel isn't asked.
    EXPECT_EQ(notify(), 5);
    EXPECT_EQ(TakeLog(), "control.notified");
    // The low word is control 11, the high word code 7. The panel's range covers 11 too, yet the
    // control's own entry wins and no "button11" appears.
    panel.SendMessage(WM_COMMAND, MAKEWPARAM(11, 7), LPARAM(control.m_hWnd));
    EXPECT_EQ(TakeLog(), "control.clicked");

    CWnd plain;
    // A plain CWnd has no entry for reflected codes, so the same code 7 goes on to the panel's
    // range handler.
    plain.Create({}, {}, WS_VISIBLE, CRect(0, 0, 10, 10), &panel, 12);
    panel.SendMessage(WM_COMMAND, MAKEWPARAM(12, 7), LPARAM(plain.m_hWnd));
    EXPECT_EQ(TakeLog(), "button12");
    const HDC dc = GetDC(nullptr);
    EXPECT_NE(panel.SendMessage(WM_CTLCOLORSTATIC, WPARAM(dc), LPARAM(control.m_hWnd)), 0) << "the parent decides";
    EXPECT_EQ(TakeLog(), "control.color6");
    ReleaseDC(nullptr, dc);
}

TEST(Wnd, MayEndInItsOwnHandler)
{
    // There is no delete in this test: the click destroys the window and PostNcDestroy frees the
    // object, so the pointer is dead after PumpMessages.
    auto* panel = new Panel;
    panel->deletesItself = true;
    panel->Show();
    TakeLog();
    Input::Move({50, 50});
    Input::Press();
    PumpMessages();
    EXPECT_EQ(TakeLog(), "down1@50 end");
}

TEST(Wnd, SubclassesAControlAndGivesItBack)
{
    Panel panel;
    panel.Show();
    const HWND button = CreateWindowEx(0, WC_BUTTON, L"Go", WS_CHILD | WS_VISIBLE, 0, 0, 50, 20, panel.m_hWnd, 3);
    CWnd* const temporary = CWnd::FromHandle(button);
    EXPECT_EQ(CWnd::FromHandlePermanent(button), nullptr);
    {
        // The block ends the Control before the last checks, which then show that the button lives
        // on without it.
        Control control;
        EXPECT_TRUE(control.SubclassDlgItem(3, &panel));
        EXPECT_EQ(panel.GetDlgItem(3), &control);
        CString text;
        control.GetWindowText(text);
        EXPECT_EQ(text, L"Go") << "the button still answers";
        EXPECT_EQ(control.UnsubclassWindow(), button);
    }
    EXPECT_EQ(CWnd::FromHandle(button), temporary);
    EXPECT_EQ(GetWindowText(button), L"Go");
}

TEST(Wnd, PostedCommandFindsOnlyALiveTarget)
{
    TakeLog();
    // The leading member puts the target at an address other than that of the allocation.
    struct Inner
    {
        int first = 0;
        Panel target;
    };
    auto inner = std::make_unique<Inner>();
    PostCommand(&inner->target, kCommand);
    PumpMessages();
    EXPECT_EQ(TakeLog(), "event");
    // The target dies while its message is still waiting, and a new one may take the same address.
    // Neither may get the event, so the log stays empty.
    PostThreadMessage(AfxGetThread()->m_nThreadID, WM_THREAD_COMMAND, kCommand, &inner->target);
    inner.reset();
    inner = std::make_unique<Inner>();
    PumpMessages();
    EXPECT_EQ(TakeLog(), "");
}

// --- Frames --------------------------------------------------------------------------------------------------------

class View : public CView
{
public:
    void OnCommandHandler() { Note("view"); }
    void OnActivateView(BOOL activate, CView*, CView*) override { Note(activate ? "active" : "inactive"); }
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(View, CView)
ON_COMMAND(kCommand, OnCommandHandler)
END_MESSAGE_MAP()

class App : public CWinApp
{
public:
    void OnCommandHandler() { Note("app"); }
    DECLARE_MESSAGE_MAP()
};
// The view handles kCommand alone, so kCommand + 1 reaches the app even when a view is active.
BEGIN_MESSAGE_MAP(App, CWinApp)
ON_COMMAND_RANGE(kCommand, kCommand + 1, OnCommandHandler)
END_MESSAGE_MAP()

TEST(Frame, RoutesCommandsToTheViewThatWasClicked)
{
    App app;
    EXPECT_EQ(AfxGetApp(), &app);
    auto* frame = new CFrameWnd;
    frame->CreateFrame(L"Frame", CRect(0, 0, 400, 300), WS_POPUP | WS_VISIBLE);
    // Frame and views are made with new and not deleted here; as usual in MFC they delete
    // themselves when their windows are destroyed.
    auto *left = new View, *right = new View;
    left->Create({}, {}, WS_VISIBLE, CRect(0, 0, 200, 300), frame, 1);
    right->Create({}, {}, WS_VISIBLE, CRect(200, 0, 400, 300), frame, 2);
    TakeLog();
    frame->SendMessage(WM_COMMAND, kCommand);
    EXPECT_EQ(TakeLog(), "app");
    // 300 lies between 200 and 400, in the right view; the click makes it active and gives it the
    // focus.
    Input::Move({300, 100});
    Input::Press();
    PumpMessages();
    EXPECT_EQ(TakeLog(), "active");
    EXPECT_EQ(frame->GetActiveView(), right);
    EXPECT_EQ(CWnd::GetFocus(), right);
    frame->SendMessage(WM_COMMAND, kCommand);
    frame->SendMessage(WM_COMMAND, kCommand + 1);
    EXPECT_EQ(TakeLog(), "view app");
    // The frame must forget an active view that goes, or it would route commands to a dead object.
    right->DestroyWindow();
    EXPECT_EQ(frame->GetActiveView(), nullptr);
    PumpMessages();
    EXPECT_EQ(ColorOf(GetScreenImage().At(300, 100)), GetSysColor(COLOR_APPWORKSPACE)) << "nothing of the view is left";
    frame->DestroyWindow();
}

} // namespace
