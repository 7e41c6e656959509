// The bodies of SketchBase, for the files that make its classes.
#pragma once

#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/ExactShape.h"
#include "ky/Sketch/LineProperties.h"
#include "ky/Sketch/SketchBase.h"
#include "ky/Sketch/SketchDeletion.h"
#include "ky/Sketch/SketchShape.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <iterator>

namespace kyx {

// Entries that test false are skipped, and the others keep their order. GetGeometries and
// GetConstraints both hand out their lists through this, so the loops over them here can
// dereference each entry without asking first. The result is a copy, which stays whole while the
// members change.
template <class Object> std::vector<TQuRef<Object>> WithoutDeleted(const std::vector<TQuRef<Object>>& all)
{
    std::vector<TQuRef<Object>> objects;
    std::ranges::copy_if(all, std::back_inserter(objects), [](const TQuRef<Object>& each) { return bool(each); });
    return objects;
}

template <class Sketch, class Dimension>
auto SketchBase<Sketch, Dimension>::GetGeometries() const -> std::vector<TQuRef<Geometry>>
{
    return WithoutDeleted(m_geometries.Get());
}

template <class Sketch, class Dimension>
auto SketchBase<Sketch, Dimension>::GetConstraints() const -> std::vector<TQuRef<ConstraintClass>>
{
    return WithoutDeleted(m_constraints.Get());
}

// Starts from a copy of all constraints and strikes out those of another type and those that don't
// bind the geometry. That is compared by address, so another one of equal shape doesn't count.
template <class Sketch, class Dimension>
auto SketchBase<Sketch, Dimension>::GetConstraints(const TQuMetaType* type, const Geometry& geometry) const
    -> std::vector<TQuRef<ConstraintClass>>
{
    std::vector<TQuRef<ConstraintClass>> constraints = GetConstraints();
    std::erase_if(constraints, [&](const TQuRef<ConstraintClass>& each) {
        return !tqu::IsKindOf(each.get(), type) ||
               std::ranges::none_of(each->GetGeometries(), [&](const auto& bound) { return bound.get() == &geometry; });
    });
    return constraints;
}

template <class Sketch, class Dimension> std::wstring SketchBase<Sketch, Dimension>::NewName(const std::wstring& kind)
{
    // Counted up before use, and one count serves all kinds: in a new sketch NewName(L"Line")
    // gives Line1, and NewName(L"Point") after it Point2. Remove doesn't turn it back, so the
    // number of something deleted isn't given out again.
    m_lastNumber = m_lastNumber + 1;
    return kind + std::to_wstring(m_lastNumber);
}

template <class Sketch, class Dimension>
void SketchBase<Sketch, Dimension>::Enter(const TQuRef<Geometry>& geometry, const std::wstring& kind)
{
    // IsWhole demands that each geometry in the list names this sketch as its own, so this has to
    // go along with the entry in m_geometries.
    geometry->m_sketch = TQuRef<KYxFeature>(this);
    geometry->SetName(NewName(kind));
    m_geometries.push_back(geometry);
    KYxLineProperties::SetToDefault(*geometry);
    SketchShape::MarkRedrawn(*this);
    MarkChanged();
}

template <class Sketch, class Dimension>
void SketchBase<Sketch, Dimension>::Enter(const TQuRef<ConstraintClass>& constraint)
{
    m_constraints.push_back(constraint);
    SketchShape::MarkRedrawn(*this);
    MarkChanged();
}

template <class Sketch, class Dimension>
auto SketchBase<Sketch, Dimension>::RepeatConstraint(ConstraintType type,
                                                     const std::vector<TQuRef<Geometry>>& geometries)
    -> TQuRef<ConstraintClass>
{
    const TQuRef<ConstraintClass> constraint = ConstraintClass::New(*GetFragment(), type);
    // A type for which New makes nothing ends here, before anything is entered or marked as
    // changed.
    if (!constraint)
        return {};
    constraint->Bind(TQuRef<KYxNode>(this), type, geometries);
    Enter(constraint);
    return constraint;
}

template <class Sketch, class DimensionClass>
JAxResult SketchBase<Sketch, DimensionClass>::NewConstraint(ConstraintType type,
                                                            const std::vector<TQuRef<Geometry>>& geometries,
                                                            TQuRef<ConstraintClass>* created)
{
    const TQuRef<ConstraintClass> constraint = ConstraintClass::Create(static_cast<Sketch&>(*this), type, geometries);
    // A dimension is refused here, since it would be entered without a parameter. NewDimension
    // makes that first.
    if (!constraint || TQuRefCast<DimensionClass>(constraint))
        return JAxResult(MSG_KY_NO_CONSTRAINT);
    // Set before the update, so the caller has the constraint even when the result is an error.
    // The same goes for NewDimension.
    if (created)
        *created = constraint;
    Enter(constraint);
    return KYxComponent::Of(*this)->Update();
}

// The dimension is entered only when it has its parameter. If that can't be made, the error goes
// back with the lists of the sketch untouched and the caller's reference not set.
template <class Sketch, class DimensionClass>
JAxResult SketchBase<Sketch, DimensionClass>::NewDimension(ConstraintType type,
                                                           const std::vector<TQuRef<Geometry>>& geometries,
                                                           const Dimension& definition, TQuRef<DimensionClass>* created)
{
    const auto dimension =
        TQuRefCast<DimensionClass>(ConstraintClass::Create(static_cast<Sketch&>(*this), type, geometries));
    if (!dimension)
        return JAxResult(MSG_KY_NO_CONSTRAINT);
    dimension->SetTextPoint(definition.textPoint);
    TakeAngleOfText(*dimension);
    // One that only repeats what the sketch says already would lock that. It follows.
    const bool isReference = definition.isReference || (definition.text.empty() && !CanChange(*dimension));
    if (const JAxResult error = dimension->MakeParameter(definition.text, isReference); error.IsError())
        return error;
    if (created)
        *created = dimension;
    Enter(TQuRef<ConstraintClass>(dimension));
    return KYxComponent::Of(*this)->Update();
}

template <class Sketch, class Dimension>
bool SketchBase<Sketch, Dimension>::CanDelete(const TQuRef<KYxNode>& object) const
{
    return TQuRefCast<Geometry>(object) || TQuRefCast<ConstraintClass>(object);
}

template <class Sketch, class DimensionClass>
JAxResult SketchBase<Sketch, DimensionClass>::Delete(const std::vector<TQuRef<KYxNode>>& objects)
{
    // All objects go before the one update, so the sketch isn't solved in a state between.
    Remove(objects);
    return KYxComponent::Of(*this)->Update();
}

template <class Sketch, class DimensionClass> JAxResult SketchBase<Sketch, DimensionClass>::DeleteContents()
{
    // Both lists are copied first, because Remove takes entries out of the members while it works.
    // Unlike Delete, this leaves the update to the caller.
    const std::vector<TQuRef<Geometry>> geometries = GetGeometries();
    const std::vector<TQuRef<ConstraintClass>> constraints = GetConstraints();
    std::vector<TQuRef<KYxNode>> contents(constraints.begin(), constraints.end());
    contents.insert(contents.end(), geometries.begin(), geometries.end());
    Remove(contents);
    return {};
}

template <class Sketch, class DimensionClass>
void SketchBase<Sketch, DimensionClass>::Remove(const std::vector<TQuRef<KYxNode>>& objects)
{
    // What goes along is gathered before the first object is deleted, while the ties between them
    // can still be followed.
    const SketchDeletion deletion(objects);
    for (const TQuRef<KYxNode>& object : deletion.GetAll()) {
        // Sketches around a block can have bound its points.
        const auto holder = TQuRefCast<Sketch>(SketchDeletion::GetSketchOf(object));
        (holder ? static_cast<SketchBase&>(*holder) : *this).Remove(object);
    }
}

template <class Sketch, class DimensionClass>
void SketchBase<Sketch, DimensionClass>::Remove(const TQuRef<KYxNode>& object)
{
    const auto dimension = TQuRefCast<DimensionClass>(object);
    // Fetched now, since the dimension can't be asked once it is deleted. The parameter itself
    // goes only after the dimension, when that no longer uses it.
    const TQuRef<KYxReal> parameter = dimension ? dimension->GetParameter() : nullptr;
    if (const auto geometry = TQuRefCast<Geometry>(object)) {
        m_geometries.Remove(geometry);
        // While the geometry still exists.
        geometry->TellDependents();
    } else if (const auto constraint = TQuRefCast<ConstraintClass>(object))
        m_constraints.Remove(constraint);
    TQuRefDeleteTarget(object);
    KYxParamUtil::DeleteUnused({parameter});
    SketchShape::MarkRedrawn(*this);
    MarkChanged();
}

template <class Sketch, class Dimension> void SketchBase<Sketch, Dimension>::MarkChanged()
{
    if (!m_isSolving) // what it moves itself is no news to it
        KYxComponent::Of(*this)->MarkChanged(*this);
}

// AddDrawnTo leaves out the dimensions and the loop here adds just these, so each constraint gets
// into the system once. All geometry is in it before the first constraint.
template <class Sketch, class DimensionClass> void SketchBase<Sketch, DimensionClass>::AddTo(SketchSystem& system) const
{
    AddDrawnTo(system);
    for (const TQuRef<ConstraintClass>& constraint : GetConstraints()) {
        if (TQuRefCast<DimensionClass>(constraint))
            constraint->AddTo(system);
        const auto& bound = constraint->GetGeometries();
        if (constraint->GetType() == ConstraintClass::Distance && bound.size() == 2) // a row keeps its direction
            system.KeepWay(*bound[0], *bound[1]);
    }
    KeepExact(system, static_cast<const Sketch&>(*this));
}

// Without its values.
template <class Sketch, class DimensionClass>
void SketchBase<Sketch, DimensionClass>::AddDrawnTo(SketchSystem& system) const
{
    for (const TQuRef<Geometry>& geometry : GetGeometries()) {
        geometry->AddTo(system);
        system.KeepShape(*geometry);
    }
    for (const TQuRef<ConstraintClass>& constraint : GetConstraints())
        if (!TQuRefCast<DimensionClass>(constraint))
            constraint->AddTo(system);
}

template <class Sketch, class DimensionClass>
bool SketchBase<Sketch, DimensionClass>::CanChange(const DimensionClass& dimension) const
{
    // A system of its own, used for the question and then dropped. Nothing is written back to the
    // geometry.
    SketchSystem system;
    AddTo(system);
    return dimension.CanChange(system);
}

// Works in a system beside the sketch and writes to the geometry only when there is a solution.
// The shape gets two ways to fill a system: one with the values of the dimensions, one without.
template <class Sketch, class DimensionClass>
bool SketchBase<Sketch, DimensionClass>::Solve(const std::function<void(SketchSystem&)>& prepare)
{
    const auto makeExact = [this](SketchSystem& each) {
        AddDrawnTo(each);
        // Asked while the system holds only geometry and constraints without values, before
        // MakeExact gets it.
        const bool isLedByValues = each.IsSolved();
        if (isLedByValues)
            MakeExact(each, static_cast<const Sketch&>(*this));
        return isLedByValues;
    };
    SketchShape shape(*this, [this](SketchSystem& each) { AddTo(each); }, makeExact);
    std::optional<SketchSystem> system = shape.Solve(prepare);
    if (!system)
        return false;
    // From here to the reset MarkChanged does nothing, so that writing the result doesn't ask for
    // another update. A return in between would leave the sketch deaf to later changes.
    m_isSolving = true;
    std::vector<TQuRef<DimensionClass>> dimensions;
    for (const TQuRef<ConstraintClass>& constraint : GetConstraints())
        if (const auto dimension = TQuRefCast<DimensionClass>(constraint))
            dimensions.push_back(dimension);
    // Before the geometry takes its new places, so the dimensions still find the old ones.
    for (const TQuRef<DimensionClass>& dimension : dimensions)
        dimension->KeepSide();
    for (const TQuRef<Geometry>& geometry : GetGeometries())
        geometry->TakeFrom(*system);
    // Only now, as a reference measures what the geometry has become.
    for (const TQuRef<DimensionClass>& dimension : dimensions)
        dimension->UpdateReference();
    m_isSolving = false;
    shape.Remember(*system);
    return true;
}

// Geometry first, then constraints. Each line begins with its line break, so the text can be put
// right behind a heading, and an empty sketch adds nothing.
template <class Sketch, class Dimension> std::wstring SketchBase<Sketch, Dimension>::DescribeContents() const
{
    std::wstring text;
    for (const TQuRef<Geometry>& geometry : GetGeometries())
        text += L"\n  " + geometry->Describe() + KYxLineProperties::Describe(*geometry);
    for (const TQuRef<ConstraintClass>& constraint : GetConstraints())
        text += L"\n  " + constraint->Describe();
    return text;
}

} // namespace kyx
