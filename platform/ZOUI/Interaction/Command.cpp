/*
 * Joins a WAxCommand, which has an interactor with inputs, to the framework, which runs commands,
 * states and resolvers. Activating the FWCommand starts the interactor; its single state then asks
 * the interactor for one child state after another until there is none or one is cancelled, and
 * termination ends the interactor. Restart() replaces the interactor within the running command,
 * while RunAnew() keeps it. Beside this, a message hook offers Enter, Esc and Tab to the active
 * command before the windows get them.
 */
#include "ZOUI/Interaction/Command.h"

#include "MFC/Button.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "MFC/Edit.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/KeyTranslator.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Controls/ListCtrl.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Interaction/Select.h"
#include "ZOUI/Interaction/TextureManipulator.h"
#include "ZOUI/Interaction/UIPanel.h"
#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/Material/TavrineDialogBase.h"
#include "ZOUI/MiniToolbar/MiniToolbarWindow.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <array>

// What the framework runs: a command with one state, whose children are the steps of the inputs.
class WAxCommand::FWCommand : public ZOxDocStateCmd
{
public:
    // The command id is known only per object, so the message map is built here as a member and
    // not with the usual static macros. The state merely stores the reference, as the WAxCommand
    // is still under construction.
    FWCommand(WAxCommand& command, bool endsOthers)
        : ZOxDocStateCmd(command.SceneDoc(), endsOthers), m_command(command), m_state(command),
          m_entries{{{WM_COMMAND, CN_COMMAND, command.CommandId(), command.CommandId(),
                      &afx::InvokeCommand<&ZOxCommand::OnCommand>},
                     {WM_COMMAND, CN_UPDATE_COMMAND_UI, command.CommandId(), command.CommandId(),
                      &afx::InvokeCommand<&FWCommand::OnUpdate>}}}
    {
    }

    WAxCommand& GetWAxCommand() const { return m_command; }
    void Own(std::unique_ptr<WAxCommand> command) { m_owned = std::move(command); }
    void RunAnew() { m_resolver.ReActivate(&m_state, yux::kReplaced); }
    void StartAnew()
    {
        // Set before the reactivation, because State::OnActivate() reads the flag to decide
        // whether to replace the interactor.
        m_state.m_startsAnew = true;
        RunAnew();
    }

    // Commands of this class have an id of their own each.
    const AFX_MSGMAP* GetMessageMap() const override { return &m_map; }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnInitialize() override { return m_command.OnShouldEnable() ? 1 : 0; }
    int OnExecute() override
    {
        // Running can finish the command and destroy this object. The serial is therefore copied
        // first, and no member may be touched until IsAlive() has confirmed it; the order within
        // the condition matters.
        const uint64_t serial = GetSerial();
        const int result = ZOxDocStateCmd::OnExecute();
        if (SerialNumber::IsAlive(serial) && m_command.m_interactor)
            m_command.m_interactor->OnStarted();
        return result;
    }
    void OnActivate() override
    {
        if (!m_command.StartInteractor())
            GetEventContext()->SetResolver(nullptr); // which ends the command
    }
    void OnTerminate(int64_t) override { m_command.EndInteractor(); }

    // What is picked at present. The model browser adds to it what the user clicks there.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override
    {
        // Null unless the active input is a select that takes selections from the browser.
        const WAxSelect* const select = GetRunningSelect();
        return select ? select->GetSelectionSet() : nullptr;
    }
    ZOxSelectionFilter* GetSelectionFilter() override
    {
        WAxSelect* const select = GetRunningSelect();
        return select ? select->SelectionFilter() : nullptr;
    }

private:
    WAxSelect* GetRunningSelect() const
    {
        const WAxInteractor* const interactor = m_command.m_interactor.get();
        auto* const select = interactor ? dynamic_cast<WAxSelect*>(interactor->ActiveInput()) : nullptr;
        return select && select->TakesBrowserSelections() ? select : nullptr;
    }

    void OnUpdate(CCmdUI* ui)
    {
        // The base decides first; OnShouldEnable() can then only take the permission away.
        OnUpdateCommand(ui);
        if (!m_command.OnShouldEnable())
            ui->Enable(FALSE);
    }

    class State : public ZOxComplexState, public ZOxKeyTranslator
    {
    public:
        explicit State(WAxCommand& command) : m_command(command) {}

        YUxEventTarget* OnActivate() override
        {
            m_isCancelled = false;
            // The exchange clears the flag, so one request restarts once. On a normal first run it
            // is false, and the interactor that FWCommand::OnActivate() started is kept. A failed
            // restart counts as cancelled, so no child follows.
            if (std::exchange(m_startsAnew, false)) {
                m_command.EndInteractor();
                m_isCancelled = !m_command.StartInteractor();
            }
            return nullptr;
        }
        // Remembered here because OnNextState() isn't told the reason.
        void OnChildFinished(ZOxState*, int64_t reason) override { m_isCancelled = reason == yux::kCancel; }
        ZOxState* OnNextState(ZOxState* finished) override
        {
            return m_isCancelled || !m_command.m_interactor ? nullptr : m_command.m_interactor->GetNextState(finished);
        }
        // Going back also asks the interactor, which alone decides the order of the inputs.
        ZOxState* OnPreviousState(ZOxState* finished) override { return OnNextState(finished); }
        bool PreTranslateMessage(const MSG& message) override;

        bool m_startsAnew = false;

    private:
        WAxCommand& m_command;
        bool m_isCancelled = false;
    };

    WAxCommand& m_command;
    State m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
    const std::array<AFX_MSGMAP_ENTRY, 2> m_entries;
    // Points into this object's own m_entries and chains to the map of the base class.
    const AFX_MSGMAP m_map{&ZOxDocStateCmd::GetThisMessageMap, m_entries.data(), m_entries.size()};
    // Declared last and so destroyed first: the interactor ends while the state and the resolver
    // still exist.
    std::unique_ptr<WAxCommand> m_owned;
};

namespace {
// Keys are asked for before the windows get them.
void JoinMessageLoop()
{
    // Being a local static, it is registered once, with the first command, however many follow.
    static const MessageTranslator keys(&WAxCommand::PreTranslateMessage);
}

bool IsInOpenList(HWND window)
{
    // The parent is checked too, since the focus can be in the edit field inside a combo box.
    for (const HWND each : {window, GetParent(window)})
        if (each && dynamic_cast<CComboBox*>(CWnd::FromHandlePermanent(each)) &&
            SendMessage(each, CB_GETDROPPEDSTATE, 0, 0))
            return true;
    return false;
}

bool IsInEditedCell(HWND window)
{
    // Checks the window and its parent, so a control inside the cell's editor counts as well.
    return std::ranges::any_of(std::array{window, GetParent(window)}, [](HWND each) {
        const auto* list = dynamic_cast<const ZOxListCtrl*>(CWnd::FromHandlePermanent(GetParent(each)));
        return list && list->GetEditorWindow() == each;
    });
}

} // namespace

// The user has clicked or turned the view, and types on: that is for the value which is open.
bool WAxCommand::FWCommand::State::PreTranslateMessage(const MSG& message)
{
    WAxInteractor* interactor = m_command.RunningInteractor();
    // Control characters such as Backspace (8) and Enter (13), and the space, stay with the window
    // that has them.
    if (message.message != WM_CHAR || message.wParam <= ' ' || !interactor)
        return false;
    auto* modifier = interactor->QuasiActiveModifier() ? interactor->QuasiActiveModifier()
                                                       : dynamic_cast<WAxModifier*>(interactor->ActiveInput());
    if (!modifier)
        return false;
    // Moves the focus first; GetFocus() below then finds the field that is to receive the
    // character.
    interactor->SetFocusToHUD(true);
    if (WAxUIPanel* panel = interactor->GetUIPanel())
        panel->FollowFocus(*modifier);
    const HWND field = GetFocus();
    // If the field was the target anyway, normal delivery is enough; sending as well would type
    // the character twice.
    if (!field || field == message.hwnd)
        return false;
    SendMessage(field, message.message, message.wParam, message.lParam);
    return true;
}

// The constructor of FWCommand asks this object for its document and id, so both members must be
// initialised before m_ownFWCommand.
WAxCommand::WAxCommand(ZOxSceneDoc* document, uint32_t id, bool endsOthers)
    : m_document(document), m_id(id), m_ownFWCommand(std::make_unique<FWCommand>(*this, endsOthers)),
      m_fwCommand(m_ownFWCommand.get())
{
    JoinMessageLoop();
}

WAxCommand::~WAxCommand()
{
    EndInteractor();
}

ZOxDocStateCmd* WAxCommand::GetFWCommand() const
{
    return m_fwCommand;
}

std::unique_ptr<ZOxCommand> WAxCommand::MakeFWCommand(std::unique_ptr<WAxCommand> command)
{
    // Turns the ownership round: the WAxCommand owned its FWCommand, and now the FWCommand owns
    // it. Taking the pointer out first keeps the two from owning each other, which would leave
    // neither ever deleted. The plain m_fwCommand stays valid.
    std::unique_ptr<FWCommand> made = std::move(command->m_ownFWCommand);
    made->Own(std::move(command));
    return made;
}

bool WAxCommand::StartInteractor()
{
    // At most one interactor runs at a time. One that fails to start is also put through End()
    // before false is returned.
    EndInteractor();
    m_interactor = CreateInteractor();
    if (m_interactor && m_interactor->Start())
        return true;
    EndInteractor();
    return false;
}

void WAxCommand::EndInteractor()
{
    if (!m_interactor)
        return;
    m_interactor->End();
    // The move leaves m_interactor null, so a second call does nothing. The object itself is
    // deleted later by the worker, since this can be reached from one of the interactor's own
    // methods, such as its handling of Esc.
    m_ended.push_back(std::move(m_interactor));
    JAxAsyncProvider::StartAsyncWorker([this] { m_ended.clear(); }, {this});
}

void WAxCommand::Terminate(int64_t reason)
{
    m_fwCommand->GetEventContext()->Finish(reason);
}

void WAxCommand::Restart()
{
    // As in OnExecute(), the command may be gone after the call. OnStarted() is repeated here
    // because a restart doesn't pass through OnExecute().
    const uint64_t serial = m_fwCommand->GetSerial();
    m_fwCommand->StartAnew();
    if (SerialNumber::IsAlive(serial) && m_interactor)
        m_interactor->OnStarted();
}

void WAxCommand::RunAnew()
{
    m_fwCommand->RunAnew();
}

WAxCommand* WAxCommand::GetFromFWCommand(const ZOxCommand* command)
{
    // Null, and commands of other classes, give null.
    const auto* own = dynamic_cast<const FWCommand*>(command);
    return own ? &own->GetWAxCommand() : nullptr;
}

WAxCommand* WAxCommand::GetActive(const ZOxSceneDoc* document)
{
    WAxCommand* command = document && document->UI() ? GetFromFWCommand(document->UI()->GetActiveCommand()) : nullptr;
    // A command without a running interactor counts as none, so callers may dereference
    // RunningInteractor() of the result.
    return command && command->RunningInteractor() ? command : nullptr;
}

static bool IsDragging(const WAxInteractor& interactor)
{
    const auto* active = dynamic_cast<const WAxModifier*>(interactor.ActiveInput());
    const WAxModifier* quasiActive = interactor.QuasiActiveModifier();
    return (active && active->IsDragging()) || (quasiActive && quasiActive->IsDragging()) ||
           std::ranges::any_of(interactor.Inputs(), [](const WAxInput* input) {
               const auto* manipulator = dynamic_cast<const WAxTextureManipulator*>(input);
               return manipulator && manipulator->IsDragging();
           });
}

// Enter means the button to which Tab has led. After a click on one it still ends the command.
static bool IsButtonReachedByKeys(HWND window)
{
    const auto* button = dynamic_cast<CButton*>(CWnd::FromHandlePermanent(window));
    const auto* toolbar = dynamic_cast<MiniToolbarWindow*>(CWnd::FromHandlePermanent(GetParent(window)));
    // The mask is needed because the style holds other bits beside the button type.
    const bool isBox = button && (button->GetStyle() & BS_TYPEMASK) != BS_OWNERDRAW; // which is ticked
    return button && !isBox && toolbar && toolbar->WasReachedByKeys(window);
}

bool WAxCommand::PreTranslateMessage(const MSG& message)
{
    static WPARAM usedKey = 0; // that is held still
    // The release of a key that was used here is swallowed too, or a window would get a key-up
    // without its key-down.
    if (message.message == WM_KEYUP && usedKey && message.wParam == usedKey) {
        usedKey = 0;
        return true;
    }
    const WPARAM key = message.wParam;
    if (message.message != WM_KEYDOWN || (key != VK_RETURN && key != VK_ESCAPE && key != VK_TAB))
        return false;
    const WAxCommand* command = GetActive(KAxDocUtil::GetActiveDocument());
    const ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    // A modal window, an open list, a cell that is edited, a browser or editor beside the view and a text field around
    // it, such as the command line, have their own use for these keys.
    const CWnd* const window = CWnd::FromHandlePermanent(GetAncestor(message.hwnd, GA_ROOT));
    // Only text fields whose root window is the main frame count; one in a top-level window of its
    // own leaves the keys to the command.
    const bool isTypedAroundView = window == frame && dynamic_cast<CEdit*>(CWnd::FromHandlePermanent(message.hwnd));
    if (!command || !frame || !frame->IsWindowEnabled() || IsInOpenList(message.hwnd) || IsInEditedCell(message.hwnd) ||
        isTypedAroundView || dynamic_cast<const ZOxTavrineDialogBase*>(window))
        return false;
    WAxInteractor& interactor = *command->RunningInteractor();
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    if (key == VK_ESCAPE &&
        (interactor.IsMeasuring() || (util && util->IsShowingDimensions(command->GetFWCommand()->GetRunningStates()))))
        return false; // only that ends
    if (IsDragging(interactor)) {
        // During a drag Enter and Tab are left to the windows; only Esc is taken.
        if (key != VK_ESCAPE)
            return false;
        usedKey = key;
        SendMessage(GetCapture(), WM_CANCELMODE, 0, 0); // the drag ends, and the command goes on
        return true;
    }

    // A negative key state means that Shift is down, so the argument is true for going forward.
    // This call already does the work of Tab, which is why Tab has no branch below.
    if (key == VK_TAB && !interactor.OnTab(GetKeyState(VK_SHIFT) >= 0))
        return false;
    // Set before the handlers run, so that a key-up arriving while one is still busy is
    // recognised.
    usedKey = key;
    if (key == VK_RETURN && IsButtonReachedByKeys(GetFocus()))
        SendMessage(GetFocus(), BM_CLICK, 0, 0);
    else if (key == VK_RETURN)
        interactor.OnReturn();
    else if (key == VK_ESCAPE)
        interactor.OnEscape();
    return true;
}
