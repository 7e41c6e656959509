// A drawing of the other program that lies under the model. It was read once; the file isn't needed any more.
#pragma once

#include "ky/Part/Feature.h"
#include "pkge232/Geometry3d.h"

struct KYxKdrEntity
{
    enum EKind : uint32_t // files and transcripts hold the numbers
    {
        Point = 1,
        Line = 2,
        Circle = 3,
        Polyline = 13, // one entity of many segments
    };
    friend constexpr EKind TQuLast(EKind) { return Polyline; }

    EKind kind = Line;
    uint32_t block = 0;                // what one block reference shows has the same number; 0: no block
    std::vector<PkGePoint3d> points{}; // in the coordinates of the component; of a circle its centre
    double radius = 0;

    bool operator==(const KYxKdrEntity&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxKdrEntity& entity)
{
    archive(entity.kind, entity.block, entity.points, entity.radius);
}

class KYxKdrUnderlayGenerator : public KYxFeature
{
    TQU_META(KYxKdrUnderlayGenerator)

public:
    KYxKdrUnderlayGenerator();

    const std::vector<KYxKdrEntity>& GetEntities() const { return m_entities; }
    void SetEntities(std::vector<KYxKdrEntity> entities) { m_entities = std::move(entities); }

    // The same for all underlays that came from one file.
    uint32_t GetSourceId() const { return m_sourceId; }
    void SetSourceId(uint32_t id) { m_sourceId = id; }

    // Only what lies in the rectangle is shown.
    bool IsCropped() const { return m_isCropped; }
    const PkGePoint3d& GetCropMinimum() const { return m_cropMinimum; }
    const PkGePoint3d& GetCropMaximum() const { return m_cropMaximum; }
    void Crop(const PkGePoint3d& minimum, const PkGePoint3d& maximum);

    JAxResult Compute() override { return JAxResult::Ok(); }
    std::wstring Describe() const override;

private:
    TQuValue<std::vector<KYxKdrEntity>> m_entities{this, {}, "entities"};
    TQuValue<uint32_t> m_sourceId{this, 0, "sourceId"};
    TQuValue<bool> m_isCropped{this, false, "isCropped"};
    TQuValue<PkGePoint3d> m_cropMinimum{this, {}, "cropMinimum"};
    TQuValue<PkGePoint3d> m_cropMaximum{this, {}, "cropMaximum"};
};

class KYxKdrUnderlayUtil
{
public:
    // Adds the underlays of the component in their order; with an id only those from that file.
    static void GetKdrUnderlayGenerators(const TQuRef<KYxFragment>& fragment, std::optional<uint32_t> sourceId,
                                         std::vector<TQuRef<KYxKdrUnderlayGenerator>>& generators);
};
