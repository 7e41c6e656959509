// The states of the tool: what the user does next, and how it ends.
#include "Command/WorkFeature/CGTool.h"

#include "Command/Triad/Resources.h"
#include "Command/WorkFeature/CGCommand.h"
#include "Command/WorkFeature/CGEditListener.h"
#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "Command/WorkFeature/OffsetWorkplaneManipulator.h"
#include "JAx/Message.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "Scene/Edit/Resources.h"
#include "Util/DialogUtil.h"
#include "WJ/Dialog.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Resources.h"

IMPLEMENT_DYNAMIC(QVxCGTool, ZOxComplexState)

BEGIN_MESSAGE_MAP(QVxCGTool, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnDialogOk)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnDialogCancel)
ON_FRAMEWORK_EVENT(ID_CG_VALUE_CHANGED, OnDialogChangeDistance)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnDlgCtrlFocusChange)
ON_FRAMEWORK_EVENT(ID_TRIAD_VIEW_CHANGED, OnActiveSceneView)
ON_COMMAND(ID_EDIT_UNDO, OnUndoDrag)
ON_UPDATE_COMMAND_UI(ID_EDIT_UNDO, OnUpdateUndoDrag)
ON_COMMAND(ID_CG_CREATE_POINT, OnCreatePoint)
ON_UPDATE_COMMAND_UI(ID_CG_CREATE_POINT, OnUpdateCreatePoint)
ON_UPDATE_COMMAND_UI(ID_CG_CREATE_AXIS, OnUpdateCreateAxis)
ON_UPDATE_COMMAND_UI(ID_CG_CREATE_PLANE, OnUpdateCreatePlane)
ON_COMMAND(ID_CG_CREATE_AXIS, OnCreateAxis)
ON_COMMAND(ID_CG_CREATE_PLANE, OnCreatePlane)
ON_COMMAND(ID_CG_MENU_OK, OnOKMenu)
ON_UPDATE_COMMAND_UI(ID_CG_MENU_OK, OnUpdateOKMenu)
ON_COMMAND(ID_CG_MENU_CANCEL, OnCancelMenu)
ON_COMMAND(ID_DONE, CancelCommand)
ON_COMMAND(ID_CG_REPEAT, OnRepeatCommand)
ON_UPDATE_COMMAND_UI(ID_CG_REPEAT, OnUpdateRepeatCommand)
ON_COMMAND(ID_CG_LOOP_SELECT, OnLoopSelectCommand)
ON_UPDATE_COMMAND_UI(ID_CG_LOOP_SELECT, OnUpdateLoopSelectCommand)
ON_COMMAND(ID_CG_CHAIN_SELECT, OnChainSelectCommand)
ON_UPDATE_COMMAND_UI(ID_CG_CHAIN_SELECT, OnUpdateChainSelectCommand)
END_MESSAGE_MAP()

QVxCGTool::QVxCGTool(const TQuRef<KYxComponent>& component, QVxCGToolSelector* selector)
    : m_component(component), m_selector(selector ? selector : new QVxCGToolSelector(this)),
      m_valueEntry(std::make_unique<QVxCGValueEntry>(*this))
{
    m_selector->SetUseStatusStr(true);
}

QVxCGTool::~QVxCGTool() = default;

ZOxSceneDoc* QVxCGTool::GetTargetDocument() const
{
    return KAxDocUtil::DocumentOf(m_component);
}

void QVxCGTool::SetPrompt(UINT otherwise)
{
    // A prompt set through the options wins; the argument serves only while the option still has
    // its default.
    m_selector->SetStatusStr(JAxUtil::LoadJAxMessage(
        m_options.statusTextId == QVxCGToolOptions::kDefaultStatusText ? otherwise : m_options.statusTextId));
    m_selector->InitStatus();
}

bool QVxCGTool::IsPlanarFacePlane() const
{
    // The method is recognized by its prompt alone, so a command that gives InitTool another
    // prompt is no longer treated as this one.
    return m_options.statusTextId == MSG_CG_PICK_PLANAR_FACE;
}

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxCGTool::OnActivate()
{
    UpdateStatusText();
    if (m_reactivating) // who did it has chosen the next state
        return nullptr;
    // From here on it is a fresh start, which ReActivate must not cause: it would forget a
    // cancellation and the chosen next state. Clearing m_cleanedUp lets CleanUp work again.
    InitSelectModes();
    m_cancelFlag = false;
    m_cleanedUp = false;
    m_nextState = m_selector.get();
    // Paired with RemoveObserver in CleanUp. Since a reactivation returns above, the tool isn't
    // added a second time.
    m_selector->GetSelectionSet()->AddObserver(this);

    if (IsDMUIEditingTool() && m_referenceGeomMissing) {
        // There is nothing to put a triad on: the new value can only be typed.
        if (m_highlightSelectionSet)
            GetSelectionSetMgr()->Add(kSelectionSetName, m_highlightSelectionSet);
        m_valueEntry->BuildMiniToolbar(m_valueEntry->IsEditingOffsetPlane());
        m_nextState = m_valueEntry->GetInertSelectorState();
    }
    // Comes after the selector was made the next state, because the section edit may replace it.
    if (m_isEditingSection)
        StartSectionEdit();
    if (IsPlaneTool()) {
        m_editListener = std::make_unique<QVxCGEditListener>(*this);
        // The command gets a plain pointer while the tool owns the listener, so CleanUp must
        // remove it there before deleting it.
        GetCommand()->AddListener(m_editListener.get());
    }
    return nullptr;
}

void QVxCGTool::StartSectionEdit()
{
    // If no triad can be built, the next state chosen in OnActivate stays.
    if (m_valueEntry->BuildTriadAndMiniToolbar(true))
        m_nextState = m_valueEntry->GetInertSelectorState();
    m_valueEntry->AddPreviewNode(m_sectionEditRefPlane);
    // The section's reference plane is fixed while it is edited, so nothing else is to be picked.
    // The dialog handlers set the flag back to m_isEditingSection for the same reason.
    m_selectorDisabled = true;
}

void QVxCGTool::OnTerminate(int64_t)
{
    if (m_options.initialLoopSelectMode)
        KAxUtil::GetPreferences()->GetPartPreferences()->SetLoopSelect(m_savedLoopSelectPreference);
    // Often the second call, as a finished or cancelled tool has been cleaned up already; the flag
    // then makes it return at once.
    CleanUp();
    // This set isn't part of CleanUp and stays highlighted until the tool terminates.
    if (m_highlightSelectionSet) {
        GetSelectionSetMgr()->Remove(kSelectionSetName, m_highlightSelectionSet);
        m_highlightSelectionSet = nullptr;
    }
    m_referenceGeomMissing = false;
    m_valueEntry->Forget();
}

void QVxCGTool::CleanUp()
{
    // The first call does the work and later ones return, until OnActivate clears the flag.
    if (std::exchange(m_cleanedUp, true))
        return;
    const SmartPtr<ZOxSelectionSet> picks = m_selector->GetSelectionSet();
    // Must come before RemoveAll: otherwise emptying the set could report lost picks to OnLost,
    // which would cancel or reactivate the tool in the middle of its cleaning.
    picks->RemoveObserver(this);
    const ZOxSelectionSet::List dragged = picks->GetSelections(); // what is dragged lives until the drag has ended
    picks->RemoveAll();
    GetSelectionSetMgr()->Remove(kSelectionSetName, picks);
    if (IsActive())
        GetPreviewSelectionSet()->RemoveAll();
    m_selector->SetBuilderComplete(false);
    m_selector->SetCurrentBuilder(nullptr);
    m_reactivating = m_selectorDisabled = false;
    m_valueEntry->Close(); // before a drag goes back to where it began
    // Taken from the command before the reset below deletes it.
    if (m_editListener)
        GetCommand()->RemoveListener(m_editListener.get());
    m_editListener.reset();
    // Finished sub tools are kept until here, because one of them may still be running when its
    // result is taken.
    m_savedSubTools.clear();
    m_subTool.reset();
}

// --- Changing states -------------------------------------------------------------------------------------------------

bool QVxCGTool::ReActivate(int64_t reason)
{
    // Reactivating can end the command and delete this tool. The serial is therefore copied to a
    // local first, and if it is no longer alive the method returns without touching a member.
    const uint64_t serial = GetSerial();
    // Tells OnActivate to keep the next state and the picks instead of starting afresh.
    m_reactivating = true;
    GetResolver()->ReActivate(this, reason);
    if (!SerialNumber::IsAlive(serial))
        return false;
    m_reactivating = false;
    return true;
}

void QVxCGTool::ActivateSubState(ZOxState* state, int64_t reason)
{
    // Set first, since the reactivation takes its next state from here. Afterwards the tool may be
    // gone, so callers must not use members after this call; the same holds for EndWithRequest and
    // CancelCommand.
    m_nextState = state;
    ReActivate(reason);
}

void QVxCGTool::EndWithRequest()
{
    // No next state together with kDone ends the tool, and the command's state then executes the
    // request package.
    m_nextState = nullptr;
    ReActivate(yux::kDone);
}

void QVxCGTool::WaitForValue(int64_t reason)
{
    // Does nothing when the tool already waits in that state, so it isn't reactivated needlessly.
    if (ZOxState* state = m_valueEntry->GetInertSelectorState(); state != m_nextState)
        ActivateSubState(state, reason);
}

void QVxCGTool::CancelCommand()
{
    ZOxSceneDocUI* ui = GetActiveDocument()->UI();
    if (ui->NumStackedCommands() > 1)
        ui->TerminateInterruptContexts();
    // Marks the whole chain from the command's outer tool down, not just this one, so that
    // cancelling a sub tool also ends the tools that called it. It must precede CleanUp, which
    // deletes the sub tools and would cut the chain.
    if (auto* command = dynamic_cast<QVxCGCommand*>(GetCommand()))
        for (QVxCGTool* tool = command->GetTool(); tool; tool = tool->GetSubTool())
            tool->SetCancelFlag(true);
    CleanUp();
    m_nextState = nullptr;
    ReActivate(yux::kCancel);
}

// What was built on the picks goes with them, and the user picks anew.
void QVxCGTool::OnLost(SmartPtr<ZOxSelectionSet>)
{
    if (!IsActive() || m_subTool) // what is made on the way is taken in with what is left then
        return;
    if (!IsCreatingTool() || m_isEditingSection)
        return CancelCommand(); // there is nothing left to edit
    // Undoes the step to the value: the entry closes, the selector works again, and the old
    // builder is forgotten before the tool returns to picking.
    m_valueEntry->Close();
    m_selectorDisabled = false;
    m_selector->SetCurrentBuilder(nullptr);
    m_selector->SetBuilderComplete(false);
    ActivateSubState(m_selector.get(), yux::kCancel);
}

// --- The user confirms, cancels or changes the value -----------------------------------------------------------------

int QVxCGTool::OnDialogOk(void*)
{
    // The order counts: the typed value is taken before the request is built from it. If either
    // fails, 0 is returned and the dialog isn't closed.
    if (!IsActive() || !m_valueEntry->TakeTypedValue() || !BuildRequestOnDialogOk())
        return 0;
    m_valueEntry->CloseDialog();
    m_selectorDisabled = m_isEditingSection;
    // Comes last, since the tool may be deleted by it.
    EndWithRequest();
    return 1;
}

int QVxCGTool::OnDialogCancel(void*)
{
    // An empty value keeps ProcessEditDimensionRequest from changing anything. An inactive tool
    // just clears its value and isn't cancelled.
    m_valueEntry->SetCommitValue({});
    m_selectorDisabled = m_isEditingSection;
    if (IsActive())
        CancelCommand();
    return 1;
}

int QVxCGTool::OnDialogChangeDistance(void*)
{
    m_valueEntry->UpdatePreviewNode();
    return 1;
}

int QVxCGTool::OnDlgCtrlFocusChange(void* data)
{
    if (const auto* change = static_cast<const QVxDialogFocusChangeData*>(data))
        m_valueEntry->OnDlgCtrlFocusChange(change->GetNewFocus());
    return 1;
}

int QVxCGTool::OnActiveSceneView(void* view)
{
    if (QVxCGTriadRecord* triad = m_valueEntry->GetTriadRecord(); triad && view)
        triad->OnActiveSceneView(static_cast<ZOxView*>(view));
    return 1;
}

void QVxCGTool::AddWorkPlaneSelectionForHighlight(const SmartPtr<ZOxSelection>& selection)
{
    if (!selection)
        return;
    // Made with the first selection; OnActivate shows the set when the geometry the plane refers
    // to is missing.
    if (!m_highlightSelectionSet)
        m_highlightSelectionSet = MakeCounted<ZOxSelectionSet>();
    m_highlightSelectionSet->Add(selection);
}

// --- A child has finished --------------------------------------------------------------------------------------------

void QVxCGTool::OnChildFinished(ZOxState* child, int64_t reason)
{
    // A cancelled child changes nothing here. Whoever reactivates with kCancel, such as
    // InvokeSubTool or OnLost, has already set the next state, and it must not be overwritten.
    if (reason != yux::kDone && reason != yux::kNext && reason != yux::kReplaced)
        return;
    if (child == m_selector.get())
        OnSelectorFinished(reason);
    // Tested after the selector's end has been handled, as that may create the package. The sub
    // tool is put aside rather than deleted, because it may be the child that is just finishing.
    if (m_requestPackage || m_cancelFlag) {
        m_nextState = nullptr;
        SaveSubTool();
    } else if (child == m_subTool.get())
        TakeSubToolResult();
}

void QVxCGTool::OnSelectorFinished(int64_t reason)
{
    if (m_selector->GetCurrentBuilder<LinePlanePlaneReqBuilder>())
        AskForAngle();
    else if (m_selector->GetCurrentBuilder<PlanarFacePlaneReqBuilder>() || m_valueEntry->IsEditingOffsetPlane()) {
        // Without a normal there is no direction to offset in, so the builder is dropped and the
        // user picks again.
        if (!AskForDistance()) {
            m_nextState = m_selector.get();
            m_selector->SetCurrentBuilder(nullptr);
            m_selector->SetBuilderComplete(false);
            return;
        }
    }
    if (reason == yux::kDone && m_chainSelectMode)
        FinishChain();
}

void QVxCGTool::AskForAngle()
{
    // The dialog is the fallback when triad and toolbar can't be built.
    if (!m_valueEntry->BuildTriadAndMiniToolbar(false))
        m_valueEntry->BuildDialog(nullptr, true);
    m_nextState = m_valueEntry->GetInertSelectorState();
    m_valueEntry->AddPreviewNode(m_selector->GetSelectionSet());
    // Called directly so that the preview shows the initial angle before the user changes
    // anything.
    OnDialogChangeDistance(nullptr);
}

bool QVxCGTool::AskForDistance()
{
    const auto pick = DynamicCast<VOxSelection>(m_selector->GetSelectionSet()->GetFirst());
    const std::optional<PkGeVector3d> normal = GetPlaneNormal(pick);
    if (!normal)
        return false;
    // An offset manipulator that the pick already has is kept when the distance is asked for
    // again.
    if (!dynamic_cast<QVxOffsetWorkplaneManipulator*>(pick->GetManipulator()))
        pick->SetManipulator(std::make_unique<QVxOffsetWorkplaneManipulator>(pick.get(), this, true));
    m_nextState = m_valueEntry->GetInertSelectorState();
    if (m_valueEntry->BuildTriadAndMiniToolbar(true, GetDefaultOffsetToBuildUI())) {
        m_valueEntry->SetReferencingSelection(pick);
        // Asked again now that the toolbar exists and knows its reference; with the dialog the
        // state taken above stands.
        m_nextState = m_valueEntry->GetInertSelectorState();
        m_valueEntry->GetTriadRecord()->SetFocusRVEC();
    } else
        m_valueEntry->BuildDialog(pick, false);
    // At distance 0 the preview lies on the picked plane. When a value is edited or a section is
    // placed, it is refreshed at once to fit the current value.
    m_valueEntry->AddPreviewNode(pick, *normal, 0);
    if (IsDMUIEditingTool() || IsSectionViewCmd())
        OnDialogChangeDistance(nullptr);
    return true;
}

// The picked edges make one point, in the middle of their loop.
void QVxCGTool::FinishChain()
{
    // The tool ends in any case; if no builder completes, it ends without a package and nothing is
    // created.
    m_nextState = nullptr;
    // A copy, so that removing the last pick doesn't change the tool's own set, which it observes.
    const auto others = MakeCounted<ZOxSelectionSet>(*m_selector->GetSelectionSet());
    const auto last = DynamicCast<VOxSelection>(others->GetLast());
    if (!last)
        return;
    others->Remove(last);
    std::unique_ptr<QVxCGRequestBuilder> builder;
    // The last edge is offered as if it had just been picked: of four edges, the fourth is tested
    // against the other three. The package is then built from all four.
    if (FindInterestedCGReqBuilder(last, others, builder) == QVxCGRequestBuilder::Complete)
        SetReqPackage(BuildPackage(*builder, m_selector->GetSelectionSet()));
}

// --- Inputs that are made on the way ---------------------------------------------------------------------------------

void QVxCGTool::CreateInput(UINT command)
{
    // A command without a registered class gives no object, and an object of another kind fails
    // the cast and is deleted by its unique_ptr.
    const CRuntimeClass* toolClass = QVxCGUtil::Get().GetToolClass(command);
    std::unique_ptr<CObject> object(toolClass ? toolClass->CreateObject() : nullptr);
    auto* tool = dynamic_cast<QVxCGTool*>(object.get());
    if (!tool)
        return;
    // Gives up ownership before the tool gets a unique_ptr of its own below; otherwise it would be
    // deleted twice.
    object.release();
    // The input is made in the same component as the feature that needs it.
    tool->SetComponent(m_component);
    tool->SetComponentNode(m_componentNode);
    tool->GetOptions().supportPlaneOffset = command == ID_CG_CREATE_PLANE;
    InvokeSubTool(std::unique_ptr<QVxCGTool>(tool));
}

void QVxCGTool::InvokeSubTool(std::unique_ptr<QVxCGTool> tool)
{
    const SmartPtr<ZOxSelectionSet> picks = m_selector->GetSelectionSet();
    QVxCGToolSelector::RemoveOffsetManipulators(picks);
    // The picks stay in the selector for later, but are not shown or dragged while the sub tool
    // runs.
    GetSelectionSetMgr()->Remove(kSelectionSetName, picks);
    // Taken before the move below empties the argument. An earlier sub tool is put aside first, as
    // the assignment would delete it.
    m_nextState = tool.get();
    SaveSubTool();
    m_subTool = std::move(tool);
    // With kCancel, OnChildFinished leaves the next state alone, so the sub tool is entered.
    ReActivate(yux::kCancel);
}

void QVxCGTool::SaveSubTool()
{
    // Leaves m_subTool null, which also lets OnLost react to lost picks again.
    if (m_subTool)
        m_savedSubTools.push_back(std::move(m_subTool));
}

void QVxCGTool::TakeSubToolResult()
{
    m_nextState = m_selector.get();
    // Read before SaveSubTool, which empties m_subTool. A sub tool without a package gives no
    // input, and the user goes on picking.
    const SmartPtr<VOxSelection> input =
        m_subTool->GetRequestPackage() ? m_subTool->GetRequestPackage()->BuildSelection() : nullptr;
    SaveSubTool();
    if (!input)
        return;

    const SmartPtr<ZOxSelectionSet> picks = m_selector->GetSelectionSet();
    std::unique_ptr<QVxCGRequestBuilder> builder;
    // Tested against the picks before it is added, so an input that no builder can use leaves them
    // unchanged.
    if (FindInterestedCGReqBuilder(input, picks, builder) == QVxCGRequestBuilder::NotUsable)
        return;
    picks->Add(input);
    // The input is accepted like a pick of the user. If more is needed, the selector remains the
    // next state.
    if (m_selector->OnAccept(picks, nullptr) != yux::kDone)
        return;
    // A finished package ends the tool. Otherwise it goes on as if the selector had finished,
    // which may ask for an angle or a distance.
    if (m_requestPackage)
        m_nextState = nullptr;
    else
        OnSelectorFinished(yux::kDone);
}
