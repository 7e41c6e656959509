// What the constraints and dimensions of plane and space sketches have in common.
#pragma once

#include "WyKernel/Real.h"
#include "pkge232/Geometry3d.h"

#include <algorithm>

namespace kyx {

class SketchSystem;
struct Measurement;

template <class GeometryClass, class TypeCode> class ConstraintBase : public KYxNode
{
public:
    using Geometry = GeometryClass;
    using Type = TypeCode;

    Type GetType() const { return m_type; }
    const std::vector<TQuRef<Geometry>>& GetGeometries() const { return m_geometries; }
    bool IsIntact() const // none of the geometry has been deleted
    {
        return TQu::AreAllLoaded(m_geometries.Get());
    }

    // For the sketch, when it makes one.
    void Bind(const TQuRef<KYxNode>& sketch, Type type, const std::vector<TQuRef<Geometry>>& geometries)
    {
        m_sketch = sketch;
        m_type = type;
        m_geometries = geometries;
        SetDependencies({geometries.begin(), geometries.end()});
    }

protected:
    ConstraintBase() = default;

    bool IsWhole() const override { return KYxNode::IsWhole() && m_sketch && TQu::AreAllLoaded(m_geometries.Get(), 1); }

    const TQuRef<KYxNode>& GetSketch() const { return m_sketch; }
    std::wstring DescribeAs(std::wstring name) const
    {
        for (const TQuRef<Geometry>& geometry : m_geometries.Get())
            name.append(L" \"").append(geometry ? geometry->GetName() : std::wstring()).append(L"\"");
        return name;
    }

private:
    TQuValue<TQuRef<KYxNode>> m_sketch{this, {}, "sketch"};
    TQuValue<Type> m_type{this, {}, "type"};
    TQuValue<std::vector<TQuRef<Geometry>>> m_geometries{this, {}, "geometries"};
};

// Has a parameter. It drives the sketch, or only tells what it measures there: a reference.
template <class ConstraintClass, class PlaceClass> class DimensionBase : public ConstraintClass
{
public:
    using Constraint = ConstraintClass;
    using Place = PlaceClass;

    const TQuRef<KYxReal>& GetParameter() const { return m_parameter; }
    bool IsReference() const { return m_isReference; }
    double Measure() const; // what it is in the sketch now
    // Whether it can have another value beside what is in the system already.
    bool CanChange(SketchSystem& system) const;

    const Place& GetTextPoint() const { return m_textPoint; }
    void SetTextPoint(const Place& point) { m_textPoint = point; }

    std::wstring Describe() const override;
    void AddTo(SketchSystem& system) const override;

    // For the sketch. An empty text takes what is measured, as the document writes it.
    JAxResult MakeParameter(std::wstring_view text, bool isReference);
    void UpdateReference();
    // Before the sketch takes the solution: geometry that comes together tells no more from where.
    void KeepSide();
    void TakeSideOf(const DimensionBase& original) { m_side = original.m_side; }

protected:
    DimensionBase() = default;

    bool IsWhole() const override
    {
        return ConstraintClass::IsWhole() && m_parameter && this->GetType() >= ConstraintClass::Distance;
    }

    virtual Measurement Find(SketchSystem& system) const = 0;
    virtual bool IsAngle() const = 0;
    bool IsFlat() const; // a distance of 0, or lines that are to run the same way or opposite ways
    const PkGeVector3d& GetSide() const { return m_side; }

private:
    TQuValue<TQuRef<KYxReal>> m_parameter{this, {}, "parameter"};
    TQuValue<bool> m_isReference{this, false, "isReference"};
    TQuValue<Place> m_textPoint{this, {}, "textPoint"};
    TQuValue<PkGeVector3d> m_side{this, {}, "side"}; // see Measurement; null until it was flat
};

} // namespace kyx
