// What plane and space sketches have in common: they hold geometry and what binds it, and solve them together.
#pragma once

#include "ky/Part/Feature.h"
#include "ky/Sketch/ConstraintBase.h"

#include <functional>

namespace kyx {

template <class Sketch, class DimensionClass> class SketchBase : public KYxFeature
{
public:
    using ConstraintClass = typename DimensionClass::Constraint;
    using Geometry = typename ConstraintClass::Geometry;
    using ConstraintType = typename ConstraintClass::Type;

    std::vector<TQuRef<Geometry>> GetGeometries() const;
    std::vector<TQuRef<KYxNode>> GetContents() const override { return {m_geometries.begin(), m_geometries.end()}; }
    std::vector<TQuRef<ConstraintClass>> GetConstraints() const;
    // Those of the type or one derived from it that bind the geometry.
    std::vector<TQuRef<ConstraintClass>> GetConstraints(const TQuMetaType* type, const Geometry& geometry) const;

    std::wstring NewName(const std::wstring& kind); // with the next number behind it
    // Geometry of any kind; the caller defines it. Its name begins with the kind.
    template <class Kind> TQuRef<Kind> NewGeometry(const std::wstring& kind)
    {
        const TQuRef<Kind> geometry = GetFragment()->template New<Kind>();
        Enter(geometry, kind);
        return geometry;
    }
    // A constraint of a class of its own, which says itself what it means to the solver.
    template <class Kind>
    TQuRef<Kind> NewConstraintOf(ConstraintType type, const std::vector<TQuRef<Geometry>>& geometries)
    {
        const TQuRef<Kind> constraint = GetFragment()->template New<Kind>();
        constraint->Bind(TQuRef<KYxNode>(this), type, geometries);
        Enter(constraint);
        return constraint;
    }

    // One that holds already in another place. Nothing is solved, and a dimension gets no parameter yet. Null for those
    // of texts, pictures and patterns.
    TQuRef<ConstraintClass> RepeatConstraint(ConstraintType type, const std::vector<TQuRef<Geometry>>& geometries);

    // Refused, with the sketch as before once the transaction is taken back, when the sketch can't become so.
    JAxResult NewConstraint(ConstraintType type, const std::vector<TQuRef<Geometry>>& geometries,
                            TQuRef<ConstraintClass>* created = nullptr);
    struct Dimension
    {
        std::wstring text{}; // its expression; empty: what it measures now
        typename DimensionClass::Place textPoint{};
        bool isReference = false;
    };
    // Without a text, and where its value follows from what holds already, it becomes a reference.
    JAxResult NewDimension(ConstraintType type, const std::vector<TQuRef<Geometry>>& geometries,
                           const Dimension& dimension, TQuRef<DimensionClass>* created = nullptr);
    // What is drawn in it, and its constraints. Not what it can't be without.
    virtual bool CanDelete(const TQuRef<KYxNode>& object) const;
    // With the curves that were drawn through them, the constraints that bind them, and the points that served nothing
    // else.
    JAxResult Delete(const std::vector<TQuRef<KYxNode>>& objects);
    JAxResult Delete(const TQuRef<KYxNode>& object) { return Delete(std::vector{object}); }

    void MarkChanged(); // it is solved by the next update of its part

protected:
    SketchBase() = default;

    // False, with the sketch as before, when it can't be so. The preparation may move and hold what is in the system.
    bool Solve(const std::function<void(SketchSystem&)>& prepare = {});
    void AddTo(SketchSystem& system) const;
    std::wstring DescribeContents() const; // a line for each thing that it holds
    JAxResult DeleteContents() override;

    bool IsWhole() const override
    {
        return KYxFeature::IsWhole() && std::ranges::all_of(m_geometries, [&](const TQuRef<Geometry>& each) {
                   return !each || each->m_sketch.Get().GetTarget() == this;
               });
    }

private:
    void AddDrawnTo(SketchSystem& system) const;
    bool CanChange(const DimensionClass& dimension) const; // whether a new one can have another value than now
    void Enter(const TQuRef<Geometry>& geometry, const std::wstring& kind);
    void Enter(const TQuRef<ConstraintClass>& constraint);
    void Remove(const std::vector<TQuRef<KYxNode>>& objects); // and what goes with them
    void Remove(const TQuRef<KYxNode>& object);

    TQuVector<TQuRef<Geometry>> m_geometries{this, "geometries"};
    TQuVector<TQuRef<ConstraintClass>> m_constraints{this, "constraints"};
    TQuValue<uint32_t> m_lastNumber{this, 0, "lastNumber"}; // of geometry, in names
    bool m_isSolving = false;
};

} // namespace kyx
