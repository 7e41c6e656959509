// The equations of one sketch: gives its points and radii their variables. How holes have room in it stands in
// SketchSystemHoles.cpp, and where parts stay that nothing says in SketchSystemPlaces.cpp.
#pragma once

#include "ky/Sketch/BoltHoles.h"
#include "ky/Sketch/OpeningRows.h"
#include "ky/Sketch/RoomForHoles.h"
#include "ky/Sketch/SketchWishes.h"
#include "pkge232/BBox.h"

#include <array>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <set>
#include <unordered_map>

class KYxArc2;
class KYxCircle3;
class KYxGeometry2;
class KYxGeometry3;
class KYxNode;
class KYxPoint2;
class KYxPoint3;
class KYxRigidSetInstance2;

namespace kyx {

// The shape in which a sketch was drawn, while its values lead it elsewhere: coordinates, radii and angles of geometry
// by its number. What isn't named is as it was drawn.
using SketchRest = std::map<uint32_t, std::vector<double>>;

// Endless, in the plane of a sketch.
struct SketchLine
{
    PkGeVector3d across;
    double offset;

    double MeasureTo(const double* point) const { return point[0] * across.x + point[1] * across.y - offset; }
};

class SketchSystem : public EquationSolver
{
public:
    // The solver begins where geometry is now, or at the shape as drawn.
    explicit SketchSystem(SketchRest rest = {}, bool beginsAtRest = false)
        : m_rest(std::move(rest)), m_beginsAtRest(beginsAtRest)
    {
    }

    double GetValueAtRest(Variable variable) const { return m_rests[variable]; }
    SketchValues AtRest() const
    {
        return [this](Variable variable) { return GetValueAtRest(variable); };
    }
    SketchValues Now() const
    {
        return [this](Variable variable) { return GetValue(variable); };
    }
    void Pull(Variable variable, double place)
    {
        m_ways.clear(); // a hand gives it another shape
        EquationSolver::Pull(variable, place);
    }

    using Point = std::array<Variable, 2>; // x and y
    using SpacePoint = std::array<Variable, 3>;

    Point Of(const KYxPoint2& point);
    SpacePoint Of(const KYxPoint3& point);
    Variable RadiusOf(const KYxArc2& arc);
    Variable RadiusOf(const KYxCircle3& circle); // a whole one; that of an arc follows from its points
    Variable AngleOf(const KYxRigidSetInstance2& instance);

    static std::vector<Variable> Join(std::initializer_list<Point> points); // their coordinates
    // Equations between these, in the order in which they are given.
    void Add(std::initializer_list<Point> points, Equation missing) { AddEquation(Join(points), std::move(missing)); }
    // The same, with a radius after them.
    void Add(std::initializer_list<Point> points, Variable radius, Equation missing);

    // The ends of a line or an arc, which may not come together.
    template <class End> void KeepApart(const End& start, const End& end)
    {
        const auto a = Of(start), b = Of(end);
        std::vector<std::pair<Variable, Variable>> ends;
        for (size_t i = 0; i < a.size(); ++i)
            ends.emplace_back(a[i], b[i]);
        if (AreApart(ends))
            m_ends.push_back(std::move(ends));
    }
    // Their shape changes only when it must: the ways of a curve from point to point, and the radius of a circle.
    void KeepShape(const KYxGeometry2& geometry);
    void KeepShape(const KYxGeometry3& geometry);
    void KeepWay(const KYxGeometry2& from, const KYxGeometry2& to); // between points
    void KeepWay(const KYxGeometry3& from, const KYxGeometry3& to);
    void KeepWay(const KYxPoint2& from, const KYxPoint2& to, size_t axis);            // only along that one
    void KeepLevel(Variable one, Variable other) { m_rows.emplace_back(one, other); } // they stay equal
    // What may not be negative in the end. It doesn't lead the solver there.
    void AddLimit(std::vector<Variable> variables, Equation value)
    {
        m_limits.emplace_back(std::move(variables), std::move(value));
    }
    // The point was drawn there and goes along. Where its outline can't do so, or that alone would turn one of its
    // sides, only corners are held in that direction, or nothing. What may give way does so first.
    void KeepOnLine(const Point& point, const SketchLine& line, bool mayGiveWay)
    {
        m_lines.push_back({point, line, mayGiveWay});
    }
    bool IsOnLines() const { return FindOffLines().empty(); }
    // Of the face below it, in its coordinates: when it was drawn, and now.
    void SetGround(const BBox& drawn, const BBox& now) { m_ground = {drawn, now}; }
    // All was drawn around a bore that goes into the ground.
    void SetBoreInGround(const PkGePoint3d& middle) { m_boreInGround = middle; }
    bool HasGround() const { return !m_ground.first.IsEmpty() && !m_ground.second.IsEmpty(); }
    bool HasOtherGround() const; // than when it was drawn
    // What was drawn by eye has got a constraint: it is led no farther than that needs.
    void SetBound() { m_isBound = true; }
    void SetMayBend(bool mayBend) { m_mayBend = mayBend; } // where the wishes lead to nothing; or there is no solution
    // What was drawn onto sides stays there, whatever it takes; false when there is nothing of that.
    bool HoldEndsOnSides();
    // Of another system of the same sketch, which has the same variables. And its lines and ground.
    void TakeLimits(const SketchSystem& other)
    {
        m_limits = other.m_limits;
        m_lines = other.m_lines;
        m_ground = other.m_ground;
        m_boreInGround = other.m_boreInGround;
    }
    // No radius, line or arc has vanished, and all limits are kept: of all, or of what can move in a part.
    bool HasShape(const EquationSolver* part = nullptr) const;
    const std::vector<SketchWay>& GetWays() const { return m_ways; }
    bool LeansAtRest() const; // a side that is level or upright now
    // Solves the equations so that it has one: by wishes, or else by the smallest change. What has nothing to do
    // with each other has no say there.
    bool FindShape();

    SketchRest GetRest() const;   // empty when everything is as it was drawn
    SketchRest GetPlaces() const; // of all geometry, as the solver has them now
    // The same where that shape has others: what it doesn't name goes along with the sides onto which it was drawn.
    SketchRest FindPlacesIn(const SketchRest& shape) const;

private:
    template <size_t Count>
    std::array<Variable, Count> Add(const KYxNode& geometry, const std::array<double, Count>& values, bool isFixed);
    template <class Curve> Variable FindRadius(const Curve& curve);
    template <class End> SketchWay Between(const End* start, const End& end); // without a start from nothing
    template <class Points> void KeepWays(const Points& points, bool isSpline);
    void KeepAtOrigin(const KYxPoint2& point);
    void KeepRadius(Variable radius);
    void KeepCircle(const KYxPoint2& center, Variable radius);
    Variable AddFixed(double value);
    Variable GetZero(); // for what a plane or a radius lacks of three coordinates
    bool AreApart(const std::vector<std::pair<Variable, Variable>>& ends) const;
    using Outline = SketchOutline;
    using Hole = SketchHole;
    bool IsKept(const Hole& bore, std::optional<int> axis = {}) const; // or only along that one
    void Mark(const Outline& outline, bool SketchWay::* mark, bool isSo = true);
    // All that has to go along with the hole when that moves along the axis; empty when it can't.
    std::set<Variable> FindBody(const Hole& hole, const std::vector<Hole>& holes, int axis) const;
    // These also ask the outlines in no other one.
    void GoWithRows(const std::vector<Hole>& holes, const std::vector<double>& before);
    void MarkUnframed(const std::vector<Hole>& holes);
    bool MakeRoom(const Outline& around, const std::vector<Hole>& holes, int axis, bool keepsFrames);
    bool SolveWithWalls(const std::vector<Hole>& holes);
    using FullOutlines = std::array<std::set<const Outline*>, 2>; // along each axis: their holes have no room there
    bool LetShrink(const std::vector<Hole>& holes, const FullOutlines& full, const std::vector<double>& apart);
    void MakeRoomForOpenings(const std::vector<Hole>& holes, const std::vector<double>& before);
    void StayAround(const std::vector<Hole>& bores, const std::vector<double>& places,
                    const std::vector<double>& before);
    void HoldInRoundEnds(const std::vector<Hole>& holes);
    void MakeRoomForBores(std::vector<Hole> bores, const std::vector<double>& before);
    struct PointOnLine
    {
        Point point;
        SketchLine line;
        bool mayGiveWay;
    };
    std::vector<Variable> FindOffLines() const; // the first of each point that isn't on its line
    Rows FindLevelRows() const;                 // that are still so
    bool SolveTogether(const std::vector<Hole>& holes);
    void PutBack(const std::vector<Hole>& bores, int axis, const std::vector<double>& places);
    void PutBackTogether(const std::vector<Hole>& bores, const std::vector<double>& places);
    double MeasureOffBores() const;                        // how far bolt holes are from their places, or uneven
    EquationSolver FreeRowOf(const SketchWay& hole) const; // only it can move, and the holes in a row with it
    void PutRowBack(const Hole& bore);
    bool PutBetweenSlants(const Hole& hole);                    // false when it isn't there
    bool SolveParts(std::vector<std::vector<Variable>> groups); // variables of one group belong together
    bool SolvePart(const EquationSolver& part);
    bool SolveShape(EquationSolver& shaped) const;
    using PointsOnLines = std::vector<const PointOnLine*>;
    std::vector<PointsOnLines> ChooseLines(const EquationSolver& part) const; // the best choice first
    bool SolveOnLines(const EquationSolver& part, const PointsOnLines& lines,
                      const std::vector<SketchWay>& held); // these keep their direction
    void HoldLevel(EquationSolver& part) const;
    void HoldPlaces(EquationSolver& part, int rank) const;
    double MeasureSize(const EquationSolver& part) const;                       // of its curves, as drawn
    bool SolveInPlace(const EquationSolver& part, const EquationSolver& bound); // that part with all that binds it
    bool Take(const EquationSolver& part, const EquationSolver& solved);
    void TellWhatGaveWay(const EquationSolver& solved) const;
    struct RoundPlaces
    {
        std::set<Variable> passed;  // coordinates of what is where the centres of its round ends are
        std::optional<Point> pivot; // about which a curved slot or a flange with ears lies
    };
    RoundPlaces FindRoundPlaces(const EquationSolver& part) const;
    std::optional<Variable> FindHub(const EquationSolver& part, int axis) const;
    template <class IsPart> std::vector<Variable> FindCoordinates(int axis, const IsPart& isPart) const;
    std::vector<EquationSolver> DivideAlong(int axis, const EquationSolver& part) const;
    std::vector<Variable> FindStayingRow(const SketchWay& bore, int axis) const;
    std::optional<Variable> FindBoreOfBolts(const EquationSolver& part, int axis) const;
    void AnchorLoose(EquationSolver& part) const;
    void KeepPlace(const EquationSolver& part);
    void KeepPlaceAlong(int axis, const EquationSolver& part);
    void TakeBack(const std::vector<Variable>& coordinates, const EquationSolver& part); // if it has room there
    void TakeBackLoose(const EquationSolver& part);
    static BBox GetReach(const std::vector<const SketchWay*>& sides); // of their ends, as drawn
    BBox FindRow(const BBox& piece) const;
    // To where they were drawn, in a part of that size that lies so far from the middle of its row.
    double FindWayBack(const std::vector<Variable>& coordinates, int axis, double size, double toMiddle) const;
    Variable FindStaying(Variable nearest, const std::vector<Variable>& coordinates, int axis) const;
    double FindWayOfRow(const std::vector<Variable>& coordinates, int axis) const;
    bool IsInMiddleOfGround(const Range& drawn, int axis, double nearby) const;
    struct Rim // of holes
    {
        double beyond = 0;                                 // their places, which are the centres of round ones
        double width = std::numeric_limits<double>::max(); // of the narrowest hole
    };
    Rim FindRim(const std::vector<Variable>& places, int axis) const;
    double FindWayInGround(const Rim& rim, const Range& drawn, const Range& now, int axis, double nearby) const;
    void GoWithMiddle(const std::vector<Hole>& holes);
    template <class Get> SketchRest Collect(const Get& get) const;

    struct Numbers // of one geometry
    {
        Variable first;
        size_t count;
    };
    std::unordered_map<const KYxNode*, Numbers> m_numbers;
    SketchRest m_rest;
    bool m_beginsAtRest;
    bool m_mayBend = true;
    bool m_isBound = false;
    std::optional<Variable> m_zero;
    std::vector<std::pair<std::vector<Variable>, Equation>> m_limits;
    Rows m_rows;
    std::vector<PointOnLine> m_lines;
    std::vector<Variable> m_atOrigin; // coordinates of points and bores that were drawn there
    std::pair<BBox, BBox> m_ground;
    std::optional<PkGePoint3d> m_boreInGround; // its middle
    std::vector<Variable> m_radii;
    std::vector<double> m_rests; // what each variable had in the shape as drawn
    std::vector<SketchWay> m_ways;
    std::vector<BoltHoles> m_boltHoles;
    std::vector<OpeningsInRow> m_openingRows;
    std::vector<WallAtRound> m_walls;                   // while what has no room is solved together
    std::vector<std::pair<Variable, double>> m_staying; // the same: coordinates of bores, and where these stay
    std::vector<std::vector<std::pair<Variable, Variable>>> m_ends; // each coordinate at both ends
};

} // namespace kyx
