// The plane of a sketch as something that can be selected.
#pragma once

#include "VOData/Selection.h"
#include "ky/Sketch/PlanarSketch.h"

class WUxSketchPlaneSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The path ends with the node that shows the plane.
    WUxSketchPlaneSelection(const TQuRef<KYxPlanarSketch>& sketch, const VOxScenePath& path, const PkGePoint3d& point)
        : VOxSelection(path, point), m_sketch(sketch)
    {
    }

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override { return {}; } // it has no size in the scene

protected:
    std::wstring GetNameInModel() const override;

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};
