// Selections of blocks as a whole, where a sketch shows them.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "ky/Sketch/RigidSetInstance2.h"

class QVxSketchRigidSetInstSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    // The path ends with the node of the instance.
    QVxSketchRigidSetInstSelection(const TQuRef<KYxPlanarSketch>& sketch, const VOxScenePath& path,
                                   const PkGePoint3d& point);

    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    const TQuRef<KYxRigidSetInstance2>& GetSketchRigidSetInst() const { return m_instance; }
    // The geometry inside the block that was hit; it may be empty.
    const KYxSketchOccGeom& GetSelectedInstanceGeom() const { return m_selectedGeometry; }
    void SetSelectedInstanceGeom(const KYxSketchOccGeom& geometry) { m_selectedGeometry = geometry; }

    TQuRef<KYxNode> GetNode() const override { return m_instance; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxRigidSetInstance2> m_instance;
    KYxSketchOccGeom m_selectedGeometry;
};
