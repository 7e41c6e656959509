// The command behind the measure tool: it measures in the mode that the user has chosen, and takes what is selected
// already. Its state also works for a value edit, without a dialog.
#pragma once

#include "Command/Measure/MeasureDlgState.h"
#include "Control/Dimension/MeasureState.h"
#include "Control/Hosted/UIMCommand.h"
#include "QvSrv/Measure/Measurement.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxCtxMenuExtender;

// Holds the measuring step as a member and passes much of its interface on to it. The step keeps a
// pointer back, to read the dialog use and to report its end, so a state has to stay where it was
// built.
class QVxMeasureCmdState : public QVxRVECMeasureState
{
public:
    explicit QVxMeasureCmdState(QVxUIMCommand* command = nullptr); // null for a value edit

    CCmdTarget* GetNotifyTarget() const { return m_notifyTarget; } // null when nobody has asked
    // The target is called after a run has ended, so reset this to null before the target goes
    // away.
    void SetNotifyTarget(CCmdTarget* target) override { m_notifyTarget = target; }
    bool GetDialogUse() const { return m_usesDialog; }
    void SetDialogUse(bool use) override { m_usesDialog = use; }
    bool IsMeasureFullPrecisionDiameter() const { return m_isFullPrecisionDiameter; }
    void SetMeasureFullPrecisionDiameter(bool isFull) override { m_isFullPrecisionDiameter = isFull; }

    void StartInFrontDocument() override;
    void EndInFrontDocument() override;

    // --- Of the step that measures
    uint32_t GetDistAngle() const { return m_dialogState.GetDistAngle(); }
    void SetDistAngle(uint32_t mode) override { m_dialogState.SetDistAngle(mode); }
    void SetDualUnit(DualUnit* unit) { m_dialogState.SetDualUnit(unit); }
    EMeasurePreSelStauts GetPreSelSetStatus() const { return m_dialogState.GetPreSelSetStatus(); }
    void SetPreSelSetStatus(const SmartPtr<ZOxSelectionSet>& set) { m_dialogState.SetPreSelSetStatus(set); }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() const { return m_dialogState.GetSelectionSet(); }
    // Null outside a run, as the step makes its picking state on initialising and drops it on
    // terminating.
    ZOxSelectionFilter* GetSelectionFilter() const { return m_dialogState.GetSelectionFilter(); }
    // Like the two below, this reaches the open dialog and does nothing without one.
    void OnDistanceCommand() { m_dialogState.OnDistance(); }
    void OnPartMinDistCommand() { m_dialogState.OnPartPriority(); }
    void OnCompMinDistCommand() { m_dialogState.OnComponentPriority(); }

    void NotifyOfMeasureTermination();

    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;

private:
    CCmdTarget* m_notifyTarget = nullptr; // not owned
    bool m_usesDialog = true;
    bool m_isFullPrecisionDiameter = false;
    // Declared after the plain members, so they have their values by the time the step is built
    // with a pointer to this state.
    QVxMeasureDlgState m_dialogState;
};

class QVxMeasureCmd : public QVxUIMCommand
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxMeasureCmd(ZOxSceneDoc* document) : QVxUIMCommand(document) {}

    // How distances were measured last, in whichever assembly: the priority.
    static void SetMeasureDisSelFilterType(uint32_t mode) { s_eSessionDistMainType = mode; }

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    // --- For other modules
    static uint32_t GetMeasureDisSelFilterType() { return s_eSessionDistMainType; }

private:
    void OnDistanceCommand();
    // These three modes go straight to Start and leave the distance priority alone: after an area,
    // the next distance in an assembly starts from the same priority as before.
    void OnAngleCommand() { Start(QVxMeasurement::Angle); }
    void OnLoopCommand() { Start(QVxMeasurement::LoopLength); }
    void OnAreaCommand() { Start(QVxMeasurement::Area); }
    void OnFaceEdgePriority() { m_state.OnDistanceCommand(); }
    void OnPartPriority() { m_state.OnPartMinDistCommand(); }
    void OnComponentPriority() { m_state.OnCompMinDistCommand(); }
    void OnUpdateDistanceCommand(CCmdUI* ui);
    void OnUpdatePartCommand(CCmdUI* ui);
    void OnUpdateComponentCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    void Start(uint32_t mode);

    inline static uint32_t s_eSessionDistMainType = 0;
    // Cleared by the first distance command in an assembly, not by one in a part or a drawing.
    inline static bool s_bEnterCommandFirstTime = true;

    QVxMeasureCmdState m_state{this};
    // Holds the address of m_state, so both live and die with the command.
    ZOxTargetStateResolver m_resolver{&m_state};
};
