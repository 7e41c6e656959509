/*
 * Runs the picking while something is being measured: it decides what can be picked, reports picks
 * to the QVxMeasureDlgState that owns the measurement, and keeps cursor and status text in step.
 * On activation the filter is filled for the current mode and the picks so far. As the mouse
 * moves, QVxMeasureSelAdjuster reorders the candidates, drops repeated ones and lets QVxSceneDocUI
 * add what they may stand for. A chosen candidate then passes through OnSelect and OnAccept to the
 * owner. The state itself keeps no picks; they are all asked of the owner.
 */
#include "Command/Measure/MeasureSelState.h"

#include "Command/Measure/SceneDocUI.h"
#include "Command/Measure/UIMMeasureDialog.h"
#include "JAxShared/Util.h"
#include "QvSrv/Measure/Measurement.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Selector/SelectionType.h"
#include "ZOSrv/SceneDoc.h"
#include "ZrkYU/Event.h"

namespace {
// Makes of what was picked the component to which it belongs: that of the assembly that is shown, or the part itself.
// While one is edited in its place, the others can be measured too. In the window of a part it is the body.
class MeasuredWholeFilter : public ZOxEntityFilterItem
{
public:
    // With takesParts the innermost component on the path is taken, without it the outermost.
    explicit MeasuredWholeFilter(bool takesParts) : ZOxEntityFilterItem(nullptr, true), m_takesParts(takesParts) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override { return FindWhole(selection).GetCount() > 0; }
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override
    {
        // An empty path means that no component or body was found; the result is then left
        // untouched.
        const VOxScenePath whole = FindWhole(accepted);
        if (whole.IsEmpty())
            return false;
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(accepted);
        // Carries the point from the coordinates of what was picked into those of the whole. If
        // the whole is A on the path A, B, body and the nodes below it shift by 5 along x, the
        // point (1, 0, 0) becomes (6, 0, 0).
        const PkGePoint3d point = picked->GetPath().MakeRelativeTo(whole).NetXform() * picked->ClosestPoint();
        if (const auto body = TQuRefCast<QIxBodyNode>(whole.Top()))
            result = MakeCounted<QIxBodySelection>(body, whole, point);
        else
            result = MakeCounted<WOxOccurrenceSelection>(whole, point);
        return true;
    }
    bool TranslateChosen(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override
    {
        // What is already a whole isn't translated once more.
        return !WOxComponentFilter::IsWhole(accepted) && TranslateSelection(accepted, result);
    }

private:
    // Walks the path from the top. With components A and B above a body, m_takesParts gives A, B,
    // since each component replaces the one before; without it the result is A, as only the first
    // counts. A body is taken only if no component came before it. An empty path comes back when
    // nothing fits.
    VOxScenePath FindWhole(const SmartPtr<ZOxSelection>& selection) const
    {
        VOxScenePath path, whole;
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        if (!picked)
            return whole;
        for (const TQuRef<VOxSceneNode>& node : picked->GetPath()) {
            // Pushed before the test, so that the path kept as the whole includes this node.
            path.Push(node);
            const bool isWhole = TQuRefCast<WOxComponentInstanceNode>(node)
                                     ? m_takesParts || whole.IsEmpty()
                                     : whole.IsEmpty() && TQuRefCast<QIxBodyNode>(node);
            if (isWhole)
                whole = path;
        }
        return whole;
    }

    bool m_takesParts;
};

// An axis is seen over the edge or sketched line on which it lies, but only that has a length.
void PutLineBeforeAxis(const SmartPtr<ZOxSelectionSet>& candidates)
{
    // A copy is sorted, and the candidates are set only if the order really changes.
    ZOxSelectionSet::List sorted = candidates->GetSelections();
    const auto behind = std::ranges::find_if_not(sorted, [](const SmartPtr<ZOxSelection>& candidate) {
        return candidate->IsKindOf(QVxSelectionType::WorkAxis);
    });
    // At the beginning means that no axis is in front, or that the list is empty; at the end, that
    // there are only axes. Neither leaves anything to move, and past this point both ends can be
    // dereferenced.
    if (behind == sorted.begin() || behind == sorted.end())
        return;
    const SmartPtr<VOxSelection> axis = VOxToSceneSelection(sorted.front()), line = VOxToSceneSelection(*behind);
    // Each point is brought out of its own coordinates first, as the two may lie in different
    // components. Only a curve at the very same spot is moved up: an edge that merely lies behind
    // the axis stays there.
    if (!axis || !line || line->Classify() != VOxSelection::Curve ||
        !(axis->NetXform() * axis->ClosestPoint()).isEqualTo(line->NetXform() * line->ClosestPoint()))
        return;
    // Moves one element and keeps the order of the others: axis, axis, edge, face becomes edge,
    // axis, axis, face.
    std::rotate(sorted.begin(), behind, behind + 1);
    candidates->SetSelections(std::move(sorted));
}
} // namespace

QVxMeasureSelState::QVxMeasureSelState(QVxMeasureDlgState* owner, SmartPtr<ZOxSelectionSet> selectionSet,
                                       std::shared_ptr<ZOxSelectAdjustor> adjustor, uint32_t flags)
    : QVxSelectorState(std::move(selectionSet), &m_measureFilter, flags, std::move(adjustor)), m_owner(owner)
{
}

// Builds the filter anew, since items are only ever added to it. For any reason but KeepMeasuring
// it stays empty.
void QVxMeasureSelState::UpdateFilter(int64_t reason)
{
    m_measureFilter.Clear();
    if (reason != QVxMeasureDlgState::KeepMeasuring)
        return;
    const uint32_t mode = m_owner->GetDistAngle();
    // In these two modes UpdateMeasureFilter adds nothing, so this is the item that turns picks
    // into wholes.
    if (mode == QVxMeasurement::PartDistance || mode == QVxMeasurement::ComponentDistance)
        m_measureFilter.Add(MakeCounted<MeasuredWholeFilter>(mode == QVxMeasurement::PartDistance));
    if (QVxSceneDocUI* ui = QVxSceneDocUI::GetUIfromDoc(GetActiveDocument()))
        ui->UpdateMeasureFilter(m_measureFilter, mode, m_owner->NoPreviousSelections(), m_owner->IsThreePointAngle(),
                                m_owner->GetPicks().first);
}

void QVxMeasureSelState::ShowCursor(bool isAllowed)
{
    // Without the dialog decimals are assumed, and the dialog isn't asked.
    const bool hasDecimals = !m_owner->GetDialogUse() || QVxUIMMeasureDialog::HasDecimals();
    const UINT cursor = !isAllowed    ? IDC_MEASURE_REFUSE_CURSOR
                        : hasDecimals ? IDC_MEASURE_CURSOR
                                      : IDC_MEASURE_FRACTION_CURSOR;
    if (cursor != GetCursorShape())
        SetCursorShape(cursor);
}

YUxEventTarget* QVxMeasureSelState::OnActivate()
{
    // Filter and status text both depend on the picks so far, so they are renewed at each
    // activation, before the base takes over.
    UpdateFilter(QVxMeasureDlgState::KeepMeasuring);
    ShowCursor(true);
    SetStatusText(m_owner->GetStatusMessage()); // a pick has changed what comes next
    return QVxSelectorState::OnActivate();
}

UINT QVxMeasureSelState::GetStatusText() const
{
    return m_owner->GetStatusMessage();
}

YUxTargetStatus QVxMeasureSelState::OnKeyDown(YUxEvent* event)
{
    // With the dialog Escape keeps its usual meaning and goes to the base like any other key.
    if (event->wParam != VK_ESCAPE || m_owner->GetDialogUse())
        return QVxSelectorState::OnKeyDown(event);
    // Whoever measures for a value goes back to it: nothing else is cancelled.
    m_owner->StopMeasuring();
    // Comes after the owner has stopped. The key counts as handled and isn't passed to the base.
    SetFinished();
    return yux::kDone;
}

// --- Picks -----------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxMeasureSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                             const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The empty status turns the candidate down. That happens if it can't be measured, or if it is
    // what was picked just before.
    return DynamicCast<QVxMeasureableSelection>(candidate) && !m_owner->IsPickedAgain(candidate)
               ? QVxSelectorState::OnSelect(candidate, highlight)
               : YUxTargetStatus();
}

YUxTargetStatus QVxMeasureSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    // A click on nothing starts the measurement over.
    if (pick->IsEmpty()) {
        m_owner->Restart(true);
        return {};
    }
    // Set before the pick is handed over, so that the owner already knows about the key while it
    // deals with the pick.
    m_owner->SetShiftHeld(JAxSharedUtil::IsKeyPressed(VK_SHIFT));
    m_owner->SetMeasureSelection(VOxToSceneSelection(pick->GetFirst()));
    return {};
}

bool QVxMeasureSelState::IsFinished() const
{
    return m_owner->IsPreSelectionComplete();
}

void QVxMeasureSelState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    m_owner->SetDialogTitle(VOxToSceneSelection(highlight->GetFirst()));
    // Something can be picked again, so a refusal shown by OnNoSelect is taken back.
    if (!highlight->IsEmpty())
        ShowCursor(true);
}

// Over what isn't measured against the first pick the cursor refuses.
bool QVxMeasureSelState::OnNoSelect(YUxEvent* event)
{
    const auto first = DynamicCast<QVxMeasureableSelection>(m_owner->GetPicks().first);
    // Before the first pick there is nothing to compare with, and the cursor stays as it is.
    if (first && event)
        ShowCursor(first->SelectionAllowed(*event));
    return false;
}

// --- What lies under the cursor --------------------------------------------------------------------------------------

void QVxMeasureSelAdjuster::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    // Done before the general adjustment, which then already finds the line in front.
    PutLineBeforeAxis(candidates);
    QVxSelectAdjustor::Adjust(candidates);
    // Read afresh on each call. When it is null nothing is being measured, and the general
    // adjustment is enough.
    const QVxMeasureDlgState* state = *m_cell;
    if (!state)
        return;
    // Two planes have a distance only if they are parallel, so a cloud plane at an angle to the
    // earlier one is no candidate. This concerns Distance alone; for an angle such planes are just
    // what is wanted.
    const auto isOtherCloudPlane = [&](const SmartPtr<VOxSelection>& candidate) {
        const auto cloud = DynamicCast<QVxPointCloudSelection>(candidate);
        return state->GetDistAngle() == QVxMeasurement::Distance && cloud &&
               cloud->GetFilterType() == QVxPointCloudBaseNode::CloudPlane &&
               state->PreviousSelectionIsPointCloudType2() && !state->PreviousSelectionIsParallel(candidate);
    };
    QVxSceneDocUI* ui = QVxSceneDocUI::GetUIfromDoc(state->GetActiveDocument());
    // Goes through a copy, because the loop removes from the list and inserts into it. What is
    // inserted on the way isn't visited, so derived selections don't give rise to further ones
    // here.
    for (const SmartPtr<ZOxSelection>& each : ZOxSelectionSet::List(candidates->GetSelections())) {
        const SmartPtr<VOxSelection> candidate = VOxToSceneSelection(each);
        if (!candidate)
            continue;
        // Tested before any inference, so nothing is derived from a candidate that is about to go.
        // Without a ui the rest stay as they are.
        if (state->IsPickedAgain(candidate) || isOtherCloudPlane(candidate))
            QVxMeshSelInferEngine::RemoveSelection(candidates, candidate);
        else if (ui)
            ui->InferSelections(candidate, candidates, *state);
    }
}
