/*
 * Rebuilds the drawing of a plane sketch from its present state: points, curves as chains of
 * chords, then dimensions. The node's matrix is set first, because its inverse brings the geometry
 * into the coordinates of the node.
 */
#include "QvVoObjects/SketchNode.h"

#include "QvVoObjects/SketchDimensions.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(WUxSketchNode, VOxDisplayListNode)

void WUxSketchNode::Update()
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    m_sketch->GetPlane().getCoordSystem(origin, x, y);
    // The third axis is x cross y, which keeps the system right-handed.
    SetMatrix(PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y)));
    const PkGeMatrix3d toSketch = Matrix().inverse();

    ClearDisplayList();
    VOxDisplayList& list = *GetDisplayList();
    const JOxColor color =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSketchPreviewColor();
    // Numbers start again at 0 after the list is cleared, and the lookup below relies on them
    // being unique.
    uint32_t id = 0;
    const auto add = [&](const TQuRef<VOxDisplayListItem>& item, const SmartPtr<VOxModelProxy>& proxy) {
        item->SetModelProxy(proxy);
        list.Add(item, id);
        list.FindItem(id++)->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial(color)));
    };
    constexpr double kDeviation = 0.001; // of a curve's chords
    for (const TQuRef<KYxGeometry2>& geometry : m_sketch->GetGeometries()) {
        if (const auto point = TQuRefCast<KYxPoint2>(geometry)) {
            add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(toSketch * point->GetPosition3d())),
                MakeCounted<QVxPoint2ModelProxy>(point));
            // What gets past here is cast to a curve without a check.
            continue;
        }
        const std::unique_ptr<PkGeEntity3d> curve = geometry->GetGeometry();
        // Sampled in the part's coordinates and only then moved into the sketch.
        std::vector<PkGePoint3d> chain = static_cast<const PkGeCurve3d&>(*curve).getSamplePoints(kDeviation);
        for (PkGePoint3d& point : chain)
            point = toSketch * point;
        add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(chain))),
            MakeCounted<QVxCurve2ModelProxy>(TQuRefCast<KYxCurve2>(geometry)));
    }
    AddSketchDimensions(*this, list);
}
