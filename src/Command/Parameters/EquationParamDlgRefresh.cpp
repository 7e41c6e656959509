// The Parameters dialog: how it stays in step with the model and with the user's documents.
#include "Command/Parameters/EquationParamDlg.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

void EquationParamDlg::StartObservingComponent()
{
    if (std::exchange(m_isObserving, true))
        return;
    constexpr uint64_t kNodeEvents =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    if (m_designUnit)
        TQuNotifier::NotifyOnEventTo(m_designUnit, m_componentObserver, kNodeEvents & kAfterChange);
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), m_appObserver,
                                 TQuEventMask(ZOxAppEvent::DocumentActivated) & kAfterChange);
}

void EquationParamDlg::StopObservingComponent()
{
    if (!std::exchange(m_isObserving, false))
        return;
    if (m_designUnit)
        TQuNotifier::EraseObserverOf(m_designUnit, m_componentObserver);
    TQuNotifier::EraseObserverOf(KAxApp::Get(), m_appObserver);
}

bool EquationParamDlg::OnComponentEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<const KYxNodeEvent*>(&event);
    if (!m_ownRequest && change && dynamic_cast<const KYxScalar*>(&change->GetNode()))
        DirtyTree(QVxTreeListControl::RebuildTree);
    return false;
}

bool EquationParamDlg::OnAppEvent(TQuEvent& event)
{
    switch (event.GetCode()) {
    case ZOxAppEvent::DocumentActivated:
    case ZOxAppEvent::InPlaceEditBegan:
    case ZOxAppEvent::InPlaceEditEnded:
        OnChangeDocuments();
    }
    return false;
}

void EquationParamDlg::OnChangeDocuments()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (document)
        SetDocument(document);
    else
        OnCancel(); // nothing is open any more
}

void EquationParamDlg::SetDocument(ZOxSceneDoc* document)
{
    StopObservingComponent();
    RemoveEditorsAndNewRow();
    ShowWindow(document ? SW_SHOWNA : SW_HIDE);
    m_document = document;
    RefreshDesignUnit();
    m_tree.SetDocument(document);
    m_tree.PushDisableRedraw();
    m_tree.ShowColumnsOfDocument();
    RefreshTree(true);
    m_tree.PopDisableRedraw();
    UpdateControlsVisibility();
    UpdateReadOnlyState();
    OnSelectCmdSuspended(); // the document's own command may begin only now
    UpdateWindowTitle();
    StartObservingComponent();
}

// Only later it is known what runs instead: who turns the view goes on typing.
void EquationParamDlg::OnSelectCmdSuspended()
{
    JAxAsyncProvider::StartAsyncWorker([this] { UpdateReadOnlyState(); }, {this});
}

void EquationParamDlg::OnSelectCmdResumed()
{
    OnSelectCmdSuspended();
}

void EquationParamDlg::OnUpdate()
{
    UpdateAllDisplays(true);
}

void EquationParamDlg::UpdateAllDisplays(bool updateViews)
{
    RefreshTree(false);
    if (ZOxSceneDoc* document = updateViews ? KAxDocUtil::GetActiveDocument() : nullptr)
        document->UpdateAllViews();
}

// --- Later, once for all that happens until then ---------------------------------------------------------------------

void EquationParamDlg::DirtyTree(uint32_t flags)
{
    m_tree.SetDirtyFlags(m_tree.GetDirtyFlags() | flags);
    QueueUpdate();
}

void EquationParamDlg::QueueUpdate()
{
    if (std::exchange(m_isUpdateQueued, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            m_isUpdateQueued = false;
            ProcessDirtyFlags();
        },
        {this});
}

void EquationParamDlg::ProcessDirtyFlags()
{
    const uint32_t flags = m_tree.GetDirtyFlags();
    if (flags & QVxTreeListControl::RebuildTree)
        RefreshTree(false);
    else if (flags & QVxTreeListControl::RefreshValues)
        RefreshValues();
}

void EquationParamDlg::RefreshTree(bool isFull)
{
    RemoveEditorsAndNewRow();
    m_tree.PushDisableRedraw();
    const int top = m_tree.GetTopVisibleNodeIndex(), column = m_tree.GetFocusedColumn();
    const TQuRef<KYxScalar> focused = m_tree.GetParameter(m_tree.GetFocusedNode());
    const auto closedFolders = m_tree.SaveExpandedState();
    m_tree.Populate();
    if (!isFull)
        m_tree.RestoreExpandedState(closedFolders);
    if (const int row = m_tree.FindRow(focused); row != VEQxTreeListNodes::kNone) {
        m_tree.SetFocusedColumn(column);
        m_tree.SetFocusedNode(row);
    }
    m_tree.SetTopVisibleNodeIndex(isFull ? 0 : top);
    m_tree.PopDisableRedraw();
}

void EquationParamDlg::RefreshValues()
{
    m_tree.PushDisableRedraw();
    for (const ParamTreeFolder& folder : m_tree.GetFolders())
        for (const auto& [parameter, row] : folder.rows)
            if (parameter)
                m_tree.UpdateRow(row, BuildEqnCtx(parameter), *parameter);
    m_tree.PopDisableRedraw();
    m_tree.SetDirtyFlags(m_tree.GetDirtyFlags() & ~QVxTreeListControl::RefreshValues);
}
