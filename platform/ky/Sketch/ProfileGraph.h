// The curves of a sketch, cut into pieces where they meet, and the loops that the pieces form.
#pragma once

#include "ky/Sketch/Loop.h"
#include "pkge232/BBox.h"

#include <map>

namespace kyx {

// Where curves meet, whether they share a point or only have theirs at the same place.
class Corners
{
public:
    size_t Find(const PkGePoint3d& place);
    const PkGePoint3d& operator[](size_t corner) const { return m_places[corner]; }
    size_t GetCount() const { return m_places.size(); }

private:
    std::vector<PkGePoint3d> m_places;
    std::multimap<double, size_t> m_byX;
};

class ProfileGraph
{
public:
    // All in the coordinates of the sketch.
    struct Curve
    {
        KYxICurve2 curve;
        std::shared_ptr<const PkGeCurve3d> shape;
        BBox box{};
        double from = 0, to = 0;
        size_t corners[2]{}; // where it ends; the same when it is closed
    };

    // Between corners; without any it is closed in itself.
    struct Piece
    {
        const Curve* curve;
        KYxLoopCorner start{}, end{};
        double from = 0, to = 0;
        size_t corners[2]{};
        std::vector<const Curve*> curvesOnIt{}; // others that lie there too

        bool IsWhole() const { return !start; }
        PkGePoint3d GetMiddle() const { return curve->shape->evalPoint((from + to) / 2); }
    };

    // A piece in one direction: twice its number, and one more backwards.
    using Way = size_t;
    static Way Back(Way way) { return way ^ 1; }

    enum class ECuts
    {
        AtEnds, // of other curves
        AtCrossings,
    };
    ProfileGraph(const KYxPlanarSketch& sketch, ECuts cuts);

    const std::vector<Curve>& GetCurves() const { return m_curves; } // in the order in which they were drawn
    const std::vector<Piece>& GetPieces() const { return m_pieces; }
    const Corners& GetCorners() const { return m_corners; }
    const Piece& PieceOf(Way way) const { return m_pieces[way / 2]; }
    size_t StartOf(Way way) const { return PieceOf(way).corners[way % 2]; }
    size_t EndOf(Way way) const { return PieceOf(way).corners[1 - way % 2]; }

    // Those around regions, which they have on their left, and those around everything that hangs together, the other
    // way. What is closed in itself is there once. Dead ends and bridges are left out.
    std::vector<std::vector<Way>> FindLoops();
    bool BoundsRegion(const std::vector<Way>& loop) const;
    double GetArea(const std::vector<Way>& loop) const;
    std::vector<std::vector<Way>> FindOpenChains() const; // between dead ends and branches
    KYxLoopPtr MakeLoop(const std::vector<Way>& ways, bool isClosed) const;
    // As far as both ways go, which are on one curve.
    KYxCurve2Traversal Traverse(Way first, Way last) const;

private:
    struct End
    {
        KYxIPoint2 point;
        PkGePoint3d place;
    };
    struct Stop
    {
        double parameter = 0;
        KYxLoopCorner point;
        size_t corner = 0;
    };

    struct Crossing
    {
        double parameter = 0;
        KYxLoopCorner corner;
        PkGePoint3d place;
    };

    void CollectCurves(const KYxPlanarSketch& sketch, const KYxSketchOccPath& path, const PkGeMatrix3d& toSketch);
    void Cross();
    std::vector<Stop> FindEndsOn(const Curve& curve);
    bool IsDrawnTwice(const Curve& curve) const;
    void Cut(Curve& curve, const std::vector<Crossing>& crossings);
    void Add(const Piece& piece);
    std::vector<std::vector<Way>> GetWaysFromCorners() const;
    void DropDeadEnds();
    double GetReach(const std::vector<Way>& ways) const;
    double GetDirection(Way way, double reach) const;
    std::vector<Way> FindFollowers() const;

    std::vector<Curve> m_curves;
    std::vector<End> m_ends;                        // from left to right
    std::vector<std::vector<Crossing>> m_crossings; // of each curve with others
    std::vector<Piece> m_pieces;
    std::multimap<std::pair<size_t, size_t>, size_t> m_piecesBetween; // two corners
    std::vector<bool> m_isDropped;                                    // a piece that bounds no region
    Corners m_corners;
};

} // namespace kyx
