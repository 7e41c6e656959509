// What copies of plane sketches and of those in space have in common: each kind of geometry draws itself again, and
// what holds between nothing else is made anew.
#pragma once

#include "ky/CopyTranslator.h"
#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/GeometryCopies.h"
#include "ky/Sketch/LineProperties.h"

#include <algorithm>
#include <set>

namespace kyx {

template <class Sketch, class Dimension> class SketchCopyBase
{
public:
    using Geometry = typename Sketch::Geometry;
    using Constraint = typename Sketch::ConstraintClass;
    using Copies = typename Geometry::Copies;

    void SetTranslator(CopyTranslator* translator) { m_translator = translator; } // into another document
    const auto& GetCopies() const { return m_copies.copies; }                     // by originals

protected:
    // What is drawn later into the same sketch isn't copied.
    explicit SketchCopyBase(const TQuRef<Sketch>& source) : m_source(source), m_constraints(source->GetConstraints()) {}
    ~SketchCopyBase() = default;

    // Takes an object along, with what it can't be without.
    void Visit(const TQuRef<KYxNode>& object)
    {
        if (!object || !m_known.insert(object).second || VisitOther(object))
            return;
        const auto geometry = TQuRefCast<Geometry>(object);
        if (!geometry || KYxFeature::GetStepOf(geometry) != m_source)
            return;
        for (const TQuRef<Geometry>& needed : GetNeeded(*geometry))
            Visit(needed);
        m_geometries.push_back(geometry);
        for (const TQuRef<Geometry>& owned : geometry->GetOwned())
            Visit(owned);
    }
    // Whether it is something that isn't copied as geometry.
    virtual bool VisitOther(const TQuRef<KYxNode>& /*object*/) { return false; }

    void DrawGeometries()
    {
        for (const TQuRef<Geometry>& geometry : m_geometries)
            if (!CopyOf(geometry) && !std::ranges::count(m_copies.Of(GetNeeded(*geometry)), nullptr))
                Take(geometry, geometry->DrawCopy(m_copies));
    }
    void Take(const TQuRef<Geometry>& original, const TQuRef<Geometry>& copy)
    {
        if (!original || !copy)
            return;
        for (const uint32_t flag : Geometry::kCopiedFlags)
            if (original->IsGeomFlagOn(flag) != copy->IsGeomFlagOn(flag))
                copy->SetGeomFlag(flag, original->IsGeomFlagOn(flag));
        KYxLineProperties::Copy(*original, *copy, m_translator);
        m_copies.copies[original] = copy;
    }
    template <class Kind> TQuRef<Kind> CopyOf(const TQuRef<Kind>& original) const { return m_copies.Of(original); }

    JAxResult BindCopies()
    {
        for (const TQuRef<Constraint>& constraint : m_constraints)
            if (const JAxResult error = Bind(*constraint); error.IsError())
                return error;
        return {};
    }

    TQuRef<Sketch> m_source;
    std::vector<TQuRef<Geometry>> m_geometries; // each after what it needs
    Copies m_copies;
    CopyTranslator* m_translator = nullptr; // not owned; null within a document

private:
    // Handles are nothing without their curve, which isn't drawn through them.
    std::vector<TQuRef<Geometry>> GetNeeded(const Geometry& geometry) const
    {
        std::vector<TQuRef<Geometry>> needed;
        if (const TQuRef<Geometry> owner = geometry.GetOwner())
            needed.push_back(owner);
        for (const TQuRef<KYxNode>& each : geometry.GetDependencies())
            if (const auto drawnThrough = TQuRefCast<Geometry>(each);
                drawnThrough && KYxFeature::GetStepOf(drawnThrough) == m_source)
                needed.push_back(drawnThrough);
        return needed;
    }

    // Nothing is made when something that it binds wasn't copied. Those of texts, pictures and patterns come and go
    // with them. A dimension gets a parameter of its own.
    JAxResult Bind(const Constraint& original)
    {
        const std::vector<TQuRef<Geometry>> bound = m_copies.Of(original.GetGeometries());
        if (bound.empty() || std::ranges::count(bound, nullptr))
            return {};
        Sketch& target = *m_copies.target;
        const auto dimension = TQuRefCast<Dimension>(target.RepeatConstraint(original.GetType(), bound));
        if (!dimension)
            return {};
        const auto& measured = static_cast<const Dimension&>(original);
        TakeAngleOf(*dimension, measured);
        dimension->TakeSideOf(measured);
        const KYxReal& parameter = *measured.GetParameter();
        // Another model has other parameters, even when they have the same names.
        const bool isSameModel = original.GetFragment() == target.GetFragment();
        const bool keepsText = (isSameModel || parameter.GetDependencies().empty()) && !measured.IsReference();
        const std::wstring text = isSameModel ? parameter.GetEquation() : parameter.GetEquationWithUnits();
        if (JAxResult error = dimension->MakeParameter(keepsText ? text : std::wstring(), measured.IsReference());
            error.IsError())
            return error;
        if (JAxResult error = dimension->GetParameter()->SetTolerance(parameter.GetTolerance()); error.IsError())
            return error;
        dimension->GetParameter()->SetLengthDisplay(parameter.GetLengthDisplay());
        dimension->SetTextPoint(measured.GetTextPoint() + m_copies.way);
        return {};
    }

    std::set<TQuRef<KYxNode>> m_known;
    std::vector<TQuRef<Constraint>> m_constraints;
};

} // namespace kyx
