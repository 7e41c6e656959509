// Where welds run, and the solids that they make.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <optional>

// A flat face where its component stands.
struct KYxWeldFace
{
    VYxFACE face;
    PkGeMatrix3d place;

    PkGeVector3d GetNormal() const;
    PkGePoint3d GetPoint() const; // on its plane
    bool Has(const PkGePoint3d& point) const;
};

// A straight piece of a seam, and into which directions its legs go: along the one face and along the other.
struct KYxSeamPiece
{
    PkGePoint3d start{}, end{};
    PkGeVector3d firstLeg{}, secondLeg{};

    double GetLength() const { return start.distanceTo(end); }
};

// Pieces one behind the other. Places on it are lengths from its start.
class KYxSeam
{
public:
    using Span = std::pair<double, double>;

    void Add(const KYxWeldFace& first, const KYxWeldFace& second); // where they meet in a corner, if they do
    void Add(const PkGeCurve3d& curve);
    void Join(bool isFlipped); // puts the pieces into their order

    bool IsEmpty() const { return m_pieces.empty(); }
    const std::vector<KYxSeamPiece>& GetPieces() const { return m_pieces; }
    double GetLength() const;
    std::optional<double> FindCrossing(const PkGePlane& plane) const; // nothing: the plane doesn't cross it
    std::vector<KYxSeamPiece> GetPieces(const Span& span) const;

private:
    std::vector<KYxSeamPiece> m_pieces;
};

namespace KYxWeldGeometry {
// What lies between two parallel faces that look at each other: empty when they don't, or when there is nothing.
struct Gap
{
    PkGeVector3d direction{}; // null: straight across
    bool isFullFirst = false, isFullSecond = false;
    bool ignoresInternalLoops = false;
};
VYxBODY Fill(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap, const VYxMaker& maker);
// The longest straight edge of the filling along the face; of several the highest one.
KYxSeamPiece FindLongestEdge(const VYxBODY& filling, const KYxWeldFace& face);
} // namespace KYxWeldGeometry
