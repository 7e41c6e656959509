// A work point, or a point of a space sketch.
#pragma once

#include "ky/Sketch3d/Geometry3.h"

class KYxCurve3;
class KYxHandle3;

class KYxPoint3 : public KYxGeometry3
{
    TQU_META(KYxPoint3)

public:
    KYxPoint3();

    // Adds a work point that is made from nothing to the part, and stays where it is put.
    static TQuRef<KYxPoint3> Place(const TQuRef<KYxPart>& part, const PkGePoint3d& point);

    PkGePoint3d GetPoint() const { return m_point; }
    void SetPoint(const PkGePoint3d& point); // of a sketch, or of one that was placed; tells what depends on it
    std::vector<TQuRef<KYxCurve3>> GetCurveUses() const; // that are drawn through it or about it
    bool IsSplineHandleTip(TQuRef<KYxHandle3>* handle = nullptr) const;

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    void TakeFrom(kyx::SketchSystem& system) override;

protected:
    bool SetGeometry(const PkGeEntity3d& geometry) override;

private:
    TQuValue<PkGePoint3d> m_point{this, {}, "point"};
};
