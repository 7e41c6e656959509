// What each mode makes of the picks: which of the selected objects it can use, when a measurement is complete, and with
// what the next pick is measured.
#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/MeasureDisplayListNode.h"
#include "Command/Measure/MeasureDlgState.h"
#include "Command/Measure/MeasureRestartBulletin.h"
#include "Command/Measure/Resources.h"
#include "Command/Measure/UIMMeasureDialog.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "KU/Document.h"
#include "QvSrv/Measure/MeasureRequest.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/TxnMgr.h"

using Measured = QVxMeasureableSelection;

// --- What is selected already ----------------------------------------------------------------------------------------

namespace {
constexpr int kModelInView = 3; // the sub-type of what a drawing shows of a model

// With its types; null for what can't be measured.
SmartPtr<Measured> GetMeasured(const SmartPtr<ZOxSelection>& selection)
{
    const auto measured = DynamicCast<Measured>(selection);
    // The types are set before the main type is read, so every selection that passes through here
    // has them, and the evaluations below can ask for them without further checks.
    if (measured)
        measured->SetTypes();
    return measured && measured->GetMainType() != Measured::NotMeasured ? measured : nullptr;
}

bool IsWholeObject(const Measured& selection)
{
    return selection.GetMainType() == Measured::MeasuredPart || selection.GetMainType() == Measured::MeasuredComponent;
}

bool IsSketchPick(const SmartPtr<Measured>& selection)
{
    return selection->IsA<WUxSketchSelection>() || selection->IsA<J4xSketch3dSelection>();
}

bool IsEditingSketch(ZOxSceneDoc& document)
{
    return document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) ||
           document.FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d);
}

// Empty when one of them can't be measured.
std::vector<SmartPtr<Measured>> GetAllMeasured(const ZOxSelectionSet& selections)
{
    std::vector<SmartPtr<Measured>> all;
    // One object that can't be measured spoils the whole set: a face and an edge followed by an
    // unmeasurable object give an empty list, just as an empty set does. The callers treat both as
    // unusable, so they never work with a part of what the user selected.
    for (const SmartPtr<ZOxSelection>& selection : selections.GetSelections()) {
        all.push_back(GetMeasured(selection));
        if (!all.back())
            return {};
    }
    return all;
}
} // namespace

void QVxMeasureDlgState::SetPreSelSetStatus(const SmartPtr<ZOxSelectionSet>& preSelection)
{
    // All three are reset before the evaluation, because EvaluateDistance may set m_dropFirstPick
    // itself, and because an empty set returns early and must not keep the answer for an earlier
    // one.
    m_preSelectionStatus = PreSelNotEvaluated;
    m_preSelectionCount = 0;
    m_dropFirstPick = false;
    if (!preSelection || preSelection->IsEmpty())
        return;
    m_preSelectionStatus = IsDistance()                      ? EvaluateDistance(*preSelection)
                           : m_mode == QVxMeasurement::Angle ? EvaluateAngle(*preSelection)
                           : m_mode == QVxMeasurement::Area  ? EvaluateArea(*preSelection)
                                                             : PreSelUnusable; // loops are always picked anew
    // The count tells IsPreSelectionComplete how many objects to wait for. -1 means that nothing
    // needs waiting for, while 0 stays for an empty set.
    m_preSelectionCount = m_preSelectionStatus == PreSelUnusable ? -1 : int(preSelection->GetCount());
}

// Not const, unlike its two siblings: for a single object it also decides whether
// UpdateDistanceResult lets go of the pick after measuring it.
EMeasurePreSelStauts QVxMeasureDlgState::EvaluateDistance(const ZOxSelectionSet& selections)
{
    const std::vector<SmartPtr<Measured>> picks = GetAllMeasured(selections);
    if (picks.empty() || picks.size() > 3)
        return PreSelUnusable;
    // Three objects have no distance, but three points have an angle. EvaluateAngle answers
    // PreSelThreePoints or PreSelUnusable here, and UpdateDistanceResult handles the former.
    if (picks.size() == 3)
        return EvaluateAngle(selections);

    ZOxSceneDoc& document = *KAxDocUtil::GetActiveDocument();
    const bool isDrawing = document.GetDocumentType() == QOxDocument::DrawingDocument;
    // A sketch counts only inside a drawing. In other documents both flags are false, and the
    // stricter rules below don't apply.
    const bool isSketching = isDrawing && IsEditingSketch(document);
    const Measured& first = *picks[0];
    if (picks.size() == 1) {
        if (isSketching && !IsSketchPick(picks[0]))
            return PreSelUnusable;
        // In a drawing outside a sketch, something that doesn't belong to a model in a view is
        // measured by itself. The flag makes UpdateDistanceResult drop it afterwards, so that the
        // next pick starts anew.
        m_dropFirstPick = isDrawing && !isSketching && first.GetSubType() != kModelInView;
        // The object must suit the priority that is set. A face wants Distance, so with
        // PartDistance as the mode it is unusable, and so is a part when the mode is Distance.
        const uint32_t wanted = first.GetMainType() == Measured::MeasuredPart        ? QVxMeasurement::PartDistance
                                : first.GetMainType() == Measured::MeasuredComponent ? QVxMeasurement::ComponentDistance
                                                                                     : QVxMeasurement::Distance;
        return wanted == m_mode ? PreSelOneForDistance : PreSelUnusable;
    }

    const Measured& second = *picks[1];
    // A whole part or component can't be paired with a face, edge or point. After this check both
    // are whole objects or neither is, so looking at the first is enough.
    if (IsWholeObject(first) != IsWholeObject(second))
        return PreSelUnusable;
    if (IsWholeObject(first))
        return first.GetMainType() == Measured::MeasuredPart && second.GetMainType() == Measured::MeasuredPart
                   ? PreSelTwoParts
                   : PreSelTwoComponents;
    const auto sketched = std::ranges::count_if(picks, IsSketchPick);
    const bool isParallel = QVxGeometry(picks[0]).IsParallelTo(picks[1]);
    // This value holds for documents other than drawings: two picks without any sketch pick may
    // lie at any angle, but as soon as one comes from a sketch they must be parallel. One sketch
    // line and a face not parallel to it give sketched = 1 and isParallel = false, hence unusable.
    // Drawings replace the value below and require parallel picks in either case.
    bool isUsable = sketched == 0 || isParallel;
    if (isSketching)
        isUsable = sketched == 2 && isParallel;
    else if (isDrawing)
        isUsable = first.CanMeasureAgainst(picks[1]) && first.GetSubType() == kModelInView &&
                   second.GetSubType() == kModelInView && isParallel;
    return isUsable ? PreSelTwoForDistance : PreSelUnusable;
}

EMeasurePreSelStauts QVxMeasureDlgState::EvaluateAngle(const ZOxSelectionSet& selections) const
{
    const std::vector<SmartPtr<Measured>> picks = GetAllMeasured(selections);
    ZOxSceneDoc& document = *KAxDocUtil::GetActiveDocument();
    const bool isDrawing = document.GetDocumentType() == QOxDocument::DrawingDocument;
    const bool isSketching = isDrawing && IsEditingSketch(document);
    // An empty list, which also stands for an object that can't be measured, ends in the default
    // branch.
    switch (picks.size()) {
    case 1: {
        if ((isSketching && !IsSketchPick(picks[0])) || !picks[0]->HasMeasuredDirection())
            return PreSelUnusable;
        const int code = picks[0]->GetRdGeomType();
        // Whatever has a direction but is neither a straight edge nor a line counts as a plane.
        // UpdateAngleResult treats both answers alike and waits for the second pick.
        return code == Measured::StraightEdgeGeom || code == Measured::LineGeom ? PreSelLineForAngle
                                                                                : PreSelPlaneForAngle;
    }
    case 2: {
        // While sketching both must be sketch picks; in a drawing otherwise the two must be
        // measurable against each other; elsewhere there is no such limit. The directions are
        // required in all three cases.
        const bool isUsable = isSketching ? std::ranges::all_of(picks, IsSketchPick)
                                          : !isDrawing || picks[1]->CanMeasureAgainst(picks[0]);
        return isUsable && picks[0]->HasMeasuredDirection() && picks[1]->HasMeasuredDirection() ? PreSelTwoForAngle
                                                                                                : PreSelUnusable;
    }
    case 3: {
        const auto isPoint = [](const SmartPtr<Measured>& pick) {
            return !IsWholeObject(*pick) && pick->IsMeasuredPoint();
        };
        return std::ranges::all_of(picks, isPoint) ? PreSelThreePoints : PreSelUnusable;
    }
    default:
        return PreSelUnusable;
    }
}

EMeasurePreSelStauts QVxMeasureDlgState::EvaluateArea(const ZOxSelectionSet& selections) const
{
    const std::vector<SmartPtr<Measured>> picks = GetAllMeasured(selections);
    const auto hasArea = [](const SmartPtr<Measured>& pick) { return QVxGeometry(pick).HasArea(); };
    // The test for an empty list is needed because all_of is true for an empty range, which would
    // turn an unmeasurable object into a usable area.
    return !picks.empty() && std::ranges::all_of(picks, hasArea) ? PreSelAreas : PreSelUnusable;
}

// Compares what the current set holds by now with the count found by SetPreSelSetStatus. With two
// faces selected beforehand the count is 2, so a set of one isn't complete and a set of two is. A
// count of -1 is complete at once, and 0 never is, except that after PreSelReset a single object
// suffices.
bool QVxMeasureDlgState::IsPreSelectionComplete() const
{
    const int count = m_currentSet ? int(m_currentSet->GetCount()) : 0;
    if (m_preSelectionStatus == PreSelReset)
        return count == 1;
    return m_preSelectionCount < 0 || (m_preSelectionCount > 0 && count == m_preSelectionCount);
}

UINT QVxMeasureDlgState::GetStatusMessage() const
{
    // This comes before the mode is looked at, so the message for the lightweight state wins over
    // all the others.
    if (m_document->IsLWResolvedState())
        return MSG_MEASURE_LIGHTWEIGHT;
    const bool hasPicks = !NoPreviousSelections();
    if (IsDistance()) {
        if (!hasPicks)
            return m_isFresh ? MSG_MEASURE_FIRST : MSG_MEASURE_NEXT;
        return m_isPointPair ? MSG_MEASURE_AFTER_POINTS : MSG_MEASURE_SECOND;
    }
    switch (m_mode) {
    case QVxMeasurement::Angle:
        // The vertex is asked for first, since hasPicks is also true when there is only a vertex,
        // and the message for a second pick would then appear.
        if (m_picks.vertex)
            return MSG_MEASURE_ANGLE_POINT;
        return hasPicks ? MSG_MEASURE_ANGLE_SECOND : MSG_MEASURE_ANGLE_FIRST;
    case QVxMeasurement::LoopLength:
        return MSG_MEASURE_LOOP;
    case QVxMeasurement::Area:
        return MSG_MEASURE_AREA;
    default:
        return MSG_MEASURE_ANYTHING;
    }
}

// --- An accepted pick ------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::SetDialogTitle(const SmartPtr<VOxSelection>& pick)
{
    if (m_dialog)
        m_dialog->SetSelectionTitle(QVxMeasurement::GetTitleForSelection(pick));
}

// Picks form a chain: the next one is measured against the last.
void QVxMeasureDlgState::SetMeasureSelection(const SmartPtr<VOxSelection>& pick)
{
    m_isPointPair = false;
    if (m_dialog)
        m_dialog->SetNoCurrentRow();
    const auto isPoint = [](const SmartPtr<VOxSelection>& selection) { return QVxGeometry(selection).IsPoint(); };
    // Both places are filled only when the last measurement had two picks, so the chain moves on
    // by one. Picks A, B and C give B and C here, and the distance from B to C is measured next.
    if (m_picks.first && m_picks.second) {
        if (m_mode == QVxMeasurement::Distance) {
            // With Shift, three points in a row measure the angle at the first one.
            m_isPointPair = m_isShiftHeld && isPoint(m_picks.first) && isPoint(m_picks.second) && isPoint(pick);
            // The vertex must be taken before the first pick is overwritten below. With points A,
            // B, C and Shift, A becomes the vertex and the angle lies between B and C. Without
            // Shift an older vertex is dropped, and distances go on.
            m_picks.vertex = m_isPointPair ? m_picks.first : nullptr;
        } else if (m_picks.vertex) {
            // An angle between three points moves on as a whole: vertex A with B and C becomes
            // vertex B with C and the new pick.
            m_picks.vertex = m_picks.first;
        }
        m_picks.first = m_picks.second;
    }
    // The new pick always arrives as the second, even when it is the only one. The update methods
    // move a lone pick to the first place before they measure it.
    m_picks.second = pick;
    if (!m_picks.first)
        StartDisplay();
    else if (m_mode == QVxMeasurement::Distance && !m_picks.vertex)
        m_isPointPair = isPoint(m_picks.first) && isPoint(pick);
}

// Runs when a pick finds no first one to be measured against. The new node replaces the old one,
// and the observer is told about it after it exists. The transaction manager takes ownership of
// the bulletin; the state keeps only plain pointers to bulletins in m_bulletins.
void QVxMeasureDlgState::StartDisplay()
{
    m_displayNode = TQuOwned(new QVxMeasureDisplayListNode);
    m_renderObserver->SetSceneRoot(TQuRef<VOxSceneNode>(m_displayNode));
    TQuTxnMgr::AddBulletin(
        std::make_unique<QVxMeasureRestartBulletin>(this, &m_document->GetTQuDb().TransientSegment()));
}

// --- Results ---------------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::UpdateDistanceResult()
{
    if (m_preSelectionStatus == PreSelThreePoints && m_currentSet->GetCount() == 3)
        return MeasureThreePoints();
    if (m_picks.first) // the picks stay, and the next one is measured against the last
        return MeasureAndShow();

    // A lone pick was stored as the second. It is moved so that it can be measured by itself, and
    // so that the next pick finds something to be measured against.
    m_picks.first = std::exchange(m_picks.second, nullptr);
    const bool hasTwo = m_preSelectionStatus == PreSelTwoForDistance || m_preSelectionStatus == PreSelTwoParts ||
                        m_preSelectionStatus == PreSelTwoComponents;
    // The status alone isn't enough, because it stays while the set changes. Only when the set
    // really holds two objects do they replace the pick, in the order of the set.
    if (hasTwo && m_currentSet->GetCount() == 2) {
        m_picks.first = VOxToSceneSelection(m_currentSet->GetFirst());
        m_picks.second = VOxToSceneSelection(m_currentSet->GetLast());
    }
    // This must come before the first pick is dropped, because it copies the picks to m_lastPicks,
    // from which MeasureAgain works. Without a first pick, the next one starts a new measurement
    // with its own display node.
    MeasureAndShow();
    // The size of something round is a result by itself.
    if (std::exchange(m_dropFirstPick, false) || QVxGeometry(m_picks.first).IsRadius())
        m_picks.first = nullptr;
}

// The first object in the set is the vertex, the other two lie on the legs. The callers check that
// the set holds three, since the list is indexed without a test here.
void QVxMeasureDlgState::MeasureThreePoints()
{
    const ZOxSelectionSet::List picks = m_currentSet->GetSelections();
    m_picks.vertex = VOxToSceneSelection(picks[0]);
    m_picks.first = VOxToSceneSelection(picks[1]);
    m_picks.second = VOxToSceneSelection(picks[2]);
    MeasureAndShow();
}

// The result stays, also to be measured again; the next pick begins a new one.
void QVxMeasureDlgState::ForgetPicks()
{
    // A copy, put back after the clear, so that MeasureAgain still finds the picks of the result
    // whatever ClearSelections does to them.
    const Picks last = m_lastPicks;
    ClearSelections(KeepMeasuring);
    m_lastPicks = last;
}

// Unlike distances, a pair or three points selected beforehand are forgotten once measured, so the
// next pick doesn't continue the chain. Picks made one by one do continue it.
void QVxMeasureDlgState::UpdateAngleResult()
{
    if (m_preSelectionStatus == PreSelTwoForAngle && m_currentSet->GetCount() == 2) {
        m_picks.first = VOxToSceneSelection(m_currentSet->GetFirst());
        m_picks.second = VOxToSceneSelection(m_currentSet->GetLast());
        MeasureAndShow();
        return ForgetPicks();
    }
    if (m_preSelectionStatus == PreSelThreePoints && m_currentSet->GetCount() == 3) {
        MeasureThreePoints();
        return ForgetPicks();
    }
    if (m_picks.first)
        return MeasureAndShow();

    m_picks.first = std::exchange(m_picks.second, nullptr);
    // Returning here leaves the pick in first, and SetMeasureSelection puts the next one beside
    // it. With a vertex this is the second of three points, which has no result yet.
    if (m_preSelectionStatus == PreSelLineForAngle || m_preSelectionStatus == PreSelPlaneForAngle || m_picks.vertex)
        return; // the next pick completes the angle
    InvalidateDisplay();
    MeasureAndShow();
    // What happens next depends on the kind of pick. A point becomes the vertex, so two more picks
    // follow: points A, B and C measure the angle at A. A line stays as first and waits for a
    // partner. Anything else that isn't linear is finished, and the next pick starts anew.
    const QVxGeometry first(m_picks.first);
    if (first.IsPoint())
        m_picks.vertex = m_picks.first;
    if (first.IsPoint() || !first.IsLinear()) // an arc has an angle of its own
        m_picks.first = nullptr;
}

void QVxMeasureDlgState::UpdateLoopResult()
{
    // The former first pick is overwritten and the second is emptied, so each loop is measured by
    // itself and no chain comes about.
    m_picks.first = std::exchange(m_picks.second, nullptr);
    MeasureAndShow();
}

void QVxMeasureDlgState::UpdateAreaResult()
{
    m_picks.first = std::exchange(m_picks.second, nullptr);
    // Without this a single face picked later would still be measured as the sum of the earlier
    // ones. The first pick is set even for a sum, because MeasureAgain does nothing without it.
    m_picks.areas.clear();
    if (m_preSelectionStatus == PreSelAreas)
        for (const SmartPtr<ZOxSelection>& area : m_currentSet->GetSelections())
            m_picks.areas.push_back(VOxToSceneSelection(area));
    MeasureAndShow();
}

// --- Measuring -------------------------------------------------------------------------------------------------------

void QVxMeasureDlgState::MeasureAndShow()
{
    // The picks are saved before measuring, because without a dialog ProcessMeasurement may end in
    // SendValue, which clears the selections.
    m_lastPicks = m_picks;
    ProcessMeasurement();
    ShowResults();
}

void QVxMeasureDlgState::MeasureAgain()
{
    // Apart from having nothing to show, a run without a dialog could reach SendValue, which would
    // send the value a second time and clear the selections between the two swaps.
    if (!m_dialog || !m_lastPicks.first)
        return;
    // The last picks take the place of the current ones for one measurement, and the second swap
    // puts both back. A return between the two would leave the user's current picks exchanged for
    // old ones.
    SwapPreviousSelections();
    ProcessMeasurement();
    ShowResults();
    SwapPreviousSelections();
}

void QVxMeasureDlgState::ShowResults()
{
    if (!m_dialog)
        return;
    const QVxMeasurement& results = *m_measurement;
    // ProcessMeasurement writes the sum into the main values only, so the other three aren't
    // passed on for several areas.
    if (m_picks.areas.size() > 1)
        m_dialog->ShowResults(results.GetValues(), nullptr, nullptr, nullptr);
    else
        m_dialog->ShowResults(results.GetValues(), results.GetValues1(), results.GetValues2(), results.GetValues3());
}

// The first pick is a parameter so that a sum can go through its areas one by one. The result
// lands in m_measurement, which the request is given, and each call writes to that same record.
bool QVxMeasureDlgState::Measure(const SmartPtr<VOxSelection>& first)
{
    // Set on every call, also to false, so that the vertex of an earlier angle doesn't affect a
    // measurement without one.
    m_measurement->UseVertexPoint(bool(m_picks.vertex));
    if (m_picks.vertex)
        m_measurement->SetVertexPoint(QVxGeometry(m_picks.vertex).MakePoint());
    const auto request = MakeCounted<QVxMeasureRequest>(first, m_picks.second, *m_measurement, m_picks.vertex);
    return m_document->ProcessQueryRequest(*request).IsOk();
}

bool QVxMeasureDlgState::ProcessMeasurement()
{
    if (!m_measurement)
        return false;
    bool isMeasured = true;
    if (m_picks.areas.size() > 1) {
        double sum = 0;
        // The value is read right after each area, before the next one replaces it: areas of 2, 3
        // and 4.5 give 9.5. After a failure the && skips further measuring, and the sum is
        // discarded below.
        for (const SmartPtr<VOxSelection>& area : m_picks.areas) {
            isMeasured = isMeasured && Measure(area);
            sum += m_measurement->GetDoubleValue();
        }
        if (isMeasured)
            m_measurement->GetValues()->SetMainValue(sum);
        else
            m_measurement->RemoveMeasureResult();
    } else {
        isMeasured = Measure(m_picks.first);
    }
    // Without a dialog the tool measures for a value edit, which gets a value only once the picks
    // suffice for one. This comes last because SendValue clears the selections.
    if (!m_dialog && isMeasured && IsMeasurementComplete())
        SendValue();
    return isMeasured;
}

// --- For a value edit ------------------------------------------------------------------------------------------------

bool QVxMeasureDlgState::IsMeasurementComplete() const
{
    // Two picks are complete and no first pick is incomplete, whatever the mode. Only a single
    // pick goes on to the questions below.
    if (!m_picks.first || m_picks.second)
        return m_picks.first && m_picks.second;
    const QVxGeometry only(m_picks.first);
    const bool isLoop = only.GetKind() == Measured::MeasuredLoop;
    switch (m_mode) {
    case QVxMeasurement::Distance:
    case QVxMeasurement::LoopLength: {
        // An arc or circle has a size by itself and can be sent at once, while a straight edge or
        // line waits for a second pick, since the distance to something else may be wanted.
        const bool isStraight =
            only.GetSubKind() == Measured::StraightCurve || only.GetSubKind() == Measured::EndlessLine;
        return isLoop || (only.IsCurve() && !isStraight);
    }
    case QVxMeasurement::Area:
        return isLoop || only.GetKind() == Measured::MeasuredFace;
    // Angles and the distances between parts or components need two picks here.
    default:
        return false;
    }
}

void QVxMeasureDlgState::SendValue()
{
    if (CCmdTarget* target = m_owner->GetNotifyTarget()) {
        QVxReceiveRVECData& answer = QVxRealEditCtrl::GetReceiveRVECDataObject();
        // A reference to an object kept by the edit control, not a local one, so it is reset
        // before it is filled and nothing remains from an earlier answer.
        answer.Reset();
        answer.isReceived = true;
        answer.value = m_measurement->GetDoubleValue();
        answer.text = m_owner->IsMeasureFullPrecisionDiameter() ? m_measurement->GetFullPrecisionDiameterString()
                                                                : m_measurement->GetFullPrecisionString();
        target->OnCmdMsg(RVEC_MEASURED, CN_RELAYED_EVENT, &answer, nullptr);
    }
    // Marked as sent and cleared even when there is no target to notify, so the picks don't stay
    // behind in either case.
    m_isValueSent = true;
    ClearSelections(KeepMeasuring);
}
