// Selections in space sketches that are shown from stored graphics, before their model is loaded.
#pragma once

#include "QvSrv/Selection/Sketch3dSelection.h"
#include "QvSrv/Selection/SketchCacheSelection.h"

class J4xCacheCurveSelection : public J4xCurveSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(J4xCurveSelection)

public:
    enum EGeometryType : uint32_t // stored graphics hold the numbers
    {
        Other = 0,
        Line = 1,
        Circle = 2,
        Ellipse = 3,
        Spline = 4,
    };

    J4xCacheCurveSelection(const TQuRef<KYxSketch3d>& sketch, EGeometryType type, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : J4xCurveSelection(sketch, {}, path, point), m_type(type)
    {
    }

    EGeometryType GetGeometryType() const { return m_type; }

private:
    EGeometryType m_type;
};

class J4xCachePointSelection : public J4xPointSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(J4xPointSelection)

public:
    using J4xPointSelection::J4xPointSelection;
};
