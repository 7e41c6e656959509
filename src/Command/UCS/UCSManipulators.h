// Drag the parts of the triad with which a coordinate system is placed. Each step changes the placement, and shows
// beside the cursor how far it went.
#pragma once

#include "Command/UCS/UCSTriadSelection.h"
#include "QvSrv/Drag/Dragger.h"
#include "Scene/Edit/TriadDragManipulator.h"

#include <optional>

class CGUCSPlacementData;
class QVxCGUCSState;

class CGUCSManipulator : public QVxTriadDragManipulator
{
public:
    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    SmartPtr<VOxSelection> GetSelection() const override { return m_selection; }

protected:
    CGUCSManipulator(QVxCGUCSState& owner, CGUCSTriadNode::EKind kind, UINT cursor, UINT prompt);

    std::unique_ptr<QVx3dXfmTransientPreview> ReplaceTriad(const PkGeMatrix3d& toScene) override;
    void RestoreTriad() override;
    const PkGeMatrix3d& GetPlacement() const override;

    CGUCSPlacementData& GetPlacementData() const;
    PkGeVector3d GetDirection() const; // of the axis that is dragged

    QVxCGUCSState& m_owner;
    CGUCSTriadNode::EHotZone m_zone = CGUCSTriadNode::None; // that is dragged: the triad itself is gone meanwhile

private:
    CGUCSTriadNode::EKind m_kind; // of the parts that it drags
    SmartPtr<CGUCSTriadSelection> m_selection;
};

class CGUCSAxialMoveManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSAxialMoveManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialMoveDragger> m_dragger;
};

class CGUCSAxialRotateManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSAxialRotateManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxAxialRotateDragger> m_dragger;
};

class CGUCSFreeMoveManipulator : public CGUCSManipulator
{
public:
    explicit CGUCSFreeMoveManipulator(QVxCGUCSState& owner);

protected:
    void Begin(const PkGeLine3d& ray) override;
    bool Step(const PkGeLine3d& from, const PkGeLine3d& to) override;

private:
    std::optional<QVxFreeMoveDragger> m_dragger;
    uint32_t m_lastShown = 0; // milliseconds
};
