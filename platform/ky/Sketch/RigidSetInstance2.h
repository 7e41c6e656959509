// A block that a sketch shows: as a whole, at one of its points and turned about it.
#pragma once

#include "ky/Sketch/SketchRigidSetDef.h"

class KYxRigidSetInstance2 : public KYxSketchInstance2
{
    TQU_META(KYxRigidSetInstance2)

public:
    KYxRigidSetInstance2();

    // Empty when the sketch lies in the block itself.
    static TQuRef<KYxRigidSetInstance2> Create(KYxPlanarSketch& sketch, const TQuRef<KYxSketchRigidSetDef>& definition,
                                               const PkGePoint2d& place, double angle = 0);

    TQuRef<KYxSketchRigidSetDef> GetBlock() const { return TQuRefCast<KYxSketchRigidSetDef>(m_definition.Get()); }
    TQuRef<KYxPoint2> GetInsertPoint() const { return m_insertPoint; } // in this sketch
    double GetAngle() const { return m_angle; }

    TQuRef<KYxPlanarSketch> GetDefinition() const override { return GetBlock(); }
    PkGeMatrix3d GetTransform() const override;
    TQuRef<KYxGeometry2> FindInstanceGeom(const KYxSketchOccGeom& geometry) const override;
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override; // the insertion point
    std::wstring Describe() const override;
    void TakeFrom(kyx::SketchSystem& system) override;

protected:
    bool IsWhole() const override { return KYxSketchInstance2::IsWhole() && m_insertPoint; }

private:
    TQuValue<TQuRef<KYxNode>> m_definition{this, {}, "definition"};
    TQuValue<TQuRef<KYxPoint2>> m_insertPoint{this, {}, "insertPoint"};
    TQuValue<double> m_angle{this, 0, "angle"};
};

// A point of a block as one of its instances shows it. Constraints and dimensions bind it like any other point of the
// sketch, and move the instance.
class KYxRigidSetInstanceGeom2 : public KYxPoint2
{
    TQU_META(KYxRigidSetInstanceGeom2)

public:
    KYxRigidSetInstanceGeom2();

    // The one that there is already, or a new one.
    static TQuRef<KYxRigidSetInstanceGeom2> Get(const TQuRef<KYxRigidSetInstance2>& instance,
                                                const TQuRef<KYxPoint2>& pointOfBlock);

    TQuRef<KYxRigidSetInstance2> GetInstance() const { return m_instance; }
    TQuRef<KYxPoint2> GetInstancedGeometry() const { return m_point; }

    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    void Scale(double, const PkGePoint2d&) override { PutInPlace(); } // blocks keep their size
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    void OnDependencyChanged() override;

private:
    void PutInPlace(); // where the instance shows it

    TQuValue<TQuRef<KYxRigidSetInstance2>> m_instance{this, {}, "instance"};
    TQuValue<TQuRef<KYxPoint2>> m_point{this, {}, "point"};
};
