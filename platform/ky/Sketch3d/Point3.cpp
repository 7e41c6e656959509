/*
 * Holds one position, which is given directly, by the work feature's solution or by the sketch
 * solver. SetPoint tells the dependents and the sketch itself, whereas SetGeometry only reports a
 * change and leaves the telling to Compute.
 */
#include "ky/Sketch3d/Point3.h"
#include "tqu/ValueImpl.h"

#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Sketch3d/Sketch3d.h"

TQU_META_IMPL(KYxPoint3, KYxGeometry3)

KYxPoint3::KYxPoint3() = default;

TQuRef<KYxPoint3> KYxPoint3::Place(const TQuRef<KYxPart>& part, const PkGePoint3d& point)
{
    const auto placed = part->NewFeature<KYxPoint3>(L"Work Point");
    // Keeps Compute from solving the point, which has no references, and tells Redefine that it is
    // a point.
    placed->SetFlag(Placed);
    placed->m_point = point;
    return placed;
}

void KYxPoint3::SetPoint(const PkGePoint3d& point)
{
    // The solver's results come through here too, so a point that stays put must not mark its
    // sketch or its dependents as changed.
    if (point == m_point.Get())
        return;
    m_point = point;
    if (const TQuRef<KYxSketch3d> sketch = GetSketch3d())
        sketch->MarkChanged();
    TellDependents();
}

std::vector<TQuRef<KYxCurve3>> KYxPoint3::GetCurveUses() const
{
    std::vector<TQuRef<KYxCurve3>> curves;
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto curve = TQuRefCast<KYxCurve3>(dependent);
            curve && std::ranges::count(curve->GetPoints(), this, &TQuRef<KYxPoint3>::get))
            curves.push_back(curve);
    return curves;
}

bool KYxPoint3::IsSplineHandleTip(TQuRef<KYxHandle3>* found) const
{
    for (const TQuRef<KYxCurve3>& curve : GetCurveUses())
        if (const auto handle = TQuRefCast<KYxHandle3>(curve); handle && handle->GetTangentPoint().get() != this) {
            if (found)
                *found = handle;
            return true;
        }
    return false;
}

TQuRef<KYxGeometry3> KYxPoint3::DrawCopy(const Copies& copies) const
{
    // The shift is applied to points alone. Lines are drawn through the copied points and move
    // with them.
    return copies.target->NewPoint(GetPoint() + copies.way);
}

void KYxPoint3::TakeFrom(kyx::SketchSystem& system)
{
    const auto [x, y, z] = system.Of(*this);
    SetPoint({system.GetValue(x), system.GetValue(y), system.GetValue(z)});
}

std::unique_ptr<PkGeEntity3d> KYxPoint3::GetGeometry() const
{
    return std::make_unique<PkGePosition3d>(m_point);
}

bool KYxPoint3::SetGeometry(const PkGeEntity3d& geometry)
{
    const PkGePoint3d& point = static_cast<const PkGePosition3d&>(geometry).point3d();
    if (point == m_point)
        return false;
    m_point = point;
    return true;
}

std::wstring KYxPoint3::Describe() const
{
    return KYxDescription(L"point", GetName()).Add(L"at", m_point);
}
