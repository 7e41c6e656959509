// What copies of plane sketches and of those in space have in common: each kind of geometry draws itself again, and
// what holds between nothing else is made anew.
#pragma once

#include "ky/CopyTranslator.h"
#include "ky/Parameters/ParameterCopies.h"
#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/GeometryCopies.h"
#include "ky/Sketch/LineProperties.h"

#include <algorithm>
#include <set>

namespace kyx {

// What geometry has besides its shape.
template <class Geometry> void CopyLook(const Geometry& from, Geometry& to, CopyTranslator* translator)
{
    for (const uint32_t flag : Geometry::kCopiedFlags)
        if (from.IsGeomFlagOn(flag) != to.IsGeomFlagOn(flag))
            to.SetGeomFlag(flag, from.IsGeomFlagOn(flag));
    KYxLineProperties::Copy(from, to, translator);
}

template <class Sketch, class Dimension> class SketchCopyBase
{
public:
    using Geometry = typename Sketch::Geometry;
    using Constraint = typename Sketch::ConstraintClass;
    using Copies = typename Geometry::Copies;

    void SetTranslator(CopyTranslator* translator) { m_translator = translator; } // into another document
    // Of all that is copied together, who links them in the end. Otherwise the sketch has its own.
    void SetParameters(ParameterCopies* parameters) { m_parameters = parameters; }
    const auto& GetCopies() const { return m_copies.copies; } // by originals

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
        CopyLook(*original, *copy, m_translator);
        m_copies.copies[original] = copy;
    }
    template <class Kind> TQuRef<Kind> CopyOf(const TQuRef<Kind>& original) const { return m_copies.Of(original); }

    JAxResult BindCopies(ParameterCopies& parameters)
    {
        for (const TQuRef<Constraint>& constraint : m_constraints)
            if (const JAxResult error = Bind(*constraint, parameters); error.IsError())
                return error;
        return &parameters == m_parameters ? JAxResult() : parameters.Link();
    }

    TQuRef<Sketch> m_source;
    std::vector<TQuRef<Geometry>> m_geometries; // each after what it needs
    Copies m_copies;
    CopyTranslator* m_translator = nullptr;  // not owned; null within a document
    ParameterCopies* m_parameters = nullptr; // not owned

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
    JAxResult Bind(const Constraint& original, ParameterCopies& parameters)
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
        dimension->SetTextPoint(measured.GetTextPoint() + m_copies.way);
        if (const JAxResult error = dimension->MakeParameter({}, measured.IsReference()); error.IsError())
            return error;
        return parameters.Take(measured.GetParameter(), dimension->GetParameter());
    }

    std::set<TQuRef<KYxNode>> m_known;
    std::vector<TQuRef<Constraint>> m_constraints;
};

} // namespace kyx
