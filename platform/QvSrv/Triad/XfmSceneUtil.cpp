/*
 * Makes the picture of a triad as display list items, styles them, finds the transforms between
 * picked part, edited part and scene, and hangs the arrow of a half turn below a triad node.
 * BuildDisplayList adds an item for each requested hot zone, numbered with that zone, and ends in
 * UpdateStyle, which reads the zone back from the number and so can also run alone on a finished
 * list. The shapes are modelled about the origin with arrows of length 1, and an attribute scales
 * them to pixels. Colours and the user's size factor come from the preferences at each call.
 */
#include "QvSrv/Triad/XfmSceneUtil.h"

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

#include <numbers>

using T = WAxTriadTypes;

namespace {
constexpr double kPixels = 75; // of an arrow of the size 1
constexpr double kHead = 0.75; // where an arrow's head begins
constexpr double kRing = 0.6;
// The far corner of a square lies at 0.35 times the root of 2, about 0.49 from the origin, so the
// squares stay inside the rings at 0.6.
constexpr double kPlane = 0.35;

// These tables run parallel to kAxes: index 0 is the X arrow, the ring about X and the plane
// across X, which is YZ. A change of order in one must be made in all.
constexpr T::EHotZone kArrows[] = {T::DragX, T::DragY, T::DragZ};
constexpr T::EHotZone kRings[] = {T::RotateX, T::RotateY, T::RotateZ};
constexpr T::EHotZone kPlanes[] = {T::PlaneYZ, T::PlaneXZ, T::PlaneXY};
const PkGeVector3d kAxes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};
const PkGePoint3d kOrigin = PkGePoint3d::kOrigin;

// Several meshes as one item, because a hot zone has one.
VOxDisplayListMesh::Geometry Join(const VOxDisplayListMesh& first, const VOxDisplayListMesh& second)
{
    VOxDisplayListMesh::Geometry joined{first.GetPoints(), first.GetCorners(), {}};
    // The points of the second mesh are put behind those of the first, so its corners move up by
    // the first's number of points: behind 24 points, corner 0 becomes 24.
    for (const uint32_t corner : second.GetCorners())
        joined.corners.push_back(uint32_t(first.GetPoints().size()) + corner);
    joined.points.insert(joined.points.end(), second.GetPoints().begin(), second.GetPoints().end());
    return joined;
}

VOxDisplayListItem* MakeArrow(const PkGeVector3d& direction)
{
    // The shaft runs from 0 to 0.75 and the head from its base there to its tip at 1, so the two
    // meet without a gap.
    const VOxDisplayListCylinder shaft(kOrigin, direction, 0, kHead, 0.04);
    const VOxDisplayListCone head(kOrigin, direction, 1, kHead, 0.11);
    return new VOxDisplayListMesh(Join(shaft, head));
}

// Between two axes. It is round at the size at which it is seen, and leaves out its ends, which would hide the origin
// from who looks along an axis.
VOxDisplayListItem* MakeRing(const PkGeVector3d& axis, const PkGeVector3d& start)
{
    // The gap is 18 degrees, so the arc runs from 18 to 72 degrees, counted from `start`. The
    // deviation is measured in the unit frame: at 75 pixels for the length 1 it is about 0.02 of a
    // pixel.
    constexpr double kGap = std::numbers::pi / 10, kDeviation = 0.0003;
    const PkGeCircArc3d arc(kOrigin, axis, start, kRing, kGap, std::numbers::pi / 2 - kGap);
    return new VOxDisplayListPolyLine(arc.getSamplePoints(kDeviation));
}

VOxDisplayListItem* MakeSquare(const PkGeVector3d& x, const PkGeVector3d& y)
{
    const PkGeVector3d u = x * kPlane, v = y * kPlane;
    // Two triangles that share the diagonal from the origin to the far corner.
    return new VOxDisplayListMesh(std::vector<PkGePoint3d>{kOrigin, kOrigin + u, kOrigin + u + v, kOrigin + v},
                                  std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
}

JOxColor GetUsualColor(const ZOxColorScheme& colors, uint32_t zone)
{
    switch (T::GetAxisType(T::EHotZone(zone))) {
    case T::XAxis:
        return colors.GetTriadXColor();
    case T::YAxis:
        return colors.GetTriadYColor();
    case T::ZAxis:
        return colors.GetTriadZColor();
    default:
        return colors.GetTriadOriginColor();
    }
}
} // namespace

PkGeMatrix3d QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot()
{
    // Without an active document the coordinates of the part count as those of the scene.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->GetEditContext()->GetScenePath().NetXform() : PkGeMatrix3d::kIdentity;
}

PkGeMatrix3d QVx3dXfmSceneUtil::GetXformFromSelectedPartToRoot(const VOxSelection* selection)
{
    return selection ? QVxComponentNode::GetPathToComponent(selection->GetPath()).NetXform() : PkGeMatrix3d::kIdentity;
}

PkGeMatrix3d QVx3dXfmSceneUtil::GetXformFromSelectedPartToEditedPart(const VOxSelection* selection)
{
    // The right factor acts first: from the selected part to the scene, then back into the edited
    // part. If they sit at x = 10 and x = 4 without rotation, the origin of the selected part
    // comes out at x = 6. Without a selection the result is the identity, whatever part is edited.
    return selection ? GetXformFromEditedPartToRoot().inverse() * GetXformFromSelectedPartToRoot(selection)
                     : PkGeMatrix3d::kIdentity;
}

// Items are added to what the list already holds and nothing is cleared, so it expects an empty
// list, as QVx3dXfmTriadNode::UpdateDisplayList ensures.
void QVx3dXfmSceneUtil::BuildDisplayList(VOxDisplayList& list, bool isPreview, EHotZone zone, uint32_t segments,
                                         double size, uint32_t selectable)
{
    // The Make functions return new items that nobody owns yet; the reference made here takes them
    // over.
    const auto add = [&](EHotZone part, VOxDisplayListItem* item) { list.Add(TQuRef<VOxDisplayListItem>(item), part); };
    if (segments & T::OriginSphere)
        add(T::OriginSphere, new VOxDisplayListSphere(kOrigin, 0.12));
    for (int axis = 0; axis < 3; ++axis) {
        // The two other axes in cyclic order. For X they are Y and Z, so the ring about X starts
        // at Y and the square spans YZ, which matches kPlanes[0].
        const PkGeVector3d &next = kAxes[(axis + 1) % 3], &last = kAxes[(axis + 2) % 3];
        if (segments & kArrows[axis])
            add(kArrows[axis], MakeArrow(kAxes[axis]));
        if (segments & kRings[axis])
            add(kRings[axis], MakeRing(kAxes[axis], next));
        if (segments & kPlanes[axis])
            add(kPlanes[axis], MakeSquare(next, last));
    }
    UpdateStyle(list, isPreview, zone, size, selectable);
}

// Each item has all that it needs, so that it can be drawn without the list.
void QVx3dXfmSceneUtil::UpdateStyle(VOxDisplayList& list, bool isPreview, EHotZone zone, double size,
                                    uint32_t selectable)
{
    ZOxPreferences& preferences = *KAxUtil::GetPreferences();
    const ZOxColorScheme& colors = *preferences.GetColorSchemePreferences()->GetCurrentScheme();
    // At a preference factor of 1, a triad of size 2 has arrows of 150 pixels.
    const double pixels = preferences.GetDisplayPreferences()->GetTriadSizeScale() * kPixels * size;
    const auto inFront = MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1); // nothing of the model hides it
    const auto onScreen = MakeCounted<VOxNonScalablePrimAttr>(pixels, kOrigin, 1.0, 1);

    for (const TQuRef<VOxDisplayListItem>& item : list) {
        // Hot zones are bits: one zone is compared as a whole, while sets of zones such as
        // `selectable` are tested with a mask. The active zone is highlighted even if it isn't
        // selectable.
        const uint32_t part = item->GetId();
        const bool isActive = part == zone;
        JOxColor color = isActive            ? colors.GetGripHighlightingColor()
                         : part & selectable ? GetUsualColor(colors, part)
                                             : colors.GetTriadUnselectableColor();
        // This assignment has to come before the preview's factor, which multiplies it: in a
        // preview an inactive square ends at 0.5 * 0.2 = 0.1, an inactive arrow at 0.2.
        color.alpha = part & T::kPlanes ? 0.5f : 1;
        if (isPreview && !isActive)
            color.alpha *= 0.2f;
        // Every call starts with a fresh stack, so that restyling a list doesn't pile new
        // attributes on old ones. The first two attributes are shared by the items, since they are
        // the same for all.
        const auto attributes = MakeCounted<VOxPrimAttrStack>();
        attributes->Push(inFront);
        attributes->Push(onScreen);
        attributes->Push(MakeCounted<VOxColorMaterialPrimAttr>(color, 1));
        // Only the rings are made of lines, so only they need a width.
        if (part & T::kAxialRotations)
            attributes->Push(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = 4}, 1));
        item->SetAttributes(attributes);
    }
}

// --- The arrow of a turn ---------------------------------------------------------------------------------------------

TQuRef<VOxSceneNode> QVx3dXfmSceneUtil::AddRotationGlyph(QVx3dXfmTriadNode& triad, EHotZone zone)
{
    constexpr double kRadius = 0.8, kLength = 0.25;
    const T::EAxisType axis = T::GetAxisType(zone);
    if (!axis)
        return {};
    // The indices count on the axis types X, Y and Z being 1, 2 and 3, with 0 for none, which has
    // left above. For X they give X, Y and Z; for Z they give Z, X and Y. So `side` is where
    // `start` gets after a quarter turn about `about`.
    const PkGeVector3d &about = kAxes[axis - T::XAxis], &start = kAxes[axis % 3], &side = kAxes[(axis + 1) % 3];
    // The arc starts at +0.8 on `start`, and after half a turn it ends at -0.8.
    const PkGePoint3d end = kOrigin - start * kRadius;

    ZOxPreferences& preferences = *KAxUtil::GetPreferences();
    const TQuRef<VOxDisplayListNode> glyph(new VOxDisplayListNode);
    VOxDisplayList& list = *glyph->GetDisplayList();
    // Here the attributes belong to the list instead of its items, so the arc and the head share
    // them.
    list.PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1));
    list.PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(
        preferences.GetDisplayPreferences()->GetTriadSizeScale() * kPixels * triad.GetSize(), kOrigin, 1.0, 1));
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(
        preferences.GetColorSchemePreferences()->GetCurrentScheme()->GetGripHighlightingColor(), 1));
    list.PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = 2}, 1));
    list.Add(TQuRef<VOxDisplayListItem>(
        new VOxDisplayListArc(PkGeCircArc3d(kOrigin, about, start, kRadius, 0, std::numbers::pi))));
    // After half a turn the arc moves against `side`, so the head points that way.
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListCone(end, -side, kLength, 0, 0.1)));
    triad.AddChild(glyph);
    return glyph;
}

void QVx3dXfmSceneUtil::RemoveRotationGlyph(QVx3dXfmTriadNode* triad, const TQuRef<VOxSceneNode>& glyph)
{
    // The glyph leaves its parent before it is deleted, so that the triad doesn't keep a child
    // that is gone. Without a triad only the deletion is left to do.
    if (triad)
        triad->RemoveChild(glyph);
    TQuRefDeleteTarget(glyph);
}
