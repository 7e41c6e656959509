/*
 * Lets the user pick loops in the view, keeps each as a loop set in the moment data and shows the
 * result as markers in the scene. The selector passes an accepted loop to OnLoopPicked, which adds
 * a set or refills the current one. Removal goes round through the dialog: the observer hears that
 * a loop has left the selection, OnLoopsRemoved has the row deleted, and the notification of that
 * row comes back to RemoveLoopSet. OnOpen sets up the shared selection first, and OnTerminate
 * takes it down with the loop sets and the markers.
 */
#include "Command/MassProperties/Moments/MeasureMomentDlgState.h"

#include "Command/MassProperties/Moments/MeasureMomentCmd.h"
#include "Command/MassProperties/Moments/MeasureMomentDlg.h"
#include "Command/MassProperties/Moments/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Moments/MeasureMomentRequest.h"
#include "QvSrv/Sketch/ProfileInterfaces.h"
#include "Scene/Part/EditTargetFilter.h"
#include "VOData/PrimAttr.h"
#include "VOData/Selection.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/View.h"

namespace {
constexpr wchar_t kMomentSet[] = L"MomentSelectionSet", kMomentLoopSet[] = L"MomentLoopSelectionSet";

SmartPtr<ZOxSelection> LoopOf(const QVxMomentLoopSet& set)
{
    // The first selection is the whole set: AddLoopSet puts in one loop, and OnLoopPicked empties
    // the set before it adds another.
    return set.GetSelectionSet()->GetFirst();
}
} // namespace

// --- Picking ---------------------------------------------------------------------------------------------------------

QVxMeasureMomentSelState::QVxMeasureMomentSelState(QVxMeasureMomentDlgState& owner)
    : QVxSelectorState(nullptr, &m_loopFilter, AutoCtrl), m_owner(owner)
{
    SetStatusText(MSG_SECTION_PICK_LOOPS);
}

YUxEventTarget* QVxMeasureMomentSelState::OnActivate()
{
    // Each activation adds the filters anew, so without this they would pile up.
    m_loopFilter.Clear();
    if (auto* profiles = TQu::StaticInterfaceSet().Find<QOxProfileUIUtil>(JAxGuidForQOxProfileUIUtil))
        profiles->AddLoopFilters(m_loopFilter);
    m_loopFilter.Add(
        MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxMeasureMomentSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                   const SmartPtr<ZOxSelectionSet>& highlight)
{
    const QOxProfileUtil* profiles = m_owner.GetProfileUtil();
    const SmartPtr<ZOxSelection> loop = candidate;
    if (!profiles || !profiles->IsLoop(loop))
        return {};
    // A loop that is already picked is refused, unless Ctrl is held, which leaves the decision to
    // the base class.
    if (m_owner.GetSelectionSet()->Contains(loop) && !JAxSharedUtil::IsKeyPressed(VK_CONTROL))
        return {};
    return QVxSelectorState::OnSelect(candidate, highlight);
}

YUxTargetStatus QVxMeasureMomentSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
    // An empty pick gives up the current loop set, so that the next loop is added instead of
    // replacing one.
    if (!pick || pick->IsEmpty())
        m_owner.SetCurrentLoopSet(QVxMomentData::kNoLoopSet);
    else if (const SmartPtr<ZOxSelection> loop = GetSelectionSet()->Contains(pick->GetFirst()))
        m_owner.OnLoopPicked(loop);
    return status;
}

YUxTargetStatus QVxMeasureMomentSelState::OnKeyDown(YUxEvent* event)
{
    m_owner.OnKeyInView(event->wParam);
    return {};
}

void QVxMomentSelectionObserver::OnRemove(SmartPtr<ZOxSelectionSet>)
{
    m_state.OnLoopsRemoved();
}

void QVxMomentSelectionObserver::OnRemove(SmartPtr<ZOxSelection>)
{
    m_state.OnLoopsRemoved();
}

// --- The step --------------------------------------------------------------------------------------------------------

QVxMeasureMomentDlgState::QVxMeasureMomentDlgState(QVxMeasureMomentCmdState& root) : m_root(root) {}
QVxMeasureMomentDlgState::~QVxMeasureMomentDlgState() = default;

QVxMomentData* QVxMeasureMomentDlgState::GetMomentData() const
{
    // Null unless the context is the one that QVxMeasureMomentCmd makes. OnOpen fails in that
    // case, so the methods that handle picks use the data without a test.
    auto* context = dynamic_cast<QVxMomentExeCtx*>(GetExecutionContext());
    return context ? &context->GetMomentData() : nullptr;
}

QOxProfileUtil* QVxMeasureMomentDlgState::GetProfileUtil() const
{
    return m_root.GetProfileUtil();
}

QVxMeasureMomentDlg* QVxMeasureMomentDlgState::GetMomentDialog() const
{
    return static_cast<QVxMeasureMomentDlg*>(GetDialog());
}

bool QVxMeasureMomentDlgState::OnOpen()
{
    QVxMomentData* data = GetMomentData();
    if (!data)
        return false;
    m_selections = GetSelectionSetMgr()->Add(kMomentSet);
    m_selections->AddObserver(&m_observer);
    // The selector picks into the observed set, so a loop that is taken out of it reaches
    // OnLoopsRemoved.
    m_selector.SetSelectionSet(m_selections);
    SetDialog(std::make_unique<QVxMeasureMomentDlg>(*this, *data));
    return true;
}

void QVxMeasureMomentDlgState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    HideResult();
    // Null if OnOpen failed or if this has already run.
    if (!m_selections)
        return;
    // The observer goes first, or taking down the selections could call back into OnLoopsRemoved
    // and delete rows while the step ends.
    m_selections->RemoveObserver(&m_observer);
    ZOxSelectionSetMgr& sets = *GetSelectionSetMgr();
    if (QVxMomentData* data = GetMomentData()) {
        // The manager must give up the sets before ClearLoopSets, since they are found through the
        // data.
        for (int i = 0; i < data->GetLoopSetCount(); ++i)
            sets.Remove(kMomentLoopSet, data->GetLoopSet(i)->GetSelectionSet());
        data->ClearLoopSets();
    }
    sets.Remove(kMomentSet, m_selections);
    m_selections = nullptr;
}

// --- The loops -------------------------------------------------------------------------------------------------------

void QVxMeasureMomentDlgState::OnLoopPicked(const SmartPtr<ZOxSelection>& loop)
{
    QVxMomentData& data = *GetMomentData();
    if (QVxMomentLoopSet* current = data.GetCurrentLoopSet()) {
        // The old loop is read before RemoveAll takes it out, and leaves the shared selection
        // last. That removal calls OnLoopsRemoved, which looks for sets whose loop is no longer
        // selected; before the set held the new loop, it would find this one and delete its row.
        const SmartPtr<ZOxSelection> old = LoopOf(*current);
        current->GetSelectionSet()->RemoveAll();
        current->GetSelectionSet()->Add(loop);
        m_selections->Remove(old);
    } else {
        AddLoopSet(loop);
    }
    GetMomentDialog()->OnLoopsChanged();
    ColorLoopSets();
}

void QVxMeasureMomentDlgState::AddLoopSet(const SmartPtr<ZOxSelection>& loop)
{
    QVxMomentLoopSet& set = *GetMomentData()->AddLoopSet();
    set.SetSelectionSet(GetSelectionSetMgr()->Add(kMomentLoopSet));
    set.SetSelectionSetMgr(GetSelectionSetMgr());
    set.GetSelectionSet()->Add(loop);
    // The dialog comes last, since it looks up the set in the data to find its row.
    GetMomentDialog()->OnLoopSetAdded(set);
}

void QVxMeasureMomentDlgState::OnLoopsRemoved()
{
    QVxMomentData* data = GetMomentData();
    // Goes from the last to the first, because deleting a row also removes its set: of sets 0 to
    // 2, removing 1 moves 2 to 1, and a loop going up would skip it.
    for (int i = data ? data->GetLoopSetCount() - 1 : -1; i >= 0; --i) {
        const SmartPtr<ZOxSelection> loop = LoopOf(*data->GetLoopSet(i));
        if (!loop || !m_selections->Contains(loop))
            GetMomentDialog()->DeleteLoopRow(i);
    }
}

void QVxMeasureMomentDlgState::RemoveLoopSet(int index)
{
    QVxMomentData& data = *GetMomentData();
    const QVxMomentLoopSet* removed = data.GetLoopSet(index);
    if (!removed)
        return;
    // Held here because the loop set that refers to it is gone after the next line, while its loop
    // is still needed below.
    const SmartPtr<ZOxSelectionSet> set = removed->GetSelectionSet();
    data.RemoveLoopSet(index);
    GetSelectionSetMgr()->Remove(kMomentLoopSet, set);
    if (const SmartPtr<ZOxSelection> loop = set->GetFirst())
        m_selections->Remove(loop);
    ColorLoopSets();
}

void QVxMeasureMomentDlgState::SetCurrentLoopSet(int index)
{
    if (QVxMomentData* data = GetMomentData())
        data->SetCurrentIndex(index);
    ColorLoopSets();
}

void QVxMeasureMomentDlgState::ColorLoopSets()
{
    const QVxMomentData* data = GetMomentData();
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    // With three sets and the current index 1, set 1 gets the secondary colour and the others the
    // primary one. Without data only the views are refreshed.
    for (int i = 0; data && i < data->GetLoopSetCount(); ++i)
        data->GetLoopSet(i)->GetSelectionSet()->SetColor(i == data->GetCurrentIndex() ? colors.GetSecondarySelectColor()
                                                                                      : colors.GetPrimarySelectColor());
    UpdateViews(ZOX_UPDATE_SELECTION);
}

// --- The result ------------------------------------------------------------------------------------------------------

bool QVxMeasureMomentDlgState::Compute()
{
    SetCurrentLoopSet(QVxMomentData::kNoLoopSet);
    const auto request = MakeCounted<QVxMeasureMomentRequest>(*GetMomentData());
    return GetDocument()->ProcessNoTxnRequest(*request).IsOk();
}

bool QVxMeasureMomentDlgState::ComputeAgain()
{
    // Unlike Compute, this leaves the current loop set alone, so a change of the model doesn't
    // undo the choice of a row.
    const auto request = MakeCounted<QVxMeasureMomentRequest>(*GetMomentData());
    return GetDocument()->ProcessQueryRequest(*request).IsOk();
}

// Without the sketch there is nothing to pick.
void QVxMeasureMomentDlgState::OnModelChanged()
{
    const QVxCommandCtx* sketch = GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, false);
    if (sketch && sketch->IsEditing())
        GetMomentDialog()->OnModelChanged();
    else
        OnKeyInView(VK_ESCAPE);
}

// The principal axes as a triad, and the directions of the sketch as a cross.
void QVxMeasureMomentDlgState::ShowResult()
{
    // The old markers go first, so that a new result replaces them and an unknown one leaves none.
    HideResult();
    const QVxMomentData& data = *GetMomentData();
    if (!data.IsKnown())
        return;
    const PkGeVector3d &x = data.GetPrincipalAxis(0), &y = data.GetPrincipalAxis(1);
    // The cross product gives the third axis of a right-handed system: x (1, 0, 0) and y (0, 1, 0)
    // give (0, 0, 1).
    const PkGeMatrix3d axes = PkGeMatrix3d().setCoordSystem(data.GetCentroid(), x, y, x.crossProduct(y));

    constexpr double kTriadSize = 0.6, kMarkerPixels = 30;
    constexpr int kInFront = 12;
    // Kept so that HideResult takes the nodes from the same scene they were added to, whichever
    // document is active by then.
    m_scene = GetActiveDocument()->GetSceneRoot();
    m_triad = TQuOwned(new QVx3dXfmTriadNode(QVx3dXfmTriadNode::EHotZone::None, QVx3dXfmTriadNode::kFrame, kTriadSize));
    m_triad->UpdateDisplayList(data.sketchPlacement * axes);
    m_marker = TQuOwned(new VOx3DIndicatorNode(kMarkerPixels));
    m_marker->SetPlacement(data.sketchPlacement * data.GetMarkerPlacement());
    for (VOxDisplayListNode* node :
         {static_cast<VOxDisplayListNode*>(m_triad.get()), static_cast<VOxDisplayListNode*>(m_marker.get())}) {
        node->GetDisplayList()->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kInFront, 1));
        m_scene->AddChild(TQuRef<VOxSceneNode>(node));
    }
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxMeasureMomentDlgState::HideResult()
{
    // Triad and marker are made and dropped together, so one test stands for both, and a call
    // without a result does nothing.
    if (!m_triad)
        return;
    if (m_scene) {
        m_scene->RemoveChild(m_triad);
        m_scene->RemoveChild(m_marker);
    }
    m_triad.reset();
    m_marker.reset();
    m_scene = {};
    UpdateViews(ZOX_UPDATE_SCENE);
}
