/*
 * Keeps the solver from turning closed outlines over. FindOutlines chains open curves by the
 * points that they share, and Turns reads an outline of lines and arcs from a flat array of solver
 * values. KeepOutlines takes the drawn values first, to learn how the outline turns and whether it
 * is simple, and then adds a limit that puts the same questions to the values that the solver
 * tries. An outline that didn't turn exactly once when drawn gets no limit.
 */
#include "ky/Sketch/OutlineTurn.h"

#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/Crossings.h"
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
        // Inserting into `known` ends the walk at a curve that was taken before, the first one
        // included. So it can't go round forever, and a curve gets into one outline at most.
        for (const KYxCurve2* curve = first; curve && known.insert(curve).second;) {
            const bool isReversed = curve->GetStartPoint().get() != point;
            outline.push_back({curve, isReversed});
            point = (isReversed ? curve->GetStartPoint() : curve->GetEndPoint()).get();
            const std::vector<const KYxCurve2*>& ends = ending[point];
            // The comparison is the index: when ends[0] is the curve that we come from it gives 1,
            // otherwise 0, which is the other curve either way. At a free end or a branch the walk
            // stops.
            curve = ends.size() == 2 ? ends[ends[0] == curve] : nullptr;
        }
        // The starting point needs its own check for a branch, as the walk leaves from there
        // without having looked.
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

    // Adds up the turns at the corners and the bends along arcs. A counterclockwise square has
    // three quarter turns within the loop and a fourth where it closes, together 2 pi and so 1;
    // clockwise it is -1.
    std::optional<int> Count(const double* v) const
    {
        constexpr double kTurn = 2 * std::numbers::pi, kBack = 1e-6;
        double total = 0;
        std::optional<double> first, last; // directions
        const auto turnTo = [&](double direction) {
            // The remainder is the shorter turn, from -pi to pi. Near either end a tiny change
            // would flip its sign, so such a corner gives no count.
            const double turn = last ? std::remainder(direction - *last, kTurn) : 0;
            total += turn;
            return std::abs(turn) < kTurn / 2 - kBack;
        };
        for (const auto& [isArc, isReversed] : m_steps) {
            double start, end;
            if (isArc) {
                // Arcs run counterclockwise, so the direction along one is that of its radius and
                // a quarter turn more. The end has to be greater than the start, for their
                // difference is the bend: from 270 to 90 degrees it becomes 450 - 270 = 180.
                start = std::atan2(v[3] - v[1], v[2] - v[0]) + kTurn / 4;
                end = std::atan2(v[5] - v[1], v[4] - v[0]) + kTurn / 4;
                if (end <= start)
                    end += kTurn;
            } else
                start = end = std::atan2(v[3] - v[1], v[2] - v[0]);
            // Run backwards, a curve leads the opposite way at both ends, and the bend of an arc
            // becomes negative.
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

    // Whether it neither crosses nor touches itself.
    bool IsSimple(const double* v) const
    {
        std::vector<std::unique_ptr<PkGeCurve3d>> curves;
        for (const auto& [isArc, isReversed] : m_steps) {
            const auto point = [v](int i) { return PkGePoint3d(v[2 * i], v[2 * i + 1], 0); };
            if (isArc)
                curves.push_back(kyx::MakeArc(point(0), point(1), point(2)));
            else
                curves.push_back(std::make_unique<PkGeLineSeg3d>(point(0), point(1)));
            v += isArc ? 6 : 4;
        }
        const size_t count = curves.size();
        std::vector<Ends> ends;
        for (const auto& curve : curves)
            ends.emplace_back(curve->startPoint(), curve->endPoint());
        for (size_t i = 0; i < count; ++i)
            for (size_t j = i + 1; j < count; ++j) {
                // Neighbours share an end and would always be found touching. The last curve is
                // also a neighbour of the first.
                const bool areNeighbours = j == i + 1 || (i == 0 && j == count - 1);
                if (m_steps[i].isArc || m_steps[j].isArc) {
                    if (!areNeighbours && !kyx::FindCrossings(*curves[i], *curves[j]).empty())
                        return false;
                } else if (!areNeighbours && AreTouching(ends[i], ends[j]))
                    return false;
            }
        return true;
    }

    // Whether each curve still leads the way that it did.
    bool RunsAs(const double* before, const double* v) const
    {
        for (const auto& [isArc, isReversed] : m_steps) {
            // Of an arc the centre is skipped and its chord compared. A chord without length gives
            // 0 on both sides and passes.
            const int start = isArc ? 2 : 0, end = start + 2;
            const PkGeVector2d was{before[end] - before[start], before[end + 1] - before[start + 1]},
                now{v[end] - v[start], v[end + 1] - v[start + 1]};
            if (was.dotProduct(now) < -kyx::byEye::kFacing * was.length() * now.length())
                return false;
            before += isArc ? 6 : 4;
            v += isArc ? 6 : 4;
        }
        return true;
    }

    // The centre, start and end of an arc make six, the ends of a line four, x before y and in the
    // order of m_steps. Arrays given to the methods must be laid out alike, since these step
    // through them by 6 or 4.
    std::vector<SketchSystem::Variable> variables;

private:
    using Ends = std::pair<PkGePoint3d, PkGePoint3d>;

    // Lines.
    static bool AreTouching(const Ends& a, const Ends& b)
    {
        const auto isBetween = [](const Ends& line, const Ends& other) {
            const PkGePoint3d start = line.first;
            const PkGeVector3d way = line.second - start, first = other.first - start, second = other.second - start;
            // Cross products are distances from the line times its length, so the tolerance is
            // multiplied by that, too. For a way of (10, 0) and ends at heights 2 and -3 they are
            // 20 and -30, one on either side.
            const double room = kyx::kTouching * way.length();
            const double before = way.x * first.y - way.y * first.x, after = way.x * second.y - way.y * second.x;
            return std::min(before, after) <= room && std::max(before, after) >= -room;
        };
        // Two lines along the same straight one pass both tests of sides however far apart they
        // are. Only their ranges in x and y part them.
        const auto apart = [](double a0, double a1, double b0, double b1) {
            return std::max(a0, a1) < std::min(b0, b1) - kyx::kTouching ||
                   std::max(b0, b1) < std::min(a0, a1) - kyx::kTouching;
        };
        const auto& [p, q] = a;
        const auto& [r, s] = b;
        return !apart(p.x, q.x, r.x, s.x) && !apart(p.y, q.y, r.y, s.y) && isBetween(a, b) && isBetween(b, a);
    }

    struct Kind
    {
        bool isArc, isReversed;
    };
    std::vector<Kind> m_steps;
};
} // namespace

void kyx::KeepOutlines(const KYxPlanarSketch& sketch, SketchSystem& system, bool mayCross, bool& isCrossed)
{
    for (const Outline& outline : FindOutlines(sketch)) {
        if (!std::ranges::all_of(outline, [](const Step& step) {
                const auto type = step.curve->GetGeometryType();
                return type == KYxCurve2::Line || type == KYxCurve2::Arc;
            }))
            continue;
        const Turns turns(outline, system);
        std::vector<double> drawn;
        for (const SketchSystem::Variable variable : turns.variables)
            drawn.push_back(system.GetValueAtRest(variable));
        const std::optional<int> count = turns.Count(drawn.data());
        if (!count || std::abs(*count) != 1)
            continue;
        const bool wasSimple = turns.IsSimple(drawn.data());
        // The limit outlives this loop, so it holds copies of `turns` and `drawn`; only
        // `isCrossed` is shared. A negative result refuses the values.
        system.AddLimit(turns.variables, [=, &isCrossed](const double* v) {
            // Where the turns can't be counted the drawn number is assumed, so that this alone
            // refuses nothing.
            const bool isKept = turns.Count(v).value_or(*count) == *count &&
                                (!wasSimple || (mayCross ? turns.RunsAs(drawn.data(), v) : turns.IsSimple(v)));
            isCrossed = isCrossed || !isKept;
            return isKept ? 0 : -1;
        });
    }
}
