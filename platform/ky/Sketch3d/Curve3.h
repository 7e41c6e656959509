// The base of what is a curve in space: work axes, and the curves of space sketches, which share points.
#pragma once

#include "ky/Sketch3d/Point3.h"
#include "pkge232/Curves3d.h"

class KYxCurve3 : public KYxGeometry3
{
    TQU_META(KYxCurve3)

public:
    const std::vector<TQuRef<KYxPoint3>>& GetPoints() const { return m_points; } // that it is drawn through or about
    virtual TQuRef<KYxPoint3> GetStartPoint() const = 0; // empty for a closed curve, and for one without an end
    virtual TQuRef<KYxPoint3> GetEndPoint() const = 0;
    bool IsBounded() const { return GetStartPoint() && GetEndPoint(); }

    // Each kind of curve says how it is copied and filtered, and whether it has a comb.
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override = 0;
    enum EFilterBit : uint32_t // by which filters admit kinds of curves
    {
        Lines = 0x1,
        Circles = 0x2,
        Ellipses = 0x4,
        Splines = 0x8,
        RefSplines = 0x200,
        Helices = 0x1000,
    };
    virtual uint32_t GetFilterBit() const = 0;        // 0: only a filter for all kinds admits it
    virtual bool CanHaveComb() const { return true; } // see KYxCurvatureComb
    virtual bool IsHandle() const { return false; }   // it belongs to another curve, which it bends

    std::unique_ptr<PkGeCurve3d> GetCurve() const; // null when there is none

protected:
    KYxCurve3();

    void SetPoints(const std::vector<TQuRef<KYxPoint3>>& points);
    virtual size_t CountNeededPoints() const { return 0; }
    bool IsWhole() const override
    {
        return KYxGeometry3::IsWhole() && TQu::AreAllLoaded(GetPoints(), CountNeededPoints());
    }

private:
    friend class KYxSketch3d;

    TQuValue<std::vector<TQuRef<KYxPoint3>>> m_points{this, {}, "points"};
};

// A circle, or an arc that goes from its start to its end, counterclockwise about the normal.
class KYxCircle3 : public KYxCurve3
{
    TQU_META(KYxCircle3)

public:
    KYxCircle3();

    TQuRef<KYxPoint3> GetCenter() const { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetStartPoint() const override { return IsClosed() ? nullptr : GetPoints()[1]; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return IsClosed() ? nullptr : GetPoints()[2]; }
    bool IsClosed() const { return GetPoints().size() == 1; }
    double GetRadius() const;
    PkGeVector3d GetNormal() const;

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Circles; }
    void AddTo(kyx::SketchSystem& system) const override;
    void TakeFrom(kyx::SketchSystem& system) override;

protected:
    size_t CountNeededPoints() const override { return IsClosed() ? 1 : 3; }

private:
    friend class KYxSketch3d;

    TQuValue<double> m_radius{this, 1, "radius"};
    TQuValue<PkGeVector3d> m_normal{this, {0, 0, 1}, "normal"};
};

class KYxEllipse3 : public KYxCurve3
{
    TQU_META(KYxEllipse3)

public:
    KYxEllipse3();

    TQuRef<KYxPoint3> GetCenter() const { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetStartPoint() const override { return {}; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return {}; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Ellipses; }

protected:
    size_t CountNeededPoints() const override { return 1; }

private:
    friend class KYxSketch3d;

    TQuValue<PkGeVector3d> m_first{this, {1, 0, 0}, "firstHalfAxis"};
    TQuValue<PkGeVector3d> m_second{this, {0, 1, 0}, "secondHalfAxis"};
};
