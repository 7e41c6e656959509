/*
 * Finds pairs of neighbouring openings that were drawn in line and tells later how far such a pair
 * has got out of it. FindOpeningRows looks from each opening along x and along y for the nearest
 * like one, and notes for either side of the row two variables and their drawn difference.
 * GetMissing compares these with the values of now.
 */
#include "ky/Sketch/OpeningRows.h"

#include "ky/Sketch/ByEye.h"

#include <cmath>

namespace {
using kyx::SketchOutline;
using Variable = kyx::EquationSolver::Variable;

// On both sides of its row: a slot has the centres of its round ends there.
std::pair<Variable, Variable> FindEnds(const SketchOutline& opening, int axis, const kyx::SketchValues& drawn)
{
    std::vector<Variable> places;
    for (const kyx::SketchWay* side : opening.sides)
        if (side->IsHalfRoundByEye())
            places.push_back(side->center[axis]);
    if (places.empty())
        places = opening.GetCoordinates(axis);
    const auto [least, most] = std::ranges::minmax_element(places, {}, drawn);
    return {*least, *most};
}
} // namespace

double kyx::OpeningsInRow::GetMissing(const SketchValues& now) const
{
    const auto get = [&](const Ends& each) { return now(each.other) - now(each.one) - each.drawn; };
    const auto [least, most] = std::minmax({get(ends[0]), get(ends[1])}); // they differ where one has got longer
    // The deviation nearest to 0 that lies between the two: 2 and 5 give 2, -5 and -2 give -2.
    // With -1 and 3 it is 0, because the other one has only grown to both sides.
    return std::clamp(0.0, least, most);
}

std::vector<kyx::OpeningsInRow> kyx::FindOpeningRows(const std::vector<SketchOutline>& outlines,
                                                     const std::vector<SketchHole>& holes, const SketchValues& drawn)
{
    std::vector<DrawnHole> all;
    for (const SketchOutline& outline : outlines)
        if (!outline.IsCircle() && !outline.IsCurvedSlot())
            all.emplace_back(outline, holes, drawn);
    std::vector<OpeningsInRow> rows;
    for (const DrawnHole& one : all)
        for (const int axis : {0, 1}) {
            const DrawnHole* next = nullptr;
            for (const DrawnHole& other : all) {
                const double along = other.middle[1 - axis] - one.middle[1 - axis];
                // As the distance along the row has to be positive, a pair is found from one of
                // its two only, and no opening is its own neighbour.
                if (one.IsLike(other) && along > 0 &&
                    std::abs(other.middle[axis] - one.middle[axis]) < byEye::kRow * along &&
                    (!next || other.middle[1 - axis] < next->middle[1 - axis]))
                    next = &other;
            }
            if (!next)
                continue;
            const auto [from, to] = FindEnds(*one.outline, axis, drawn);
            const auto [itsFrom, itsTo] = FindEnds(*next->outline, axis, drawn);
            rows.push_back(
                {axis, {{{from, itsFrom, drawn(itsFrom) - drawn(from)}, {to, itsTo, drawn(itsTo) - drawn(to)}}}});
        }
    return rows;
}
