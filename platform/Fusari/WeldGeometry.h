// Where welds run, and the solids that they make.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <optional>

// A face where its component stands: flat, or round as that of a shaft or a bore.
struct KYxWeldFace
{
    VYxFACE face;
    PkGeMatrix3d place;

    bool IsFlat() const { return vyx::is_PlanarFace(face); }
    PkGeVector3d GetNormal() const; // of a flat one
    PkGePoint3d GetPoint() const;   // on its plane
    vyx::SurfaceEquation GetCylinder() const;
    bool IsBore() const; // it looks at its axis
    bool Has(const PkGePoint3d& point) const;
};

// A straight piece of a seam or an arc, and into which directions its legs go at its start: along the one face and
// along the other.
struct KYxSeamPiece
{
    PkGePoint3d start{}, end{};
    PkGeVector3d firstLeg{}, secondLeg{};

    // --- Of an arc
    PkGePoint3d center{};
    PkGeVector3d axis{};
    double angle = 0; // about the axis; 0: it is straight

    double GetLength() const;
    KYxSeamPiece GetPart(double from, double to) const;
    KYxSeamPiece Turned() const;                // from its end to its start
    std::vector<PkGePoint3d> GetPoints() const; // of a chain that hardly leaves it
};

// Pieces one behind the other. Places on it are lengths from its start.
class KYxSeam
{
public:
    using Span = std::pair<double, double>;

    void Add(const KYxWeldFace& first, const KYxWeldFace& second); // where they meet in a corner, if they do
    void Add(const PkGeCurve3d& curve);
    void Add(const KYxSeamPiece& piece) { m_pieces.push_back(piece); }
    void Join(bool isFlipped); // puts the pieces into their order

    bool IsEmpty() const { return m_pieces.empty(); }
    bool IsClosed() const; // it ends where it starts
    const std::vector<KYxSeamPiece>& GetPieces() const { return m_pieces; }
    double GetLength() const;
    std::optional<double> FindCrossing(const PkGePlane& plane) const; // nothing: the plane doesn't cross it
    std::vector<KYxSeamPiece> GetPieces(const Span& span) const;

private:
    void AddStraight(const KYxWeldFace& first, const KYxWeldFace& second);
    void AddRound(const KYxWeldFace& flat, const KYxWeldFace& round, bool isFlatFirst);

    std::vector<KYxSeamPiece> m_pieces;
};

namespace KYxWeldGeometry {
// What lies in the corner of a seam's piece: its legs, and between their ends a flat face, or one that is by so much
// higher in the middle, or lower.
struct Bead
{
    double firstLeg = 0, secondLeg = 0, bulge = 0;

    double GetArea(double angle) const; // of its section; the angle is that between the legs
    // By how much it can be higher or lower without running into the faces.
    double GetLargestBulge(double angle) const;
};
VYxBODY Fill(const KYxSeamPiece& piece, const Bead& bead, const VYxMaker& maker);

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

// The ring between a shaft and the bore around it, or the part of it that both have. Empty like that above, and when a
// face has another outline than circles and straight lines along the axis.
struct Ring
{
    VYxBODY filling;
    KYxSeamPiece edge{}; // along the first face, at the end to which the axis goes
    double area = 0;     // of its section
};
Ring FillRing(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap, const VYxMaker& maker);
} // namespace KYxWeldGeometry
