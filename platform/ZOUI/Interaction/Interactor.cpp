#include "ZOUI/Interaction/Interactor.h"

#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/GroupNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Journal.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Interaction/UIPanel.h"
#include "ZOUI/Interaction/UIxUtil.h"

#include <algorithm>

// Through it the interactor hears of its inputs.
class WAxInteractor::View : public WAxInputView
{
public:
    explicit View(WAxInteractor& interactor) : m_interactor(interactor) {}

    EType GetType() const override { return InteractorView; }
    void OnUpdate(WAxInput& input, WAxInputView*, WAxEventArgs& args) override
    {
        m_interactor.OnInputEvent(input, args);
    }

private:
    WAxInteractor& m_interactor;
};

WAxInteractor::WAxInteractor(WAxCommand* command) : m_command(command), m_view(std::make_unique<View>(*this)) {}

WAxInteractor::~WAxInteractor()
{
    ++m_inputChanges;
    m_dialog.reset();
    m_panel.reset();
    while (!m_inputs.empty())
        delete m_inputs.back();
}

ZOxSceneDoc* WAxInteractor::SceneDoc() const
{
    return m_command ? m_command->SceneDoc() : nullptr;
}

ZOxSceneDoc* WAxInteractor::EditingSceneDoc() const
{
    return m_command ? m_command->GetFWCommand()->GetActiveDocument() : nullptr;
}

PkGeMatrix3d WAxInteractor::ServerToEditingMatrix() const
{
    const ZOxSceneDoc* document = EditingSceneDoc();
    return document && document != SceneDoc() ? document->GetEditContext()->GetScenePath().NetXform()
                                              : PkGeMatrix3d::kIdentity;
}

std::unique_ptr<WAxDialog> WAxInteractor::CreateLegacyDialog()
{
    return nullptr;
}

std::unique_ptr<WAxUIPanel> WAxInteractor::CreateUIPanel()
{
    return nullptr;
}

bool WAxInteractor::IsOKEnabled() const
{
    return std::ranges::all_of(m_inputs, [](const WAxInput* input) {
        if (input->Disabled())
            return true;
        const auto* modifier = dynamic_cast<const WAxModifier*>(input);
        return (input->Optional() || input->Satisfied()) && (!modifier || modifier->AreValuesValid());
    });
}

// --- Life ------------------------------------------------------------------------------------------------------------

bool WAxInteractor::Start()
{
    if (!OnActivate())
        return false;
    m_isRunning = true;
    // The selections that are registered last are drawn over the others.
    std::vector<WAxInput*> inputs = m_inputs;
    std::ranges::stable_sort(inputs, {}, [](const WAxInput* input) {
        const auto* select = dynamic_cast<const WAxSelect*>(input);
        return select ? select->GetInputView()->BasePriority() : 0;
    });
    for (WAxInput* input : inputs)
        input->OnInteractorActivate();
    if (m_dialog = CreateLegacyDialog(); m_dialog) {
        m_dialog->CreateUI();
        m_dialog->ShowUI(true);
    }
    if (m_panel = CreateUIPanel(); m_panel && m_panel->Create())
        m_panel->PostCreated();
    UpdateMiniToolBar();
    SetActive(FindOpenInput());
    return true;
}

void WAxInteractor::OnStarted()
{
    m_isInitialized = true;
    if (m_isRunning)
        SchedulePreview();
}

void WAxInteractor::End()
{
    if (!std::exchange(m_isRunning, false))
        return;
    m_isPreviewDue = false;
    if (m_values)
        m_values->CancelEditing();
    RemovePreviewResult();
    RemovePreviewGraphics();
    OnTerminate();
    BroadcastDeactivation(m_announced);
    QuasiActivate(nullptr, true);
    for (WAxInput* input : std::vector(m_inputs))
        input->OnInteractorTerminate();
    if (m_dialog)
        m_dialog->DeleteUI();
    if (m_panel)
        m_panel->Close();
    if (m_toolbar)
        m_toolbar->HideMiniToolbar();
    m_previewRequest.reset();
    m_previewGraphics.reset();
    if (m_graphics && m_graphicsParent)
        m_graphicsParent->RemoveChild(m_graphics);
    UpdateViews();
}

// --- Inputs ----------------------------------------------------------------------------------------------------------

WAxInputView* WAxInteractor::GetInteractorView() const
{
    return m_view.get();
}

WAxInput* WAxInteractor::Input(const std::wstring& name) const
{
    const auto found = std::ranges::find(m_inputs, name, &WAxInput::InternalName);
    return found == m_inputs.end() ? nullptr : *found;
}

void WAxInteractor::Add(WAxInput* input)
{
    m_inputs.push_back(input);
    input->RegisterView(m_view.get());
}

void WAxInteractor::Forget(WAxInput* input)
{
    std::erase(m_inputs, input);
    std::erase_if(m_toolbarItems, [&](const ToolbarItem& item) { return item.input == input; });
    if (m_values)
        m_values->OnInputGone(input);
    for (WAxInput** each : {&m_previous, &m_primary, &m_announced})
        if (*each == input)
            *each = nullptr;
    if (m_quasiActive == input)
        m_quasiActive = nullptr;
    if (m_active != input)
        return;
    m_active = nullptr;
    if (!m_inputChanges)
        MoveOn();
}

void WAxInteractor::EndChangingInputs()
{
    if (--m_inputChanges == 0 && m_isRunning && (!m_active || IsActiveDone()))
        MoveOn();
}

// Tables and options have no step that would tell by its end.
bool WAxInteractor::IsActiveDone() const
{
    return m_active && m_active->Satisfied() &&
           (m_active->InputType() == WAxInput::OptionInput || m_active->InputType() == WAxInput::TableInput);
}

void WAxInteractor::RemoveDuringChange(WAxInput* input)
{
    if (std::ranges::find(m_inputs, input) != m_inputs.end())
        delete input;
}

void WAxInteractor::CallInputEventSink(WAxInput* input, WAxEventArgs& args)
{
    if (!input || !m_isRunning)
        return;
    InputEventSink(*input, args);
    if (m_dialog)
        m_dialog->EventSink(*input, args);
}

void WAxInteractor::OnInputEvent(WAxInput& input, WAxEventArgs& args)
{
    if (!m_isRunning)
        return;
    WAxJournal::Record(input, args);
    const uint64_t serial = input.GetSerial();
    if (m_values)
        m_values->OnInputEvent(input, args);
    CallInputEventSink(&input, args);
    if (!m_isRunning || !SerialNumber::IsAlive(serial))
        return;

    // An open list stays at the entry that the user looks at.
    for (const ToolbarItem& item : m_toolbarItems)
        if (item.input == &input && args.Event() != WAxEventArgs::Hovered)
            ShowInItem(item);
    // The step of a select tells by its end that the user is done; texts and drags go on until the user leaves them.
    const bool isChosen = args.Event() == WAxEventArgs::Changed && input.InputType() == WAxInput::OptionInput;
    const bool isDoneInTable = input.InputType() == WAxInput::TableInput && IsActiveDone();
    if ((isChosen && (&input == m_active || !m_active)) || isDoneInTable)
        MoveOn();
    // The click has taken the focus from the field in which the user goes on typing.
    if (m_quasiActive && args.Event() == WAxEventArgs::Changed && input.InputType() == WAxInput::SelectInput &&
        !WAxActivationContext::GetContextInputView()) {
        UpdateMTBPosition();
        SetFocusToHUD(true);
    }
    if (args.IsFlagOn(WAxEventArgs::UpdatesPreview))
        SchedulePreview();
}

void WAxInteractor::OnInputStateChanged(WAxInput& input)
{
    if (!m_isRunning || m_inputChanges)
        return;
    const bool hasClosed = &input == m_active && input.Disabled();
    const bool hasOpened = !m_active && FindOpenInput();
    if (hasClosed || hasOpened)
        MoveOn();
}

// --- The active input ------------------------------------------------------------------------------------------------

WAxInput* WAxInteractor::FindOpenInput() const
{
    const auto found = std::ranges::find_if(m_inputs, [](const WAxInput* input) {
        return !input->Disabled() && !input->Optional() && !input->Satisfied();
    });
    return found == m_inputs.end() ? nullptr : *found;
}

void WAxInteractor::SetActive(WAxInput* input)
{
    if (m_active != input && m_active)
        m_previous = m_active;
    m_active = input;
    if (input && input->InputType() == WAxInput::SelectInput)
        m_primary = input;
}

void WAxInteractor::MoveOn()
{
    if (m_isRunning && !m_isChoosingState)
        Activate(FindOpenInput());
}

void WAxInteractor::Activate(WAxInput* input, bool keepFocus)
{
    if (!m_isRunning || (input && input->Disabled()))
        return;
    auto* modifier = dynamic_cast<WAxModifier*>(input);
    if (modifier && KeepGivenTriadQuasiActive(*modifier)) {
        QuasiActivate(modifier);
        if (m_primary && m_active != m_primary) {
            SetActive(m_primary);
            RunActiveInput();
        }
        return;
    }
    if (m_active == input && m_isInitialized)
        return;
    SetActive(input);
    RunActiveInput();
    if (modifier && !keepFocus)
        SetFocusToHUD(true);
}

void WAxInteractor::Reactivate(WAxInput* input, bool keepFocus)
{
    if (m_active != input || (input && input == m_quasiActive))
        Activate(input, keepFocus);
    else if (m_isRunning && input)
        RunActiveInput();
}

void WAxInteractor::ReEnterState()
{
    if (m_primary)
        Activate(m_primary);
}

void WAxInteractor::RunActiveInput()
{
    if (m_command && m_isRunning && !m_isChoosingState)
        m_command->RunAnew();
}

namespace {
// Nothing can be picked, and the mouse does what it always does.
class WaitingState : public ZOxTargetState
{
public:
    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    ZOxDocEventTarget m_target;
};
} // namespace

ZOxState* WAxInteractor::GetNextState(ZOxState* finished)
{
    if (!m_isRunning)
        return nullptr;
    m_isChoosingState = true;
    if (finished && finished != m_inertState.get()) {
        WAxInput* next = FindOpenInput();
        auto* modifier = dynamic_cast<WAxModifier*>(next);
        const bool isQuasiActive = modifier ? KeepGivenTriadQuasiActive(*modifier) : !next && m_quasiActive;
        if (modifier && isQuasiActive)
            QuasiActivate(modifier);
        SetActive(isQuasiActive && m_primary ? m_primary : next);
    } else if (auto* modifier = dynamic_cast<WAxModifier*>(m_active);
               modifier && KeepGivenTriadQuasiActive(*modifier)) {
        QuasiActivate(modifier);
        SetActive(m_primary);
    }

    // Steps announce themselves. Other inputs are told here, unless they go on.
    ZOxState* state = m_active ? m_active->GetZedadaroState() : nullptr;
    if (m_announced != m_active) {
        BroadcastDeactivation(m_announced);
        if (m_active && m_active->InputType() != WAxInput::SelectInput)
            BroadcastActivation(m_active);
    }
    if (!state) {
        if (!m_inertState) {
            const QOxUIxUtil* util = QOxUIxUtil::Get();
            m_inertState = util ? util->CreateInertSelector(this) : nullptr;
            if (!m_inertState)
                m_inertState = std::make_unique<WaitingState>();
        }
        state = m_inertState.get();
    }
    if (state == finished)
        m_isInitialized = true; // it was finished before it began
    m_isChoosingState = false;
    return state;
}

void WAxInteractor::BroadcastActivation(WAxInput* input)
{
    if (!input || m_announced == input)
        return;
    BroadcastDeactivation(m_announced);
    m_announced = input;
    input->OnActivated();
    input->UpdateAllViews(WAxActivationContext::GetContextInputView(), WAxInputView::AllViews,
                          WAxEventArgs(WAxEventArgs::Activated, input, false));
}

void WAxInteractor::BroadcastDeactivation(WAxInput* input)
{
    if (!input || m_announced != input)
        return;
    m_announced = nullptr;
    const uint64_t serial = input->GetSerial();
    input->OnDeactivated();
    if (SerialNumber::IsAlive(serial))
        // The view that activates another input doesn't know which one that ends.
        input->UpdateAllViews(nullptr, WAxInputView::AllViews,
                              WAxDeactivatedEventArgs(input, m_active != input ? m_active : nullptr));
}

void WAxInteractor::BroadcastZedadaroStateActivation()
{
    BroadcastActivation(m_active);
}

// --- The quasi-active modifier ---------------------------------------------------------------------------------------

void WAxInteractor::QuasiActivate(WAxModifier* modifier, bool isSilent)
{
    if (m_quasiActive == modifier)
        return;
    if (WAxModifier* old = std::exchange(m_quasiActive, modifier))
        old->QuasiDeactivate(isSilent);
    if (modifier && m_quasiActive == modifier)
        modifier->QuasiActivate();
    if (modifier && m_quasiActive == modifier)
        UpdateMTBPosition();
}

void WAxInteractor::OnPreTriadQuasiActivate(WAxModifier* modifier)
{
    if (m_quasiActive == modifier)
        return;
    if (WAxModifier* old = std::exchange(m_quasiActive, modifier))
        old->QuasiDeactivate(false);
}

void WAxInteractor::OnTriadQuasiDeactivate(WAxModifier* modifier)
{
    if (m_quasiActive == modifier)
        m_quasiActive = nullptr;
}

// --- Ends ------------------------------------------------------------------------------------------------------------

void WAxInteractor::CommitEditing()
{
    if (m_values)
        m_values->CommitEditingValues();
}

bool WAxInteractor::Execute()
{
    CommitEditing();
    if (!m_isRunning || !IsOKEnabled())
        return false;
    for (WAxInput* input : std::vector(m_inputs))
        input->OnPreRequestExecute();
    m_isPreviewDue = false;
    RemovePreviewResult();
    RemovePreviewGraphics();

    const SmartPtr<ZOxChangeRequest> request = DoCreateRequest(Final);
    if (request && SceneDoc()->ProcessChangeRequest(*request).IsError()) {
        for (WAxInput* input : std::vector(m_inputs))
            input->OnRequestFailed();
        SchedulePreview();
        return false;
    }
    if (m_values)
        m_values->CommitMRUValues();
    for (WAxInput* input : m_inputs)
        if (auto* modifier = dynamic_cast<WAxModifier*>(input))
            modifier->CommitMRUValues();
    return true;
}

void WAxInteractor::OnReturn()
{
    if (m_command && !ZOxUnsavedWork::MayEnd(*m_command->GetFWCommand()))
        return;
    if (Execute() && m_command)
        m_command->Terminate(yux::kDone);
}

void WAxInteractor::OnPlus()
{
    if (m_allowsApply && Execute() && m_command)
        m_command->Restart();
}

void WAxInteractor::OnEscape()
{
    if (m_command && ZOxUnsavedWork::MayEnd(*m_command->GetFWCommand()))
        m_command->Terminate(yux::kCancel);
}

bool WAxInteractor::OnTab(bool forward)
{
    CommitEditing();
    std::vector<WAxModifier*> modifiers;
    for (WAxInput* input : m_inputs)
        if (auto* modifier = dynamic_cast<WAxModifier*>(input);
            modifier && !modifier->Disabled() && modifier->Dimensions() > 0)
            modifiers.push_back(modifier);
    if (modifiers.empty())
        return m_toolbar && m_toolbar->FocusNext(forward);

    WAxInput* current = m_quasiActive ? m_quasiActive : m_active;
    const auto found = std::ranges::find(modifiers, current);
    if (found != modifiers.end()) {
        const uint32_t dimension = (*found)->ActiveDimension();
        const uint32_t next = dimension == WAxModifier::kNoDimension ? (forward ? 0 : (*found)->Dimensions() - 1)
                              : forward                              ? dimension + 1
                                                                     : dimension - 1;
        if (next < (*found)->Dimensions()) {
            (*found)->ActivateDimension(next);
            if (m_panel)
                m_panel->FollowFocus(**found);
            return true;
        }
    }
    const size_t count = modifiers.size();
    const size_t index = found - modifiers.begin();
    WAxModifier* target = found == modifiers.end() ? (forward ? modifiers.front() : modifiers.back())
                                                   : modifiers[(index + (forward ? 1 : count - 1)) % count];
    target->ActivateIntoFirstDimension(forward);
    target->ActivateIntoLastDimension(!forward);
    if (target == current) {
        target->ActivateDimension(forward ? 0 : target->Dimensions() - 1);
        SetFocusToHUD(true); // the only value is entered anew
    } else {
        Activate(target);
    }
    if (m_panel)
        m_panel->FollowFocus(*target);
    return true;
}

// --- Preview ---------------------------------------------------------------------------------------------------------

void WAxInteractor::SchedulePreview()
{
    if (m_isMeasuring || !m_isRunning || std::exchange(m_isPreviewDue, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            if (std::exchange(m_isPreviewDue, false))
                UpdatePreview();
        },
        {this});
}

void WAxInteractor::UpdatePreview()
{
    m_isPreviewDue = false;
    if (!m_isRunning || m_isMeasuring)
        return;
    if (IsOKEnabled()) {
        GeneratePreviewResult();
        GeneratePreviewGraphics();
    } else {
        RemovePreviewResult();
        RemovePreviewGraphics();
    }
    RefreshMiniToolbar();
}

WAxIPreviewRequest* WAxInteractor::PreviewRequest()
{
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    if (!m_previewRequest && util && m_isRunning)
        m_previewRequest = util->CreatePreviewRequest(this);
    return m_previewRequest.get();
}

WAxIPreview* WAxInteractor::PreviewGraphics()
{
    const QOxUIxUtil* util = QOxUIxUtil::Get();
    if (!m_previewGraphics && util && m_isRunning)
        m_previewGraphics = util->CreatePreview(this);
    return m_previewGraphics.get();
}

void WAxInteractor::GeneratePreviewResult()
{
    if (WAxIPreviewRequest* request = PreviewRequest())
        request->Generate();
}

void WAxInteractor::RemovePreviewResult()
{
    if (m_previewRequest)
        m_previewRequest->Remove();
}

void WAxInteractor::RemovePreviewGraphics()
{
    if (!m_previewGraphics || !m_previewGraphics->HasGraphics())
        return;
    m_previewGraphics->Clear();
    m_previewGraphics->UpdateGraphics();
}

TQuRef<VOxGroupNode> WAxInteractor::UIArtifactsNode()
{
    if (!m_artifacts && SceneDoc()) {
        // A preview is an open transaction. What has no segment isn't taken back with it.
        m_graphics = TQuOwned(new VOxGroupNode);
        m_artifacts = TQuOwned(new VOxGroupNode);
        m_graphics->AddChild(m_artifacts);
        // A part that is edited in its assembly is seen there, and only in that place.
        const VOxScenePath edited = EditingSceneDoc()->GetEditContext()->GetScenePath();
        m_graphicsParent = edited.IsEmpty() ? SceneDoc()->GetSceneRoot() : TQuRefCast<VOxGroupNode>(edited.Top());
        m_graphicsParent->AddChild(m_graphics);
        QVxSceneNodeUtil::ShowOnlyWhereEdited(m_graphics, edited);
    }
    return m_artifacts;
}

void WAxInteractor::DetachGraphicsUIArtifacts()
{
    if (m_graphics)
        m_graphics->RemoveAllChildren();
}

void WAxInteractor::ReattachGraphicsUIArtifacts()
{
    if (m_graphics)
        m_graphics->AddChild(m_artifacts);
}

void WAxInteractor::InvalidateGraphicsUIArtifacts()
{
    if (m_artifacts)
        m_artifacts->Invalidate(true, 6);
}

void WAxInteractor::UpdateViews()
{
    if (ZOxSceneDoc* document = SceneDoc()) {
        document->UpdateAllViews();
        document->UpdateRefingDocViews(); // they show the preview too
    }
}

TQuRef<VOxSceneNode> WAxInteractor::PreviewAttributeNode(const TQuRef<VOxSceneNode>&, bool)
{
    return {};
}
