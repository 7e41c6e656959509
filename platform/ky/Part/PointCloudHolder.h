// A step of the history that brings the points of a scan into the part.
#pragma once

#include "Vy-Qoj/PointCloud.h"
#include "ky/Part/ScanFeature.h"

class KYxGeometry3;
struct KYxWorkReference;

class KYxPointCloudHolder : public KYxScanFeature
{
    TQU_META(KYxPointCloudHolder)

public:
    KYxPointCloudHolder();

    static JAxResult Create(const TQuRef<KYxPart>& part, const std::vector<PkGePoint3d>& points,
                            TQuRef<KYxPointCloudHolder>* created = nullptr);

    const VYxPointCloud& GetCloud() const;

    // How a work feature keeps a point of the cloud, or the plane on which the points around it lie.
    KYxWorkReference GetReference(const PkGePoint3d& point, bool isPlane) const;
    std::unique_ptr<PkGeEntity3d> GetGeometry(const _GeomId& entity, bool isMidpoint) const override;
    BBox GetBoundingBox() const override { return GetCloud().GetBox(); }

    // Whether the feature was made from a cloud.
    static bool IsPointCloudPlane(const KYxGeometry3& feature);
    static bool IsPointCloudPoint(const KYxGeometry3& feature);

    std::wstring Describe() const override;

private:
    TQuValue<std::vector<PkGePoint3d>> m_points{this, {}, "points"};
    mutable VYxPointCloud m_cloud; // of the points, once it is asked for
};
