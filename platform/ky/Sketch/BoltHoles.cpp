#include "ky/Sketch/BoltHoles.h"

#include "ky/Sketch/ByEye.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <ranges>
#include <set>

namespace {
using kyx::SketchHole;
using kyx::SketchOutline;
using Variable = kyx::EquationSolver::Variable;

// What is looked at of a hole, as drawn.
struct Drawn
{
    Drawn(const SketchOutline& outline, const std::vector<SketchHole>& holes, const kyx::SketchValues& drawn)
        : outline(&outline)
    {
        if (const auto hole = std::ranges::find(holes, &outline, &SketchHole::outline); hole != holes.end())
            around = hole->around;
        const SketchOutline::Box box = outline.GetBox(drawn);
        middle = {box[0].GetMiddle(), box[1].GetMiddle(), 0};
        size = {box[0].GetSize(), box[1].GetSize(), 0};
    }
    double GetWidth() const { return std::min(size.x, size.y); }
    bool IsInRoundEnd() const // which has its own place
    {
        return around && outline->IsCircle() && std::ranges::any_of(around->sides, [&](const kyx::SketchWay* side) {
                   return side->kind == kyx::SketchWay::Kind::Arc && side->center == outline->sides[0]->center;
               });
    }
    bool IsLike(const Drawn& other) const
    {
        return around == other.around && IsInRoundEnd() == other.IsInRoundEnd() &&
               outline->IsCircle() == other.outline->IsCircle() &&
               (size - other.size).length() < kyx::byEye::kSameSize * size.length();
    }

    const SketchOutline *outline, *around = nullptr;
    PkGePoint3d middle;
    PkGeVector3d size;
};

// Whether the hole can have its place from there: that is larger, or lies in the middle of all in a row with them.
bool IsMiddle(const Drawn& bore, const Drawn& hole, int axis, const std::vector<Drawn>& all)
{
    if (!bore.outline->IsCircle() || bore.around != hole.around)
        return false;
    if (hole.GetWidth() < (1 - kyx::byEye::kSameSize) * bore.GetWidth())
        return true;
    const double distance = hole.middle.distanceTo(bore.middle);
    const auto isInRow = [&](const Drawn& each) {
        return each.IsLike(bore) &&
               std::abs(each.middle[1 - axis] - bore.middle[1 - axis]) < kyx::byEye::kRow * distance;
    };
    double off = 0;
    for (const Drawn& each : all | std::views::filter(isInRow))
        off += each.middle[axis] - bore.middle[axis];
    return &hole != &bore && isInRow(hole) && std::abs(off) < kyx::byEye::kMiddle * 2 * distance;
}

// Those like the first one that are as far from the bore, beside it, when that lies in their middle along the axis.
std::vector<const Drawn*> FindAbout(const Drawn& bore, const Drawn& first, int axis, const std::vector<Drawn>& all)
{
    const double distance = first.middle.distanceTo(bore.middle), nearby = kyx::byEye::kMiddle * 2 * distance;
    std::vector<const Drawn*> about;
    double off = 0;
    for (const Drawn& each : all)
        if (each.IsLike(first) && std::abs(each.middle.distanceTo(bore.middle) - distance) < nearby) {
            about.push_back(&each);
            off += each.middle[axis] - bore.middle[axis];
        }
    return about.size() > 1 && distance > bore.size.x / 2 && std::abs(off) < nearby * about.size()
               ? about
               : std::vector<const Drawn*>();
}
} // namespace

double kyx::BoltHoles::Place::GetMissing(const double* v) const
{
    const size_t count = variables.size() - 1;
    return std::accumulate(v + 1, v + 1 + count, 0.0) / count - v[0] - drawn;
}

std::vector<Variable> kyx::BoltHoles::GetVariables() const
{
    std::vector<Variable> variables;
    for (const Place& place : places)
        variables.insert(variables.end(), place.variables.begin(), place.variables.end());
    return variables;
}

std::vector<kyx::BoltHoles> kyx::FindBoltHoles(const std::vector<SketchOutline>& outlines,
                                               const std::vector<SketchHole>& holes, const SketchValues& drawn)
{
    std::vector<Drawn> all;
    for (const SketchOutline& outline : outlines)
        if (!outline.IsCurvedSlot()) // which has its place from its pivot
            all.emplace_back(outline, holes, drawn);
    std::ranges::stable_sort(all, std::greater(), &Drawn::GetWidth);
    std::vector<BoltHoles> found;
    for (const int axis : {0, 1}) {
        std::set<const Drawn*> known; // each is about one bore, which is rather a larger one
        for (const Drawn& bore : all)
            for (const Drawn& first : all) {
                if (known.contains(&first) || !IsMiddle(bore, first, axis, all))
                    continue;
                BoltHoles own{axis, first.middle.distanceTo(bore.middle), {}, {}};
                for (const Drawn* each : FindAbout(bore, first, axis, all)) {
                    known.insert(each);
                    own.outlines.push_back(each->outline);
                    BoltHoles::Place place{{bore.outline->sides[0]->center[axis]}, 0};
                    const std::vector<Variable> its = each->outline->GetPlaces(axis);
                    place.variables.insert(place.variables.end(), its.begin(), its.end());
                    std::vector<double> values;
                    std::ranges::transform(place.variables, std::back_inserter(values), drawn);
                    place.drawn = place.GetMissing(values.data());
                    own.places.push_back(std::move(place));
                }
                if (!own.outlines.empty())
                    found.push_back(std::move(own));
            }
    }
    return found;
}

void kyx::AddWishes(EquationSolver& solver, const std::vector<BoltHoles>& all)
{
    using Places = std::vector<std::pair<const BoltHoles::Place*, double>>; // each with its share in what is missing
    constexpr int kLevel = 1;                                               // the rank that these have among the others
    constexpr double kInLine = 1, kBeside = 0.3, kInMiddle = 0.1;
    const auto add = [&](const Places& places, double cost) {
        std::vector<Variable> variables;
        for (const auto& [place, share] : places)
            variables.insert(variables.end(), place->variables.begin(), place->variables.end());
        const auto getMissing = [places](const double* v) {
            double missing = 0;
            for (const auto& [place, share] : places) {
                missing += share * place->GetMissing(v);
                v += place->variables.size();
            }
            return missing;
        };
        solver.AddWish(std::move(variables), getMissing, kLevel, cost);
    };
    for (const BoltHoles& each : all) {
        Places about;
        for (const BoltHoles::Place& place : each.places) {
            add({{&place, 1}}, kBeside);
            const auto first = std::ranges::find_if(each.places, [&](const BoltHoles::Place& other) {
                return std::abs(other.drawn - place.drawn) < byEye::kRow * each.distance;
            });
            if (&*first != &place)
                add({{&*first, 1}, {&place, -1}}, kInLine);
            about.emplace_back(&place, 1.0 / each.places.size());
        }
        add(about, kInMiddle);
    }
}
