#include "Command/Select/SelectCmd.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "Command/Select/SketchShowCoincidentDotToolTip.h"
#include "Command/View/Resources.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "Control/SelectOther/AnotherMTB.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Document/SelectCmdInterfaces.h"
#include "Scene/Feature/SketchConstraintEx.h"
#include "Scene/Part/BodyLevelPick.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectorState.h"
#include "Util/ConstraintBarUIUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"

// --- Its state -------------------------------------------------------------------------------------------------------

QVxSelectCmdState::QVxSelectCmdState(ZOxSelectionFilter* filter) : m_filter(filter) {}

QVxSelectCmdState::~QVxSelectCmdState() = default;

YUxEventTarget* QVxSelectCmdState::OnActivate()
{
    if (!m_selector)
        m_selector = std::make_unique<QVxSelectorState>(GetPreSelectionSet(), m_filter, QVxSelectorState::StaticCmd);
    return nullptr;
}

ZOxState* QVxSelectCmdState::OnNextState(ZOxState* finished)
{
    return m_selector.get();
}

ZOxState* QVxSelectCmdState::OnPreviousState(ZOxState* finished)
{
    return m_selector.get();
}

void QVxSelectCmdState::SetSelectorState(QVxSelectorState* selector)
{
    std::unique_ptr<QVxSelectorState> old(selector); // lives on until the new one has taken over
    m_selector.swap(old);
    if (IsActive())
        GetResolver()->ReActivate(this, yux::kReplaced);
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxSelectCmd, ZOxDocStateCmd)
ON_COMMAND(ID_SELECT_CMD, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SELECT_CMD, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ID_VIEW_BEGIN_INTERACTIVE, OnBeginViewCommand)
ON_FRAMEWORK_EVENT(ID_VIEW_BEGIN_COMMAND, OnBeginViewCommand)
ON_FRAMEWORK_EVENT(ID_VIEW_END_INTERACTIVE, OnEndViewCommand)
ON_FRAMEWORK_EVENT(ID_VIEW_END_COMMAND, OnEndViewCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxSelectCmd::QVxSelectCmd(ZOxSceneDoc* document)
    : ZOxDocStateCmd(document, true), m_state(&m_filter), m_resolver(&m_state)
{
}

QVxSelectCmd::~QVxSelectCmd() = default;

SmartPtr<ZOxSelectionSet> QVxSelectCmd::GetSelectionSet()
{
    return GetActiveDocument()->GetPreSelectionSet();
}

void QVxSelectCmd::OnActivate()
{
    GetActiveDocument()->GetSelectionSetMgr()->RemoveAll();
    AddListener(&m_deleteListener);
    AddListener(&m_editListener);
    m_hoverObserver = std::make_unique<QVxGlyphHoverSelectObserver>(GetActiveDocument());
    if (QVxSketchConstraintEx::IsSketching(GetDocument()))
        ServeConstraints(true);
}

void QVxSelectCmd::OnTerminate(int64_t reason)
{
    ZOxDocStateCmd::OnTerminate(reason);
    QVxSketchConstraintEx::Get().ClearSelection();
    ServeConstraints(false);
}

void QVxSelectCmd::OnSuspend()
{
    ZOxDocStateCmd::OnSuspend();
    m_hoverObserver->Dismiss();
    QVxSketchConstraintEx::Get().SetSuspended(GetActiveDocument(), true);
    SuspendOthers(true);
}

void QVxSelectCmd::OnResume()
{
    GetActiveDocument()->GetSelectionSetMgr()->RemoveAll();
    QVxSketchConstraintEx::Get().SetSuspended(GetActiveDocument(), false);
    SuspendOthers(false);
    m_hoverObserver->Refresh();
}

int QVxSelectCmd::OnEndViewCommand(void*)
{
    if (m_hoverObserver)
        m_hoverObserver->Refresh();
    return 0;
}

void QVxSelectCmd::SuspendOthers(bool suspended) const
{
    const TQuInterfaceSet& interfaces = TQu::StaticInterfaceSet();
    if (auto* constraints = interfaces.Find<QOxSketchConstraintUtil>(JAxGuidForQOxSketchConstraintUtil))
        constraints->SetSuspended(GetActiveDocument(), suspended);
    if (auto* hiddenLines = interfaces.Find<QOxHLRxInterface>(JAxGuidForQOxHLRxInterface))
        hiddenLines->SetSuspended(suspended);
    if (EquationParamDlg* parameters = EquationParamDlg::GetDlg())
        suspended ? parameters->OnSelectCmdSuspended() : parameters->OnSelectCmdResumed();
}

void QVxSelectCmd::ServeConstraints(bool isServing)
{
    QVxSketchConstraintListener* listener = QVxSketchConstraintEx::Get().GetListener();
    if (isServing) {
        AddListener(listener);
        listener->AddSelectorState(m_state.GetSelectorState());
    } else {
        RemoveListener(listener);
        listener->RemoveSelectorState(m_state.GetSelectorState());
    }
    if (auto* constraints = TQu::StaticInterfaceSet().Find<QOxSketchConstraintUtil>(JAxGuidForQOxSketchConstraintUtil))
        constraints->SetActive(GetDocument(), isServing);
}

void QVxSelectCmd::OnSketchActivate(bool isEntering)
{
    if (auto* selector = dynamic_cast<QVxSelectCmdEditSelectorState*>(m_state.GetSelectorState()))
        selector->SetSketchCoiDotToolTip(isEntering ? std::make_unique<QVxSketchShowCoincidentDotToolTip>(GetDocument())
                                                    : nullptr);
    if (!QVxSketchConstraintEx::IsSketching(GetDocument()))
        return;
    QVxSketchConstraintEx::Get().ClearSelection();
    ServeConstraints(isEntering);
}

int QVxSelectCmd::OnExtendContextMenu(void*)
{
    QVxConstraintBarUIUtil::HideTooltip(GetSelectionSet());
    return 0;
}

void QVxSelectCmd::ClearSelectionSets()
{
    QVxSelectorState* selector = m_state.GetSelectorState();
    if (!selector)
        return;
    QVxAnotherMTB::CloseAll();
    for (const SmartPtr<ZOxSelectionSet>& set :
         {selector->GetSelectionSet(), selector->GetLastSelectionSet(), selector->GetAcceptedSelectionSet()})
        if (set)
            set->RemoveAll();
}

// --- Selection tasks -------------------------------------------------------------------------------------------------

uint32_t QVxSelectCmd::m_currentAssemblyTask = 0;
uint32_t QVxSelectCmd::m_currentWeldFeatureTask = 0;
uint32_t QVxSelectCmd::m_currentPartTask = 0;
uint32_t QVxSelectCmd::m_currentPartSketchTask = 0;
uint32_t QVxSelectCmd::m_currentAssmSketchTask = 0;
uint32_t QVxSelectCmd::m_currentSolidTask = 0;
uint32_t QVxSelectCmd::m_currentConstructTask = 0;
uint32_t QVxSelectCmd::m_currentFlatPatternTask = 0;
QVxSelectCmd::Env QVxSelectCmd::m_currentEnvironment = CurrentEnv;
bool& QVxSelectCmd::m_isBodyLevelTask = s_bodyLevelTask;

uint32_t* QVxSelectCmd::FindTask(Env environment)
{
    switch (environment) {
    case AssemblyEnv:
        return &m_currentAssemblyTask;
    case WeldFeatureEnv:
        return &m_currentWeldFeatureTask;
    case PartEnv:
    case PartEnv2:
        return &m_currentPartTask;
    case PartSketchEnv:
        return &m_currentPartSketchTask;
    case AssemblySketchEnv:
        return &m_currentAssmSketchTask;
    case SolidEnv:
        return &m_currentSolidTask;
    case ConstructionEnv:
        return &m_currentConstructTask;
    case FlatPatternEnv:
        return &m_currentFlatPatternTask;
    default:
        return nullptr;
    }
}

uint32_t QVxSelectCmd::GetCurrentTask(Env environment)
{
    const uint32_t* task = FindTask(environment == CurrentEnv ? m_currentEnvironment : environment);
    return task ? *task : 0;
}

void QVxSelectCmd::SetCurrentTask(uint32_t task, Env environment)
{
    if (environment == CurrentEnv)
        environment = m_currentEnvironment;
    m_isBodyLevelTask = false;
    uint32_t* kept = FindTask(environment);
    if (kept)
        *kept = task;
    m_currentEnvironment = !kept ? CurrentEnv : environment == PartEnv2 ? PartEnv : environment;
}
