#include "Command/Select/SketchShowCoincidentDotToolTip.h"

#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Selection/SketchGeomSelections.h"
#include "QvSrv/Selection/SketchRigidSetInstSelection.h"
#include "QvVoObjects/ConstraintMarkers.h"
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

// What may have a dot where the selection was picked.
TQuRef<KYxNode> FindPlaceOfDot(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto* point = dynamic_cast<const WUxPointSelection*>(selection.get()))
        return point->GetPoint();
    return TQuRefCast<KYxPoint2>(FindInBlock(selection));
}

TQuRef<KYxNode> FindGeometry(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto* drawn = dynamic_cast<const WUxSketchGeomSelection*>(selection.get()))
        return drawn->GetGeometry();
    return FindInBlock(selection);
}
} // namespace

void QVxSketchShowCoincidentDotToolTip::ShowTip(TQuRef<KYxNode> geometry, bool isShown)
{
    m_geometry = {};
    const auto dot = geometry ? TQu::FindAttribute<QVxShowCoincidentDotAttr>(*geometry) : nullptr;
    const auto drawn = TQuRefCast<KYxGeometry2>(geometry);
    const TQuRef<KYxPlanarSketch> sketch = drawn ? drawn->GetPlanarSketch() : nullptr;
    if (!dot || !sketch || !sketch->HasState(KYxPlanarSketch::Edited) || dot->IsTooltipShown() == isShown)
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
    if (m_geometry && std::ranges::none_of(highlight->GetSelections(), belongsToDot))
        ShowTip(m_geometry, false);
}

void QVxSketchShowCoincidentDotToolTip::OnAccept(const SmartPtr<ZOxSelectionSet>& pick)
{
    QVxConstraintBarUIUtil::HideTooltip(pick);
}
