/*
 * Builds work planes, axes and points from references to other geometry, and keeps them up to date
 * as that geometry changes. Creation makes an empty feature of the class that suits the method and
 * leaves the rest to Redefine, which stores the definition, rebuilds the dependencies and updates
 * the component. Compute then runs Solve, which turns the references into geometry and picks one
 * of the method's results, and the subclass's SetGeometry stores it and says whether it differs.
 * Features of an origin and placed points are left out of this cycle.
 */
#include "ky/Sketch3d/Geometry3.h"

#include "Vy-Qoj/Modeling.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchGround.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/WorkFeature/PickTime.h"
#include "ky/WorkFeature/Plane.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "ky/WorkFeature/WorkWays.h"
#include "tqu/TakeMembers.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxGeometry3, KYxFeature)

namespace {

TQuRef<KYxGeometry3> NewFeature(KYxComponent& component, kyx::EWorkKind kind)
{
    switch (kind) {
    case kyx::EWorkKind::Plane:
        return component.NewFeature<KYxPlane>(L"Work Plane");
    case kyx::EWorkKind::Axis:
        return component.NewFeature<KYxLine3>(L"Work Axis");
    case kyx::EWorkKind::Point:
        return component.NewFeature<KYxPoint3>(L"Work Point");
    case kyx::EWorkKind::None:
        break;
    }
    return {};
}

} // namespace

KYxGeometry3::KYxGeometry3() = default;

JAxResult kyx::CreateWorkFeature(const TQuRef<KYxComponent>& component, const KYxGeometry3::Definition& definition,
                                 TQuRef<KYxGeometry3>* created)
{
    const TQuRef<KYxGeometry3> feature = NewFeature(*component, kyx::KindOf(definition.method));
    if (!feature)
        return JAxResult(MSG_KY_NO_WORK_FEATURE);
    // Handed out before Redefine runs, so the caller holds the feature even when the definition
    // fails. CopyTo relies on this.
    if (created)
        *created = feature;
    return feature->Redefine(definition);
}

JAxResult KYxGeometry3::Create(const TQuRef<KYxPart>& part, const Definition& definition, TQuRef<KYxGeometry3>* created)
{
    return kyx::CreateWorkFeature(part, definition, created);
}

JAxResult KYxGeometry3::Redefine(const Definition& definition)
{
    if (HasState(OfOrigin))
        return JAxResult(MSG_KY_OF_ORIGIN, {GetName()});
    // A placed point has no method that could tell its kind, so the state bit is asked first. The
    // kind None lets any method through, which a feature that has no method yet needs. Otherwise a
    // plane stays a plane, since the class of the object can't change.
    const kyx::EWorkKind kind = HasState(Placed) ? kyx::EWorkKind::Point : kyx::KindOf(m_method);
    if (kyx::KindOf(definition.method) != kind && kind != kyx::EWorkKind::None)
        return JAxResult(MSG_KY_NO_WORK_FEATURE);
    // Has to come before m_method is assigned, because SetParameter compares the old method with
    // the new one.
    if (const JAxResult error = SetParameter(definition); error.IsError())
        return error;
    m_method = definition.method;
    m_references = definition.references;
    KYxPickTimes::Note(*this, definition.references);
    m_solution = definition.solution;
    KYxWorkWays::Forget(*this);
    // From here on the point is solved from its references. While the bit is set, Compute returns
    // at once.
    SetFlag(Placed, false);

    std::vector<TQuRef<KYxNode>> dependencies;
    // Skips empty nodes and those already listed, so two references to the same source give one
    // dependency.
    const auto depend = [&](const TQuRef<KYxNode>& node) {
        if (node && !std::ranges::count(dependencies, node))
            dependencies.push_back(node);
    };
    depend(m_parameter.Get());
    for (const KYxWorkReference& reference : definition.references) {
        // The geometry itself is thrown away. Only whether the reference can be resolved from this
        // feature matters here.
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        if (!reference.GetGeometry(*this, geometry))
            return JAxResult(MSG_KY_FOREIGN_GEOMETRY);
        depend(reference.GetSource(*this));
    }
    SetDependencies(dependencies);
    // A plane that others depend on is computed at once, so that its normal can be compared before
    // and after. An offset changed from 5 to 8 leaves the normal alone, and the sketches then need
    // no more than the usual update.
    if (const auto* plane = dynamic_cast<const KYxPlane*>(this); plane && !GetDependents().empty()) {
        const PkGeVector3d before = plane->GetPlane().normal();
        if (const JAxResult error = Compute(); error.IsError())
            return error;
        if (plane->GetPlane().normal() != before)
            kyx::PutSketchesAnew(*plane);
    }
    KYxComponent::Of(*this)->MarkChanged(*this);
    const JAxResult result = KYxComponent::Of(*this)->Update();
    // Compute succeeds even when nothing could be solved and only clears m_isHealthy. Whoever asks
    // for a new definition has to hear of it, so it becomes an error here.
    return result.IsOk() && !m_isHealthy ? JAxResult(MSG_KY_NO_WORK_FEATURE) : result;
}

JAxResult KYxGeometry3::Delete(const TQuRef<KYxGeometry3>& feature)
{
    if (feature->HasState(OfOrigin))
        return JAxResult(MSG_KY_OF_ORIGIN, {feature->GetName()});
    return KYxComponent::Of(*feature)->DeleteFeature(feature);
}

// One lost reference is enough. A feature without references, such as a placed point, is not lost
// by this test.
bool KYxGeometry3::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return std::ranges::any_of(m_references.Get(), [&](const auto& each) { return each.IsLostWithout(gone); });
}

void KYxGeometry3::FollowHistory()
{
    FollowReferences(m_references.Get());
}

void KYxGeometry3::ChangeReferences(const std::function<void(KYxWorkReference&)>& change)
{
    // The changes are made to a copy and assigned as a whole, since the stored value is written by
    // assignment.
    std::vector<KYxWorkReference> references = m_references;
    std::ranges::for_each(references, change);
    m_references = references;
}

// An offset that stays one keeps its parameter, and with it the expressions that name it.
JAxResult KYxGeometry3::SetParameter(const Definition& definition)
{
    // When old and new method take the same kind of value, only the equation changes. Going from a
    // length to an angle makes a new parameter, and a method without a value leaves none.
    const kyx::EWorkValue value = kyx::ValueOf(definition.method);
    if (m_parameter && value == kyx::ValueOf(m_method))
        return KYxParamUtil::ChangeEquation(*m_parameter.Get(), definition.value);
    const TQuRef<KYxReal> old = m_parameter;
    TQuRef<KYxReal> parameter;
    if (value != kyx::EWorkValue::None) {
        const KYxUnitSystem& units = KYxComponent::Of(*this)->GetUnitManager()->System();
        if (const JAxResult error = GetFragment()->NewDimension(
                definition.value, value == kyx::EWorkValue::Length ? units.Length() : units.Angle(), parameter);
            error.IsError())
            return error;
    }
    m_parameter = parameter;
    const TQuRef<KYxNode> self(this);
    // The feature itself is still among the dependents, as Redefine sets the new dependencies
    // later, so it doesn't count. A parameter that something else uses stays alive.
    if (old && std::ranges::all_of(old->GetDependents(), [&](const auto& each) { return !each || each == self; }))
        TQuRefDeleteTarget(old);
    return {};
}

std::unique_ptr<PkGeEntity3d> KYxGeometry3::Solve()
{
    m_references = KYxPickTimes::Follow(*this, m_references);
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // One reference that can't be found makes the whole feature unsolvable.
    for (size_t i = 0; i < m_references->size(); ++i)
        if (!KYxPickTimes::GetGeometry(*this, i, m_references.Get()[i], geometry))
            return nullptr;
    if (m_method != KYxWorkMethod::PlaneOffset) // which is made to the side where the plane looks
        KYxWorkWays::Keep(*this, geometry);
    // The inputs hold plain pointers into geometry, which has to outlive the call to kyx::Solve.
    std::vector<kyx::WorkInput> inputs;
    for (const auto& each : geometry)
        inputs.push_back(each.get());
    std::vector<kyx::WorkResult> results =
        kyx::Solve(m_method, inputs, m_parameter ? m_parameter.Get()->GetValue() : 0);
    if (results.empty())
        return nullptr;
    // A change of the model can leave fewer results than there were. With solution 3 and two
    // results the index becomes 1, the last one. The check for an empty list above keeps size() -
    // 1 from wrapping around.
    return std::move(results[std::min<size_t>(m_solution, results.size() - 1)]);
}

void KYxGeometry3::MakeOrigin(const std::wstring& name, const PkGeEntity3d& geometry)
{
    SetName(name);
    SetGeometry(geometry);
    // With OfOrigin set, Compute leaves the geometry as given here and Redefine refuses to change
    // it.
    SetModelState(Base | OfOrigin);
}

std::vector<KYxFeatureDimInfo> KYxGeometry3::GetDimensions() const
{
    std::vector<std::unique_ptr<PkGeEntity3d>> base;
    const auto* plane = dynamic_cast<const KYxPlane*>(this);
    if (m_method != KYxWorkMethod::PlaneOffset || !plane || !m_parameter ||
        !m_references.Get()[0].GetGeometry(*this, base))
        return {};
    const auto* from = dynamic_cast<const PkGePlanarEnt*>(base.front().get());
    if (!from)
        return {};
    PkGePoint3d origin, lowerLeft, upperRight;
    PkGeVector3d x, y;
    plane->GetPlane().getCoordSystem(origin, x, y);
    plane->GetExtent(lowerLeft, upperRight);
    // The dimension runs from the lower left corner of the shown plane straight to the base plane.
    // With the base at z = 0, an offset of 10 and the corner at (-20, -15), it goes from (-20,
    // -15, 0) to (-20, -15, 10), and its middle lies at z = 5.
    const PkGePoint3d corner = origin + x * lowerLeft.x + y * lowerLeft.y, foot = from->closestPointTo(corner);
    KYxFeatureDimInfo offset{.parameter = m_parameter};
    // The drawing plane is spanned by x and the normal, so the line from foot to corner lies in
    // it.
    offset.PlaceIn(PkGePlane(corner, x, x.crossProduct(y)), {foot, corner}, foot + (corner - foot) / 2);
    return {offset};
}

TQuRef<KYxSketch3d> KYxGeometry3::GetSketch3d() const
{
    return TQuRefCast<KYxSketch3d>(m_sketch.Get());
}

uint32_t KYxGeometry3::GetChronoId() const
{
    if (IsSketched())
        return m_sketch->GetChronoId();
    // The first dependency of an origin feature is taken for its coordinate system. Without
    // dependencies it keeps its own id.
    const auto system =
        HasState(OfOrigin) && !GetDependencies().empty() ? TQuRefCast<KYxFeature>(GetDependencies().front()) : nullptr;
    return system ? system->GetChronoId() : KYxFeature::GetChronoId();
}

void KYxGeometry3::OnDependencyChanged()
{
    if (IsSketched() || HasState(OfOrigin)) // moved by its sketch or coordinate system
        TellDependents();
    else
        KYxFeature::OnDependencyChanged();
}

JAxResult KYxGeometry3::Compute()
{
    if (HasState(OfOrigin | Placed))
        return {};
    if (m_parameter && std::abs(m_parameter->GetValue()) > vyx::get_largest_size())
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    // A model may lose what a work feature was made from. That is no reason to refuse the change.
    const std::unique_ptr<PkGeEntity3d> geometry = Solve();
    // Without a result SetGeometry isn't called, so the last geometry stays and the dependents
    // aren't told. They aren't told either when the new geometry equals the old.
    m_isHealthy = geometry != nullptr;
    if (geometry && SetGeometry(*geometry))
        TellDependents();
    return {};
}

JAxResult KYxGeometry3::CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const
{
    if (m_references->empty())
        return KYxFeature::CopyTo(copies, copy);
    Definition definition{.method = m_method, .solution = m_solution};
    for (const KYxWorkReference& each : m_references.Get())
        if (const JAxResult error = copies.Refer(each, *this, definition.references.emplace_back()); error.IsError())
            return error;
    // A passing text, so that Redefine can make the parameter. The real equation is taken over
    // further down, once there is a parameter to receive it.
    if (m_parameter)
        definition.value = L"0";
    TQuRef<KYxGeometry3> feature;
    // A distance of 0 may be no solution. What is wrong in the end is seen after the parameter has its value.
    const JAxResult made = Create(copies.GetPart(), definition, &feature);
    if (!feature || (made.IsError() && !feature->GetParameter()))
        return made;
    // The names are those under which the members are stored, including those of subclasses, such
    // as "root" of a line. A member renamed there has to be renamed here too. Taking "isHealthy"
    // also replaces what the passing value of 0 may have left.
    TQu::TakeMembers(*feature, *this,
                     {"name", "place", "isTruncated", "modelState", "isHealthy", // and what it computes:
                      "origin", "normal", "root", "direction", "point"});
    KYxWorkWays::Copy(*this, *feature);
    // Marked so that the Update below computes the copy with its final parameter.
    copies.GetPart()->MarkChanged(*feature);
    if (m_parameter)
        if (const JAxResult error = copies.GetParameters().Take(m_parameter, feature->GetParameter()); error.IsError())
            return error;
    copy = feature;
    if (const JAxResult error = copies.GetPart()->Update(); error.IsError())
        return error;
    return feature->IsHealthy() ? JAxResult() : JAxResult(MSG_KY_NO_WORK_FEATURE);
}
