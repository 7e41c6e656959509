// The Parameters dialog: how it stays in step with the model and with the user's documents.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParameterEquationCmdEvent.h"
#include "Command/Parameters/PreviewParameterMarker.h"
#include "Command/Parameters/Resources.h"
#include "WyKernel/EntityEvent.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParameterConsumers.h"
#include "ky/Parameters/ParameterGroupEvent.h"
#include "tqu/TxnMgr.h"

void EquationParamDlg::StartObservingComponent()
{
    if (std::exchange(m_isObserving, true))
        return;
    constexpr uint64_t kNodeEvents = TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) |
                                     TQuEventMask(KYxNodeEvent::Changed) | TQuEventMask(KYX_PARAMETER_GROUPS_CHANGED);
    if (m_designUnit)
        TQuNotifier::NotifyOnEventTo(m_designUnit, m_componentObserver, kNodeEvents & kAfterChange);
    TQuNotifier::NotifyOnEventTo(KYxEntityEvent::GetSubject(), m_entityObserver,
                                 TQuEventMask(KYxEntityEvent::Changed) & kAfterChange);
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), m_appObserver, TQuEventMask(ZOxAppEvent::DocumentActivated));
}

void EquationParamDlg::StopObservingComponent()
{
    if (!std::exchange(m_isObserving, false))
        return;
    if (m_designUnit)
        TQuNotifier::EraseObserverOf(m_designUnit, m_componentObserver);
    TQuNotifier::EraseObserverOf(KYxEntityEvent::GetSubject(), m_entityObserver);
    TQuNotifier::EraseObserverOf(KAxApp::Get(), m_appObserver);
}

bool EquationParamDlg::ShouldHandleExternalEvent() const
{
    return !m_ownRequest && !TQuTxnMgr::IsMakingPreview() && !QVxPreviewParameterMarker::IsInstanced();
}

bool EquationParamDlg::OnComponentEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<const KYxNodeEvent*>(&event);
    if (change && change->GetNode().GetFragment() != m_fragment) // an editor may have copies of rules
        return false;
    const bool isOfParameters = change ? dynamic_cast<const KYxScalar*>(&change->GetNode()) ||
                                             dynamic_cast<const KYxParameterOwner*>(&change->GetNode())
                                       : event.GetCode() == KYX_PARAMETER_GROUPS_CHANGED;
    if (!isOfParameters)
        return false;
    if (ShouldHandleExternalEvent())
        DirtyTree(QVxTreeListControl::RebuildTree);
    else if (m_ownRequest && event.GetCode() != KYxNodeEvent::Changed) // such as by the update of the model
        m_tree.SetDirtyFlags(m_tree.GetDirtyFlags() | QVxTreeListControl::RebuildTree);
    return false;
}

// What uses a parameter may have another name now.
bool EquationParamDlg::OnEntityEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<const KYxEntityEvent*>(&event);
    if (change && m_document && ShouldHandleExternalEvent() &&
        TQu::DatabaseOf(change->GetEntity()) == &m_document->GetTQuDb())
        DirtyTree(QVxTreeListControl::RefreshValues);
    return false;
}

bool EquationParamDlg::OnAppEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<const ZOxAppEvent*>(&event);
    const bool isOfDocument = change && change->GetDocument() == m_document;
    if (event.IsPre()) {
        OnBeforeAppEvent(event.GetCode(), change ? change->GetDocument() : nullptr);
        return false;
    }
    switch (event.GetCode()) {
    case ZOxAppEvent::DocumentSaved: // perhaps under another name
        UpdateWindowTitle();
        break;
    case ZOxAppEvent::OtherComponent:
        if (isOfDocument && ShouldHandleExternalEvent())
            SetDocument(m_document);
        break;
    case ZOxAppEvent::DocumentActivated:
    case ZOxAppEvent::InPlaceEditBegan:
    case ZOxAppEvent::InPlaceEditEnded:
        OnChangeDocuments();
    }
    return false;
}

// What is typed belongs to the document that the user leaves, as if he had clicked another cell.
void EquationParamDlg::OnBeforeAppEvent(uint32_t code, const ZOxSceneDoc* document)
{
    switch (code) {
    case ZOxAppEvent::DocumentIsToClose:
        if (m_document && (document == m_document || document == KAxDocUtil::GetEditingDocument(m_document)))
            RemoveEditorsAndNewRow();
        break;
    case ZOxAppEvent::DocumentActivated:
    case ZOxAppEvent::InPlaceEditBegan:
    case ZOxAppEvent::InPlaceEditEnded:
        OnParamEqnApply(false);
    }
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
    UpdateParameterRules();
    m_tree.PushDisableRedraw();
    m_tree.ShowColumnsOfDocument();
    RefreshTree(true);
    m_tree.PopDisableRedraw();
    UpdateControlsVisibility();
    UpdateReadOnlyState();
    EnableToleranceButtons(true); // no row is clicked there yet
    OnSelectCmdSuspended();       // the document's own command may begin only now
    UpdateWindowTitle();
    StartObservingComponent();
}

void EquationParamDlg::UpdateParameterRules()
{
    QVxParameterEquationCmdEvent question(m_document);
    if (m_document)
        TQuNotifier::NotifyOf(question, kBeforeChange);
    m_tree.GetParameterRules() = std::move(question.GetParameterRules());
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

void EquationParamDlg::OnDocumentUnitsChange(ZOxSceneDoc* document)
{
    if (document == m_document)
        DirtyTree(QVxTreeListControl::RefreshValues);
}

void EquationParamDlg::OnEnvironmentChanged(ZOxSceneDoc* document)
{
    if (m_document && document == KAxDocUtil::GetEditingDocument(m_document))
        UpdateReadOnlyState();
}

void EquationParamDlg::OnManagedCommandDisablednessChanged(UINT commandId)
{
    if (commandId == ID_PARAMETERS)
        UpdateReadOnlyState();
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
    if (flags & QVxTreeListControl::RebuildTree && HasTypedText())
        return; // the rows wait until the editor closes
    if (flags & QVxTreeListControl::RebuildTree)
        RefreshTree(false);
    else if (flags & QVxTreeListControl::RefreshValues)
        RefreshValues();
}

void EquationParamDlg::RefreshTree(bool isFull)
{
    RemoveEditorsAndNewRow();
    m_tree.PushDisableRedraw();
    const Selection selection = GetSelection();
    const int top = m_tree.GetTopVisibleNodeIndex(), column = m_tree.GetFocusedColumn();
    const std::vector<int>& rows = m_tree.GetVisibleNodes();
    const size_t focusedRow = size_t(std::ranges::find(rows, m_tree.GetFocusedNode()) - rows.begin());
    const bool hadFocusedRow = focusedRow < rows.size();
    const auto closedFolders = m_tree.SaveExpandedState();
    if (isFull)
        NoteCollapsedFolders();
    m_tree.Populate();
    if (isFull)
        CollapseFolders();
    else
        m_tree.RestoreExpandedState(closedFolders);
    m_tree.SetFocusedColumn(column);
    SelectAgain(selection);
    // Who has deleted some goes on with the next one.
    if (const std::vector<int>& left = m_tree.GetVisibleNodes();
        !isFull && hadFocusedRow && !left.empty() && m_tree.GetSelectedNodesCount() == 0)
        m_tree.SetFocusedNode(left[std::min(focusedRow, left.size() - 1)]);
    m_tree.SetTopVisibleNodeIndex(isFull ? 0 : top);
    m_tree.PopDisableRedraw();
    RefreshUpdateButtonState();
}

void EquationParamDlg::RefreshAfterOwnChange()
{
    if (m_tree.GetDirtyFlags() & QVxTreeListControl::RebuildTree)
        RefreshTree(false);
    else
        RefreshValues();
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
    RefreshUpdateButtonState();
}
