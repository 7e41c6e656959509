// What a view makes of input: events, drags, hovering, the cursor, the prompt and the context menu.
#include "Recording.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"

namespace {

// Runs a command whose root is a single step with an event target, so input sent to the view ends
// up in step.target. Starting it is dropped from the log.
class ViewTest : public Workbench
{
protected:
    ViewTest()
    {
        command.Execute();
        TakeLog();
    }

    // Takes client coordinates of the view and converts them, as Input::Move works on the screen.
    void Move(int x, int y)
    {
        CPoint point(x, y);
        view->ClientToScreen(&point);
        Input::Move(point);
        PumpMessages();
    }

    // Declared before the command, which keeps its address, and so destroyed after it.
    RecordingTargetState step{"step"};
    RecordingCommand command{part, "command", &step};
};

TEST_F(ViewTest, AMoveWithTheButtonHeldBecomesADrag)
{
    std::string drags;
    step.target.onEvent = [&](YUxEvent& event) {
        if (event.message >= WM_MOUSEFIRST && event.message <= WM_MOUSELAST)
            drags += event.dragging ? 'd' : '-';
        return YUxTargetStatus();
    };
    Move(100, 100);
    Input::Press();
    PumpMessages();
    Move(101, 101);
    Move(120, 100);
    Move(100, 100);
    EXPECT_EQ(CWnd::GetCapture(), view);
    Input::Release();
    PumpMessages();
    // Three events come without dragging: the first move, the press and the move by one pixel,
    // which is too short. The move by 20 pixels starts the drag, and it lasts through the way back
    // to the starting point and the release.
    EXPECT_EQ(drags, "---ddd");
    EXPECT_EQ(CWnd::GetCapture(), nullptr);
}

TEST_F(ViewTest, HoveringIsToldOnceTheMouseRests)
{
    Clock::Set(1000);
    int hovers = 0;
    step.target.onEvent = [&](YUxEvent& event) {
        hovers += event.message == WM_MOUSEHOVER;
        return YUxTargetStatus();
    };
    Move(50, 50);
    RecordingTarget other("other");
    view->StartMouseTracking(&step.target, 300);
    // Tracking belongs to the target that started it, so a call for another target must leave it
    // running.
    view->EndMouseTracking(&other); // not its own
    PumpMessagesFor(200);
    EXPECT_EQ(hovers, 0);
    // Now 400 ms have passed, more than the 300 asked for. After 200 ms it was still too early.
    PumpMessagesFor(200);
    EXPECT_EQ(hovers, 1);

    view->StartMouseTracking(&step.target, 300);
    view->EndMouseTracking(&step.target);
    PumpMessagesFor(400);
    // The count stays at 1: ended by its own target, tracking brings no event even after 400 ms.
    EXPECT_EQ(hovers, 1);
}

TEST_F(ViewTest, CursorAndPromptFollowTheRunningStep)
{
    constexpr UINT kPrompt = 0x60030F01;
    step.target.SetCursorShape(IDC_CROSS);
    step.target.SetStatusText(kPrompt);
    EXPECT_EQ(frame->GetCursorShape(), IDC_CROSS);
    EXPECT_EQ(frame->GetStatusBar()->GetPaneText(0), L"Undo");

    // Overwrites the prompt from outside. The next mouse move over the view puts back that of the
    // running step.
    frame->SetMessageText(L"Something else");
    Move(60, 60);
    EXPECT_EQ(frame->GetCursorShape(), IDC_CROSS);
    EXPECT_EQ(frame->GetMessageText(), L"Undo");

    UI().TerminateActiveContext(yux::kDone);
    Move(61, 60);
    // With the command ended there is no step to ask, so the cursor goes back to 0, meaning none
    // set.
    EXPECT_EQ(frame->GetCursorShape(), 0u);
}

TEST_F(ViewTest, TheHeadsUpDisplayFollowsTheCursorForOneAtATime)
{
    const auto find = [] { return FindWindow(L"tooltips_class32", {}); };
    const auto isShown = [&] { return find() && IsWindowVisible(find()); };
    ZOxHeadsUpDisplay* display = ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    ZOxHeadsUpDisplayCallback first, second;
    Move(100, 100);
    display->InitHeadsUpDisplay(L"Drag along X", &first);
    ASSERT_TRUE(isShown());
    CRect before, after;
    GetWindowRect(find(), &before);
    Move(150, 130);
    GetWindowRect(find(), &after);
    // The display moves by the same 50 and 30 pixels as the mouse and keeps its size.
    EXPECT_EQ(after, before + CPoint(50, 30));

    // Disabling is counted: after two calls the first ReEnableHUD still leaves it hidden, and the
    // second shows it.
    display->DisableHUD();
    display->DisableHUD();
    display->ReEnableHUD();
    EXPECT_FALSE(isShown());
    display->ReEnableHUD();
    EXPECT_TRUE(isShown());

    display->InitHeadsUpDisplay(L"Rotate", &second);
    // The callback tells who owns the display. The second caller has taken it over, so cancelling
    // for the first returns false and changes nothing.
    EXPECT_FALSE(display->CancelHUD(&first));
    EXPECT_TRUE(isShown());
    EXPECT_TRUE(display->CancelHUD(&second));
    EXPECT_FALSE(isShown());
}

TEST_F(ViewTest, TheContextMenuIsPutTogetherByListenersAndTarget)
{
    class MenuTarget : public RecordingTarget
    {
    public:
        using RecordingTarget::RecordingTarget;
        YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override
        {
            // For this event, lParam carries the address of the menu that is being put together.
            auto* menu = reinterpret_cast<ZOxMenuContext*>(event->lParam);
            if (hides)
                menu->SetFlag(ZOxMenuContext::NoMenu);
            // The current count as position puts each item at the end. The separator that follows
            // has nothing after it and isn't among the choices offered.
            menu->InsertMenuW(menu->GetMenu()->GetMenuItemCount(), MF_BYPOSITION, 29000, L"From a listener");
            menu->InsertMenuW(menu->GetMenu()->GetMenuItemCount(), MF_BYPOSITION | MF_SEPARATOR);
            return {};
        }
        bool hides = false;
    } listener("listener");
    // Ties id 29000 to a handler, so choosing the listener's entry runs it.
    struct Chosen : ZOxCommandSupport
    {
        using ZOxCommandSupport::ZOxCommandSupport;
        void OnCommand() override { Note("chosen"); }
    } chosen(29000);
    command.AddListener(&listener);

    GiveAnswer(L"From a listener");
    Send(WM_CONTEXTMENU, 0, MAKELPARAM(80, 80));
    std::vector<Question> questions = TakeQuestions();
    ASSERT_EQ(questions.size(), 1u);
    EXPECT_EQ(questions.front().choices, std::vector<std::wstring>{L"From a listener"});
    // The chosen command arrives as a message, so it has to be pumped before the log is read.
    PumpMessages();
    EXPECT_EQ(TakeLog(), "chosen");

    // The entry is still inserted, but NoMenu keeps the menu from opening, so no question is
    // asked.
    listener.hides = true;
    Send(WM_CONTEXTMENU, 0, MAKELPARAM(80, 80));
    EXPECT_TRUE(TakeQuestions().empty());
}

TEST_F(ViewTest, ToolbarsStayWithTheirDocument)
{
    ZOxMiniToolbar toolbar;
    toolbar.ShowMiniToolbar({100, 100}, view, true, false);
    // The new view belongs to another document and becomes the active one, which hides the
    // toolbar. It isn't closed: going back to the first view shows it again.
    ZOxView* other = AddView(app.NewDocument(QOxDocument::PartDocument));
    EXPECT_TRUE(ZOxMiniToolbar::GetVisibleToolbars().empty());
    frame->SetActiveView(view);
    EXPECT_FALSE(ZOxMiniToolbar::GetVisibleToolbars().empty());
    frame->SetActiveView(other);
    EXPECT_TRUE(ZOxMiniToolbar::GetVisibleToolbars().empty());
}

} // namespace
