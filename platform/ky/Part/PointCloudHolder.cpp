/*
 * Keeps scanned points as a step of a part and lets work features refer to them by number. Create
 * stores the points together with the cloud built from them; GetCloud builds that cloud again from
 * the points when there is none. GetReference turns a picked place into an id, and GetGeometry
 * turns such an id back into a position or a fitted plane. Both count in the order of m_points, so
 * ids already given out keep their meaning only while that order stays.
 */
#include "ky/Part/PointCloudHolder.h"

#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch3d/Geometry3.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPointCloudHolder, KYxScanFeature)

KYxPointCloudHolder::KYxPointCloudHolder() = default;

JAxResult KYxPointCloudHolder::Create(const TQuRef<KYxPart>& part, const std::vector<PkGePoint3d>& points,
                                      TQuRef<KYxPointCloudHolder>* created)
{
    // The cloud is tried before anything is added, so points that make no cloud leave the part as
    // it was.
    VYxPointCloud cloud(points);
    if (!cloud)
        return JAxResult(MSG_KY_EMPTY_CLOUD);
    const TQuRef<KYxPointCloudHolder> holder = part->NewFeature<KYxPointCloudHolder>(L"Point Cloud");
    holder->m_points = points;
    holder->m_cloud = std::move(cloud);
    part->AddScan(holder);
    if (created)
        *created = holder;
    return part->Update();
}

const VYxPointCloud& KYxPointCloudHolder::GetCloud() const
{
    if (!m_cloud)
        m_cloud = VYxPointCloud(m_points);
    return m_cloud;
}

// "P7" is the point number 7, "F7" the plane there.
KYxWorkReference KYxPointCloudHolder::GetReference(const PkGePoint3d& point, bool isPlane) const
{
    const std::vector<PkGePoint3d> nearest = GetCloud().FindNearest(point, 1);
    if (nearest.empty())
        return {};
    // The number is the index of the first point with exactly these coordinates, so duplicates
    // share the lowest one.
    const auto number = std::ranges::find(m_points.Get(), nearest.front()) - m_points.Get().begin();
    return {.node = TQuRef<KYxNode>(const_cast<KYxPointCloudHolder*>(this)),
            .entity = {(isPlane ? "F" : "P") + std::to_string(number)}};
}

std::unique_ptr<PkGeEntity3d> KYxPointCloudHolder::GetGeometry(const _GeomId& entity, bool) const
{
    // An empty id gets the number just past the end, which fails the range check below and gives
    // null.
    const size_t number = entity.IsEmpty() ? m_points.Get().size() : std::strtoul(&entity.text[1], nullptr, 10);
    if (number >= m_points.Get().size())
        return nullptr;
    const PkGePoint3d& point = m_points.Get()[number];
    if (entity.text[0] == 'P')
        return std::make_unique<PkGePosition3d>(point);
    const std::optional<PkGePlane> plane = GetCloud().FitPlane(point);
    return plane ? plane->copy() : nullptr;
}

namespace {
bool IsOfCloud(const KYxGeometry3& feature, KYxWorkMethod method)
{
    const std::vector<KYxWorkReference>& references = feature.GetReferences();
    return feature.GetMethod() == method && references.size() == 1 &&
           TQuRefCast<KYxPointCloudHolder>(references.front().node);
}
} // namespace

bool KYxPointCloudHolder::IsPointCloudPlane(const KYxGeometry3& feature)
{
    return IsOfCloud(feature, KYxWorkMethod::PlaneOnPlane);
}

bool KYxPointCloudHolder::IsPointCloudPoint(const KYxGeometry3& feature)
{
    return IsOfCloud(feature, KYxWorkMethod::PointOnPoint);
}

std::wstring KYxPointCloudHolder::Describe() const
{
    const BBox box = GetBoundingBox();
    return KYxDescription(L"point cloud", GetName())
        .Add(L"points", double(GetCloud().GetPoints().size()))
        .Add(L"from", box.Min())
        .Add(L"to", box.Max());
}
