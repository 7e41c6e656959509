// Geometry and pictures of a sketch that are repeated along a direction, at equal steps.
#pragma once

#include "ky/Sketch/Constraint2.h"

#include <optional>

class KYx2dSketchPattern : public KYxNode
{
    TQU_META(KYx2dSketchPattern)

public:
    KYx2dSketchPattern();

    // Draws the copies, count - 1 of each. Points, curves and pictures can be repeated.
    static TQuRef<KYx2dSketchPattern> Create(KYxPlanarSketch& sketch, const std::vector<TQuRef<KYxNode>>& objects,
                                             const PkGeVector2d& step, uint32_t count);

    // The step at which the object stands, 0 for what is repeated. None when it isn't in the pattern.
    std::optional<uint32_t> FindElement(const KYxNode& object) const;

private:
    TQuVector<TQuRef<KYxNode>> m_objects{this, "objects"}; // those of each step together
    TQuValue<uint32_t> m_count{this, 1, "count"};          // of steps
};

// Keeps a copy at its distance from what it repeats.
class KYxPatternDim2 : public KYxConstraint2
{
    TQU_META(KYxPatternDim2)

public:
    KYxPatternDim2();

    TQuRef<KYx2dSketchPattern> GetPattern() const { return m_pattern; } // empty: it isn't part of one

    std::wstring Describe() const override;
    void Scale(double factor) { m_way = PkGePoint2d{m_way->x * factor, m_way->y * factor}; }
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    bool IsWhole() const override { return ConstraintBase::IsWhole() && GetGeometries().size() == 2; }

private:
    friend class KYx2dSketchPattern;

    TQuValue<TQuRef<KYx2dSketchPattern>> m_pattern{this, {}, "pattern"};
    TQuValue<PkGePoint2d> m_way{this, {}, "way"};
};
