// What the files need that say what constraints and dimensions mean, with the bodies of DimensionBase.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Feature.h"
#include "ky/Sketch/ConstraintBase.h"
#include "ky/Sketch/Measurement.h"
#include "tqu/ValueImpl.h"

#include <cmath>
#include <numbers>

namespace kyx {

// The geometry that a constraint binds. Lines come as their ends, points as they are.
template <class Geometry> struct GeometryReader
{
    SketchSystem& system;
    const std::vector<TQuRef<Geometry>>& geometries;

    template <class T> const T* Get(size_t index) const
    {
        return index < geometries.size() ? dynamic_cast<const T*>(geometries[index].get()) : nullptr;
    }
    bool AreAll(std::initializer_list<const void*> found) const
    {
        return found.size() == geometries.size() && std::ranges::all_of(found, [](const void* each) { return each; });
    }
    template <class Line> auto Start(const Line* line) const { return system.Of(*line->GetStartPoint()); }
    template <class Line> auto End(const Line* line) const { return system.Of(*line->GetEndPoint()); }
};

// By which a line must turn, whichever way round it runs. In the middle between both ways it goes on with the one on
// which it is.
inline double FindTurn(double sine, double cosine)
{
    const double turn = std::atan2(sine, cosine);
    return std::abs(turn) > 3 * std::numbers::pi / 4 ? turn - std::copysign(std::numbers::pi, turn) : turn;
}

// A line that is to be level turns, since it would also be so if it vanished. One that runs straight across can only do
// that, and is refused.
inline bool CanTurn(double across, double along)
{
    constexpr double kLeast = 0.02;
    return std::abs(along) > kLeast * std::abs(across);
}

// What constraints of a type bind; one that can bind several things has a row for each.
template <class Type> struct Binding
{
    Type type;
    std::vector<const TQuMetaType*> kinds; // of the geometry, in its order
};

template <class Type, class Geometry>
bool IsAmong(const std::vector<Binding<Type>>& bindings, Type type, const std::vector<TQuRef<Geometry>>& geometries)
{
    const auto isOfKind = [](const TQuMetaType* kind, const TQuRef<Geometry>& geometry) {
        return tqu::IsKindOf(geometry.get(), kind);
    };
    return std::ranges::any_of(bindings, [&](const Binding<Type>& each) {
        return each.type == type && std::ranges::equal(each.kinds, geometries, isOfKind);
    });
}

// Null when the type doesn't fit the geometry of the sketch, whichever way round a pair was picked, or when something
// would be bound to itself.
template <class Constraint, class Sketch, class Fits>
TQuRef<Constraint> CreateFitting(Sketch& sketch, typename Constraint::Type type,
                                 std::vector<TQuRef<typename Constraint::Geometry>> geometries, const Fits& fits)
{
    for (auto each = geometries.begin(); each != geometries.end(); ++each)
        if (!*each || KYxFeature::GetStepOf(*each).get() != &sketch ||
            std::find(geometries.begin(), each, *each) != each)
            return {};
    const auto fitsNow = [&] {
        SketchSystem trial;
        return fits(GeometryReader<typename Constraint::Geometry>{trial, geometries});
    };
    if (!fitsNow()) {
        std::ranges::reverse(geometries);
        if (geometries.size() != 2 || !fitsNow())
            return {};
    }
    const TQuRef<Constraint> constraint = Constraint::New(*sketch.GetFragment(), type);
    constraint->Bind(TQuRef<KYxNode>(&sketch), type, geometries);
    return constraint;
}

template <class Constraint, class Place> double DimensionBase<Constraint, Place>::Measure() const
{
    SketchSystem system;
    const Measurement measurement = Find(system);
    return measurement.value(system.GetValues(measurement.variables).data());
}

template <class Constraint, class Place> bool DimensionBase<Constraint, Place>::CanChange(SketchSystem& system) const
{
    const Measurement measurement = Find(system);
    return system.CanChange(measurement.variables, measurement.value);
}

template <class Constraint, class Place> bool DimensionBase<Constraint, Place>::IsFlat() const
{
    constexpr double kFlat = 1e-9;
    const double value = GetParameter()->GetValue();
    return std::abs(value) < kFlat || (IsAngle() && std::abs(std::numbers::pi - value) < kFlat);
}

template <class Constraint, class Place> void DimensionBase<Constraint, Place>::KeepSide()
{
    SketchSystem system;
    if (m_isReference || !IsFlat())
        return;
    if (const PkGeVector3d side = Find(system).side; side != m_side.Get())
        m_side = side;
}

template <class Constraint, class Place> void DimensionBase<Constraint, Place>::AddTo(SketchSystem& system) const
{
    if (m_isReference)
        return;
    Measurement measurement = Find(system);
    const double value = GetParameter()->GetValue();
    system.AddEquation(std::move(measurement.variables),
                       [measure = std::move(measurement.value), value](const double* v) { return measure(v) - value; });
    // Beyond, things would change sides, and turn over with every further change.
    system.AddLimit(
        {}, [least = IsAngle() ? std::min(value, std::numbers::pi - value) : value](const double*) { return least; });
}

template <class Constraint, class Place>
JAxResult DimensionBase<Constraint, Place>::MakeParameter(std::wstring_view text, bool isReference)
{
    const TQuRef<KYxFragment> fragment = this->GetFragment();
    const KYxUnitSystem& units = fragment->GetUnitManager()->System();
    TQuRef<KYxReal> parameter;
    if (const JAxResult error =
            fragment->NewDimension(text.empty() ? L"0" : text, IsAngle() ? units.Angle() : units.Length(), parameter);
        error.IsError())
        return error;
    m_parameter = parameter;
    m_isReference = isReference;
    if (isReference)
        KYxNewAttribute<KYxDrivenParameterAttr>(*parameter, *parameter->GetSegment());
    std::vector<TQuRef<KYxNode>> dependencies(this->GetGeometries().begin(), this->GetGeometries().end());
    if (!isReference)
        dependencies.push_back(parameter);
    this->SetDependencies(dependencies);
    if (!text.empty())
        return JAxResult::Ok();
    constexpr double kDigits = 1e13; // what differences of coordinates leave behind them isn't part of a length
    const JAxResult result = parameter->SetValue(IsAngle() ? Measure() : std::round(Measure() * kDigits) / kDigits);
    parameter->SetFlag(KYxReal::Measured);
    return result;
}

template <class Constraint, class Place> void DimensionBase<Constraint, Place>::UpdateReference()
{
    constexpr double kSame = 1e-9;
    if (m_isReference && std::abs(m_parameter->GetNominalValue() - Measure()) > kSame)
        m_parameter->SetValue(Measure());
}

template <class Constraint, class Place> std::wstring DimensionBase<Constraint, Place>::Describe() const
{
    return Constraint::Describe() + L" " + m_parameter->GetName() + (m_isReference ? L" reference" : L"");
}

} // namespace kyx
