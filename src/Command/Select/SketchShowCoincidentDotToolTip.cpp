/*
 * Opens and closes the tooltip on the coincidence dot of the sketch geometry under the mouse, one
 * at a time. OnSelect turns the candidate into the geometry that may carry a dot, and ShowTip
 * finds the dot's attribute, switches its tooltip and redraws. m_geometry links the calls: it is
 * set only when ShowTip has opened a tooltip, and the later callbacks use it to keep or close that
 * one.
 */
#include "Command/Select/SketchShowCoincidentDotToolTip.h"

#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "Util/ConstraintBarUIUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>

namespace {
bool IsCoincidentBox(const SmartPtr<ZOxSelection>& selection)
{
    return QVxConstraintBarUIUtil::IsCoincidentBox(dynamic_cast<const VOxDLSelection*>(selection.get()));
}

// What stands in the sketch for the geometry of a block that was hit.
TQuRef<KYxGeometry2> FindInBlock(const SmartPtr<ZOxSelection>& selection)
{
    const auto* block = dynamic_cast<const QVxSketchRigidSetInstSelection*>(selection.get());
    return block ? KYxIGeometry2(block->GetSelectedInstanceGeom()).FindGeomOrInstGeom() : nullptr;
}

// The dot of a line in space stands for its middle.
bool IsPickedInMiddle(const J4xCurveSelection& selection)
{
    constexpr double kNear = 0.1;
    const std::unique_ptr<PkGeCurve3d> curve = selection.GetCurve() ? selection.GetCurve()->GetCurve() : nullptr;
    const auto* line = dynamic_cast<const PkGeLineSeg3d*>(curve.get());
    // For a line from 0 to 10 along x, a pick at 5.05 is 0.05 from the middle and counts; one at
    // 5.2 doesn't. Curves of another kind never do.
    return line && line->midPoint().distanceTo(selection.ClosestPoint()) < kNear;
}

// What may have a dot where the selection was picked.
TQuRef<KYxNode> FindPlaceOfDot(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto* point = dynamic_cast<const WUxPointSelection*>(selection.get()))
        return point->GetPoint();
    if (const auto* point = dynamic_cast<const J4xPointSelection*>(selection.get()))
        return point->GetPoint();
    if (const auto* curve = dynamic_cast<const J4xCurveSelection*>(selection.get()))
        return IsPickedInMiddle(*curve) ? curve->GetGeometry() : nullptr;
    // Geometry in a block counts only if it is a point; the cast leaves nothing of its lines.
    return TQuRefCast<KYxPoint2>(FindInBlock(selection));
}

TQuRef<KYxNode> FindGeometry(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto* drawn = dynamic_cast<const WUxSketchGeomSelection*>(selection.get()))
        return drawn->GetGeometry();
    if (const auto* drawn = dynamic_cast<const J4xSketch3dGeomSelection*>(selection.get()))
        return drawn->GetGeometry();
    return FindInBlock(selection);
}

TQuRef<KYxNode> FindSketch(const TQuRef<KYxNode>& geometry)
{
    if (const auto drawn = TQuRefCast<KYxGeometry2>(geometry))
        return drawn->GetPlanarSketch();
    const auto drawn = TQuRefCast<KYxGeometry3>(geometry);
    return drawn ? drawn->GetSketch3d() : nullptr;
}
} // namespace

// Takes the reference by value because callers pass m_geometry itself, which the first line
// empties. It stays empty after a hide, and also when there is no dot, the sketch isn't active or
// the tooltip is already in the wanted state.
void QVxSketchShowCoincidentDotToolTip::ShowTip(TQuRef<KYxNode> geometry, bool isShown)
{
    m_geometry = {};
    const auto dot = geometry ? TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry) : nullptr;
    const TQuRef<KYxNode> sketch = FindSketch(geometry);
    if (!dot || QVxSketchUtil::SketchIsNotActive(sketch) || dot->IsTooltipShown() == isShown)
        return;
    dot->ShowTooltip(isShown);
    qvsrv::QVxUtil::UpdateScene(sketch);
    m_document->UpdateViews();
    if (isShown)
        m_geometry = geometry;
}

void QVxSketchShowCoincidentDotToolTip::OnSelect(const SmartPtr<VOxSelection>& candidate)
{
    const TQuRef<KYxNode> place = FindPlaceOfDot(candidate);
    if (place && place == m_geometry)
        return;
    // The old tooltip is closed before another opens, since ShowTip overwrites the only record of
    // it.
    if (!IsCoincidentBox(candidate)) // it belongs to the dot
        ShowTip(m_geometry, false);
    if (place)
        ShowTip(place, true);
}

void QVxSketchShowCoincidentDotToolTip::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight)
{
    const auto belongsToDot = [&](const SmartPtr<ZOxSelection>& selection) {
        return IsCoincidentBox(selection) || FindGeometry(selection) == m_geometry;
    };
    // FindGeometry has no middle test, so the tooltip of a line stays while any part of that line
    // is highlighted. An empty highlight closes it.
    if (m_geometry && std::ranges::none_of(highlight->GetSelections(), belongsToDot))
        ShowTip(m_geometry, false);
}

void QVxSketchShowCoincidentDotToolTip::OnAccept(const SmartPtr<ZOxSelectionSet>& pick)
{
    QVxConstraintBarUIUtil::HideTooltip(pick);
}
