// Selections in space sketches that are shown from stored graphics, before their model is loaded.
#pragma once

#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchCacheSelection.h"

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
    J4xCacheCurveSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                           const VOxScenePath& cachePath);

    EGeometryType GetGeometryType() const { return m_type; }

private:
    EGeometryType m_type;
};

class J4xCachePointSelection : public J4xPointSelection, public QVxCachedSelInterface
{
    DECLARE_SELECTION(J4xPointSelection)

public:
    using J4xPointSelection::J4xPointSelection;
    // A point of the sketch, or the end or middle of a curve at which the item was picked. The middle is no object.
    J4xCachePointSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                           const VOxScenePath& cachePath);

    bool IsHealthy() const override { return GetSketch3d() && GetPath().IsValid(); }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    std::wstring GetTypeName() const override;
};
