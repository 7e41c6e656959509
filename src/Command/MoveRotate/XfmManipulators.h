// Drag the parts of the triad with which something is moved and turned. Each step shows its values in the mini-toolbar
// and changes the pending transforms.
#pragma once

#include "Command/MoveRotate/XfmMoveData.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "QvSrv/Drag/Dragger.h"
#include "Scene/Edit/TriadDragManipulator.h"

#include <optional>

class QVx3dXfmDlgState;

class QVx3dXfmManipulator : public QVxTriadDragManipulator
{
public:
    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    SmartPtr<VOxSelection> GetSelection() const override { return m_selection; }

protected:
    using T = WAxTriadTypes;
    using EHotZoneKind = QVx3dXfmTriadSelection::EHotZoneKind;

    QVx3dXfmManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data, EHotZoneKind kind, UINT cursor, UINT prompt);

    std::unique_ptr<QVx3dXfmTransientPreview> ReplaceTriad(const PkGeMatrix3d& toScene) override;
    void RestoreTriad() override;
    const PkGeMatrix3d& GetPlacement() const override { return m_data.pendingTriadXform; }
    void OnMoved() override;
    virtual void Finish() {}

    T::EHotZone GetHotZone() const { return m_selection->HotZone(); }

    QVx3dXfmDlgState& m_state;
    QVx3dXfmMoveData& m_data;

private:
    EHotZoneKind m_kind; // of the parts that it drags
    SmartPtr<QVx3dXfmTriadSelection> m_selection;
};

class QVx3dXfmAxialMoveManipulator : public QVx3dXfmManipulator
{
public:
    QVx3dXfmAxialMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialMoveDragger> m_dragger;
};

class QVx3dXfmAxialRotateManipulator : public QVx3dXfmManipulator
{
public:
    QVx3dXfmAxialRotateManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

class QVx3dXfmPlanarMoveManipulator : public QVx3dXfmManipulator
{
public:
    QVx3dXfmPlanarMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxPlanarMoveDragger> m_dragger;
};

class QVx3dXfmFreeMoveManipulator : public QVx3dXfmManipulator
{
public:
    QVx3dXfmFreeMoveManipulator(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data);

    // Not while the user types where the origin goes.
    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;
    void Finish() override { m_data.originInputMode = QVx3dXfmMoveData::NoOriginInput; }

private:
    std::optional<QVxFreeMoveDragger> m_dragger;
};
