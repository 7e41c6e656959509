// Drag the plane under the model while it is edited: its edges and corners, and the triad at its origin.
#pragma once

#include "Command/GroundPlane/GroundPlaneSelection.h"
#include "Command/UCS/UCSTriadSelection.h"
#include "Jo/SeenPlane.h"
#include "QvSrv/Drag/Dragger.h"
#include "VO/Manipulator.h"

class VOxGroundPlane;

// What the drags change. The view follows at once.
class QVxGroundPlaneDragTarget
{
public:
    virtual ~QVxGroundPlaneDragTarget() = default;

    virtual const VOxGroundPlane& GetGroundPlane() const = 0;
    virtual void SetExtents(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight) = 0; // in its coordinates
    virtual PkGePoint3d GetOrigin() const = 0;                                                // in those of the model
    virtual void SetOrigin(const PkGePoint3d& origin) = 0;
    virtual void EndOriginDrag() = 0; // that of the triad's origin
};

class QVxGroundPlaneStretcher : public VOxManipulator
{
public:
    QVxGroundPlaneStretcher(QVxGroundPlaneDragTarget& target, QVxGroundPlaneSelection* selection)
        : VOxManipulator(VOxSelection::Point, selection), m_target(target), m_item(selection->GetItemId())
    {
    }

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override; // at the nearest lines of the grid towards the origin
    bool CancelDrag(VOxGraphicsContext* context) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

private:
    struct Extents
    {
        PkGePoint3d lowerLeft, upperRight;
    };

    QVxGroundPlaneDragTarget& m_target;
    QVxGroundPlaneSelection::EItem m_item;
    PkGeMatrix3d m_toPlane; // from the model
    JOxSeenDrag m_drag;
    Extents m_start, m_current;
};

// The origin of the triad moves freely, its other parts along their axis. Those without one don't move.
class QVxGroundPlaneTriadMover : public VOxManipulator
{
public:
    QVxGroundPlaneTriadMover(QVxGroundPlaneDragTarget& target, CGUCSTriadSelection* selection)
        : VOxManipulator(VOxSelection::Point, selection), m_target(target), m_zone(selection->HotZone())
    {
    }

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override { return EndDrag(context); } // it stays where it is
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

    // From the coordinates of the triad to those of the plane: its Y axis points along the plane's X axis.
    static PkGeMatrix3d GetTriadMatrix();

private:
    QVxGroundPlaneDragTarget& m_target;
    CGUCSTriadNode::EHotZone m_zone;
    PkGePoint3d m_start;
    std::optional<QVxAxialMoveDragger> m_alongAxis;
    std::optional<QVxFreeMoveDragger> m_freely;
};
