#include "ky/Sketch/OutlineTurn.h"

#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchSystem.h"

#include <numbers>
#include <optional>
#include <unordered_map>
#include <unordered_set>

namespace {
using kyx::SketchSystem;

struct Step // of an outline, along a curve
{
    const KYxCurve2* curve;
    bool isReversed;
};
using Outline = std::vector<Step>;

// By their ends alone. Where more than two curves meet nothing tells which of them go on.
std::vector<Outline> FindOutlines(const KYxPlanarSketch& sketch)
{
    std::unordered_map<const KYxPoint2*, std::vector<const KYxCurve2*>> ending;
    std::vector<const KYxCurve2*> curves;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto curve = TQuRefCast<KYxCurve2>(geometry);
            curve && curve->IsOpen() && !curve->IsHandle() && !curve->IsGeomFlagOn(KYxGeometry2::Construction)) {
            curves.push_back(curve.get());
            ending[curve->GetStartPoint().get()].push_back(curve.get());
            ending[curve->GetEndPoint().get()].push_back(curve.get());
        }
    std::vector<Outline> outlines;
    std::unordered_set<const KYxCurve2*> known;
    for (const KYxCurve2* first : curves) {
        Outline outline;
        const KYxPoint2* point = first->GetStartPoint().get();
        for (const KYxCurve2* curve = first; curve && known.insert(curve).second;) {
            const bool isReversed = curve->GetStartPoint().get() != point;
            outline.push_back({curve, isReversed});
            point = (isReversed ? curve->GetStartPoint() : curve->GetEndPoint()).get();
            const std::vector<const KYxCurve2*>& ends = ending[point];
            curve = ends.size() == 2 ? ends[ends[0] == curve] : nullptr;
        }
        if (outline.size() > 1 && point == first->GetStartPoint().get() && ending[point].size() == 2)
            outlines.push_back(std::move(outline));
    }
    return outlines;
}

// How often an outline turns around, counterclockwise. None where it runs back on itself, which is a turn to either
// side.
class Turns
{
public:
    Turns(const Outline& outline, SketchSystem& system)
    {
        for (const auto& [curve, isReversed] : outline) {
            const bool isArc = curve->GetGeometryType() == KYxCurve2::Arc;
            m_steps.push_back({isArc, isReversed});
            for (const TQuRef<KYxPoint2>& point : curve->GetPoints()) // of an arc the centre first
                for (const SketchSystem::Variable variable : system.Of(*point))
                    variables.push_back(variable);
        }
    }

    std::optional<int> Count(const double* v) const
    {
        constexpr double kTurn = 2 * std::numbers::pi, kBack = 1e-6;
        double total = 0;
        std::optional<double> first, last; // directions
        const auto turnTo = [&](double direction) {
            const double turn = last ? std::remainder(direction - *last, kTurn) : 0;
            total += turn;
            return std::abs(turn) < kTurn / 2 - kBack;
        };
        for (const auto& [isArc, isReversed] : m_steps) {
            double start, end;
            if (isArc) {
                start = std::atan2(v[3] - v[1], v[2] - v[0]) + kTurn / 4;
                end = std::atan2(v[5] - v[1], v[4] - v[0]) + kTurn / 4;
                if (end <= start)
                    end += kTurn;
            } else
                start = end = std::atan2(v[3] - v[1], v[2] - v[0]);
            if (isReversed) {
                std::swap(start, end);
                start += kTurn / 2;
                end += kTurn / 2;
            }
            if (!turnTo(start))
                return {};
            total += end - start;
            last = end;
            first = first.value_or(start);
            v += isArc ? 6 : 4;
        }
        if (!turnTo(*first))
            return {};
        return static_cast<int>(std::lround(total / kTurn));
    }

    std::vector<SketchSystem::Variable> variables;

private:
    struct Kind
    {
        bool isArc, isReversed;
    };
    std::vector<Kind> m_steps;
};
} // namespace

void kyx::KeepOutlines(const KYxPlanarSketch& sketch, SketchSystem& system)
{
    for (const Outline& outline : FindOutlines(sketch)) {
        if (!std::ranges::all_of(outline, [](const Step& step) {
                const auto type = step.curve->GetGeometryType();
                return type == KYxCurve2::Line || type == KYxCurve2::Arc;
            }))
            continue;
        const Turns turns(outline, system);
        const std::optional<int> before = turns.Count(system.GetValues(turns.variables).data());
        if (before && std::abs(*before) == 1)
            system.AddLimit(turns.variables,
                            [=](const double* v) { return turns.Count(v).value_or(*before) == *before ? 0 : -1; });
    }
}
