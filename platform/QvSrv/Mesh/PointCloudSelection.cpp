/*
 * Draws, bounds and compares a selection in a point cloud, which is either a point or a plane with
 * the box of its points. The second constructor sets the type CloudPlane, and Draw, BoundingBox
 * and AllocPkGeRep branch on that type. Geometry is kept in the coordinates of the node: Draw and
 * BoundingBox apply NetXform themselves, while AllocPkGeRep gives it out untransformed.
 */
#include "QvSrv/Mesh/PointCloudSelection.h"

#include "QvSrv/Mesh/Resources.h"
#include "VOData/GraphicsContext.h"
#include "ky/WorkFeature/Plane.h"

constinit const VOxSelectionRecord QVxPointCloudSelection::kRecord{
    .type = 626, .name = MSG_QV_POINT_CLOUD, .word = L"point cloud", .rank = Point};

// The plane and the box keep their defaults here, so the type CloudPlane belongs to the other
// constructor.
QVxPointCloudSelection::QVxPointCloudSelection(const TQuRef<KYxPointCloudHolder>& holder, const VOxScenePath& path,
                                               EType type, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_holder(holder), m_type(type)
{
}

QVxPointCloudSelection::QVxPointCloudSelection(const TQuRef<KYxPointCloudHolder>& holder, const VOxScenePath& path,
                                               const PkGePlane& plane, const BBox& box, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_holder(holder), m_type(EType::CloudPlane), m_plane(plane), m_box(box)
{
}

std::wstring QVxPointCloudSelection::GetNameInModel() const
{
    return m_holder ? m_holder->GetName() : std::wstring();
}

bool QVxPointCloudSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxPointCloudSelection>(other);
    return same && m_holder == same->m_holder && m_type == same->m_type &&
           ClosestPoint().isEqualTo(same->ClosestPoint()) && QIxPartSelectionBase::IsEqual(other);
}

void QVxPointCloudSelection::Draw(VOxGraphicsContext* context, bool)
{
    constexpr double kMarker = 7; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    // The Pop at the end matches this, so a return in between would leave the target with the
    // matrix of this node.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    if (const auto node = TQuRefCast<QVxPointCloudBaseNode>(GetPath().Top()))
        node->DrawSelected(*target, GetPath());
    if (m_type == EType::CloudPlane) {
        PkGePoint3d lowerLeft, upperRight, origin;
        PkGeVector3d x, y;
        KYxPlane::Fit(m_box, m_plane, 0, lowerLeft, upperRight);
        m_plane.getCoordSystem(origin, x, y);
        std::vector<PkGePoint3d> outline;
        // The corners are multiples of the plane's own axes. From (0, 0) to (4, 2) the outline
        // runs through (4, 0), (4, 2) and (0, 2), and the first corner comes again to close it.
        for (const auto& [right, up] : {std::pair(lowerLeft.x, lowerLeft.y), std::pair(upperRight.x, lowerLeft.y),
                                        std::pair(upperRight.x, upperRight.y), std::pair(lowerLeft.x, upperRight.y),
                                        std::pair(lowerLeft.x, lowerLeft.y)})
            outline.push_back(origin + x * right + y * up);
        target->DrawPolyline(outline);
    } else {
        target->DrawMarker(ClosestPoint(), kMarker);
    }
    target->Pop(0);
}

BBox QVxPointCloudSelection::BoundingBox() const
{
    // A point gives a box without extent.
    return (m_type == EType::CloudPlane ? m_box : BBox(ClosestPoint(), ClosestPoint())).TransformedBy(NetXform());
}

std::unique_ptr<PkGeEntity3d> QVxPointCloudSelection::AllocPkGeRep() const
{
    if (m_type == EType::CloudPlane)
        return m_plane.copy();
    return std::make_unique<PkGePosition3d>(ClosestPoint());
}
