// Splines of space sketches, and the handles that bend them.
#pragma once

#include "ky/Sketch3d/Line3.h"
#include "pkge232/Spline3d.h"

#include <functional>

class KYxHandle3;

class KYxSpline3 : public KYxCurve3
{
    TQU_META(KYxSpline3)

public:
    KYxSpline3();

    TQuRef<KYxPoint3> GetStartPoint() const override { return IsClosed() ? nullptr : GetPoints().front(); }
    TQuRef<KYxPoint3> GetEndPoint() const override { return IsClosed() ? nullptr : GetPoints().back(); }
    bool IsClosed() const { return GetPoints().front() == GetPoints().back(); }
    std::vector<TQuRef<KYxHandle3>> GetHandles() const;

    // As it is, or as it would be if one of its handles lay elsewhere.
    PkGeSpline3d GetSpline3(const KYxHandle3* moved = nullptr, const PkGeLineSeg3d& line = {}) const;
    // Where it would run if its points were elsewhere: the place of a point is asked for.
    PkGeSpline3d GetSpline3(const std::function<PkGePoint3d(const KYxPoint3& point)>& placeOf) const;

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    std::vector<TQuRef<KYxGeometry3>> GetOwned() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Splines; }

    using KYxCurve3::TellDependents; // its handles bend it

protected:
    size_t CountNeededPoints() const override { return 2; }

private:
    friend class KYxHandle3;

    TQuVector<TQuRef<KYxGeometry3>> m_handles{this, "handles"};
};

// A segment with a fit point of its spline in the middle. The spline follows it there, the farther the longer it is.
class KYxHandle3 : public KYxCurve3
{
    TQU_META(KYxHandle3)

public:
    KYxHandle3();

    void Define(const TQuRef<KYxSpline3>& spline, const TQuRef<KYxPoint3>& fitPoint, const TQuRef<KYxPoint3>& start,
                const TQuRef<KYxPoint3>& end);

    TQuRef<KYxSpline3> GetOwnerSpline() const { return TQuRefCast<KYxSpline3>(m_spline.Get()); }
    TQuRef<KYxPoint3> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return GetPoints()[1]; }
    TQuRef<KYxPoint3> GetTangentPoint() const { return GetPoints()[2]; } // the fit point
    PkGeLineSeg3d GetLine() const;
    bool IsHandle() const override { return true; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> GetOwner() const override { return m_spline; }
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return 0; }
    bool CanHaveComb() const override { return false; }
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    size_t CountNeededPoints() const override { return 3; }
    void OnDependencyChanged() override;

private:
    TQuValue<TQuRef<KYxGeometry3>> m_spline{this, {}, "spline"};
};

// A spline that keeps the course that other geometry or a rule gave it. Nothing is drawn through its points: they are
// its ends.
class KYxRefSpline3 : public KYxCurve3
{
    TQU_META(KYxRefSpline3)

public:
    KYxRefSpline3();

    // Through places, two or more. The points stand at the first and the last.
    void Define(const std::vector<PkGePoint3d>& course, const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end);

    TQuRef<KYxPoint3> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return GetPoints()[1]; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override; // a helix has one of its own
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    size_t CountNeededPoints() const override { return 2; }

private:
    TQuValue<std::vector<PkGePoint3d>> m_course{this, {}, "course"};
};
