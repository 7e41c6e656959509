// Where welds run.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "pkge232/Curves3d.h"

#include <optional>

// A face where its component stands: flat, or round as that of a shaft or a bore.
struct KYxWeldFace
{
    VYxFACE face;
    PkGeMatrix3d place;
    size_t pick = 0; // which of the references of its side it is, or is a piece of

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
    PkGeVector3d GetWay() const; // in which it starts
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
    std::vector<double> FindCrossings(const PkGePlane& plane) const; // a round one is often crossed twice
    std::vector<KYxSeamPiece> GetPieces(const Span& span) const;

private:
    void AddStraight(const KYxWeldFace& first, const KYxWeldFace& second);
    void AddRound(const KYxWeldFace& flat, const KYxWeldFace& round, bool isFlatFirst);

    std::vector<KYxSeamPiece> m_pieces;
};
