// Chains of sketch curves: closed loops, which bound the regions of a sketch, open chains, and paths through space.
#pragma once

#include "ky/Sketch/IGeometry2.h"
#include "ky/Sketch3d/Curve3.h"

#include <functional>
#include <optional>

namespace kyx {
// A short step along a curve, from about the place. Summed up over a curve, products with the steps are integrals.
using CurveStep = std::function<void(const PkGePoint3d& place, const PkGeVector3d& step)>;
void WalkAlong(const PkGeCurve3d& curve, double from, double to, const CurveStep& take);
double GetLength(const PkGeCurve3d& curve, double from, double to);
} // namespace kyx

// Where a loop passes from one curve to the next: at a point of the sketch, where the curves cross, or where a closed
// curve begins.
class KYxLoopCorner
{
public:
    KYxLoopCorner() = default; // nowhere
    KYxLoopCorner(const KYxIPoint2& point) : m_point(point) {}
    explicit KYxLoopCorner(const KYxICurve2& closed) : m_curves{closed, {}} {}
    // As the first curve passes them, from 0 on.
    KYxLoopCorner(const KYxICurve2& curve, const KYxICurve2& other, size_t crossing)
        : m_curves{curve, other}, m_crossing(crossing)
    {
    }

    explicit operator bool() const { return m_point || m_curves[0]; }
    std::optional<PkGePoint3d> GetPosition3d() const; // in the part; none when the curves don't cross there any more
    bool operator==(const KYxLoopCorner& other) const;

private:
    KYxIPoint2 m_point;
    KYxICurve2 m_curves[2];
    size_t m_crossing = 0;
};

// How a loop passes along a curve: from one corner on it to another, or all round a closed one.
class KYxCurve2Traversal
{
public:
    explicit KYxCurve2Traversal(const KYxICurve2& curve) : m_curve(curve) {}
    // Forward is the way of the curve itself.
    KYxCurve2Traversal(const KYxICurve2& curve, const KYxLoopCorner& start, const KYxLoopCorner& end, bool isForward)
        : m_curve(curve), m_start(start), m_end(end), m_isForward(isForward)
    {
    }

    const KYxICurve2& GetCurve() const { return m_curve; }

    bool IsSame(const KYxCurve2Traversal& other) const;   // also the same piece of the curve
    bool IsBackOf(const KYxCurve2Traversal& other) const; // the same piece the other way: regions touch there

    // All in the part, and as the sketch is now.
    double GetLength() const;
    bool Passes(const PkGePoint3d& point) const;    // which lies on the curve, or beside it
    void Walk(const kyx::CurveStep& take) const;    // from the start to the end
    std::vector<PkGePoint3d> GetPoints() const;     // as many as a drawing needs
    std::unique_ptr<PkGeCurve3d> MakeCurve() const; // the piece; null when it is gone

private:
    struct Course
    {
        std::unique_ptr<PkGeCurve3d> curve; // null when it is gone
        double from = 0, to = 0;            // the parameters of a closed curve count on where it begins anew
    };
    Course GetCourse() const;

    KYxICurve2 m_curve;
    KYxLoopCorner m_start, m_end;
    bool m_isForward = true;
};

class KYxLoop
{
public:
    KYxLoop(std::vector<KYxCurve2Traversal> traversals, bool isClosed)
        : m_traversals(std::move(traversals)), m_isClosed(isClosed)
    {
    }

    const std::vector<KYxCurve2Traversal>& GetTraversals() const { return m_traversals; } // one behind the other
    bool IsClosed() const { return m_isClosed; }
    double GetLength() const;
    double GetArea() const; // inside a closed one
    bool IsThere() const;   // all its curves are
    bool IsSame(const KYxLoop& other) const;
    // Whether it takes the piece of the curve on which the point lies, or beside which.
    bool Passes(const KYxSketchOccGeom& curve, const PkGePoint3d& point) const;

private:
    std::vector<KYxCurve2Traversal> m_traversals;
    bool m_isClosed;
};
using KYxLoopPtr = std::shared_ptr<const KYxLoop>;

// A curve in space, as a path passes along it. The points are empty for a closed curve.
struct KYxCurve3Traversal
{
    TQuRef<KYxCurve3> curve;
    TQuRef<KYxPoint3> start, end;

    // Between the points, which may lie before the ends of the curve.
    std::unique_ptr<PkGeCurve3d> MakeCurve() const; // null when it is gone or has no end
    double GetLength() const;
};
