#include "QvVoObjects/Sketch/SketchNode.h"

#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/Sketch/SketchCurveItem.h"
#include "QvVoObjects/Sketch/SketchDimensions.h"
#include "QvVoObjects/Sketch/SketchGlyphs.h"
#include "QvVoObjects/Sketch/SketchPlaneNode.h"
#include "QvVoObjects/Sketch/SketchTexts.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(WUxSketchNode, QVxSketchNodeBase)
TQU_TRANSIENT_META_IMPL(WUxSketchInstanceNode, VOxGroupNode)

void WUxSketchNode::Update()
{
    SetMatrix(m_sketch->GetTransform());
    Clear();
    for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries())
        if (!HidesAsHandle(*geometry))
            ShowGeometry(geometry);
    AddSketchDimensions(*this);
    AddSketchGlyphs(*this, *GetDisplayList());
    AddSketchTexts(*this);
    UpdateSketchChildren(*this);
    QVxATCurvatureCombCurveDLNode::UpdateThoseOf(*this, *m_sketch);
    if (m_sketch->HasState(KYxPlanarSketch::Edited)) // also when Redo brings it back
        WUxSketchPlaneNode::Show(m_sketch);
}

void WUxSketchNode::ShowGeometry(const TQuRef<KYxGeometry2>& geometry)
{
    const std::unique_ptr<PkGeEntity3d> shape = geometry->GetGeometry();
    if (!shape || !geometry->IsVisible())
        return;
    const PkGeMatrix3d toSketch = Matrix().inverse();
    TQuRef<VOxDisplayListItem> item;
    if (const auto point = TQuRefCast<KYxPoint2>(geometry)) {
        item = TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(toSketch * point->GetPosition3d()));
        item->SetModelProxy(MakeCounted<QVxPoint2ModelProxy>(point));
    } else if (const auto curve = TQuRefCast<KYxCurve2>(geometry)) {
        constexpr double kDeviation = 0.001; // of its chords
        std::vector<PkGePoint3d> chain = static_cast<const PkGeCurve3d&>(*shape).getSamplePoints(kDeviation);
        for (PkGePoint3d& point : chain)
            point = toSketch * point;
        item = TQuRef<VOxDisplayListItem>(new QVxSketchCurveItem(curve, GetLineProperties(*curve), std::move(chain)));
        item->SetModelProxy(MakeCounted<QVxCurve2ModelProxy>(curve));
    } else
        return;
    QVxSketchNodeBase::ShowGeometry(geometry, item);
}

bool WUxSketchNode::HidesAsHandle(const KYxGeometry2& geometry) const
{
    const auto isHidden = [&](const KYxGeometry2& each) {
        const auto* curve = dynamic_cast<const KYxCurve2*>(&each);
        return curve && curve->IsHandle() && !ShowsHandlesOf(curve->GetOwner());
    };
    const auto* point = dynamic_cast<const KYxPoint2*>(&geometry);
    if (!point)
        return isHidden(geometry);
    const std::vector<TQuRef<KYxCurve2>> curves = point->GetCurveUses();
    return !curves.empty() && std::ranges::all_of(curves, [&](const auto& curve) { return isHidden(*curve); });
}
