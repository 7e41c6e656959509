#include "QvSrv/Triad/XfmTriadNode.h"

#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVx3dXfmTriadNode, VOxDisplayListNode)

using T = WAxTriadTypes;

namespace {
constexpr double kPixels = 75; // of an arrow of the size 1
constexpr double kHead = 0.75; // where an arrow's head begins
constexpr double kPlane = 0.4;

constexpr T::EHotZone kHeads[] = {T::DragX, T::DragY, T::DragZ};
constexpr T::EHotZone kShafts[] = {T::RotateX, T::RotateY, T::RotateZ};
constexpr T::EHotZone kPlanes[] = {T::PlaneYZ, T::PlaneXZ, T::PlaneXY};
const PkGeVector3d kAxes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
} // namespace

QVx3dXfmTriadNode::QVx3dXfmTriadNode(EHotZone zone, uint32_t segments, double size)
    : m_zone(zone), m_segments(segments), m_size(size)
{
}

void QVx3dXfmTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix)
{
    m_needsRedraw = false;
    SetMatrix(matrix);
    ClearDisplayList();

    ZOxPreferences& preferences = *KAxUtil::GetPreferences();
    const ZOxColorScheme& colors = *preferences.GetColorSchemePreferences()->GetCurrentScheme();
    const double pixels = preferences.GetDisplayPreferences()->GetTriadSizeScale() * kPixels * m_size;

    const TQuRef<VOxDisplayList> parts(new VOxDisplayList);
    parts->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // nothing of the model hides it
    parts->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(pixels, PkGePoint3d::kOrigin, 1.0, 1));
    GetDisplayList()->Add(parts, 0);

    const auto add = [&](EHotZone zone, JOxColor color, VOxDisplayListItem* item) {
        const TQuRef<VOxDisplayList> part(new VOxDisplayList);
        const float alpha = color.alpha;
        if (zone == m_zone)
            color = colors.GetGripHighlightingColor();
        color.alpha = alpha;
        part->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, 1));
        part->Add(TQuRef<VOxDisplayListItem>(item), zone);
        parts->Add(part, zone);
    };
    if (m_segments & T::OriginSphere)
        add(T::OriginSphere, colors.GetTriadOriginColor(), new VOxDisplayListSphere(PkGePoint3d::kOrigin, 0.12));
    const JOxColor axisColors[] = {colors.GetTriadXColor(), colors.GetTriadYColor(), colors.GetTriadZColor()};
    for (int axis = 0; axis < 3; ++axis) {
        const PkGeVector3d& direction = kAxes[axis];
        if (m_segments & kShafts[axis])
            add(kShafts[axis], axisColors[axis],
                new VOxDisplayListCylinder(PkGePoint3d::kOrigin, direction, 0, kHead, 0.04));
        if (m_segments & kHeads[axis])
            add(kHeads[axis], axisColors[axis],
                new VOxDisplayListCone(PkGePoint3d::kOrigin, direction, 1, kHead, 0.11));
        if (m_segments & kPlanes[axis]) {
            const PkGeVector3d u = kAxes[(axis + 1) % 3] * kPlane, v = kAxes[(axis + 2) % 3] * kPlane;
            const PkGePoint3d origin = PkGePoint3d::kOrigin;
            JOxColor color = colors.GetWorkFeatureColor();
            color.alpha = 0.5f;
            add(kPlanes[axis], color,
                new VOxDisplayListMesh(std::vector<PkGePoint3d>{origin, origin + u, origin + u + v, origin + v},
                                       std::vector<uint32_t>{0, 1, 2, 0, 2, 3}));
        }
    }
}
