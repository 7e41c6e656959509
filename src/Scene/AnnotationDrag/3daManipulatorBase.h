// The base of the drags of annotations: of their texts, leaders and anchors.
//
// A copy moves, which is seen in place of the annotation and of what goes with it; the model stays as it is. At the end
// the edit listener asks for a request, and executes what everything that was dragged together requests as one undo
// step.
#pragma once

#include "QvSrv/Annotation/AnnoUtil.h"
#include "Scene/Annotation/3daSelection.h"
#include "VO/Manipulator.h"
#include "pkge232/Curves3d.h"

class QVx3dXfmTransientPreview;

class QVx3daManipulatorBase : public VOxManipulator
{
public:
    enum ECursor : uint32_t
    {
        Follows = 4120,
        Stuck = 2932, // a release changes nothing
    };

    QVx3daManipulatorBase(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node, VOxSelection::EClass rank);
    ~QVx3daManipulatorBase() override;

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    SmartPtr<ZOxChangeRequest> GetRequest() final; // null: the drag has changed nothing

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override; // of the annotation's kind
    uint32_t GetPromptCursor() override { return m_cursor; }

    const TQuRef<QVx3DAnnotationNode>& GetNode() const { return m_node; }
    // The drag moves the annotation, and not a part of it: others that are selected go along.
    virtual bool MovesWhole() const { return false; }
    void SetShowAnnotationPlane(bool isShown) { m_showsPlane = isShown; } // during the drag; usually it is

protected:
    // --- What the kinds of drags differ in. All points are in the coordinates of the component.
    // Where it is grabbed; nothing: there is nothing to drag.
    virtual std::optional<PkGePoint3d> FindGrip() = 0;
    // The cursor is over this point of the annotation's plane, or, with the way from there to the grip, the grip is.
    virtual void MoveGrip(const PkGePoint3d& /*grip*/) {}
    // Drags that don't go along the plane override this one. False: there is no such place, and the copy stays.
    virtual bool Move(const PkGeLine3d& ray);
    virtual SmartPtr<ZOxChangeRequest> MakeRequest() const = 0; // only asked when the copy has moved
    virtual void AddGuides(VOxDisplayList& /*list*/) const {}   // what else is seen during the drag

    TQuRef<ZEx3DAnnotation> GetAnnotation() const { return m_node ? m_node->GetAnnotation() : nullptr; }
    QVx3daAnnoUtil& GetUtil() const { return *m_util; } // the copy, from the start of the drag on
    PkGePoint3d GetPickedPoint() const;                 // in the annotation

private:
    void Show(bool isShown); // the annotation itself
    void DrawCopy() const;
    void Finish();

    TQuRef<QVx3DAnnotationNode> m_node;
    SmartPtr<QVx3daAnnoUtil> m_util;
    std::unique_ptr<QVx3dXfmTransientPreview> m_preview; // only during a drag
    PkGeMatrix3d m_toComponent;                          // from the scene
    PkGeVector3d m_grabOffset;                           // from where the ray meets the plane to the grip
    bool m_isPlaneSeen = true;                           // under the mouse
    uint32_t m_cursor = Follows;
    bool m_showsPlane = true;
    bool m_hasEnded = false; // and its request is still to be made
};
