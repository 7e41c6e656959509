// Selections of what is round on a mesh. They stand for a pick of one of the pieces.
#pragma once

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Part/RoundSelection.h"
#include "Vy-Qoj/MeshRounds.h"

// All edges along a circle.
class QVxMeshArcSelection : public QVxMeshEdgeSelection
{
    DECLARE_SELECTION(QVxMeshEdgeSelection)

public:
    QVxMeshArcSelection(const QVxMeshBodyNodeSelection& pick, const VYxMeshArc& arc)
        : QVxMeshEdgeSelection(pick.GetBodyNode(), pick.GetFacets(), pick.GetPath(), pick.ClosestPoint(),
                               pick.GetPickTolerance()),
          m_arc(arc)
    {
    }

    const VYxMeshArc& GetArc() const { return m_arc; }

    EGeomType GetGeomType() const override { return Circle; }
    using QVxMeshEdgeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return m_arc.curve.copy(); }

private:
    VYxMeshArc m_arc;
};

using QVxMeshEdgeCenterPointSelection = QVxCenterSelection<QVxMeshArcSelection>;
using QVxMeshEdgeArcRadiusSelection = QVxRadiusSelection<QVxMeshArcSelection>;

template <> const VOxSelectionRecord QVxMeshEdgeCenterPointSelection::kRecord;
template <> const VOxSelectionRecord QVxMeshEdgeArcRadiusSelection::kRecord;

// All faces of a cylinder.
class QVxMeshCylinderSelection : public QVxMeshFaceSelection
{
    DECLARE_SELECTION(QVxMeshFaceSelection)

public:
    QVxMeshCylinderSelection(const QVxMeshBodyNodeSelection& pick, const VYxMeshCylinder& cylinder)
        : QVxMeshFaceSelection(pick.GetBodyNode(), pick.GetFacets(), pick.GetPath(), pick.ClosestPoint(),
                               pick.GetPickTolerance()),
          m_cylinder(cylinder)
    {
    }

    const VYxMeshCylinder& GetCylinder() const { return m_cylinder; }

    EGeomType GetGeomType() const override { return Cylinder; }
    using QVxMeshFaceSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return vyx::make_surface(m_cylinder); }
    VYxShape MakeShape() const override;

private:
    VYxMeshCylinder m_cylinder;
};

class QVxMeshAxisSelection : public QVxMeshCylinderSelection
{
    DECLARE_SELECTION(QVxMeshFaceSelectionBase)

public:
    using QVxMeshCylinderSelection::QVxMeshCylinderSelection;

    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override { return GetCylinder().axis.copy(); } // without ends
};

// What is round there as a whole. Null when the pick is no piece of that.
SmartPtr<QVxMeshBodyNodeSelection> QVxFindRoundOnMesh(const QVxMeshBodyNodeSelection& pick);
_GeomId QVxGetIdOnMesh(const QVxMeshBodyNodeSelection& pick); // finds it again, also what is round as a whole
