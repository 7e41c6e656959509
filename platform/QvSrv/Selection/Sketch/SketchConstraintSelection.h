// Selections of the constraints of plane sketches, and of their dimensions.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"

// Keeps the constraint beside the sketch it was picked in. GetNode() hands the constraint to the
// base class, whose general methods work on it.
class WUxConstraintSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    WUxConstraintSelection(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxConstraint2>& constraint,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_constraint(constraint)
    {
    }

    const TQuRef<KYxConstraint2>& GetConstraint() const { return m_constraint; }

    TQuRef<KYxNode> GetNode() const override { return m_constraint; }
    // Asks the constraint itself and not the sketch given to the constructor, so the answer
    // follows the constraint; without one it is empty.
    TQuRef<KYxPlanarSketch> GetOwningSketch() const override
    {
        return m_constraint ? m_constraint->GetPlanarSketch() : nullptr;
    }

private:
    TQuRef<KYxConstraint2> m_constraint;
};

class WUxDimensionSelection : public WUxConstraintSelection
{
    DECLARE_SELECTION(WUxConstraintSelection)

public:
    WUxDimensionSelection(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxDimensionConstraint2>& dimension,
                          const VOxScenePath& path, const PkGePoint3d& point, bool isOnText = false)
        : WUxConstraintSelection(sketch, dimension, path, point), m_isOnText(isOnText)
    {
    }

    TQuRef<KYxDimensionConstraint2> GetDimension() const
    {
        // The base stores the dimension as a plain constraint, so its type has to be recovered
        // here. The constructor accepts nothing but dimensions.
        return TQuRefCast<KYxDimensionConstraint2>(GetConstraint());
    }
    bool IsOnText() const override { return m_isOnText; }

private:
    bool m_isOnText;
};
