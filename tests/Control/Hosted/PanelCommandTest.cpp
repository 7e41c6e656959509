// Commands with a panel: its select buttons run picking steps, and its other buttons end the command.
#include "../../platform/Pravik/Resources.h"
#include "Control/Hosted/UIMCommand.h"
#include "Control/Hosted/UIMDialog.h"
#include "Control/Hosted/UIMDialogState.h"
#include "Control/Hosted/UIMSelectButton.h"
#include "Hands.h"
#include "PickBench.h"
#include "TestResources.h"

namespace {

// Runs a command that owns a panel, by clicks and key presses, and checks what its state hears and
// how the command ends. FaceCmd holds a FaceState, and its resolver leads to that state, which in
// turn holds the panel and two picking steps. Activating the state creates the panel and ties a
// step to each select button, so pressing a button runs its step. The OK, Apply and Cancel buttons
// come back to the state as framework events, which it notes in a string before passing the
// request on. A test must call Start first, since that puts the command into the document.
class FacePanel : public QVxUIMDialog
{
public:
    explicit FacePanel(CCmdTarget* target) : QVxUIMDialog(L"Faces", IDD_BLOCK_PANEL, target)
    {
        RegisterFactory(QVxUIMSelectButtonFactory::Get());
        DescribeItem(IDC_PANEL_FACE, JEVxItemClass::SelectButton, L"faces");
        DescribeItem(IDC_PANEL_EDGE, JEVxItemClass::SelectButton, L"other faces");
    }
    // Closes while the object is still a FacePanel; once the base destructor runs, virtual calls
    // no longer reach the overrides of this class.
    ~FacePanel() override { Close(); }

    // The id must be that of an item described as SelectButton, because a cast to a reference
    // throws std::bad_cast for an item of another type.
    QVxUIMSelectButton& Button(int id) const { return dynamic_cast<QVxUIMSelectButton&>(*GetItem(id)); }
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override
    {
        // Static because the returned span only points at the array, which has to outlive the
        // call. The OK entry names IDOK as the control it depends on, while the Cancel entry has 0
        // there and so stays available when OK is hidden.
        static constexpr QVxDialogContextualCommandPair commands[] = {{IDOK, ZOX_CONTEXTUAL_OK, true, IDOK},
                                                                      {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, 0}};
        return commands;
    }
};

class FaceState : public QVxUIMComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    FaceState(QVxUIMCommand* owner, ZOxSelectionFilter* filter)
        : QVxUIMComplexState(owner), one(MakeCounted<ZOxSelectionSet>(), filter, QVxSelectorState::SelectOne),
          several(MakeCounted<ZOxSelectionSet>(), filter, QVxSelectorState::AutoCtrl)
    {
    }

    YUxEventTarget* OnActivate() override
    {
        // The window check lets the state be activated again without creating a second panel. The
        // buttons are looked up only after Create has succeeded.
        if (!panel.m_hWnd && panel.Create()) {
            panel.Button(IDC_PANEL_FACE).SetSelectorState(&one);
            panel.Button(IDC_PANEL_EDGE).SetSelectorState(&several);
            for (const int id : {IDC_PANEL_FACE, IDC_PANEL_EDGE})
                panel.Button(id).SetAllowActivationByState(true);
        }
        return QVxUIMComplexState::OnActivate();
    }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

    // Members are destroyed in reverse order, so the panel closes while the steps its buttons
    // point to still exist.
    QVxCmdSelectorState one, several;
    FacePanel panel{this};
    std::string heard;

private:
    void OnConfirmed()
    {
        // Text is appended rather than assigned, so an event that came twice would read "OK OK "
        // and fail the comparison.
        heard += "OK ";
        GetCommand()->GetEventContext()->Finish(yux::kDone);
    }
    void OnApplied()
    {
        heard += "Apply ";
        // Unlike the other two handlers this one does not call Finish itself, and the command end
        // it leads to is recorded as Apply.
        OnPostExecuteRequest(true, true);
    }
    void OnCancelled()
    {
        heard += "Cancel ";
        GetCommand()->GetEventContext()->Finish(yux::kCancel);
    }
};

// The panel was given this state as its target, and these entries lead its events to the private
// handlers.
BEGIN_MESSAGE_MAP(FaceState, QVxUIMComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnConfirmed)
ON_FRAMEWORK_EVENT(DIALOG_APPLIED, OnApplied)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
END_MESSAGE_MAP()

class FaceCmd : public QVxUIMCommand
{
public:
    FaceCmd(ZOxSceneDoc* document, ZOxSelectionFilter* filter) : QVxUIMCommand(document), state(this, filter) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    FaceState state;

private:
    ZOxTargetStateResolver m_resolver{&state};
};

class PanelCommand : public PickBench
{
protected:
    // The document's UI takes ownership of the command. The reference is taken before the move,
    // which hands over the pointer and leaves the object where it is, so the returned state lives
    // as long as the UI keeps the command.
    FaceState& Start()
    {
        auto owned = std::make_unique<FaceCmd>(document, &faces);
        FaceCmd& command = *owned;
        document->UI()->AddCommand(std::move(owned));
        command.Execute();
        PumpMessages();
        return command.state;
    }
    static void Push(const QVxUIMDialog& panel, int id)
    {
        CRect area;
        panel.GetItem(id)->GetClientRect(area);
        ::Click(*panel.GetItem(id), area.CenterPoint());
    }
    // Where the view shows it beside the panel.
    void ClickAt(const PkGePoint3d& point)
    {
        // World coordinates become device pixels here, and the casts below cut off their
        // fractions.
        const PkGePoint3d pixel = view->GetGraphicsContext()->GetDrawTarget()->WorldToDevice(point);
        Click({LONG(pixel.x), LONG(pixel.y)});
    }
    static std::wstring TextOf(const CWnd& window)
    {
        CString text;
        window.GetWindowText(text);
        return text;
    }

    static inline const PkGePoint3d kLeftFace{-15, 0, 10}, kRightFace{15, 0, 10};

    TestResources resources;
};

TEST_F(PanelCommand, RunsTheStepOfThePressedButton)
{
    // A click in the view counts only while a button is pressed, so the first one must leave the
    // set empty.
    FaceState& state = Start();
    QVxUIMSelectButton& one = state.panel.Button(IDC_PANEL_FACE);
    QVxUIMSelectButton& several = state.panel.Button(IDC_PANEL_EDGE);
    ClickAt(kLeftFace);
    EXPECT_TRUE(state.IsActive());
    EXPECT_TRUE(state.one.GetSelectionSet()->IsEmpty()) << "no button is pressed";

    Push(state.panel, IDC_PANEL_EDGE);
    EXPECT_TRUE(state.several.IsActive());
    ClickAt(kLeftFace);
    ClickAt(kRightFace);
    EXPECT_EQ(Names(state.several.GetSelectionSet()), "LR");
    EXPECT_EQ(TextOf(several), L"Edge (2)");
    // A second push on the same button ends its step; the first one started it.
    Push(state.panel, IDC_PANEL_EDGE);
    EXPECT_FALSE(state.several.IsActive());

    Push(state.panel, IDC_PANEL_FACE);
    EXPECT_NE(state.one.GetStatusStr(), state.several.GetStatusStr());
    // The SelectOne step is complete after one pick and releases its button without another push.
    ClickAt(kRightFace);
    EXPECT_EQ(Names(state.one.GetSelectionSet()), "R");
    EXPECT_FALSE(one.GetDownState()) << "the step has what it wants";
    EXPECT_TRUE(state.IsActive()) << "and the panel stays";

    Push(state.panel, IDC_PANEL_EDGE);
    // With the step taken from the pressed button, Escape in the view ends the whole command.
    state.panel.Button(IDC_PANEL_EDGE).SetSelectorState(nullptr);
    view->SetFocus();
    Press({VK_ESCAPE});
    EXPECT_FALSE(state.IsActive());
    EXPECT_EQ(ZOxMVZ::GetLastCommandEnd().reason, ZOxMVZ::Escape);
}

TEST_F(PanelCommand, TellsItsStateHowItEnds)
{
    const struct
    {
        const char* heard;
        ZOxMVZ::ECommandEndReason reason;
        std::function<void(FaceState&)> act;
    } cases[] = {
        {"OK ", ZOxMVZ::Ok, [](FaceState& state) { Push(state.panel, IDOK); }},
        {"Cancel ", ZOxMVZ::Cancel, [](FaceState& state) { Push(state.panel, IDCANCEL); }},
        {"Apply ", ZOxMVZ::Apply, [](FaceState& state) { Push(state.panel, IDC_PANEL_APPLY); }},
        {"OK ", ZOxMVZ::Enter,
         [](FaceState& state) {
             // The focus is in a field of the panel, so the key reaches the command through the
             // panel and not through the view.
             state.panel.GetItem(IDC_PANEL_NOTE)->SetFocus();
             Press({VK_RETURN});
         }},
        {"Cancel ", ZOxMVZ::Escape,
         [](FaceState& state) {
             state.panel.GetItem(IDC_PANEL_NOTE)->SetFocus();
             Press({VK_ESCAPE});
         }},
        {"OK ", ZOxMVZ::OkByShortcut,
         [](FaceState&) {
             ZOxContextualCommands::Get().Execute(ZOX_CONTEXTUAL_OK);
             PumpMessages();
         }},
        {"Cancel ", ZOxMVZ::CancelByShortcut,
         [](FaceState&) {
             ZOxContextualCommands::Get().Execute(ZOX_CONTEXTUAL_CANCEL);
             PumpMessages();
         }},
        {"", ZOxMVZ::Exit, [this](FaceState&) { document->UI()->TerminateDynamicContexts(); }},
    };
    for (const auto& each : cases) {
        // Overwrites the record of the row before, so that a row which records no end fails
        // instead of matching an old one.
        ZOxMVZ::PP_CommandEnd({}, ZOxMVZ::NoReason, ZOxMVZ::UnknownPreview);
        FaceState& state = Start();
        each.act(state);
        EXPECT_EQ(state.heard, each.heard);
        EXPECT_EQ(ZOxMVZ::GetLastCommandEnd().reason, each.reason) << each.heard;
        EXPECT_EQ(ZOxMVZ::GetLastCommandEnd().name, L"Faces");
        // The next row starts a new command, so whatever this one left running is ended and its
        // panel closed. The state is still used afterwards, so ending the contexts must not
        // destroy the command.
        document->UI()->TerminateDynamicContexts();
        state.panel.Close();
    }
}

TEST_F(PanelCommand, OffersItsButtonsWhileTheyCanBeReached)
{
    ZOxContextualCommands& commands = ZOxContextualCommands::Get();
    FaceState& state = Start();
    EXPECT_TRUE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    state.panel.GetItem(IDOK)->ShowWindow(SW_HIDE);
    EXPECT_FALSE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_OK));
    EXPECT_TRUE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_CANCEL)) << "it needs no other control";
    state.panel.Close();
    EXPECT_FALSE(commands.IsContextualCommandAvailable(ZOX_CONTEXTUAL_CANCEL));
}

TEST_F(PanelCommand, FiltersWhatItsStepsTake)
{
    ZOxSelectionFilter filter;
    FaceState& state = Start();
    state.several.SetFilter(&filter);
    QVxUIMSelectButton& button = state.panel.Button(IDC_PANEL_EDGE);
    const SmartPtr<ZOxFilterItem> boxes = MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true);
    button.AddSelectionFilter(L"Faces", {boxes});
    // Adding a name again with an empty list changes nothing: activating it below still gives
    // exactly one type.
    button.AddSelectionFilter(L"Faces", {});
    button.AddSelectionFilter(L"Nothing", {MakeCounted<ZOxNoFilter>()});
    button.ActivateSelectionFilter(L"Faces");
    EXPECT_EQ(filter.GetTypeCount(), 1u);
    button.ActivateSelectionFilter(L"Nothing");
    // The sum only asks that the filter holds some entry, whichever of the three kinds it is.
    EXPECT_NE(filter.GetTypeCount() + filter.GetEntityCount() + filter.GetNotEntityCount(), 0u);
    button.RemoveAllSelectionFilters();
    EXPECT_TRUE(filter.IsEmpty());
}

TEST_F(PanelCommand, ReadsNumbersAndKnowsWhereFieldsBelong)
{
    FaceState& state = Start();
    const struct
    {
        const wchar_t* text;
        bool isNumber;
        float value;
    } cases[] = {{L" 2.5 ", true, 2.5f}, {L"0", true, 0}, {L"abc", false, 0}, {L"", false, 7}};
    for (const auto& each : cases) {
        // Starting from 7 tells two failures apart: "abc" fails and sets 0, while the last row
        // fails and leaves the 7 alone.
        float value = 7;
        state.panel.SetDlgItemText(IDC_PANEL_NOTE, each.text);
        EXPECT_EQ(state.panel.GetDlgItemFloat(IDC_PANEL_NOTE, value), each.isNumber) << each.text;
        EXPECT_EQ(value, each.value);
    }

    CRect window;
    view->GetWindowRect(window);
    double vertical = 0, horizontal = 0;
    // Points far outside the view are held inside its window: 32 pixels from the top and left
    // here, then 100 from the bottom and 25 from the right. The vertical result comes first.
    ComputeHUDScreenPosition(vertical, horizontal, document, {-1000, 1000, 0});
    EXPECT_EQ(vertical, window.top + 32);
    EXPECT_EQ(horizontal, window.left + 32);
    ComputeHUDScreenPosition(vertical, horizontal, document, {1000, -1000, 0});
    EXPECT_EQ(vertical, window.bottom - 100);
    EXPECT_EQ(horizontal, window.right - 25);
    // The variable still holds the position from the call before, so reading 0 shows that a null
    // document resets it.
    ComputeHUDScreenPosition(vertical, horizontal, nullptr, {});
    EXPECT_EQ(vertical, 0);
}

} // namespace
