// The step in which the user picks a direction for one axis of a triad. A line in the view shows the direction.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Triad/XfmTriadNode.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneViewObserver.h"
#include "tqu/Owned.h"

class QVxPreciseAlignAxisTool : public QVxSelectorState
{
public:
    using EAxisType = QVx3dXfmTriadNode::EAxisType;

    QVxPreciseAlignAxisTool(const PkGeMatrix3d& base, EAxisType axis);
    ~QVxPreciseAlignAxisTool() override;

    // The triad with its axis along the direction, or against it if that is nearer; the frame leads from the triad's
    // coordinates to the scene. False when there is nothing to turn.
    bool PreciseAlignAxis(const PkGeMatrix3d& frame, PkGeMatrix3d& aligned) const;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

    VOxSceneViewObserver* GetViewObserver() override { return m_observer.get(); }

    // --- For other modules
    void SetBasePosition(const PkGeMatrix3d& base) { m_base = base; }
    const PkGeVector3d& GetDirection() const { return m_direction; } // in the scene; the null vector before a pick
    const TQuOwned<VOxDisplayList>& GetSMxUserObj() const { return m_displayList; } // the line

private:
    struct Reference
    {
        PkGeVector3d direction;
        PkGePoint3d point;
    };
    std::optional<Reference> ProcessSelection(const SmartPtr<ZOxSelection>& selection) const;

    PkGeMatrix3d m_base;
    EAxisType m_axis;
    PkGeVector3d m_direction;
    ZOxSelectionFilter m_ownFilter;
    TQuOwned<VOxDisplayList> m_displayList;
    std::unique_ptr<VOxDLViewObserver> m_observer; // while the step runs
};
