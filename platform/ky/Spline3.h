// Splines of space sketches, and the handles that bend them.
#pragma once

#include "ky/Line3.h"
#include "pkge232/Spline3d.h"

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

    PkGeSpline3d GetSpline3() const;
    // As it would be with that handle along the segment.
    PkGeSpline3d GetSpline3(const KYxHandle3& handle, const PkGeLineSeg3d& segment) const;

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    std::vector<TQuRef<KYxGeometry3>> GetOwned() const override;

private:
    friend class KYxSketch3d;

    TQuVector<TQuRef<KYxGeometry3>> m_handles{this, "handles"};
};

// A segment with a fit point of its spline in the middle. The spline follows it there, the farther the longer it is.
class KYxHandle3 : public KYxCurve3
{
    TQU_META(KYxHandle3)

public:
    KYxHandle3();

    TQuRef<KYxSpline3> GetOwnerSpline() const { return TQuRefCast<KYxSpline3>(m_spline.Get()); }
    TQuRef<KYxPoint3> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return GetPoints()[1]; }
    TQuRef<KYxPoint3> GetTangentPoint() const { return GetPoints()[2]; } // the fit point
    PkGeLineSeg3d GetLine() const;
    void SetLine(const PkGeLineSeg3d& line); // the caller keeps the fit point in its middle
    bool IsHandle() const override { return true; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    void AddTo(kyx::SketchSystem& system) const override;

    bool IsInDrag() const { return m_isInDrag; }
    void SetInDrag(bool isInDrag) { m_isInDrag = isInDrag; }

protected:
    void OnDependencyChanged() override;

private:
    friend class KYxSketch3d;

    TQuValue<TQuRef<KYxGeometry3>> m_spline{this, {}, "spline"};
    bool m_isInDrag = false;
};

// A spline that no points of the sketch define: a helix, or where surfaces meet.
class KYxRefSpline3 : public KYxCurve3
{
    TQU_META(KYxRefSpline3)

public:
    KYxRefSpline3();

    TQuRef<KYxPoint3> GetStartPoint() const override { return GetPoints().empty() ? nullptr : GetPoints().front(); }
    TQuRef<KYxPoint3> GetEndPoint() const override { return GetPoints().empty() ? nullptr : GetPoints().back(); }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;

private:
    friend class KYxSketch3d;

    TQuValue<std::vector<PkGePoint3d>> m_places{this, {}, "places"};
};
