// Drag the rectangle as which a work plane is shown.
#pragma once

#include "Scene/Work/DragPreview.h"
#include "VO/Manipulator.h"
#include "pkge232/Curves3d.h"

class QVxWorkplaneManipViewObserver : public QVxDragPreview
{
public:
    using QVxDragPreview::QVxDragPreview;

    PkGePoint3d lowerLeft, upperRight; // of the rectangle as it is dragged, in the plane's own coordinates
};

// The base: shows the rectangle, and makes the request for it.
class QVxWorkplaneManipulator : public VOxManipulator
{
public:
    explicit QVxWorkplaneManipulator(VOxSelection* selection) : VOxManipulator(VOxSelection::Point, selection) {}

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;

protected:
    virtual void Move(QVxWorkplaneManipViewObserver& preview, const PkGeVector3d& delta) = 0;

private:
    std::unique_ptr<QVxWorkplaneManipViewObserver> m_preview; // only during a drag
    PkGeMatrix3d m_toPlane;                                   // from the scene
};

class QVxWorkplaneMover : public QVxWorkplaneManipulator
{
public:
    using QVxWorkplaneManipulator::QVxWorkplaneManipulator;

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    void Move(QVxWorkplaneManipViewObserver& preview, const PkGeVector3d& delta) override;
};

// Moves one corner. With Alt held at the start, and always in assemblies, the opposite corner mirrors it.
class QVxWorkplaneStretcher : public QVxWorkplaneManipulator
{
public:
    QVxWorkplaneStretcher(VOxSelection* selection, uint32_t corner)
        : QVxWorkplaneManipulator(selection), m_corner(corner)
    {
    }

    using QVxWorkplaneManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    void Move(QVxWorkplaneManipViewObserver& preview, const PkGeVector3d& delta) override;

private:
    uint32_t m_corner; // QVxWorkplaneNode::EItem
    bool m_isSymmetric = false;
};
