// Makes what space sketches show pickable: points, curves and places on them, dimensions and constraint glyphs.
#pragma once

#include "VOData/DisplayListSelector.h"
#include "ky/Sketch3d/Sketch3d.h"

// Serves one space sketch: it makes a selection from a picked item by the type of its model proxy,
// and gives it out only if the filter qualifies it.
class J4xSketch3dSelector : public VOxDisplayListSelector
{
public:
    explicit J4xSketch3dSelector(const TQuRef<KYxSketch3d>& sketch) : m_sketch(sketch) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    SmartPtr<VOxSelection> MakeSelection(VOxDisplayListItem& item, const VOxDLSelectionContext& context,
                                         const PkGePoint3d& point) const;
    // Null only for a null curve; otherwise the filter and the picked point decide which of three
    // selections it is.
    SmartPtr<VOxSelection> MakeOfCurve(const TQuRef<KYxCurve3>& curve, const VOxDLSelectionContext& context,
                                       const PkGePoint3d& point) const;

    TQuRef<KYxSketch3d> m_sketch;
};
