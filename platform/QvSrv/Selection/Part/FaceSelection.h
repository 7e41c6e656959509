// Selections of the faces of parts, and of points on them.
#pragma once

#include "QvSrv/Selection/Part/BodyNodeSelection.h"

#include <optional>

class QIxFaceSelectionBase : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

public:
    bool IsPlanarFace() const { return GetGeomType() == Plane; }

    // In the coordinates of the part, as far as the face has them.
    std::optional<PkGeVector3d> GetNormal() const; // of a plane, to the outside
    std::optional<PkGeLine3d> GetAxis() const;     // of a cylinder, cone or torus
    std::optional<PkGePoint3d> GetCenter() const;  // of a sphere or torus

protected:
    using QIxBodyNodeSelection::QIxBodyNodeSelection;
};

class QIxFaceSelection : public QIxFaceSelectionBase
{
    DECLARE_SELECTION(QIxFaceSelectionBase)

public:
    QIxFaceSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                     const PkGePoint3d& point);

    bool ExcludeManipulatorFromIsEqual() const override { return true; } // a command may let the user drag a face
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};

// A free point of a face: where it was picked.
class QIxFacePointSelection : public QIxFaceSelectionBase
{
    DECLARE_SELECTION(QIxFaceSelectionBase)

public:
    QIxFacePointSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                          const PkGePoint3d& point);

    using QIxFaceSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
};
