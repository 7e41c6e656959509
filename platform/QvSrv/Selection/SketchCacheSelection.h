// Selections in sketches that are shown from stored graphics, before their model is loaded.
#pragma once

#include "QvSrv/Selection/SketchConstraintSelection.h"
#include "QvSrv/Selection/SketchGeomSelections.h"

// What a selection of stored graphics knows beside what it is.
class QVxCachedSelInterface
{
public:
    virtual ~QVxCachedSelInterface() = default;

    virtual std::unique_ptr<PkGeCurve3d> GetOccTreeCurve() const { return nullptr; } // null when it isn't stored
};

class WUxCacheCurveSelection : public WUxCurveSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxCurveSelection)

public:
    WUxCacheCurveSelection(const TQuRef<KYxPlanarSketch>& sketch, KYxCurve2::EGeometryType type,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxCurveSelection(sketch, {}, path, point), m_type(type)
    {
    }

    KYxCurve2::EGeometryType GetGeometryType() const { return m_type; }

private:
    KYxCurve2::EGeometryType m_type;
};

class WUxCachePointSelection : public WUxPointSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxPointSelection)

public:
    using WUxPointSelection::WUxPointSelection;
};

class WUxCacheDimensionSelection : public WUxDimensionSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxDimensionSelection)

public:
    using WUxDimensionSelection::WUxDimensionSelection;
};
