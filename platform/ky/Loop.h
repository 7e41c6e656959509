// Chains of sketch curves: closed loops, which bound the regions of a sketch, open chains, and paths through space.
#pragma once

#include "ky/Curve3.h"
#include "ky/IGeometry2.h"

// How a loop passes along a curve: as a whole, or from one point on it to another.
class KYxCurve2Traversal
{
public:
    explicit KYxCurve2Traversal(const KYxICurve2& curve) : m_curve(curve) {} // all round a closed one
    // From the smaller parameter to the larger one, or back. They count on beyond the end of a closed curve.
    KYxCurve2Traversal(const KYxICurve2& curve, const KYxIPoint2& start, const KYxIPoint2& end, double from, double to)
        : m_curve(curve), m_start(start), m_end(end), m_from(from), m_to(to)
    {
    }

    const KYxICurve2& GetCurve() const { return m_curve; }
    const KYxIPoint2& GetStartPoint() const { return m_start; } // empty all round a closed curve
    const KYxIPoint2& GetEndPoint() const { return m_end; }
    bool IsWhole() const { return !m_start || !m_end; }

    double GetLength() const;
    bool Passes(const PkGePoint3d& point) const; // a point of the curve, in the part
    // In the part, from the start to the end. A chain that leaves the curve by no more than the deviation.
    std::vector<PkGePoint3d> GetSamplePoints(double deviation) const;

private:
    KYxICurve2 m_curve;
    KYxIPoint2 m_start, m_end;
    double m_from = 0, m_to = 0;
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
    bool Passes(const KYxGeometry2* curve, const PkGePoint3d& point) const; // a point of that curve, in the part

private:
    std::vector<KYxCurve2Traversal> m_traversals;
    bool m_isClosed;
};
using KYxLoopPtr = std::shared_ptr<const KYxLoop>;

// A curve in space, as a path passes along it.
struct KYxCurve3Traversal
{
    TQuRef<KYxCurve3> curve;
    TQuRef<KYxPoint3> start, end; // empty for a closed curve
};
