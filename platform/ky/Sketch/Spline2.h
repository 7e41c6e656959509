// Splines of plane sketches, and the handles that bend them.
#pragma once

#include "ky/Sketch/Geometry2.h"
#include "pkge232/Spline3d.h"

// Declares a plane spline through fit points and two kinds of handles that belong to it. The
// spline lists its handles as owned geometry, and each handle refers back to its spline, so the
// two sides have to be set together, which Define of the handles does. The spline is drawn from
// its own points and the straight handles. These add equations to the sketch that keep their fit
// point in the middle.
class KYxHandle2;

class KYxSpline2 : public KYxCurve2
{
    TQU_META(KYxSpline2)

public:
    KYxSpline2();

    void Define(const std::vector<TQuRef<KYxPoint2>>& fitPoints) { SetPoints(fitPoints); } // two or more

    // A closed spline has no ends, so callers get null for both and have to check.
    TQuRef<KYxPoint2> GetStartPoint() const override { return IsClosed() ? nullptr : GetPoints().front(); }
    TQuRef<KYxPoint2> GetEndPoint() const override { return IsClosed() ? nullptr : GetPoints().back(); }
    // Closed means that the first and last entry are the same point, not two points at one place.
    // There has to be a point already, as front and back of an empty list are undefined.
    bool IsClosed() const { return GetPoints().front() == GetPoints().back(); }
    std::vector<TQuRef<KYxHandle2>> GetHandles() const;
    EGeometryType GetGeometryType() const override { return Spline; }

    std::vector<PkGePoint3d> GetFitPoints() const; // in the part
    PkGeSpline3d GetSpline3d() const;

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    std::vector<TQuRef<KYxGeometry2>> GetOwned() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Splines; }

protected:
    size_t CountNeededPoints() const override { return 2; }

private:
    friend class KYxHandle2;
    friend class KYxArcHandle2;

    // Private, so that only the handles enter themselves, at the end of their Define.
    void Add(const TQuRef<KYxGeometry2>& handle);

    // Holds both kinds of handles, therefore the common base type. GetHandles gives the straight
    // ones.
    TQuValue<std::vector<TQuRef<KYxGeometry2>>> m_handles{this, {}, "handles"};
};

// A segment with a fit point of its spline in the middle. The spline follows it there, the farther the longer it is.
class KYxHandle2 : public KYxCurve2
{
    TQU_META(KYxHandle2)

public:
    KYxHandle2();

    void Define(const TQuRef<KYxSpline2>& spline, const TQuRef<KYxPoint2>& fitPoint, const TQuRef<KYxPoint2>& start,
                const TQuRef<KYxPoint2>& end);

    TQuRef<KYxSpline2> GetOwnerSpline() const { return TQuRefCast<KYxSpline2>(m_spline.Get()); }
    // The fit point comes last, after both ends. It is a point of the spline, too, which
    // GetSpline3d looks up among the points there.
    TQuRef<KYxPoint2> GetFitPoint() const { return GetPoints()[2]; }
    TQuRef<KYxPoint2> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return GetPoints()[1]; }
    EGeometryType GetGeometryType() const override { return Handle; }
    bool IsHandle() const override { return true; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> GetOwner() const override { return GetOwnerSpline(); }
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return 0; }
    bool CanHaveComb() const override { return false; }
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    // Start, end and fit point: the getters above read up to place 2.
    size_t CountNeededPoints() const override { return 3; }
    void OnDependencyChanged() override;

private:
    // Held as a plain node and cast back by GetOwnerSpline, whose result can be null;
    // OnDependencyChanged checks for that.
    TQuValue<TQuRef<KYxNode>> m_spline{this, {}, "spline"};
};

// An arc that shows how a spline bends at one of its fit points.
class KYxArcHandle2 : public KYxArc2
{
    TQU_META(KYxArcHandle2)

public:
    KYxArcHandle2();

    void Define(const TQuRef<KYxSpline2>& spline, const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start,
                const TQuRef<KYxPoint2>& end);

    TQuRef<KYxSpline2> GetOwnerSpline() const { return TQuRefCast<KYxSpline2>(m_spline.Get()); }
    EGeometryType GetGeometryType() const override { return ArcHandle; }
    bool IsHandle() const override { return true; }

    TQuRef<KYxGeometry2> GetOwner() const override { return GetOwnerSpline(); }
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;

private:
    // The arc has just the centre and its two ends as points, so this is its one tie to the
    // spline.
    TQuValue<TQuRef<KYxNode>> m_spline{this, {}, "spline"};
};
