// The curvature comb of a curve that is drawn in a sketch: lines across the curve, the longer the more it bends there.
#pragma once

#include "ky/Sketch/LineProperties.h"
#include "pkge232/Curves3d.h"

#include <optional>

struct KYxCombValues
{
    int32_t density = 10; // so many steps along the curve
    float scale = 0.5F;   // the length of a tooth where the curvature is 1/cm, in centimetres

    bool operator==(const KYxCombValues&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxCombValues& values)
{
    archive(values.density, values.scale);
}

// On a curve that shows its comb.
class KYxCurvatureCombAttribute : public KYxAppearanceAttribute
{
    TQU_META(KYxCurvatureCombAttribute)

public:
    KYxCurvatureCombAttribute();

private:
    friend class KYxCurvatureComb;

    TQuValue<KYxCombValues> m_values{this, {}, "values"};
};

class KYxCurvatureComb
{
public:
    static bool CanHave(const KYxNode& object);                    // no straight lines: those don't bend
    static bool IsShown(const KYxNode& curve);                     // the curve's own flag
    static std::optional<KYxCombValues> Get(const KYxNode& curve); // nothing while it isn't shown
    static void Show(KYxNode& curve, const KYxCombValues& values);
    static void Hide(KYxNode& curve);

    static std::unique_ptr<PkGeCurve3d> GetCourse(const KYxNode& curve); // in the part; null for what is no curve
};
