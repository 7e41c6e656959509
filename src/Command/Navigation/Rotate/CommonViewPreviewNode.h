// The glass cube around the camera's target. Each of its edges, arrows and arcs stands for a view.
#pragma once

#include "VOData/DLSelection.h"
#include "VOData/DisplayListNode.h"

class QVxCommonViewPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxCommonViewPreviewNode)

public:
    QVxCommonViewPreviewNode();

    // Where the cube stands depends on the view that shows it.
    const PkGeMatrix3d& Matrix(VOxSceneContext* = nullptr) const override { return m_placement; }
    void SetPlacement(const PkGeMatrix3d& placement) { m_placement = placement; }
    bool IsViewDependent() override { return true; }

    static bool FindCornerDirection(const PkGeVector3d& direction, PkGeVector3d& diagonal);
    static bool IsAxisAlignedPair(const PkGeVector3d& a, const PkGeVector3d& b); // along two different axes
    static bool IsRotationSelection(const SmartPtr<ZOxSelection>& selection);    // an arc: the view turns

    // --- For other modules
    // An edge or an arrow: the model is seen from there.
    static bool IsViewDirectionSelection(const SmartPtr<ZOxSelection>& selection);

private:
    void AddEdges(VOxDisplayList& list);
    void AddFaces(VOxDisplayList& list);
    void AddArrows(VOxDisplayList& list);
    void AddArcs(VOxDisplayList& list);

    PkGeMatrix3d m_placement;
};

// What an item of the cube stands for.
class QVxCVProxy : public VOxDLModelProxy
{
    TQU_META(QVxCVProxy)

public:
    QVxCVProxy(const PkGeVector3d& direction, double angle) : direction(direction), angle(angle) {}

    void Draw(VOxGraphicsContext* graphics) override;

    const PkGeVector3d direction; // from the middle of the cube
    const double angle;           // of a turn about it
};
