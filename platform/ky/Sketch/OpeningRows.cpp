#include "ky/Sketch/OpeningRows.h"

#include "ky/Sketch/ByEye.h"

#include <cmath>

namespace {
using kyx::SketchOutline;
using Variable = kyx::EquationSolver::Variable;

struct Opening
{
    Opening(const SketchOutline& outline, const std::vector<kyx::SketchHole>& holes, const kyx::SketchValues& drawn)
        : outline(&outline)
    {
        if (const auto hole = std::ranges::find(holes, &outline, &kyx::SketchHole::outline); hole != holes.end())
            around = hole->around;
        const SketchOutline::Box box = outline.GetBox(drawn);
        middle = {box[0].GetMiddle(), box[1].GetMiddle(), 0};
        size = {box[0].GetSize(), box[1].GetSize(), 0};
    }
    bool IsLike(const Opening& other) const
    {
        return around == other.around && (size - other.size).length() < kyx::byEye::kSameSize * size.length();
    }
    std::pair<Variable, Variable> FindEnds(int axis, const kyx::SketchValues& drawn) const
    {
        std::vector<Variable> places;
        for (const kyx::SketchWay* side : outline->sides)
            if (side->IsHalfRoundByEye())
                places.push_back(side->center[axis]);
        if (places.empty())
            places = outline->GetCoordinates(axis);
        const auto [least, most] = std::ranges::minmax_element(places, {}, drawn);
        return {*least, *most};
    }

    const SketchOutline *outline, *around = nullptr;
    PkGePoint3d middle;
    PkGeVector3d size;
};
} // namespace

double kyx::OpeningsInRow::GetMissing(const SketchValues& now) const
{
    const auto get = [&](const Ends& each) { return now(each.other) - now(each.one) - each.drawn; };
    const auto [least, most] = std::minmax({get(ends[0]), get(ends[1])}); // they differ where one has got longer
    return std::clamp(0.0, least, most);
}

std::vector<kyx::OpeningsInRow> kyx::FindOpeningRows(const std::vector<SketchOutline>& outlines,
                                                     const std::vector<SketchHole>& holes, const SketchValues& drawn)
{
    std::vector<Opening> all;
    for (const SketchOutline& outline : outlines)
        if (!outline.IsCircle() && !outline.IsCurvedSlot() && !outline.sides[0]->isAtBore)
            all.emplace_back(outline, holes, drawn);
    std::vector<OpeningsInRow> rows;
    for (const Opening& one : all)
        for (const int axis : {0, 1}) {
            const Opening* next = nullptr;
            for (const Opening& other : all) {
                const double along = other.middle[1 - axis] - one.middle[1 - axis];
                if (one.IsLike(other) && along > 0 &&
                    std::abs(other.middle[axis] - one.middle[axis]) < byEye::kRow * along &&
                    (!next || other.middle[1 - axis] < next->middle[1 - axis]))
                    next = &other;
            }
            if (!next)
                continue;
            const auto [from, to] = one.FindEnds(axis, drawn);
            const auto [itsFrom, itsTo] = next->FindEnds(axis, drawn);
            rows.push_back(
                {axis, {{{from, itsFrom, drawn(itsFrom) - drawn(from)}, {to, itsTo, drawn(itsTo) - drawn(to)}}}});
        }
    return rows;
}
