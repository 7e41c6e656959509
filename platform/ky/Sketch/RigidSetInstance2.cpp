/*
 * Shows a block in a sketch by an insertion point and an angle, and makes single points of the
 * block available there. Such a point is an ordinary point of the sketch that depends on its
 * instance and on the point in the block. While solving, the equations from AddTo tie it to the
 * insertion point and the angle, so that binding it moves or turns the whole instance. TakeFrom
 * then brings the solved angle back.
 */
#include "ky/Sketch/RigidSetInstance2.h"

#include "WyKernel/Fragment.h"
#include "ky/Description.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch/SketchSystem.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxRigidSetInstance2, KYxSketchInstance2)
TQU_META_IMPL(KYxRigidSetInstanceGeom2, KYxPoint2)

KYxRigidSetInstance2::KYxRigidSetInstance2() = default;
KYxRigidSetInstanceGeom2::KYxRigidSetInstanceGeom2() = default;

TQuRef<KYxRigidSetInstance2> KYxRigidSetInstance2::Create(KYxPlanarSketch& sketch,
                                                          const TQuRef<KYxSketchRigidSetDef>& definition,
                                                          const PkGePoint2d& place, double angle)
{
    // A block that showed itself, directly or through another, would have no end.
    if (const auto* block = dynamic_cast<const KYxSketchRigidSetDef*>(&sketch); block && definition->Contains(*block))
        return {};
    const TQuRef<KYxPoint2> point = sketch.NewPoint(place);
    point->SetGeomFlag(NeverPicked, true); // the block shows one of its own there
    const auto instance = sketch.NewGeometry<KYxRigidSetInstance2>(L"Instance");
    instance->m_definition = definition;
    instance->m_insertPoint = point;
    instance->m_angle = angle;
    instance->SetDependencies({definition, point});
    return instance;
}

PkGeMatrix3d KYxRigidSetInstance2::GetTransform() const
{
    const PkGePoint2d place = m_insertPoint->GetPosition();
    // Turns about the block's origin first and moves then. A point at (2, 0), turned by 90 degrees
    // and placed at (5, 1), comes to (5, 3); the other way round the place would be turned too.
    return PkGeMatrix3d().setToTranslation({place.x, place.y, 0}) *
           PkGeMatrix3d().setToRotation(m_angle, PkGeVector3d::kZAxis);
}

std::unique_ptr<PkGeEntity3d> KYxRigidSetInstance2::GetGeometry() const
{
    return m_insertPoint->GetGeometry();
}

// Only points of the block itself are bound, not those of blocks inside it.
TQuRef<KYxGeometry2> KYxRigidSetInstance2::FindInstanceGeom(const KYxSketchOccGeom& geometry) const
{
    // Get makes its points depend on the instance, so those that exist already are found here
    // without a list of their own.
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto point = TQuRefCast<KYxRigidSetInstanceGeom2>(dependent);
            point && point->GetInstancedGeometry() == geometry.GetGeometry())
            return point;
    return {};
}

std::wstring KYxRigidSetInstance2::Describe() const
{
    KYxDescription description(L"instance", GetName());
    if (const TQuRef<KYxSketchRigidSetDef> block = GetBlock())
        description.AddText(L"of", block->GetName());
    description.Add(L"at", m_insertPoint->GetPosition());
    if (m_angle != 0.0)
        description.Add(L"turned", m_angle * 180 / std::numbers::pi);
    return description;
}

void KYxRigidSetInstance2::TakeFrom(kyx::SketchSystem& system)
{
    const double angle = system.GetValue(system.AngleOf(*this));
    // Dependents only hear of an angle that is really another. The insertion point is geometry of
    // the sketch itself and isn't read here.
    if (angle == m_angle)
        return;
    m_angle = angle;
    TellDependents();
}

TQuRef<KYxRigidSetInstanceGeom2> KYxRigidSetInstanceGeom2::Get(const TQuRef<KYxRigidSetInstance2>& instance,
                                                               const TQuRef<KYxPoint2>& pointOfBlock)
{
    // One point for each point of the block, so that all constraints on it bind the same one.
    if (const TQuRef<KYxGeometry2> found = instance->FindInstanceGeom(KYxSketchOccGeom(pointOfBlock)))
        return TQuRefCast<KYxRigidSetInstanceGeom2>(found);
    const auto point = instance->GetPlanarSketch()->NewGeometry<KYxRigidSetInstanceGeom2>(L"Point");
    point->m_instance = instance;
    point->m_point = pointOfBlock;
    // Needs both the instance and the point, so it comes after them.
    point->PutInPlace();
    point->SetDependencies({instance, pointOfBlock});
    point->SetGeomFlag(NeverPicked, true);
    return point;
}

TQuRef<KYxGeometry2> KYxRigidSetInstanceGeom2::DrawCopy(const Copies& copies) const
{
    const TQuRef<KYxRigidSetInstance2> instance = copies.Of(GetInstance());
    // Another model has a block of its own, with other points.
    return instance->GetBlock() == m_instance->GetBlock() ? Get(instance, m_point) : nullptr;
}

void KYxRigidSetInstanceGeom2::PutInPlace()
{
    const PkGePoint2d inBlock = m_point->GetPosition();
    const PkGePoint3d place = m_instance->GetTransform() * PkGePoint3d{inBlock.x, inBlock.y, 0};
    SetPosition({place.x, place.y});
}

// The point doesn't move here: the changed sketch has to be solved, and AddTo reads the place in
// the block anew for that.
void KYxRigidSetInstanceGeom2::OnDependencyChanged()
{
    if (const TQuRef<KYxPlanarSketch> sketch = GetPlanarSketch())
        sketch->MarkChanged();
}

// The same turn and move as GetTransform, as two equations that are 0 when the point is in place.
// The values come in the order of the variables: own coordinate, that of the insertion point,
// angle. For (2, 0) at (5, 1) and a quarter turn, y gives 1 + 2 + 0 - 3 = 0.
void KYxRigidSetInstanceGeom2::AddTo(kyx::SketchSystem& system) const
{
    const kyx::SketchSystem::Point self = system.Of(*this), origin = system.Of(*m_instance->GetInsertPoint());
    const kyx::SketchSystem::Variable angle = system.AngleOf(*m_instance.Get());
    // Copied into the equations, since the block is fixed while this sketch is solved: only its
    // place and angle can give way.
    const PkGePoint2d inBlock = m_point->GetPosition();
    system.AddEquation({self[0], origin[0], angle}, [inBlock](const double* v) {
        return v[1] + inBlock.x * std::cos(v[2]) - inBlock.y * std::sin(v[2]) - v[0];
    });
    system.AddEquation({self[1], origin[1], angle}, [inBlock](const double* v) {
        return v[1] + inBlock.x * std::sin(v[2]) + inBlock.y * std::cos(v[2]) - v[0];
    });
}
