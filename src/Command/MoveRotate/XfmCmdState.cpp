/*
 * Keeps the settings and the resulting transforms of a triad move, and leaves the interaction to
 * one child state that lives from OnActivate to OnTerminate. Whoever moves the triad changes the
 * pending transforms and calls OnMove; the first call opens a sequence, and OnEndMoveSequence
 * closes it. While a sequence is open, the setters that answer a bool refuse. The child writes the
 * applied transforms and the pressed button straight into this object, so the command can still
 * read them when the child is gone.
 */
#include "Command/MoveRotate/XfmCmdState.h"

#include "Command/MoveRotate/XfmDlgState.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "ZrkYU/TargetStatus.h"

BEGIN_MESSAGE_MAP(QVx3dXfmCmdState, ZOxComplexState)
END_MESSAGE_MAP()

QVx3dXfmCmdState::QVx3dXfmCmdState() = default;

QVx3dXfmCmdState::QVx3dXfmCmdState(const PkGeMatrix3d& triad)
    : m_initialXformOfTriad(triad), m_lastMoveXformOfTriad(triad), m_lastAppliedXformOfTriad(triad)
{
}

// Defined here because the header knows QVx3dXfmDlgState only by name, and unique_ptr needs the
// complete type to delete it.
QVx3dXfmCmdState::~QVx3dXfmCmdState() = default;

// --- Life ------------------------------------------------------------------------------------------------------------

YUxEventTarget* QVx3dXfmCmdState::OnActivate()
{
    // Each run gets a new dialog state, so steps of an earlier run can't be undone in this one.
    m_dlgState = std::make_unique<QVx3dXfmDlgState>(*this);
    m_nextChild = m_dlgState.get();
    m_hasApplySequenceStarted = false;
    m_isInMoveSequence = false;
    // Until a button is pressed the run counts as cancelled, so an end from outside is never taken
    // for OK.
    m_finalButtonPressed = Cancel;
    return nullptr;
}

void QVx3dXfmCmdState::OnTerminate(int64_t reason)
{
    // A cancel from outside overrules a button noted before; with another reason the noted button
    // stays.
    if (reason == yux::kCancel)
        m_finalButtonPressed = Cancel;
    m_nextChild = nullptr;
    m_dlgState.reset();
}

ZOxState* QVx3dXfmCmdState::OnNextState(ZOxState*)
{
    // Handed out once: a second call gets null unless m_nextChild has been set again.
    return std::exchange(m_nextChild, nullptr);
}

ZOxState* QVx3dXfmCmdState::OnPreviousState(ZOxState*)
{
    return m_dlgState.get();
}

void QVx3dXfmCmdState::OnChildFinished(ZOxState*, int64_t reason)
{
    if (reason == yux::kDone || reason == yux::kNext)
        m_nextChild = nullptr;
    else if (reason == yux::kCancel)
        m_finalButtonPressed = Cancel;
}

// --- Settings --------------------------------------------------------------------------------------------------------

bool QVx3dXfmCmdState::SetIfRepeatable(bool repeatable)
{
    if (m_isInMoveSequence)
        return false;
    m_isRepeatable = repeatable;
    if (m_dlgState)
        m_dlgState->RefreshApplyItem();
    return true;
}

bool QVx3dXfmCmdState::SetMoveTriadOnlyEnabled(bool enabled)
{
    if (m_isInMoveSequence)
        return false;
    m_isMoveTriadOnlyEnabled = enabled;
    if (m_dlgState)
        m_dlgState->RefreshTriadItems();
    return true;
}

bool QVx3dXfmCmdState::SetMoveTriadOnly(bool triadOnly)
{
    if (m_isInMoveSequence)
        return false;
    // Stored even without a dialog state; the next activation then copies it into the new move
    // data by calling this method with the value it already has.
    m_movesTriadOnly = triadOnly;
    if (!m_dlgState)
        return true;
    if (QVx3dXfmMoveData* data = m_dlgState->GetMoveData())
        data->SetMoveTriadOnly(triadOnly);
    OnMoveTriadOnlyToggledEvent();
    m_dlgState->RefreshRepositionItem();
    return true;
}

bool QVx3dXfmCmdState::SetSelectableTriadSegments(uint32_t segments)
{
    if (m_isInMoveSequence)
        return false;
    m_selectableTriadSegments = segments;
    if (m_dlgState) {
        m_dlgState->RefreshTriadItems();
        m_dlgState->UpdateMainTriad();
    }
    return true;
}

bool QVx3dXfmCmdState::RepositionTriad(const PkGeMatrix3d& triad)
{
    if (m_isInMoveSequence)
        return false;
    // Nothing runs yet, so the place is simply written everywhere, as if it had been the start.
    if (!m_dlgState) {
        m_initialXformOfTriad = m_lastMoveXformOfTriad = m_lastAppliedXformOfTriad = triad;
        m_appliedXformOfTriad = m_appliedXformOfObject = triad;
        return true;
    }
    // While the dialog state runs, the new place goes through as a complete step: it fires the
    // events of a move and can be undone like a drag.
    if (QVx3dXfmMoveData* data = m_dlgState->GetMoveData()) {
        data->pendingTriadXform = data->pendingObjectXform = triad;
        // Must come before AcceptPendingMove: it opens the sequence that the acceptance closes.
        // Without it OnEndMoveSequence would return at once and m_lastAppliedXformOfTriad would
        // keep the old place.
        OnMove();
        m_dlgState->AcceptPendingMove();
    }
    return true;
}

bool QVx3dXfmCmdState::GlobalRepositionTriad(const PkGeMatrix3d& triad)
{
    // Turns scene coordinates into those of the edited part. If the part is shifted by 10 along x
    // and the triad should stand at x = 25 in the scene, the part gets x = 15.
    return RepositionTriad(QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse() * triad);
}

// --- Where things stand ----------------------------------------------------------------------------------------------

PkGeMatrix3d QVx3dXfmCmdState::GetGlobalAppliedXformOfTriad() const
{
    return QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * m_appliedXformOfTriad;
}

PkGeMatrix3d QVx3dXfmCmdState::GetPendingXformOfTriad() const
{
    const QVx3dXfmMoveData* data = GetMoveData();
    return data ? data->pendingTriadXform : m_initialXformOfTriad;
}

PkGeMatrix3d QVx3dXfmCmdState::GetPendingEffectiveTransform() const
{
    const QVx3dXfmMoveData* data = GetMoveData();
    return data ? data->pendingObjectXform : m_initialXformOfTriad;
}

PkGeMatrix3d QVx3dXfmCmdState::GetPendingXformOfTriadRelativeToLastApplied() const
{
    // The pending place as seen from the last applied one: unrotated triads at x = 10 and x = 25
    // give a shift of 15, equal places give the identity.
    return m_lastAppliedXformOfTriad.inverse() * GetPendingXformOfTriad();
}

PkGeMatrix3d QVx3dXfmCmdState::GetPendingXformOfTriadRelativeToLastMove() const
{
    return m_lastMoveXformOfTriad.inverse() * GetPendingXformOfTriad();
}

const QVx3dXfmMoveData* QVx3dXfmCmdState::GetMoveData() const
{
    return m_dlgState ? m_dlgState->GetMoveData() : nullptr;
}

bool QVx3dXfmCmdState::TransformedAtLeastOnce() const
{
    return m_dlgState && m_dlgState->GetMoveStepCount() > 0;
}

bool QVx3dXfmCmdState::IsInRedefineMode() const
{
    const QVx3dXfmMoveData* data = GetMoveData();
    return data && data->redefineMode;
}

QVx3dXfmCmdState::EHotZone QVx3dXfmCmdState::GetSelectedTriadSegment() const
{
    return m_dlgState ? m_dlgState->GetSelectedHotZone() : WAxTriadTypes::None;
}

ZOxState* QVx3dXfmCmdState::GetCurrentState() const
{
    return m_dlgState ? m_dlgState->GetCurrentChild() : nullptr;
}

// --- Steps -----------------------------------------------------------------------------------------------------------

void QVx3dXfmCmdState::OnMove()
{
    if (!m_dlgState)
        return;
    // The exchange sets the flag and tells whether this is the first move of the sequence. The
    // second flag is cleared only in OnActivate, so OnStartApplySequenceEvent comes once per run,
    // OnStartMoveSequenceEvent once per sequence.
    if (!std::exchange(m_isInMoveSequence, true)) {
        m_dlgState->RefreshTriadItems();
        if (!std::exchange(m_hasApplySequenceStarted, true))
            OnStartApplySequenceEvent();
        OnStartMoveSequenceEvent();
        m_dlgState->UpdateMainTriad();
    }
    OnTriadMoveEvent();
    // Updated after OnTriadMoveEvent, so that in the event
    // GetPendingXformOfTriadRelativeToLastMove still gives the increment since the previous move.
    m_lastMoveXformOfTriad = GetPendingXformOfTriad();
    if (!m_movesTriadOnly || IsInRedefineMode())
        OnObjectMoveEvent();
}

void QVx3dXfmCmdState::OnEndMoveSequence()
{
    // Harmless without an open sequence, so callers needn't ask first.
    if (!std::exchange(m_isInMoveSequence, false))
        return;
    OnEndMoveSequenceEvent();
    if (m_dlgState)
        m_dlgState->UpdateMainTriad();
    // AcceptPendingMove has committed the applied transforms before it calls this, so the end of
    // the sequence is taken here. During the event above the previous value still stands.
    m_lastAppliedXformOfTriad = m_appliedXformOfTriad;
}
