// Commands that ask for a point and for a direction, as many commands do among their steps.
#include "Command/Input/Points/GetPointState.h"
#include "Command/Input/Points/GetVectorState.h"
#include "Command/Input/Points/SelectButtonCallbacks.h"
#include "Control/Common/SelectButtonWithMenu.h"
#include "JAxShared/TextCommand.h"
#include "MFC/Dialog.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Samples/Input/Resources.h"
#include "Sketch/SketchEdit.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/DocUtil.h"

namespace {
// Runs a command that asks for a point or a direction and keeps the answer as text. "Ask point"
// and "Ask direction" wrap the matching state in an InputCmd, which Start hands to the document's
// UI and executes. The state writes this variable when it ends as done, and "Ask answer" reads it
// later. For a direction, a small modeless dialog also offers the origin's planes and axes.
std::wstring s_answer;

void SetAnswer(double x, double y, double z)
{
    std::wostringstream text;
    // Rounding noise such as -3e-17 becomes a plain 0. Only values near zero are changed.
    const auto number = [](double value) { return std::abs(value) < 1e-9 ? 0 : value; };
    text << number(x) << L' ' << number(y) << L' ' << number(z);
    s_answer = text.str();
}

class InputPointState : public QVxGetPointState
{
public:
    void OnTerminate(int64_t reason) override
    {
        // A cancelled request leaves the "nothing" that Start wrote. The point is read before the
        // base class ends the state.
        if (reason == yux::kDone)
            SetAnswer(GetPointReq()->GetPoint().x, GetPointReq()->GetPoint().y, GetPointReq()->GetPoint().z);
        QVxGetPointState::OnTerminate(reason);
    }
};

// Offers the planes and axes of the origin, which the view hides, while the direction is asked for.
class DirectionDlg : public CDialog
{
public:
    // Keeps a reference, so the dialog may not outlive the state. DirectionState owns it and
    // destroys it in OnTerminate.
    explicit DirectionDlg(QVxGetVectorState& state) : m_state(state) {}

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, IDC_DIRECTION_BUTTON, m_button); }
    BOOL OnInitDialog() override
    {
        // Attaches m_button through DoDataExchange, which the menu calls below need.
        CDialog::OnInitDialog();
        // SWP_NOSIZE makes the two zeros for the size count for nothing; only the position is set.
        SetWindowPos(nullptr, 10, 70, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        QVxSelectButtonCallbacks::AddOriginPlanesToMenu(m_button, *m_state.GetSelectorState());
        QVxSelectButtonCallbacks::AddOriginAxesToMenu(m_button, *m_state.GetSelectorState());
        m_button.DontChangeDownStateOnClick(true);
        m_button.SetDownState(true);
        return TRUE;
    }
    // Ends the command instead of calling the base class, whose EndDialog would only hide a
    // modeless dialog and leave the state waiting.
    void OnCancel() override { ZOxDocUtil::CancelDynamicCommands(m_state.GetDocument()); }

    QVxGetVectorState& m_state;
    QVxSelectButtonWithMenu m_button;
};

class DirectionState : public QVxGetVectorState
{
public:
    // The top of the path has to be a component node, since its component is read without a test.
    explicit DirectionState(const VOxScenePath& path) : QVxGetVectorState({}, path, false, false)
    {
        const auto node = TQuRefCast<QVxComponentNode>(path.Top());
        SetPartNode(node, node->GetComponent());
    }

    YUxEventTarget* OnActivate() override
    {
        QVxGetVectorState::OnActivate();
        // The state can be activated again, for instance after a child state, and then keeps the
        // dialog it has.
        if (!m_dialog) {
            m_dialog = std::make_unique<DirectionDlg>(*this);
            m_dialog->Create(IDD_DIRECTION);
            // Shows the dialog without taking the activation from the window the user works in.
            m_dialog->ShowWindow(SW_SHOWNOACTIVATE);
        }
        return nullptr;
    }

    void OnChildFinished(ZOxState* child, int64_t reason) override
    {
        // Holding the old request keeps it alive, so a new one cannot get the same address and
        // pass for it in the comparison.
        const SmartPtr<QVxGetVectorReq> before = GetVectorReq();
        QVxGetVectorState::OnChildFinished(child, reason);
        // Goes on to the flip only if the child brought another request; a child that ended
        // without one changes nothing.
        if (GetVectorReq() != before)
            ContinueWithFlip();
    }

    void OnTerminate(int64_t reason) override
    {
        // The direction has to be read here, before Reset and the base class end the request.
        if (GetVectorReq() && reason == yux::kDone) {
            const PkGeVector3d direction = GetVectorReq()->GetDirection();
            SetAnswer(direction.x, direction.y, direction.z);
        }
        Reset();
        // The window goes before its C++ object, and both before the base class ends the state to
        // which the dialog refers.
        m_dialog->DestroyWindow();
        m_dialog.reset();
        QVxGetVectorState::OnTerminate(reason);
    }

private:
    std::unique_ptr<DirectionDlg> m_dialog; // while the state runs
};

// Runs a single state as a command. The arguments after the document go to the constructor of the
// state: none for a point, the path to the component for a direction.
template <class State> class InputCmd : public ZOxDocStateCmd
{
public:
    template <class... Arguments>
    explicit InputCmd(ZOxSceneDoc* document, const Arguments&... arguments)
        : ZOxDocStateCmd(document, true), m_state(arguments...), m_resolver(&m_state)
    {
    }

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    State m_state;
    ZOxTargetStateResolver m_resolver;
};

void Start(ZOxSceneDoc* document, std::unique_ptr<ZOxCommand> command)
{
    // Written before the command runs, so that an answer from an earlier one is not taken for this
    // one's.
    s_answer = L"nothing";
    ZOxCommand& running = *command;
    document->UI()->AddCommand(std::move(command));
    running.Execute();
}

class InputTextCommand : public JAxTextCommand
{
public:
    InputTextCommand()
        : JAxTextCommand(L"Ask", L"Asks the user for a point or a direction, or tells the last answer.\r\n"
                                 L"Usage: Ask point | direction | answer")
    {
    }

protected:
    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        const std::wstring what = parameters.Parameter(0);
        if (what == L"answer")
            return s_answer;
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        // No document and a document without a component both end in a null component, and so in
        // the same message.
        const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
        if (!component)
            return L"There is no part.";
        if (what == L"point")
            Start(document, std::make_unique<InputCmd<InputPointState>>(document));
        else if (what == L"direction") {
            Start(document,
                  std::make_unique<InputCmd<DirectionState>>(document, SketchEdit::GetPathToComponent(*document)));
        } else
            return L"Nothing is called " + what + L".";
        return {};
    }
} s_inputTextCommand;
} // namespace
