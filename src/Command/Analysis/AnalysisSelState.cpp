/*
 * Decides what can be picked for an analysis and passes picks and keys on to its command. OnSelect
 * turns a candidate into highlighted selections, by separate rules in a CE document, and the modes
 * in the shared data choose between single geometry and a whole body. The draft axis has a state
 * of its own, whose accepted pick replaces the direction in two sets of the command. The observer
 * tells the command of a changed selection set at once, and the dialog by a posted message.
 */
#include "Command/Analysis/AnalysisSelState.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/AnalysisDlg.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/EditContext.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
// While a part is edited in an assembly, only what is picked there can be stored in it.
bool IsOfEditedPart(const QVxSelectorState& picking, const SmartPtr<VOxSelection>& candidate)
{
    const ZOxEditContext* context = picking.GetEditContext();
    // Without an edit context, each candidate that is not null passes.
    return candidate && (!context || context->IsInScope(candidate->GetPath()));
}
} // namespace

// --- What is analysed ------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATSelState, QVxSelectorState)
END_MESSAGE_MAP()

QVxATSelState::QVxATSelState(QVxATData& data, const SmartPtr<ZOxSelectionSet>& selections, ZOxSelectionFilter* filter,
                             uint32_t flags)
    : QVxSelectorState(selections, filter, flags), m_data(data)
{
}

YUxTargetStatus QVxATSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                        const SmartPtr<ZOxSelectionSet>& highlight)
{
    if (QVxATCommon::IsInCE(GetDocument()))
        return SelectInCE(candidate, highlight);
    const auto face = DynamicCast<QIxFaceSelection>(candidate);
    if (!IsOfEditedPart(*this, candidate))
        return {};
    if (!face && !DynamicCast<QIxFeatureSelection>(candidate))
        return {};
    if (!m_data.IsWholeBody())
        return QVxSelectorState::OnSelect(candidate, highlight);
    // One face stands for its body: a face of a box hands six selections to the base, each with
    // the node, path and point of the picked face. A feature adds nothing in this mode.
    if (face)
        for (const VYxFACE& each : vyx::get_all_faces(vyx::find_owning_entity(face->GetEntity())))
            QVxSelectorState::OnSelect(
                MakeCounted<QIxFaceSelection>(face->GetBodyNode(), each, face->GetPath(), face->ClosestPoint()),
                highlight);
    return {};
}

YUxTargetStatus QVxATSelState::SelectInCE(const SmartPtr<VOxSelection>& candidate,
                                          const SmartPtr<ZOxSelectionSet>& highlight)
{
    const QVxATData::PickModes& modes = m_data.pickModes;
    const auto face = DynamicCast<YOxFaceSelection>(candidate);
    // The modes have an order: group, body, face, edge. With face and edge both set, an edge is
    // not taken.
    if (modes.group)
        QVxATCommon::AddGroupSelection(*highlight, candidate, m_data.GetATType() == QVxATData::Curvature);
    else if (modes.body) {
        if (face)
            for (const VYxFACE& each : vyx::get_all_faces(vyx::find_owning_entity(face->GetEntity())))
                QVxSelectorState::OnSelect(
                    MakeCounted<YOxFaceSelection>(face->GetBodyNode(), each, face->GetPath(), face->ClosestPoint()),
                    highlight);
    } else if (modes.face ? bool(face) : modes.edge && DynamicCast<YOxEdgeSelection>(candidate))
        QVxSelectorState::OnSelect(candidate, highlight);
    return {};
}

YUxTargetStatus QVxATSelState::OnKeyDown(YUxEvent* event)
{
    // This state holds no reference to the command, so it looks for it among the running states.
    // The first one found gets the key and the base does not; without one, the base does.
    if (const ZOxTargetStateResolver* resolver = GetResolver())
        for (ZOxState* state : resolver->GetRunningStates())
            if (auto* owner = dynamic_cast<QVxATCmdState*>(state)) {
                owner->OnKeyInView(event->wParam);
                return {};
            }
    return QVxSelectorState::OnKeyDown(event);
}

// --- The pull direction ----------------------------------------------------------------------------------------------

QVxATDraftAxisSelState::QVxATDraftAxisSelState(QVxATCmdState& owner, const SmartPtr<ZOxSelectionSet>& selections,
                                               ZOxSelectionFilter* filter)
    : QVxSelectorState(selections, filter, SelectOne | AutoCtrl | AllowNone | NoEnter), m_owner(owner)
{
}

BEGIN_MESSAGE_MAP(QVxATDraftAxisSelState, QVxSelectorState)
END_MESSAGE_MAP()

YUxTargetStatus QVxATDraftAxisSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                 const SmartPtr<ZOxSelectionSet>& highlight)
{
    return IsOfEditedPart(*this, candidate) ? QVxSelectorState::OnSelect(candidate, highlight) : YUxTargetStatus();
}

// The new direction replaces the old one. A click beside the model keeps that.
YUxTargetStatus QVxATDraftAxisSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // Both sets get the same pick, so that they agree after a click. A null or empty pick leaves
    // them as they are.
    if (pick && !pick->IsEmpty())
        for (const SmartPtr<ZOxSelectionSet>& set :
             {m_owner.GetDraftAxisSelectionSet(), m_owner.GetAcceptedDraftAxisSet()})
            set->SetSelections(pick);
    return QVxSelectorState::OnAccept(pick, event);
}

YUxTargetStatus QVxATDraftAxisSelState::OnKeyDown(YUxEvent* event)
{
    m_owner.OnKeyInView(event->wParam);
    return {};
}

// --- The dialog hears of it ------------------------------------------------------------------------------------------

void QVxATSelectionObserver::Tell()
{
    if (QVxATCmdState* owner = m_dialog.GetOwner()) {
        owner->OnPicksChanged();
        // The set can also change while face picking is off. That does not count as something to
        // apply.
        if (owner->IsFacePickingOn())
            m_dialog.SetModified(true);
    }
    // The set may change before the window exists, and then there is nobody to post to.
    if (m_dialog.m_hWnd)
        m_dialog.PostMessage(QVxATDialog::kSelectionChanged);
}
