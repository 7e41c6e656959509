/*
 * Turns work planes, axes and points into display lists. Create picks the node class for a
 * feature, and the node stays empty until Update is called. Update reads the feature, sets the
 * matrix that places the node in the part, clears the list and builds it anew in the node's own
 * coordinates, with a proxy on the items that leads back to the feature. The static builders for
 * planes and axes work on a list from elsewhere too, so previews get the same picture without a
 * node.
 */
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "VOData/DisplayListHotPoint.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxWorkFeatureNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxWorkplaneNode, QVxWorkFeatureNode)
TQU_TRANSIENT_META_IMPL(QVxWorkaxisNode, QVxWorkFeatureNode)
TQU_TRANSIENT_META_IMPL(QVxWorkpointNode, QVxWorkFeatureNode)

namespace {
constexpr float kPlaneTransparency = 0.25f;

JOxColor GetColor()
{
    return KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetWorkFeatureColor();
}

template <class Item, class... Arguments>
void Add(VOxDisplayList& list, uint32_t id, const SmartPtr<VOxModelProxy>& proxy, Arguments&&... arguments)
{
    const TQuRef<Item> item(new Item(std::forward<Arguments>(arguments)...)); // the list owns it
    item->SetModelProxy(proxy);
    list.Add(item, id);
}

// The item must be in the list already, because the result of the search is used without a test.
// Hence each call follows the Add for the same number.
void Color(VOxDisplayList& list, uint32_t id, float transparency = 1)
{
    JOxMaterial material(GetColor());
    material.SetTransparency(transparency);
    list.FindItem(id)->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(material));
}

// The third axis is the cross product of the other two, which makes the system right-handed. Both
// must be unit vectors at right angles, or the matrix would also stretch or skew what is drawn.
PkGeMatrix3d PlaceAt(const PkGePoint3d& origin, const PkGeVector3d& x, const PkGeVector3d& y)
{
    return PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
}
} // namespace

TQuRef<QVxWorkFeatureNode> QVxWorkFeatureNode::Create(TQuSegment& segment, const TQuRef<KYxComponent>& component,
                                                      const TQuRef<KYxGeometry3>& feature)
{
    // The order decides the kind: what is neither a plane nor a line is taken for a point, so a
    // new kind of feature needs its own test before the last line.
    if (const auto plane = TQuRefCast<KYxPlane>(feature))
        return TQuNew<QVxWorkplaneNode>(segment, component, plane);
    if (const auto axis = TQuRefCast<KYxLine3>(feature))
        return TQuNew<QVxWorkaxisNode>(segment, component, axis);
    return TQuNew<QVxWorkpointNode>(segment, component, TQuRefCast<KYxPoint3>(feature));
}

bool QVxWorkFeatureNode::IsHiddenBelow(const VOxScenePath& above) const
{
    return QVxComponentNode::IsHiddenByAssembly(above, GetFeature());
}

// --- Planes ----------------------------------------------------------------------------------------------------------

PkGePoint3d QVxWorkplaneNode::GetCorner(uint32_t grip) const
{
    // Left and lower choose between the two stored corners for each coordinate. With corners (-1,
    // -2) and (3, 4), UpperLeftGrip is left but not lower and gives (-1, 4, 0). A number that is
    // no grip gives the upper right corner.
    const bool isLeft = grip == LowerLeftGrip || grip == UpperLeftGrip;
    const bool isLower = grip == LowerLeftGrip || grip == LowerRightGrip;
    return {isLeft ? m_lowerLeft.x : m_upperRight.x, isLower ? m_lowerLeft.y : m_upperRight.y, 0};
}

void QVxWorkplaneNode::Update()
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    m_plane->GetPlane().getCoordSystem(origin, x, y);
    SetMatrix(PlaceAt(origin, x, y));
    // Stores the corners in the members first, so that GetCorner and the picture built below
    // agree.
    m_plane->GetExtent(m_lowerLeft, m_upperRight);
    ClearDisplayList();
    BuildDisplayList(m_lowerLeft, m_upperRight, *GetDisplayList(), true, {}, GetComponent(), m_plane);
}

void QVxWorkplaneNode::BuildDisplayList(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight,
                                        VOxDisplayList& list, bool hasGrips, const std::wstring& name,
                                        const TQuRef<KYxComponent>& component, const TQuRef<KYxPlane>& plane)
{
    const SmartPtr<VOxModelProxy> proxy = plane ? MakeCounted<QVxWorkplaneProxy>(component, plane) : nullptr;
    // Counterclockwise from the lower left: (-1, -1) and (1, 1) give (-1, -1), (1, -1), (1, 1),
    // (-1, 1). The triangles 0 1 2 and 0 2 3, the closed frame and the grips below all rely on
    // this order.
    const PkGePoint3d corners[] = {
        lowerLeft, {upperRight.x, lowerLeft.y, lowerLeft.z}, upperRight, {lowerLeft.x, upperRight.y, lowerLeft.z}};
    Add<VOxDisplayListMesh>(list, Face, proxy, std::vector<PkGePoint3d>(std::begin(corners), std::end(corners)),
                            std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
    list.FindItem(Face)->PushAttribute(MakeCounted<VOxVisibilityPrimAttr>(true));
    Color(list, Face, kPlaneTransparency);
    list.FindItem(Face)->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1)); // over a body's face in which it lies
    Add<VOxDisplayListPolyLine>(list, Frame, proxy,
                                std::vector<PkGePoint3d>{corners[0], corners[1], corners[2], corners[3], corners[0]});
    Color(list, Frame);
    if (!name.empty()) {
        // Lies between the numbers of the frame and the grips, so the text can be found without
        // clashing with either.
        constexpr uint32_t kName = 2;
        Add<VOxDisplayListText>(list, kName, proxy, name, lowerLeft);
        Color(list, kName);
    }
    if (hasGrips) {
        // The grips are numbered clockwise while the corners run counterclockwise, so the upper
        // left one takes corner 3 and the lower right one corner 1.
        Add<VOxDisplayListHotPoint>(list, LowerLeftGrip, proxy, corners[0]);
        Add<VOxDisplayListHotPoint>(list, UpperLeftGrip, proxy, corners[3]);
        Add<VOxDisplayListHotPoint>(list, UpperRightGrip, proxy, corners[2]);
        Add<VOxDisplayListHotPoint>(list, LowerRightGrip, proxy, corners[1]);
    }
}

void QVxWorkplaneNode::UpdateBox(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight, VOxDisplayList& list,
                                 const std::wstring& name)
{
    // The visibility has to be fetched before the list is emptied, since it hangs on the old face.
    // It is pushed on the new face after the one from BuildDisplayList, so that it comes last.
    // Other attributes of the old items are not carried over.
    const TQuRef<VOxDisplayListItem> face = list.FindItem(Face);
    const SmartPtr<VOxPrimitiveAttr> visibility = face ? face->FindAttribute(VOxPrimitiveAttr::Visibility) : nullptr;
    list.RemoveAll();
    BuildDisplayList(lowerLeft, upperRight, list, false, name);
    if (visibility)
        list.FindItem(Face)->PushAttribute(visibility);
}

// --- Axes ------------------------------------------------------------------------------------------------------------

void QVxWorkaxisNode::GetDisplayBoundary(PkGePoint3d& start, PkGePoint3d& end) const
{
    start = m_start;
    end = m_end;
}

void QVxWorkaxisNode::Update()
{
    const PkGeVector3d direction = m_axis->GetDirection();
    // With the axis as X and its root as origin, both ends land on the X axis of the node. For a
    // root (1, 2, 3) and direction Z, the ends (1, 2, 1) and (1, 2, 7) become (-2, 0, 0) and (4,
    // 0, 0). Which perpendicular serves as Y doesn't matter for a line.
    const PkGeMatrix3d matrix = PlaceAt(m_axis->GetRootPosition(), direction, direction.perpVector());
    SetMatrix(matrix);
    const PkGeLineSeg3d segment = m_axis->GetLine3();
    const PkGeMatrix3d toNode = matrix.inverse();
    m_start = toNode * segment.startPoint();
    m_end = toNode * segment.endPoint();
    ClearDisplayList();
    BuildDisplayList(*GetDisplayList(), m_start, m_end, MakeCounted<QVxWorkaxisProxy>(GetComponent(), m_axis), false);
}

void QVxWorkaxisNode::BuildDisplayList(VOxDisplayList& list, const PkGePoint3d& start, const PkGePoint3d& end,
                                       const SmartPtr<QVxWorkaxisProxy>& proxy, bool isPreview)
{
    Add<VOxDisplayListLine>(list, Line, proxy, start, end);
    Color(list, Line);
    if (isPreview)
        return;
    Add<VOxDisplayListHotPoint>(list, StartGrip, proxy, start);
    Add<VOxDisplayListHotPoint>(list, EndGrip, proxy, end);
}

void QVxWorkaxisNode::UpdateDisplayList(VOxDisplayList& list, const PkGePoint3d& start, const PkGePoint3d& end)
{
    // Moves the line in place, which spares a rebuild while a preview changes. Grips are not
    // touched, so this suits lists that were built as previews.
    if (const auto line = TQuRefCast<VOxDisplayListLine>(list.FindItem(Line)))
        line->SetEnds(start, end);
}

// --- Points ----------------------------------------------------------------------------------------------------------

void QVxWorkpointNode::Update()
{
    // A point has no direction, so the matrix only shifts, and the marker itself sits at the
    // origin.
    SetMatrix(PkGeMatrix3d().setToTranslation(m_point->GetPoint().asVector()));
    ClearDisplayList();
    Add<VOxDisplayListPoint>(*GetDisplayList(), 0, MakeCounted<QVxWorkpointProxy>(GetComponent(), m_point),
                             PkGePoint3d::kOrigin);
    Color(*GetDisplayList(), 0);
}
