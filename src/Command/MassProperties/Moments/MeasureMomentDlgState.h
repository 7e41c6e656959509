// The step in which the user picks the loops of a section, beside the dialog that lists them and tells the results.
//
// Every loop of the list is in the step's selection set. What leaves that set, because the user takes it out or the
// model loses it, leaves the list.
#pragma once

#include "Control/Common/DialogState.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Triad/XfmTriadNode.h"
#include "Scene/Selector/SelectorState.h"
#include "VOData/IndicatorNode.h"
#include "tqu/Owned.h"

class QOxProfileUtil;
class QVxMeasureMomentCmdState;
class QVxMeasureMomentDlg;
class QVxMeasureMomentDlgState;
class QVxMomentData;

class QVxMeasureMomentSelState : public QVxSelectorState
{
public:
    explicit QVxMeasureMomentSelState(QVxMeasureMomentDlgState& owner);

    ZOxSelectionFilter& GetLoopFilter() { return m_loopFilter; }

    YUxEventTarget* OnActivate() override;
    // A loop that is in the list already can only be taken out, with Ctrl.
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    bool IsFinished() const override { return false; } // the dialog ends it
    // What the list does to the selection is no pick.
    bool IsSuspendedNotifyTarget(const SmartPtr<ZOxSelection>&) const override { return true; }

private:
    QVxMeasureMomentDlgState& m_owner;
    ZOxSelectionFilter m_loopFilter;
};

class QVxMomentSelectionObserver : public ZOxSelectionSetObserver
{
public:
    explicit QVxMomentSelectionObserver(QVxMeasureMomentDlgState& state) : m_state(state) {}

private:
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection> selection) override;

    QVxMeasureMomentDlgState& m_state;
};

class QVxMeasureMomentDlgState : public QVxDialogState
{
public:
    explicit QVxMeasureMomentDlgState(QVxMeasureMomentCmdState& root);
    ~QVxMeasureMomentDlgState() override;

    QVxMomentData* GetMomentData() const;   // null while the command doesn't run
    QOxProfileUtil* GetProfileUtil() const; // null without one
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    ZOxSelectionFilter* GetSelectionFilter() { return &m_selector.GetLoopFilter(); }

    // --- From the view
    void OnLoopPicked(const SmartPtr<ZOxSelection>& loop); // a new one, or one in the place of the current one
    void OnLoopsRemoved();                                 // from the selection set
    using QVxDialogState::OnKeyInView;

    // --- From the dialog
    void SetCurrentLoopSet(int index); // which the next pick replaces
    void RemoveLoopSet(int index);
    bool Compute();      // false: nothing is known, and the user has been told why
    bool ComputeAgain(); // the same in silence, since nobody has asked
    void ShowResult();
    void HideResult();

    void OnTerminate(int64_t reason) override;

protected:
    bool OnOpen() override;
    ZOxState* GetStepInView(ZOxState*) override { return &m_selector; }
    void OnModelChanged() override;

private:
    QVxMeasureMomentDlg* GetMomentDialog() const;
    void AddLoopSet(const SmartPtr<ZOxSelection>& loop);
    void ColorLoopSets(); // the current one stands out

    QVxMeasureMomentCmdState& m_root;
    QVxMeasureMomentSelState m_selector{*this};
    SmartPtr<ZOxSelectionSet> m_selections; // the loops of all loop sets
    QVxMomentSelectionObserver m_observer{*this};
    TQuRef<VOxGroupNode> m_scene; // in which the result is shown
    TQuOwned<QVx3dXfmTriadNode> m_triad;
    TQuOwned<VOx3DIndicatorNode> m_marker;
};
