// The state by which a command lets the user move and turn something in space with a triad.
//
// The command gives it the first place of the triad, runs it as a child, and reads in the end which button was pressed
// and where things stand then. Derive to follow what the user does. After Apply the same state can run again, from the
// applied place if that is set as the initial one.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "ZOUI/Command/State.h"

class QVx3dXfmDlgState;
class QVx3dXfmMoveData;

class QVx3dXfmCmdState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;

    enum EButtonType : uint32_t
    {
        Ok = 0,
        Apply = 1,
        Cancel = 2, // also while the user is still at it
    };

    QVx3dXfmCmdState();
    explicit QVx3dXfmCmdState(const PkGeMatrix3d& triad);
    ~QVx3dXfmCmdState() override;

    // --- What the command sets up. These answer false, and change nothing, while a step is pending.
    void SetInitialXformOfTriad(const PkGeMatrix3d& triad) { m_initialXformOfTriad = triad; }
    bool SetIfRepeatable(bool repeatable);                 // Apply is offered
    bool SetMoveTriadOnlyEnabled(bool enabled);            // the user may choose the following
    bool SetMoveTriadOnly(bool triadOnly);                 // the object stays where it is
    bool RepositionTriad(const PkGeMatrix3d& triad);       // takes the object there too
    bool GlobalRepositionTriad(const PkGeMatrix3d& triad); // in the coordinates of the scene

    bool IfRepeatable() const { return m_isRepeatable; }
    bool IfMoveTriadOnly() const { return m_movesTriadOnly; }
    bool IfMoveTriadOnlyEnabled() const { return m_isMoveTriadOnlyEnabled; }
    uint32_t GetSelectableTriadSegments() const { return m_selectableTriadSegments; }

    // --- What came of it
    EButtonType GetFinalButtonPressed() const { return m_finalButtonPressed; }
    const PkGeMatrix3d& GetAppliedXformOfTriad() const { return m_appliedXformOfTriad; }
    const PkGeMatrix3d& GetAppliedXformOfObject() const { return m_appliedXformOfObject; }
    PkGeMatrix3d GetGlobalAppliedXformOfTriad() const;

    // --- The running step
    bool TransformedAtLeastOnce() const;
    bool IsInRedefineMode() const;
    PkGeMatrix3d GetPendingXformOfTriad() const;
    PkGeMatrix3d GetPendingEffectiveTransform() const; // of the object
    EHotZone GetSelectedTriadSegment() const;
    ZOxState* GetCurrentState() const; // in which the user picks or types; null while this one isn't active

    // --- Called by those who let the user move the triad
    void OnMove(); // the pending transforms have changed
    void OnEndMoveSequence();

    // --- What a derived state may follow, in the order of a run
    virtual void OnActivateEvent() {} // the transforms are set, and nothing can be picked yet
    virtual void OnMoveTriadOnlyToggledEvent() {}
    virtual void OnTriadSegmentSelectionChangeEvent() {}
    virtual void OnStartApplySequenceEvent() {} // the first step of a run
    virtual void OnStartMoveSequenceEvent() {}
    virtual void OnTriadMoveEvent() {}
    virtual void OnObjectMoveEvent() {}
    virtual void OnEndMoveSequenceEvent() {}
    virtual void OnUndoMoveSequenceEvent() {}
    virtual void OnApplyEvent() {} // for the command's own use
    virtual void OnTerminateEvent() {}

    virtual const PkGeMatrix3d& GetInitialXformOfObject() const { return PkGeMatrix3d::kIdentity; }
    virtual bool IfMovingExistingObject() const { return true; }
    virtual bool IfCannotAssumeAnythingAboutTransactions() const { return true; } // steps can't be undone one by one

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // --- For other modules
    bool SetSelectableTriadSegments(uint32_t segments);
    const PkGeMatrix3d& GetAppliedEffectiveTransform() const { return m_appliedXformOfObject; }
    PkGeMatrix3d GetPendingXformOfTriadRelativeToLastApplied() const;
    PkGeMatrix3d GetPendingXformOfTriadRelativeToLastMove() const;

protected:
    const PkGeMatrix3d& GetInitialXformOfTriad() const { return m_initialXformOfTriad; }
    const QVx3dXfmMoveData* GetMoveData() const; // the same

    // --- For other modules
    QVx3dXfmDlgState* GetDlgState() const { return m_dlgState.get(); } // null while the state isn't active

private:
    friend class QVx3dXfmDlgState;

    std::unique_ptr<QVx3dXfmDlgState> m_dlgState;
    ZOxState* m_nextChild = nullptr;
    PkGeMatrix3d m_initialXformOfTriad;
    PkGeMatrix3d m_lastMoveXformOfTriad;    // pending at the last step
    PkGeMatrix3d m_lastAppliedXformOfTriad; // when the last sequence of steps ended
    PkGeMatrix3d m_appliedXformOfTriad;
    PkGeMatrix3d m_appliedXformOfObject;
    EButtonType m_finalButtonPressed = Cancel;
    bool m_isInMoveSequence = false;
    bool m_movesTriadOnly = false;
    bool m_isMoveTriadOnlyEnabled = true;
    bool m_isRepeatable = false;
    bool m_hasApplySequenceStarted = false;
    uint32_t m_selectableTriadSegments = QVx3dXfmTriadNode::kAllSegments;
};
