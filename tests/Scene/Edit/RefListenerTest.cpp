// Pointing at an object while a command runs that picks something else.
#include "Scene/Edit/RefListener.h"
#include "PickBench.h"
#include "Scene/Selector/ClickWorker.h"

namespace {
// What the handler is told and how it has to answer, kept outside of it. The listener takes
// ownership of the handler, so a test reads and changes these values here; they have to outlive
// the listener.
struct Heard
{
    std::vector<std::string> calls;
    bool usesDoubleClick = false;
    bool accepts = true;
    unsigned highlight = QVxRefHandler::Highlight;
};

// Looks its answers up in Heard at each call and keeps no copy, so a test can change them between
// two moves of the mouse without making a new listener.
class Handler : public QVxRefHandler
{
public:
    explicit Handler(Heard& heard) : m_heard(heard) {}

    bool IsPreselectEnabled() override { return true; }
    bool AcceptSelection(const SmartPtr<ZOxSelection>&) override { return m_heard.accepts; }
    unsigned GetHighlightMode(const SmartPtr<ZOxSelection>&) override { return m_heard.highlight; }
    void FireButtonClick(const SmartPtr<ZOxSelection>&) override { m_heard.calls.push_back("click"); }
    void FireButtonDoubleClick(const SmartPtr<ZOxSelectionSet>&) override { m_heard.calls.push_back("double click"); }
    void OnActivate() override {}
    void OnTerminate(int64_t) override {}
    UINT GetCursorId() override { return 0; }
    std::wstring GetStatusText() override { return L"Point at a box"; }
    bool UseDoubleClick() override { return m_heard.usesDoubleClick; }

private:
    Heard& m_heard;
};

class Listener : public QVxRefListener
{
public:
    explicit Listener(Heard& heard) : QVxRefListener(std::make_unique<Handler>(heard))
    {
        GetFilter().Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
    }
};

class RefListenerTest : public PickBench
{
protected:
    std::string Preview() const { return Names(document->GetPreviewSelectionSet()); }
    // Pumps messages after the release, so that whatever the click has posted is handled before
    // the test looks at the calls.
    void Press()
    {
        Input::Press();
        Input::Release();
        PumpMessages();
    }

    Heard heard;
    PickCmd& command = Run(0);
};
} // namespace

TEST_F(RefListenerTest, TakesTheClickFromTheCommand)
{
    Listener listener(heard);
    command.AddListener(&listener);
    Move(kLeft);
    EXPECT_EQ(Preview(), "L");
    Move(kLeft + CPoint(5, 0));
    EXPECT_EQ(frame->GetMessageText(), L"Point at a box");
    Press();
    EXPECT_THAT(heard.calls, testing::ElementsAre("click"));
    EXPECT_EQ(Preview(), "") << "it isn't pointed at any more";
    // The listener took the press, so the command's own set stays empty although a box was under
    // the mouse.
    EXPECT_TRUE(command.selector.GetSelectionSet()->IsEmpty());
}

TEST_F(RefListenerTest, HighlightsOnlyWhatTheHandlerWants)
{
    // A press arrives as a click if the handler accepts the object and its mode isn't NoHighlight.
    // With HandlerDraws the preview set stays empty and the click still arrives, so an empty
    // preview alone doesn't tell whether a press will count.
    const struct
    {
        const char* what;
        bool accepts;
        unsigned highlight;
        std::string preview;
        size_t clicks;
    } cases[] = {
        {"refused", false, QVxRefHandler::Highlight, "", 0},
        {"not to be highlighted", true, QVxRefHandler::NoHighlight, "", 0},
        {"the handler draws it", true, QVxRefHandler::HandlerDraws, "", 1},
        {"highlighted", true, QVxRefHandler::Highlight, "L", 1},
    };
    faces = {};
    faces.Add(MakeCounted<ZOxTypeFilterItem>(0, true)); // the command itself picks nothing
    Listener listener(heard);
    command.AddListener(&listener);
    for (const auto& [what, accepts, highlight, preview, clicks] : cases) {
        heard.accepts = accepts;
        heard.highlight = highlight;
        Move(kLeft);
        EXPECT_EQ(Preview(), preview) << what;
        Press();
        // Taking the calls out leaves an empty list behind, so each case counts just its own
        // clicks.
        EXPECT_EQ(std::exchange(heard.calls, {}).size(), clicks) << what;
        PumpMessagesFor(600); // the next press is no double click
    }
}

TEST_F(RefListenerTest, TellsDoubleClicksFromSingleOnes)
{
    heard.usesDoubleClick = true;
    Listener listener(heard);
    command.AddListener(&listener);
    Move(kLeft);
    Press();
    EXPECT_THAT(heard.calls, testing::IsEmpty()) << "a second one may follow";
    PumpMessagesFor(600);
    EXPECT_THAT(heard.calls, testing::ElementsAre("click"));

    Press();
    Press();
    PumpMessagesFor(600);
    // The "click" from before is still in the list. Two presses in quick succession add one entry,
    // not a single click followed by a double one.
    EXPECT_THAT(heard.calls, testing::ElementsAre("click", "double click"));
}

TEST_F(RefListenerTest, SharesTheViewsTimerWithThePickingStep)
{
    QVxDoubleClickWorker listeners, steps;
    for (QVxDoubleClickWorker* worker : {&listeners, &steps}) {
        worker->Prepare(MakeCounted<ZOxSelectionSet>());
        worker->Activate(kLeft, view->m_hWnd);
    }
    const UINT timer = listeners.GetTimerId();
    steps.Terminate();
    // KillTimer succeeds only for a timer that exists, so it serves as the check but also removes
    // the timer. That is why it is set again before the second worker ends.
    EXPECT_TRUE(KillTimer(view->m_hWnd, timer)) << "it still runs for the other";
    SetTimer(view->m_hWnd, timer, 500, nullptr);
    listeners.Terminate();
    EXPECT_FALSE(KillTimer(view->m_hWnd, timer));
}
