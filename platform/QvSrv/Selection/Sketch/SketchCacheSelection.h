// Selections in sketches that are shown from stored graphics, before their model is loaded.
#pragma once

#include "QvSrv/Selection/CachedSelInterface.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"

class WUxCacheCurveSelection : public WUxCurveSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxCurveSelection)

public:
    WUxCacheCurveSelection(const TQuRef<KYxPlanarSketch>& sketch, KYxCurve2::EGeometryType type,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxCurveSelection(sketch, {}, path, point), m_type(type)
    {
    }
    WUxCacheCurveSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                           const VOxScenePath& cachePath);

    KYxCurve2::EGeometryType GetGeometryType() const { return m_type; }

private:
    KYxCurve2::EGeometryType m_type;
};

class WUxCachePointSelection : public WUxPointSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxPointSelection)

public:
    using WUxPointSelection::WUxPointSelection;
    // A point of the sketch, or the end or middle of a curve at which the item was picked. The middle is no object.
    WUxCachePointSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                           const VOxScenePath& cachePath);

    bool IsHealthy() const override { return GetSketch() && GetPath().IsValid(); }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    std::wstring GetTypeName() const override;
};

class WUxCacheDimensionSelection : public WUxDimensionSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(WUxDimensionSelection)

public:
    using WUxDimensionSelection::WUxDimensionSelection;
    WUxCacheDimensionSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                               const VOxScenePath& cachePath);
};
