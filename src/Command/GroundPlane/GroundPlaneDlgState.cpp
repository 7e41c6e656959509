/*
 * Drives one run of editing the ground plane, around a working copy of its settings. OnOpen ties
 * the state to the active view and the command; edits land in m_settings, Refresh passes them
 * through the plane to the view, and SubmitSettings sends them to the document. m_ofDocument holds
 * what was last read from the document, to detect changes made there. OnTerminate undoes the work
 * of OnOpen. m_view and m_plane are set and cleared together, and a null m_view means that no run
 * is open.
 */
#include "Command/GroundPlane/GroundPlaneDlgState.h"

#include "Command/GroundPlane/GroundPlaneExecutionCtx.h"
#include "Command/GroundPlane/GroundPlaneSettingDlg.h"
#include "KU/LocalStylesManager.h"
#include "Request/GroundPlaneRequests.h"
#include "VO/GroundPlane.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/TargetStateResolver.h"

BEGIN_MESSAGE_MAP(QVxGroundPlaneDlgState, QVxDialogState)
ON_FRAMEWORK_EVENT(DIALOG_APPLY, SubmitSettings)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnSizeMode)
ON_FRAMEWORK_EVENT(DIALOG_CHANGED, Refresh)
END_MESSAGE_MAP()

QVxGroundPlaneDlgState::QVxGroundPlaneDlgState()
{
    // This filter is also a member, since Refresh switches it with the resize type.
    m_filter.Add(m_boundaryFilter);
    m_filter.Add(MakeCounted<CGUCSTriadFilter>());
}

QVxGroundPlaneDlgState::~QVxGroundPlaneDlgState() = default;

// --- A run -----------------------------------------------------------------------------------------------------------

bool QVxGroundPlaneDlgState::OnOpen()
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    VOxGroundPlane* plane = view ? view->GetGroundPlane() : nullptr;
    if (!plane)
        return false;

    m_view = view;
    m_plane = plane;
    m_isDragged = false;
    // Needs m_view and m_plane. It comes before the copy below, so that editing starts from the
    // document's settings, and it fills m_ofDocument for later comparison.
    RestoreSettings();
    m_settings = plane->GetPreference();
    plane->SetEditing(true);
    m_node = TQuOwned(new QVxGroundPlaneEditingNode(*plane));
    m_observer.SetNode(m_node);
    view->AddTransientObserver(&m_observer);
    view->AddSelectObserver(&m_observer);
    GetCommand()->AddListener(&m_editListener);
    // The context gets the address of m_settings, not a copy, so whoever uses it works on the same
    // settings as this state.
    if (auto* context = dynamic_cast<QVxGroundPlaneExecutionCtx*>(GetExecutionContext()))
        context->GetData() = {&m_settings, m_node, plane};

    SetDialog(std::make_unique<QVxGroundPlaneSettingDlg>(m_settings, this));
    Refresh();
    return true;
}

QVxGroundPlaneSettingDlg& QVxGroundPlaneDlgState::Dialog() const
{
    return static_cast<QVxGroundPlaneSettingDlg&>(*GetDialog());
}

void QVxGroundPlaneDlgState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    // Without a view OnOpen has failed or the run is over already, and nothing is left to undo.
    if (!m_view)
        return;
    GetCommand()->RemoveListener(&m_editListener);
    m_selections->RemoveAll();
    // The observer leaves the view before its node is released.
    m_view->RemoveTransientObserver(&m_observer);
    m_view->RemoveSelectObserver(&m_observer);
    m_observer.SetNode({});
    m_node.reset();
    RestoreSettings();
    m_plane->SetEditing(false);
    m_plane = nullptr;
    // The view is cleared last because RestoreSettings reads its document. From then on Refresh,
    // SubmitSettings and OnViewDestroy do nothing.
    std::exchange(m_view, nullptr)->InvalidateView(ZOX_UPDATE_SCENE, false);
}

// The view may close while its document stays.
void QVxGroundPlaneDlgState::OnViewDestroy()
{
    if (m_view)
        GetCommand()->GetEventContext()->Finish(yux::kCancel);
}

// --- Steps -----------------------------------------------------------------------------------------------------------

bool QVxGroundPlaneDlgState::IsOriginPicked() const
{
    const auto triad = DynamicCast<CGUCSTriadSelection>(m_selections->GetFirst());
    return triad && triad->HotZone() == CGUCSTriadNode::OriginSphere;
}

ZOxState* QVxGroundPlaneDlgState::GetStepInView(ZOxState* finished)
{
    if (!IsOriginPicked())
        return &m_selector;
    // Picking and moving alternate. When the selector ends with the origin picked, the triad move
    // follows; when that ends, the pick is dropped and the selector runs again.
    if (finished == &m_selector)
        return &m_triadMove;
    m_selections->RemoveAll();
    return &m_selector;
}

// Enter in the view is meant for the dialog.
void QVxGroundPlaneDlgState::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (child != &m_selector)
        return; // only a pick is taken back
    if (reason == yux::kDone && IsOpen() && !IsOriginPicked())
        ConfirmDialog();
    else
        QVxDialogState::OnChildFinished(child, reason);
}

// The dialog may refuse, so that the user goes on.
void QVxGroundPlaneDlgState::ConfirmDialog()
{
    // A disabled OK button means that there is nothing to keep, so the dialog is cancelled
    // instead. The message is posted, not sent, so that the dialog handles it after the current
    // change of states has returned.
    const bool isModified = Dialog().GetDlgItem(IDOK)->IsWindowEnabled();
    Dialog().PostMessage(WM_COMMAND, isModified ? IDOK : IDCANCEL);
}

void QVxGroundPlaneDlgState::EndOriginDrag()
{
    // With the pick gone, GetStepInView answers the selector when this state is activated again.
    m_selections->RemoveAll();
    if (GetCommand()->IsActive())
        GetResolver()->ReActivate(this, yux::kReplaced);
}

// --- Settings --------------------------------------------------------------------------------------------------------

void QVxGroundPlaneDlgState::OnAnswered(bool isConfirmed)
{
    // Cancel needs nothing here, since OnTerminate restores the document's settings.
    if (isConfirmed)
        SubmitSettings();
}

// What the user has changed stays.
void QVxGroundPlaneDlgState::OnModelChanged()
{
    // The document's old and new settings are compared, not the edited ones, so an unrelated
    // change of the model leaves the edits alone. If the document gets another resizeType after
    // the user has dragged a corner, that type is taken over while the three dragged points stay.
    const GroundPlaneSetting before = std::exchange(m_ofDocument, ReadSettings());
    if (m_ofDocument == before)
        return;
    const GroundPlaneSetting edited = std::exchange(m_settings, m_ofDocument);
    if (m_isDragged) {
        m_settings.originPoint = edited.originPoint;
        m_settings.lowerLeft = edited.lowerLeft;
        m_settings.upperRight = edited.upperRight;
    }
    Dialog().Refresh();
    Refresh();
}

// A plane that sizes itself can't be dragged.
void QVxGroundPlaneDlgState::OnSizeMode()
{
    m_selections->RemoveAll();
    Refresh();
}

void QVxGroundPlaneDlgState::SetModified()
{
    Dialog().SetModified(true);
}

void QVxGroundPlaneDlgState::SetExtents(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight)
{
    m_settings.lowerLeft = lowerLeft;
    m_settings.upperRight = upperRight;
    // Until the next submission, OnModelChanged keeps the dragged points over those of the
    // document.
    m_isDragged = true;
    SetModified();
    Refresh();
}

void QVxGroundPlaneDlgState::SetOrigin(const PkGePoint3d& origin)
{
    m_settings.originPoint = origin;
    m_isDragged = true;
    SetModified();
    Refresh();
}

void QVxGroundPlaneDlgState::Refresh()
{
    if (!m_view)
        return;
    m_plane->LoadPreference(m_settings);
    // Reading back leaves in the copy what the plane has made of the settings. The filter and the
    // node follow from that, so they come after it.
    m_settings = m_plane->GetPreference();
    m_boundaryFilter->SetActive(m_settings.resizeType == GroundPlaneSetting::UserSize);
    m_node->UpdateGeometry();
    m_view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

void QVxGroundPlaneDlgState::SubmitSettings()
{
    if (!m_view)
        return;
    m_view->GetDocument()->ProcessChangeRequest(*MakeCounted<QVxGroundPlaneSettingReq>(m_settings));
    // Read again so that a later OnModelChanged doesn't take this submission for a change from
    // elsewhere.
    m_ofDocument = ReadSettings();
    m_isDragged = false;
}

GroundPlaneSetting QVxGroundPlaneDlgState::ReadSettings() const
{
    const KUxLocalStylesManager* styles = KUxStyles::Of(m_view->GetDocument()->GetTQuDb());
    // Without a styles manager the last known settings are returned, which OnModelChanged sees as
    // no change.
    return styles ? styles->GetSceneOptions().groundPlane : m_ofDocument;
}

void QVxGroundPlaneDlgState::RestoreSettings()
{
    m_ofDocument = ReadSettings();
    if (const KUxLocalStylesManager* styles = KUxStyles::Of(m_view->GetDocument()->GetTQuDb()))
        m_plane->UpdateSettings(*styles);
}
