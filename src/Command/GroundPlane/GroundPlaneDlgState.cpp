#include "Command/GroundPlane/GroundPlaneDlgState.h"

#include "Command/GroundPlane/GroundPlaneExecutionCtx.h"
#include "Command/GroundPlane/GroundPlaneSettingDlg.h"
#include "Command/GroundPlane/Resources.h"
#include "KU/LocalStylesManager.h"
#include "Request/GroundPlaneRequests.h"
#include "VO/GroundPlane.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command.h"
#include "ZOUI/TargetStateResolver.h"

BEGIN_MESSAGE_MAP(QVxGroundPlaneDlgState, ZOxComplexState)
ON_COMMAND(DIALOG_CONFIRMED, OnDialogOK)
ON_COMMAND(DIALOG_CANCELLED, OnDialogCancel)
ON_COMMAND(ID_GROUND_PLANE_APPLY, OnDialogApply)
ON_COMMAND(ID_GROUND_PLANE_SIZE_MODE, OnSizeMode)
ON_COMMAND(ID_GROUND_PLANE_CHANGED, Refresh)
END_MESSAGE_MAP()

QVxGroundPlaneDlgState::QVxGroundPlaneDlgState()
{
    m_filter.Add(m_boundaryFilter);
    m_filter.Add(MakeCounted<CGUCSTriadFilter>());
}

QVxGroundPlaneDlgState::~QVxGroundPlaneDlgState() = default;

// --- A run -----------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxGroundPlaneDlgState::OnActivate()
{
    if (m_view) // one step has taken the place of another
        return nullptr;
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    VOxGroundPlane* plane = view ? view->GetGroundPlane() : nullptr;
    if (!plane)
        return nullptr;

    m_view = view;
    m_plane = plane;
    m_isEnding = false;
    RestoreSettings();
    m_settings = plane->GetPreference();
    plane->SetEditing(true);
    m_node = TQuOwned(new QVxGroundPlaneEditingNode(*plane));
    m_observer.SetNode(m_node);
    view->AddTransientObserver(&m_observer);
    view->AddSelectObserver(&m_observer);
    GetCommand()->AddListener(&m_editListener);
    if (auto* context = dynamic_cast<QVxGroundPlaneExecutionCtx*>(GetExecutionContext()))
        context->GetData() = {&m_settings, m_node, plane};

    m_dialog = std::make_unique<QVxGroundPlaneSettingDlg>(m_settings, this);
    m_dialog->CreateModeless();
    m_dialog->ShowWindow(SW_SHOW);
    Refresh();
    return nullptr;
}

void QVxGroundPlaneDlgState::OnTerminate(int64_t)
{
    if (!m_view)
        return;
    GetCommand()->RemoveListener(&m_editListener);
    m_selections->RemoveAll();
    m_view->RemoveTransientObserver(&m_observer);
    m_view->RemoveSelectObserver(&m_observer);
    m_observer.SetNode({});
    m_node.reset();
    RestoreSettings();
    m_plane->SetEditing(false);
    m_plane = nullptr;
    std::exchange(m_view, nullptr)->InvalidateView(ZOX_UPDATE_SCENE, false);
    m_dialog.reset();
}

// The view may close while its document stays.
void QVxGroundPlaneDlgState::OnViewDestroy()
{
    if (m_view)
        GetCommand()->GetEventContext()->Finish(yux::kCancel);
}

void QVxGroundPlaneDlgState::Finish(int64_t reason)
{
    m_isEnding = true;
    if (ZOxTargetStateResolver* resolver = GetResolver())
        resolver->ReActivate(this, reason);
}

// --- Steps -----------------------------------------------------------------------------------------------------------

bool QVxGroundPlaneDlgState::IsOriginPicked() const
{
    const auto triad = DynamicCast<CGUCSTriadSelection>(m_selections->GetFirst());
    return triad && triad->HotZone() == CGUCSTriadNode::OriginSphere;
}

ZOxState* QVxGroundPlaneDlgState::OnNextState(ZOxState* finished)
{
    if (!m_view || m_isEnding)
        return nullptr;
    if (!IsOriginPicked())
        return &m_selector;
    if (finished == &m_selector)
        return &m_triadMove;
    m_selections->RemoveAll();
    return &m_selector;
}

// Enter in the view is meant for the dialog.
void QVxGroundPlaneDlgState::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (child == &m_selector && reason == yux::kDone && !m_isEnding && !IsOriginPicked())
        ConfirmDialog();
}

// The dialog may refuse, so that the user goes on.
void QVxGroundPlaneDlgState::ConfirmDialog()
{
    const bool isModified = m_dialog->GetDlgItem(IDOK)->IsWindowEnabled();
    m_dialog->PostMessage(WM_COMMAND, isModified ? IDOK : IDCANCEL);
}

void QVxGroundPlaneDlgState::EndOriginDrag()
{
    m_selections->RemoveAll();
    if (GetCommand()->IsActive())
        GetResolver()->ReActivate(this, yux::kReplaced);
}

// --- Settings --------------------------------------------------------------------------------------------------------

void QVxGroundPlaneDlgState::OnDialogOK()
{
    SubmitSettings();
    Finish(yux::kDone);
}

// A plane that sizes itself can't be dragged.
void QVxGroundPlaneDlgState::OnSizeMode()
{
    m_selections->RemoveAll();
    Refresh();
}

void QVxGroundPlaneDlgState::SetModified()
{
    m_dialog->SetModified(true);
}

void QVxGroundPlaneDlgState::SetExtents(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight)
{
    m_settings.lowerLeft = lowerLeft;
    m_settings.upperRight = upperRight;
    SetModified();
    Refresh();
}

void QVxGroundPlaneDlgState::SetOrigin(const PkGePoint3d& origin)
{
    m_settings.originPoint = origin;
    SetModified();
    Refresh();
}

void QVxGroundPlaneDlgState::Refresh()
{
    if (!m_view)
        return;
    m_plane->LoadPreference(m_settings);
    m_settings = m_plane->GetPreference();
    m_boundaryFilter->SetActive(m_settings.resizeType == GroundPlaneSetting::UserSize);
    m_node->UpdateGeometry();
    m_view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

void QVxGroundPlaneDlgState::SubmitSettings()
{
    if (m_view)
        m_view->GetDocument()->ProcessChangeRequest(*MakeCounted<QVxGroundPlaneSettingReq>(m_settings));
}

void QVxGroundPlaneDlgState::RestoreSettings()
{
    if (const KUxLocalStylesManager* styles = KUxStyles::Of(m_view->GetDocument()->GetTQuDb()))
        m_plane->UpdateSettings(*styles);
}
