// Selections of the faces and edges of meshes that say where something can be placed on them.
#pragma once

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/OriginSelection.h"

template <class Base> class QVxOriginMeshSelectionBase : public Base, public QVxOriginSelectionInterface
{
public:
    PkGeMatrix3d NetMatrix() const override { return this->NetXform(); }
    bool HasOrigin() const override { return this->GetBodyNode() && this->GetEntity(); }

    using Base::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override
    {
        return Base::IsEqual(other) && HasSameOrigin(other);
    }
    void Draw(VOxGraphicsContext* context, bool isPreview) override
    {
        if (DrawsGeometry())
            Base::Draw(context, isPreview);
        DrawOrigin(context);
    }

protected:
    using Base::Base;
    PkGePoint3d GetFreePoint() const override { return this->ClosestPoint(); }
};

class QVxOriginMeshFaceSelection : public QVxOriginMeshSelectionBase<QVxMeshFaceSelectionBase>
{
    DECLARE_SELECTION(QVxMeshFaceSelectionBase)

public:
    explicit QVxOriginMeshFaceSelection(const QVxMeshFaceSelection& pick);

    PkGeVector3d Direction() const override { return GetNormal(); }
    std::vector<PkGePoint3d> SnapPoints() const override; // its corners, and the middles of its edges
};

class QVxOriginMeshEdgeSelection : public QVxOriginMeshSelectionBase<QVxMeshEdgeSelectionBase>
{
    DECLARE_SELECTION(QVxMeshEdgeSelectionBase)

public:
    explicit QVxOriginMeshEdgeSelection(const QVxMeshEdgeSelection& pick);

    PkGeVector3d Direction() const override;
    std::vector<PkGePoint3d> SnapPoints() const override; // its ends and its middle
};
