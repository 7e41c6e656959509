/*
 * Switches the curvature comb of sketch curves on and off and tells its values, for plane and
 * spatial curves alike. A flag on the curve decides whether the comb is shown, and an attribute
 * attached to the curve holds density and scale. Show sets both, Hide removes both, and Get asks
 * the flag first.
 */
#include "ky/Sketch/CurvatureComb.h"

#include "ky/Sketch/Geometry2.h"
#include "ky/Sketch3d/Curve3.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxCurvatureCombAttribute, KYxAppearanceAttribute)

KYxCurvatureCombAttribute::KYxCurvatureCombAttribute() = default;

namespace {
void SetCombFlag(KYxNode& curve, bool on)
{
    if (auto* plane = dynamic_cast<KYxCurve2*>(&curve))
        plane->SetGeomFlag(KYxGeometry2::ShowsComb, on);
    else if (auto* space = dynamic_cast<KYxCurve3*>(&curve))
        space->SetGeomFlag(KYxGeometry3::ShowsComb, on);
}
} // namespace

bool KYxCurvatureComb::CanHave(const KYxNode& object)
{
    if (const auto* plane = dynamic_cast<const KYxCurve2*>(&object))
        return plane->CanHaveComb();
    const auto* space = dynamic_cast<const KYxCurve3*>(&object);
    return space && space->CanHaveComb();
}

bool KYxCurvatureComb::IsShown(const KYxNode& curve)
{
    if (const auto* plane = dynamic_cast<const KYxCurve2*>(&curve))
        return plane->IsGeomFlagOn(KYxGeometry2::ShowsComb);
    const auto* space = dynamic_cast<const KYxCurve3*>(&curve);
    return space && space->IsGeomFlagOn(KYxGeometry3::ShowsComb);
}

std::optional<KYxCombValues> KYxCurvatureComb::Get(const KYxNode& curve)
{
    if (!IsShown(curve))
        return {};
    const auto attribute = TQu::FindAttribute<KYxCurvatureCombAttribute>(curve);
    // A curve may have the flag but no attribute; it then gets the default values.
    return attribute ? attribute->m_values : KYxCombValues();
}

void KYxCurvatureComb::Show(KYxNode& curve, const KYxCombValues& values)
{
    auto attribute = TQu::FindAttribute<KYxCurvatureCombAttribute>(curve);
    // An attribute that is there already is used again, so showing twice changes the values and
    // adds no second one.
    if (!attribute) {
        attribute = KYxNewAttribute<KYxCurvatureCombAttribute>(curve, *curve.GetSegment());
        attribute->m_node = TQuRef<KYxNode>(&curve);
    }
    attribute->m_values = values;
    SetCombFlag(curve, true);
}

void KYxCurvatureComb::Hide(KYxNode& curve)
{
    TQuRefDeleteTarget(TQu::FindAttribute<KYxCurvatureCombAttribute>(curve));
    SetCombFlag(curve, false);
}

std::unique_ptr<PkGeCurve3d> KYxCurvatureComb::GetCourse(const KYxNode& curve)
{
    if (const auto* space = dynamic_cast<const KYxCurve3*>(&curve))
        return space->GetCurve();
    const auto* plane = dynamic_cast<const KYxCurve2*>(&curve);
    // The caller owns the result. The geometry comes as an entity, and the cast relies on that of
    // a plane curve being a curve.
    return std::unique_ptr<PkGeCurve3d>(plane ? static_cast<PkGeCurve3d*>(plane->GetGeometry().release()) : nullptr);
}
