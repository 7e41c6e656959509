/*
 * Puts a box-shaped mesh or a grid of points into the edited part, as a change request. The
 * constructor or ExchangeArguments supplies the kind and two corners; _Execute then finds the
 * part, puts the corners in order and hands the box to one of two helpers. Both rely on that
 * order, and their result is returned as the result of the request.
 */
#include "steps/Part/ScanRequest.h"

#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "ky/Part/PointCloudHolder.h"
#include "steps/Part/Resources.h"

IMPLEMENT_CHANGE_REQUEST(ScanRequest, ZOxChangeRequest, L"MakeScan")

namespace {
JAxResult MakeMesh(const TQuRef<KYxPart>& part, const BBox& box)
{
    const PkGePoint3d &from = box.Min(), &to = box.Max();
    std::vector<PkGePoint3d> points; // bit by bit: along x, y and z
    for (int corner = 0; corner < 8; ++corner)
        points.push_back({corner & 1 ? to.x : from.x, corner & 2 ? to.y : from.y, corner & 4 ? to.z : from.z});
    // Three indices make a triangle and two triangles a side. Each is wound so that its normal
    // points out of the box; keep that when changing the list. Corner 5 is binary 101: far in x
    // and z, near in y.
    return KYxMeshFeature::Create(part, points, {0, 2, 1, 1, 2, 3, 4, 5, 6, 5, 7, 6, 0, 1, 4, 1, 5, 4,
                                                 2, 6, 3, 3, 6, 7, 0, 4, 2, 2, 4, 6, 1, 3, 5, 3, 7, 5});
}

JAxResult MakeCloud(const TQuRef<KYxPart>& part, const BBox& box)
{
    constexpr double kMost = 1e6;
    const PkGePoint3d &from = box.Min(), &to = box.Max();
    // Checked before any point is stored. Both ends count, hence the + 1: a box of 6 by 4 by 0
    // gives 7 * 5 * 1 = 35 points, in one flat layer.
    if ((to.x - from.x + 1) * (to.y - from.y + 1) * (to.z - from.z + 1) > kMost)
        return JAxResult(MSG_LARGE_SCAN);
    std::vector<PkGePoint3d> points;
    for (double x = from.x; x <= to.x; ++x)
        for (double y = from.y; y <= to.y; ++y)
            for (double z = from.z; z <= to.z; ++z)
                points.push_back({x, y, z});
    return KYxPointCloudHolder::Create(part, points);
}
} // namespace

ScanRequest::ScanRequest(EKind kind, const PkGePoint3d& corner, const PkGePoint3d& opposite)
    : ZOxChangeRequest(MSG_MAKE_SCAN, TQU_CHANGES_MODEL), m_kind(kind), m_corner(corner), m_opposite(opposite)
{
}

JAxResult ScanRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_NO_PART);
    // Starting from one corner and extending to the other sorts the coordinates, so the corners
    // may be given in either order.
    BBox box(m_corner, m_corner);
    box.Extend(m_opposite);
    return m_kind == Mesh ? MakeMesh(part, box) : MakeCloud(part, box);
}

void ScanRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Kind", m_kind);
    arguments(L"From", m_corner);
    arguments(L"To", m_opposite);
}
