#include "ky/Sketch/ExactShape.h"

#include "ky/Sketch/Geometry2.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>

namespace {
using kyx::SketchSystem;
using Variable = SketchSystem::Variable;
using Point = SketchSystem::Point;

constexpr double kSide = 0.005; // of its length: so far a line may lead off its direction
constexpr double kRound = 0.05; // of a radius: so far its ends or another centre may lie off
constexpr double kRow = 0.01;   // of their distance

struct Round
{
    Point center;
    double radius;
};

class RowFinder
{
public:
    // Of two coordinates that are equal, or nearly when it looks by eye.
    using Visit = std::function<void(Variable, Variable)>;
    RowFinder(const SketchSystem& system, bool isByEye, Visit visit)
        : m_system(system), m_isByEye(isByEye), m_visit(std::move(visit))
    {
    }

    void Visit1(const Point& one, const Point& other, double nearby) const
    {
        for (const int axis : {0, 1})
            if (std::abs(GetWay(one, other, axis)) <= GetNearness(nearby))
                m_visit(one[axis], other[axis]);
    }
    void VisitRounds(const std::vector<Round>& rounds) const;
    double GetDistance(const Point& one, const Point& other) const
    {
        return std::hypot(GetWay(one, other, 0), GetWay(one, other, 1));
    }

private:
    double GetWay(const Point& one, const Point& other, int axis) const
    {
        return m_system.GetValueAtRest(other[axis]) - m_system.GetValueAtRest(one[axis]);
    }
    double GetNearness(double byEye) const { return m_isByEye ? byEye : PkGeContext::gTol.equalPoint(); }

    const SketchSystem& m_system;
    bool m_isByEye;
    Visit m_visit;
};

// About the same centre, or with the next one of the row.
void RowFinder::VisitRounds(const std::vector<Round>& rounds) const
{
    for (const Round& round : rounds) {
        std::array<const Round*, 2> next{};
        for (const Round& other : rounds) {
            if (&other == &round)
                continue;
            const double distance = GetDistance(round.center, other.center),
                         nearby = kRound * std::max(round.radius, other.radius);
            if (distance <= GetNearness(nearby)) {
                if (&other > &round)
                    Visit1(round.center, other.center, nearby);
                continue;
            }
            for (const int axis : {0, 1})
                if (const double way = GetWay(round.center, other.center, axis);
                    way > 0 && std::abs(GetWay(round.center, other.center, 1 - axis)) <= GetNearness(kRow * way) &&
                    (!next[axis] || way < GetWay(round.center, next[axis]->center, axis)))
                    next[axis] = &other;
        }
        for (const int axis : {0, 1})
            if (next[axis])
                m_visit(round.center[1 - axis], next[axis]->center[1 - axis]);
    }
}

void VisitRows(SketchSystem& system, const std::vector<TQuRef<KYxGeometry2>>& geometries, bool isByEye,
               const RowFinder::Visit& visit)
{
    const RowFinder finder(system, isByEye, visit);
    std::vector<Round> rounds;
    for (const TQuRef<KYxGeometry2>& geometry : geometries)
        if (const auto* line = dynamic_cast<const KYxLine2*>(geometry.get())) {
            const Point start = system.Of(*line->GetStartPoint()), end = system.Of(*line->GetEndPoint());
            if (isByEye)
                finder.Visit1(start, end, kSide * finder.GetDistance(start, end));
        } else if (const auto* arc = dynamic_cast<const KYxArc2*>(geometry.get())) {
            const Round round{system.Of(*arc->GetCenter()), system.GetValueAtRest(system.RadiusOf(*arc))};
            rounds.push_back(round);
            if (!arc->IsCircle())
                for (const auto& end : {arc->GetStartPoint(), arc->GetEndPoint()})
                    finder.Visit1(round.center, system.Of(*end), kRound * round.radius);
        }
    finder.VisitRounds(rounds);
}
} // namespace

void kyx::MakeExact(SketchSystem& system, const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    VisitRows(system, geometries, true, [&](Variable one, Variable other) {
        for (const Variable each : {one, other})
            if (std::abs(system.GetValue(each)) < PkGeContext::gTol.equalPoint())
                system.Fix(each); // what lies on an axis was put there
        if (!system.IsFixed(one) || !system.IsFixed(other))
            system.AddEquation({one, other}, [](const double* v) { return v[1] - v[0]; });
    });
}

void kyx::KeepExact(SketchSystem& system, const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    VisitRows(system, geometries, false, [&](Variable one, Variable other) { system.KeepRow(one, other); });
}
