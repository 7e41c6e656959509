// A step of the history that brings a mesh into the part.
#pragma once

#include "Vy-Qoj/MeshBody.h"
#include "ky/Part/ScanFeature.h"

class KYxMeshFeature : public KYxScanFeature
{
    TQU_META(KYxMeshFeature)

public:
    KYxMeshFeature();

    // The corners are numbers of points, three for each facet.
    static JAxResult Create(const TQuRef<KYxPart>& part, const std::vector<PkGePoint3d>& points,
                            const std::vector<uint32_t>& corners, TQuRef<KYxMeshFeature>* created = nullptr);

    // Those that the part has at present.
    static std::vector<TQuRef<KYxMeshFeature>> FindAll(const KYxPart& part);

    const VYxMeshBody& GetMesh() const;

    BBox GetBoundingBox() const override { return GetMesh().GetBox(); }
    std::unique_ptr<PkGeEntity3d> GetGeometry(const _GeomId& entity, bool isMidpoint) const override;
    std::wstring Describe() const override;

private:
    TQuValue<std::vector<PkGePoint3d>> m_points{this, {}, "points"};
    TQuValue<std::vector<uint32_t>> m_corners{this, {}, "corners"};
    mutable VYxMeshBody m_mesh; // of both, once it is asked for
};
