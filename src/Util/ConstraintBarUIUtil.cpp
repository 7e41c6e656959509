#include "Util/ConstraintBarUIUtil.h"

#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/SketchSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "VOData/DLSelection.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

#include <algorithm>

using qvsrv::QVxUtil;

namespace {
template <class Marker> bool Has(const KYxObject& object)
{
    return bool(TQu::FindAttribute<Marker>(object));
}

// Those of the geometry and of the points that it is drawn through, as far as they may have one.
std::vector<TQuRef<KYxGeometry2>> GetPlacesOfDots(const TQuRef<KYxGeometry2>& geometry)
{
    std::vector<TQuRef<KYxGeometry2>> places;
    if (const auto curve = TQuRefCast<KYxCurve2>(geometry))
        places.assign(curve->GetPoints().begin(), curve->GetPoints().end());
    else
        places.push_back(geometry);
    std::erase_if(places, [](const TQuRef<KYxGeometry2>& each) { return !QVxSketchUtil::IsToShowDot(each); });
    return places;
}

bool IsOfDot(uint32_t type)
{
    return type == KYxConstraint2Type::PointOnCurve || type == KYxConstraint2Type::PointOnPoint;
}
} // namespace

// --- Plane sketches --------------------------------------------------------------------------------------------------

void QVxConstraintBarUIUtil::AddShowConstraintBoxAttr(const TQuRef<KYxGeometry2>& geometry,
                                                      const TQuRef<KYxPlanarSketch>& sketch, TQuSegment* segment,
                                                      std::vector<TQuRef<KYxAttribute>>& added)
{
    if (!geometry || !sketch || !segment)
        return;
    bool hasGlyphInBar = false;
    for (const TQuRef<KYxConstraint2>& constraint : QVxUtil::GetDisplayConstraints(*sketch, *geometry)) {
        if (!QVxUtil::IsIntersectedConstraint(*constraint)) {
            constraint->SetFlag(KYxConstraint2::GlyphShown);
            hasGlyphInBar = true;
        } else if (!Has<QVxGeoConstraintStateAttr>(*constraint))
            added.push_back(KYxNewAttribute<QVxGeoConstraintStateAttr>(*constraint, *segment));
    }
    if (hasGlyphInBar)
        added.push_back(KYxNewAttribute<QVxGeoConstraintStateAttr>(*geometry, *segment));
    if (geometry->IsGeomFlagOn(KYxGeometry2::Projected) && !Has<QVxShowConstraintBoxAttr>(*geometry))
        added.push_back(KYxNewAttribute<QVxShowConstraintBoxAttr>(*geometry, *segment));
    for (const TQuRef<KYxGeometry2>& place : GetPlacesOfDots(geometry))
        if (!Has<QVxShowCoincidentDotAttr>(*place))
            added.push_back(KYxNewAttribute<QVxShowCoincidentDotAttr>(*place, *segment));
}

bool QVxConstraintBarUIUtil::HasBoxToShow(const TQuRef<KYxGeometry2>& geometry)
{
    const TQuRef<KYxPlanarSketch> sketch = geometry ? geometry->GetPlanarSketch() : nullptr;
    if (!sketch)
        return false;
    const auto isMissing = [&](const TQuRef<KYxConstraint2>& constraint) {
        return QVxUtil::IsIntersectedConstraint(*constraint) ? !Has<QVxGeoConstraintStateAttr>(*constraint)
                                                             : !Has<QVxGeoConstraintStateAttr>(*geometry);
    };
    const bool isProjectedPoint = TQuRefCast<KYxPoint2>(geometry) && geometry->IsGeomFlagOn(KYxGeometry2::Projected);
    return std::ranges::any_of(QVxUtil::GetDisplayConstraints(*sketch, *geometry), isMissing) ||
           (isProjectedPoint && !Has<QVxShowConstraintBoxAttr>(*geometry)) ||
           std::ranges::any_of(GetPlacesOfDots(geometry),
                               [](const auto& place) { return !Has<QVxShowCoincidentDotAttr>(*place); });
}

// --- Dots ------------------------------------------------------------------------------------------------------------

bool QVxConstraintBarUIUtil::IsCoincidentBox(const VOxDLSelection* glyph)
{
    const SmartPtr<VOxDLModelProxy> proxy = glyph ? glyph->GetModelProxy() : nullptr;
    const auto* plane = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get());
    return plane && IsOfDot(plane->GetConstraintType());
}

void QVxConstraintBarUIUtil::HideTooltip(const SmartPtr<ZOxSelectionSet>& selections)
{
    if (!selections)
        return;
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        const auto* drawn = dynamic_cast<const WUxSketchGeomSelection*>(selection.get());
        const TQuRef<KYxGeometry2> geometry = drawn ? drawn->GetGeometry() : nullptr;
        const TQuRef<KYxPlanarSketch> sketch = geometry ? geometry->GetPlanarSketch() : nullptr;
        if (!sketch)
            continue;
        if (!sketch->HasState(KYxPlanarSketch::Edited))
            return;
        const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry);
        if (!dot || !dot->IsTooltipShown())
            continue;
        dot->ShowTooltip(false);
        QVxUtil::UpdateScene(sketch);
        if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
            view->InvalidateView(4, true);
        return;
    }
}

void QVxConstraintBarUIUtil::TurnOffToolTip(const std::vector<SmartPtr<ZOxSelection>>& selections)
{
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        const auto* glyph = dynamic_cast<const VOxDLSelection*>(selection.get());
        if (!IsCoincidentBox(glyph))
            continue;
        const SmartPtr<VOxDLModelProxy> proxy = glyph->GetModelProxy();
        const auto* plane = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get());
        if (const auto point = TQuRefCast<KYxPoint2>(plane->GetGeometry()))
            if (const auto dot = TQu::FindAttribute<QVxShowCoincidentDotAttr>(*point))
                dot->ShowTooltip(false);
    }
}
