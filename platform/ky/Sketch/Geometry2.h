// What is drawn in a plane sketch: points, and curves that share them.
#pragma once

#include "WyKernel/Node.h"
#include "ky/Sketch/GeometryCopies.h"
#include "pkge232/Curves3d.h"
#include "pkge232/Geometry2d.h"

#include <memory>
#include <string>

class KYxCurve2;
class KYxPlanarSketch;

namespace kyx {
class SketchSystem;
template <class Sketch, class Dimension> class SketchBase;
} // namespace kyx

class KYxGeometry2 : public KYxNode
{
    TQU_META(KYxGeometry2)

public:
    enum EGeomFlag : uint32_t // files hold the bits
    {
        Projected = 0x40, // follows other geometry; the sketch can't move it
        Construction = 0x80000,
        NeverPicked = 0x100000, // a point
        NoMidpoint = 0x200000,  // a curve
        ShowsComb = 0x400000,   // see KYxCurvatureComb
        SizeOpen = 0x800000,    // the mouse alone has drawn it: nobody has said how large
        DrawnByEye = 0x1000000, // nobody has said exactly where
    };

    TQuRef<KYxPlanarSketch> GetPlanarSketch() const;
    bool IsGeomFlagOn(uint32_t anyOf) const { return m_flags & anyOf; }
    void SetGeomFlag(uint32_t flags, bool on) { m_flags = on ? m_flags | flags : m_flags & ~flags; }

    virtual std::unique_ptr<PkGeEntity3d> GetGeometry() const = 0;            // in the part
    virtual std::wstring Describe() const = 0;                                // in one line, see KYxDescription
    virtual std::vector<TQuRef<KYxGeometry2>> GetOwned() const { return {}; } // what goes with it
    virtual TQuRef<KYxGeometry2> GetOwner() const { return {}; }              // of a handle: the curve that it bends

    // Draws it again. What it is drawn through, and its owner, have their copies already.
    using Copies = kyx::GeometryCopies<KYxPlanarSketch, KYxGeometry2, PkGeVector2d>;
    virtual TQuRef<KYxGeometry2> DrawCopy(const Copies&) const { return {}; }
    static constexpr uint32_t kCopiedFlags[] = {Construction, NeverPicked, NoMidpoint, DrawnByEye};

    // Its coordinates, and the lengths that it keeps beside its points.
    virtual void Scale(double /*factor*/, const PkGePoint2d& /*center*/) {}

    // Makes it depend on other nodes than the sketch itself does: what it was projected from, for instance.
    void Follow(const TQuRef<KYxNode>& source);
    void StopFollowing(); // it is projected no longer, and depends only on what it is drawn through

    // The solver's side: the equations that hold whatever the sketch says, and what came out.
    virtual void AddTo(kyx::SketchSystem&) const {}
    virtual void TakeFrom(kyx::SketchSystem&) {}

protected:
    KYxGeometry2();

    void OnDependencyChanged() override { TellDependents(); }

private:
    friend class KYxPlanarSketch;
    template <class Sketch, class Dimension> friend class kyx::SketchBase;

    TQuValue<TQuRef<KYxNode>> m_sketch{this, {}, "sketch"};
    TQuValue<uint32_t> m_flags{this, 0, "flags"};
};

class KYxPoint2 : public KYxGeometry2
{
    TQU_META(KYxPoint2)

public:
    KYxPoint2();

    const PkGePoint2d& GetPosition() const { return m_position; }
    PkGePoint3d GetPosition3d() const;
    std::vector<TQuRef<KYxCurve2>> GetCurveUses() const; // that are drawn through it or about it
    void SetPosition(const PkGePoint2d& position);       // tells what depends on it

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    void Scale(double factor, const PkGePoint2d& center) override;
    void TakeFrom(kyx::SketchSystem& system) override;

private:
    TQuValue<PkGePoint2d> m_position{this, {}, "position"};
};

// A kind of curve says in its own class how it is copied, filtered and scaled, and whether it has a comb.
class KYxCurve2 : public KYxGeometry2
{
    TQU_META(KYxCurve2)

public:
    enum EGeometryType : uint32_t // stored graphics hold the numbers
    {
        Other = 0,
        Line = 1,
        Arc = 2,
        EllipticArc = 3,
        Spline = 4,
        Handle = 23,
        ArcHandle = 24,
    };

    virtual EGeometryType GetGeometryType() const { return Other; }
    const std::vector<TQuRef<KYxPoint2>>& GetPoints() const { return m_points; } // that it is drawn through or about
    virtual TQuRef<KYxPoint2> GetStartPoint() const = 0;                         // empty for a closed curve
    virtual TQuRef<KYxPoint2> GetEndPoint() const = 0;
    bool IsOpen() const { return GetStartPoint() && GetEndPoint(); }

    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override = 0;
    enum EFilterBit : uint32_t // by which filters admit kinds of curves
    {
        Lines = 0x1,
        Arcs = 0x2,
        EllipticArcs = 0x4,
        Splines = 0x8,
        OffsetCurves = 0x200,
        RefSplines = 0x400,
    };
    virtual uint32_t GetFilterBit() const = 0;        // 0: only a filter for all kinds admits it
    virtual bool CanHaveComb() const { return true; } // see KYxCurvatureComb
    virtual bool IsHandle() const { return false; }   // it belongs to another curve, which it bends

protected:
    KYxCurve2();

    void SetPoints(const std::vector<TQuRef<KYxPoint2>>& points);
    virtual size_t CountNeededPoints() const { return 0; }
    bool IsWhole() const override
    {
        return KYxGeometry2::IsWhole() && TQu::AreAllLoaded(GetPoints(), CountNeededPoints());
    }

private:
    TQuValue<std::vector<TQuRef<KYxPoint2>>> m_points{this, {}, "points"};
};

class KYxLine2 : public KYxCurve2
{
    TQU_META(KYxLine2)

public:
    KYxLine2();

    TQuRef<KYxPoint2> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return GetPoints()[1]; }
    EGeometryType GetGeometryType() const override { return Line; }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Lines; }
    bool CanHaveComb() const override { return false; }
    void AddTo(kyx::SketchSystem& system) const override;

protected:
    size_t CountNeededPoints() const override { return 2; }

private:
    friend class KYxPlanarSketch;
};

// A circle, or an arc that goes counterclockwise from its start to its end.
class KYxArc2 : public KYxCurve2
{
    TQU_META(KYxArc2)

public:
    KYxArc2();

    void Define(const TQuRef<KYxPoint2>& center, const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end);

    TQuRef<KYxPoint2> GetCenter() const { return GetPoints()[0]; }
    TQuRef<KYxPoint2> GetStartPoint() const override { return IsCircle() ? nullptr : GetPoints()[1]; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return IsCircle() ? nullptr : GetPoints()[2]; }
    bool IsCircle() const { return GetPoints().size() == 1; }
    double GetRadius() const { return m_radius; }
    EGeometryType GetGeometryType() const override { return Arc; }

    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override;
    uint32_t GetFilterBit() const override { return Arcs; }
    void Scale(double factor, const PkGePoint2d& center) override;
    void AddTo(kyx::SketchSystem& system) const override;
    void TakeFrom(kyx::SketchSystem& system) override;

protected:
    size_t CountNeededPoints() const override { return IsCircle() ? 1 : 3; }

private:
    friend class KYxPlanarSketch;

    TQuValue<double> m_radius{this, 1, "radius"};
};
