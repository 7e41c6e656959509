// The steps in which the user places a triad anew by geometry: its origin at a point, an axis along a line, or across a
// plane.
#pragma once

#include "Command/MoveRotate/XfmMoveData.h"
#include "Scene/Selector/SelectorState.h"

class QVx3dXfmDlgState;

struct QVx3dXfmPlacement
{
    PkGeMatrix3d triad, object;
};

// Turns an axis of the triad along the direction, or against it if that is nearer. The object turns with it.
QVx3dXfmPlacement AlignTriadToDirection(QVx3dXfmMoveData::EAxisType axis, PkGeVector3d direction,
                                        const QVx3dXfmPlacement& start);
// The origin stays, and so does, as far as possible, the plane of that other axis that leans less against the new one.
PkGeMatrix3d BuildAlignedTriadXform(QVx3dXfmMoveData::EAxisType axis, const PkGeVector3d& direction,
                                    const PkGeMatrix3d& triad);

class QVx3dXfmReferenceSelectorState : public QVxSelectorState
{
public:
    ~QVx3dXfmReferenceSelectorState() override;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

protected:
    QVx3dXfmReferenceSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data, UINT prompt);

    virtual void AddFilters(ZOxSelectionFilter& filter) const = 0;
    // Where the picked geometry puts triad and object; nothing when it can't be used.
    virtual std::optional<QVx3dXfmPlacement> GetPlacement(const SmartPtr<VOxSelection>& reference) const;

    QVx3dXfmDlgState& m_state;
    QVx3dXfmMoveData& m_data;

private:
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};

class QVx3dXfmPointSelectorState : public QVx3dXfmReferenceSelectorState
{
public:
    QVx3dXfmPointSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void AddFilters(ZOxSelectionFilter& filter) const override;
    std::optional<QVx3dXfmPlacement> GetPlacement(const SmartPtr<VOxSelection>& reference) const override;
};

class QVx3dXfmLineSelectorState : public QVx3dXfmReferenceSelectorState
{
public:
    QVx3dXfmLineSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void AddFilters(ZOxSelectionFilter& filter) const override;
};

class QVx3dXfmPlaneSelectorState : public QVx3dXfmReferenceSelectorState
{
public:
    QVx3dXfmPlaneSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void AddFilters(ZOxSelectionFilter& filter) const override;
};
