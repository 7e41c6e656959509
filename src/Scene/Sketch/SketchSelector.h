// Makes what plane sketches show pickable: points, curves and places on them, dimensions, constraint glyphs and texts.
#pragma once

#include "VOData/DisplayListSelector.h"
#include "ky/Sketch/PlanarSketch.h"

class KYxSketchOccGeom;

class WUxSketchSelector : public VOxDisplayListSelector
{
public:
    explicit WUxSketchSelector(const TQuRef<KYxPlanarSketch>& sketch) : m_sketch(sketch) {}

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    // A curve can give two selections: itself and its midpoint.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;

private:
    SmartPtr<VOxSelection> MakeSelection(VOxDisplayListItem& item, const VOxScenePath& path,
                                         const ZOxSelectionFilter& filter, const PkGePoint3d& point) const;
    SmartPtr<VOxSelection> MakeInContext(VOxDisplayListItem& item, const VOxDLSelectionContext& context,
                                         const PkGePoint3d& point) const;
    SmartPtr<VOxSelection> MakeMidpoint(const KYxSketchOccGeom& curve, const VOxDLSelectionContext& context,
                                        const PkGePoint3d& point) const; // null when the pick isn't near it

    TQuRef<KYxPlanarSketch> m_sketch;
};
