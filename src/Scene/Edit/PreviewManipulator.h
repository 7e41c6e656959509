// The base of drags that show how the dragged thing is going to be.
//
// It keeps the preview in the active view, hands the way of the mouse on in the coordinates of the dragged node, and
// asks for the request when the drag has ended. The edit listener executes what everything that was dragged together
// requests, as one undo step.
#pragma once

#include "Jo/SeenPlane.h"
#include "VO/Manipulator.h"
#include "pkge232/Curves3d.h"

class QVx3dXfmTransientPreview;
class VOxDisplayList;

class QVxPreviewManipulator : public VOxManipulator
{
public:
    explicit QVxPreviewManipulator(VOxSelection* selection);
    ~QVxPreviewManipulator() override;

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) final;
    SmartPtr<ZOxChangeRequest> GetRequest() final;

protected:
    // False: there is nothing to drag. The context may be null.
    virtual bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) = 0;
    virtual void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) = 0;
    virtual SmartPtr<ZOxChangeRequest> MakeRequest() const = 0; // null: the model stays as it is
    // In the coordinates of the node: where that isn't seen, nothing moves. None: the mouse drags along an axis.
    virtual std::optional<PkGePlane> FindPlaneOfDrag() const;

private:
    std::unique_ptr<QVx3dXfmTransientPreview> m_preview; // only during a drag
    PkGeMatrix3d m_toNode;                               // from the scene
    JOxSeenDrag m_drag;
    bool m_hasEnded = false; // and its request is still to be made
};
