// Work points at free coordinates: one command puts them there with a triad, the other one moves them.
#pragma once

#include "Command/MoveRotate/XfmObjectCmdState.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Sketch3d/Point3.h"

class ZOxCtxMenuExtender;

// Picks the place at which the triad starts.
class QVxInitPosSelector : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxInitPosSelector();
    ~QVxInitPosSelector() override;

    // On true the place is in GetPickedPoint.
    bool Take(const SmartPtr<ZOxSelection>& selection);                 // false: it gives no point
    const PkGePoint3d& GetPickedPoint() const { return m_pickedPoint; } // in the coordinates of the edited part

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

private:
    // The base class gets only a plain pointer to it, which the destructor takes back.
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    // Meaningful only after Take has returned true.
    PkGePoint3d m_pickedPoint;
};

// Runs the start pick and then the triad as its children. Both are made anew for each run and
// deleted in OnTerminate.
class QVxFixedWkPtCmdState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxFixedWkPtCmdState();
    ~QVxFixedWkPtCmdState() override;

    ZOxState* GetCurrentChild() const { return m_currentChild; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    // Whichever child has ended, m_currentChild decides what runs next, so OnChildFinished has to
    // set it beforehand. Null means that nothing follows.
    ZOxState* OnNextState(ZOxState*) override { return m_currentChild; }
    // There is no way back from the triad to the start pick.
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;
    void OnExtendContextMenu(ZOxMenuContext* menu) override;

private:
    void StartTriad();
    void CreateWorkPoint();

    std::unique_ptr<QVxInitPosSelector> m_positionSelector;
    std::unique_ptr<QVx3dXfmObjectCmdState> m_moveState;
    // Not owned: points to one of the two above, or is null before, between and after the steps.
    ZOxState* m_currentChild = nullptr;
};

// Leaves the work to m_state. The selection set and filter it reports are those of the current
// child, and null when that is no selector.
class QVxFixedWkPtCmd : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QVxFixedWkPtCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFixedWkPtCmd(ZOxSceneDoc* document);

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnUpdateFixedWorkPoint(CCmdUI* ui);

private:
    // Has to stay before m_resolver, which is constructed with its address and has to be destroyed
    // first.
    QVxFixedWkPtCmdState m_state;
    ZOxTargetStateResolver m_resolver;
};

// Moves one existing work point with a triad. The document is changed only when the command
// terminates.
class QVxFixedWkPtEditCmd : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QVxFixedWkPtEditCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFixedWkPtEditCmd(ZOxSceneDoc* document);

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    void OnUpdateMovePoint(CCmdUI* ui);
    int OnExtendEditMenu(ZOxCtxMenuExtender* extender);

private:
    TQuRef<KYxPoint3> FindWorkPoint(const SmartPtr<ZOxSelectionSet>& selections) const; // the first that it can move

    // Reused for each run, so OnActivate has to set its start transforms and object again.
    // Declared before m_resolver, which is given its address.
    QVx3dXfmObjectCmdState m_moveState;
    ZOxTargetStateResolver m_resolver;
    // Set in OnActivate and emptied in OnTerminate.
    TQuRef<KYxPoint3> m_workPoint; // that is being moved
};
