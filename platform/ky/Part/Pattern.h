// Repeats features of a part in a row, at equal steps.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Part/BodyFeature.h"

class KYxPattern : public KYxBodyFeature
{
    TQU_META(KYxPattern)

public:
    struct Definition
    {
        std::vector<TQuRef<KYxFeature>> features{}; // of one body
        PkGeVector3d direction{1, 0, 0};
        std::wstring count{}; // expressions; with the original
        std::wstring distance{};
    };

    KYxPattern();

    static JAxResult Create(const TQuRef<KYxPart>& part, const Definition& definition,
                            TQuRef<KYxPattern>* created = nullptr);

    const std::vector<TQuRef<KYxFeature>>& GetFeatures() const { return m_features; }
    bool Repeats(const KYxFeature& feature) const;
    bool Uses(const KYxFeature& other) const override { return Repeats(other); }
    uint32_t GetCount() const; // with the original, which is occurrence 0; 0 while it has no meaning

    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override; // all that it repeats
    bool HasLostSource() const override { return IsLostWithout({}) || KYxBodyFeature::HasLostSource(); }
    std::vector<KYxFeatureDimInfo> GetDimensions() const override;
    JAxResult Compute() override;
    std::wstring Describe() const override;

private:
    TQuVector<TQuRef<KYxFeature>> m_features{this, "features"};
    TQuValue<PkGeVector3d> m_direction{this, {1, 0, 0}, "direction"};
    TQuValue<TQuRef<KYxReal>> m_count{this, {}, "count"};
    TQuValue<TQuRef<KYxReal>> m_distance{this, {}, "distance"};
};

namespace PatternUtil {
enum EFault : int
{
    Valid = 0,
    NoSolid = 1,      // it makes no solid, or leaves only a part of one
    NeedsOriginal = 2 // it can only be repeated together with what it belongs to
};

// Whether a pattern can repeat the feature, or every feature that a folder holds. Members of a client feature are
// repeated with it unless they are asked for themselves.
EFault IsFeatureValidForPattern(const KYxNode& feature, bool isAskedForItself);
} // namespace PatternUtil
