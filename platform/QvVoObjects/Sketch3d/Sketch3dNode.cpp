/*
 * Rebuilds what a space sketch shows: its geometry, then dimensions and glyphs, then curvature
 * combs and the child nodes of spline handles. Points and curves become items with proxies that
 * lead back to them, and the base class gives them colour, weight and a number. Handles are left
 * out until they are asked for.
 */
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"

#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/Sketch/SketchCurveItem.h"
#include "QvVoObjects/Sketch3d/Sketch3dDimensions.h"
#include "QvVoObjects/Sketch3d/Sketch3dGlyphs.h"
#include "QvVoObjects/Sketch3d/SplineHandleNode.h"
#include "ky/Sketch3d/SketchUtil3d.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(J4xSketch3dNode, QVxSketchNodeBase)

void J4xSketch3dNode::Update()
{
    // Has to come first, as the steps below just add to the list.
    Clear();
    for (const TQuRef<KYxGeometry3>& geometry : m_sketch->GetGeometries())
        if (!HidesAsHandle(*geometry))
            ShowGeometry(geometry);
    AddSketchDimensions(*this);
    AddSketch3dGlyphs(*this, *GetDisplayList());
    QVxATCurvatureCombCurveDLNode::UpdateThoseOf(*this, *m_sketch);
    // These nodes have display lists of their own, which Clear doesn't touch, so they are told to
    // follow the changed handle.
    for (const TQuRef<VOxSceneNode>& child : GetChildren())
        if (const auto handle = TQuRefCast<SplineHandleNode>(child))
            handle->Update();
}

void J4xSketch3dNode::ShowGeometry(const TQuRef<KYxGeometry3>& geometry)
{
    if (!geometry->IsVisible())
        return;
    TQuRef<VOxDisplayListItem> item;
    if (const auto point = TQuRefCast<KYxPoint3>(geometry)) {
        item = TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(point->GetPoint()));
        item->SetModelProxy(MakeCounted<J4xPoint3ModelProxy>(point));
    } else if (const auto curve = TQuRefCast<KYxCurve3>(geometry)) {
        const std::unique_ptr<PkGeCurve3d> shape = KYxSketchUtil3d::GetVisibleCurve(*curve);
        if (!shape)
            return;
        constexpr double kDeviation = 0.001; // of its chords
        item = TQuRef<VOxDisplayListItem>(
            new QVxSketchCurveItem(curve, GetLineProperties(*curve), shape->getSamplePoints(kDeviation)));
        item->SetModelProxy(MakeCounted<J4xCurve3ModelProxy>(curve));
    } else
        return;
    // The qualified name is needed, since the method of this class hides the one in the base.
    QVxSketchNodeBase::ShowGeometry(geometry, item);
}

bool J4xSketch3dNode::HidesAsHandle(const KYxGeometry3& geometry) const
{
    const auto isHidden = [&](const KYxGeometry3& each) {
        const auto* curve = dynamic_cast<const KYxCurve3*>(&each);
        return curve && curve->IsHandle() && !ShowsHandlesOf(curve->GetOwner());
    };
    const auto* point = dynamic_cast<const KYxPoint3*>(&geometry);
    if (!point)
        return isHidden(geometry);
    const std::vector<TQuRef<KYxCurve3>> curves = point->GetCurveUses();
    // A point goes when all its curves are hidden handles. If a spline uses it too, it stays, as
    // the spline is no handle. A point without curves also stays; all_of alone would be true for
    // it.
    return !curves.empty() && std::ranges::all_of(curves, [&](const auto& curve) { return isHidden(*curve); });
}
