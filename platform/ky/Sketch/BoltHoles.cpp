/*
 * Finds groups of like holes about a common middle along an axis and turns each group into wishes
 * for the equation solver. FindMiddles proposes middles for a hole, FindAbout gathers the holes
 * that belong to one, and FindBoltHoles records how far each was drawn from it. FindWishes then
 * expresses keeping or evening these offsets as equations with a cost, and AddWishes hands them
 * over. The equations point to the places, so the BoltHoles must stay alive and unchanged as long
 * as the solver uses them.
 */
#include "ky/Sketch/BoltHoles.h"

#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/SketchWishes.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <ranges>
#include <set>

namespace {
using kyx::DrawnHole;
using kyx::SketchHole;
using kyx::SketchOutline;
using Variable = kyx::EquationSolver::Variable;

using Holes = std::vector<const DrawnHole*>;

// Of a bore, or the corners of a window.
std::vector<Variable> FindPlace(const DrawnHole& hole, int axis)
{
    const std::vector<Variable> middle = hole.outline->FindMiddle(axis);
    return middle.empty() ? hole.outline->GetCoordinates(axis) : middle;
}

PkGePoint3d GetMiddle(const Holes& holes)
{
    PkGeVector3d sum;
    for (const DrawnHole* each : holes)
        sum = sum + each->middle.asVector() / static_cast<double>(holes.size());
    return PkGePoint3d() + sum;
}

// Where the hole can have its place from: larger bores, the largest one first, and the middle one or two of its row.
std::vector<Holes> FindMiddles(const DrawnHole& hole, int axis, const std::vector<DrawnHole>& all)
{
    std::vector<Holes> middles;
    Holes row;
    for (const DrawnHole& each : all) {
        const bool isWindow = each.outline->FindMiddle(axis).empty();
        if (each.around != hole.around || (isWindow && !hole.outline->IsCircle()))
            continue;
        // Beside a bore 20 wide a hole must be narrower than 18. The holes come sorted by falling
        // width, which puts the largest middle first.
        if (hole.GetWidth() < (1 - kyx::byEye::kSameSize) * each.GetWidth())
            middles.push_back({&each});
        const PkGeVector3d off = each.middle - hole.middle;
        if (each.IsLike(hole) && std::abs(axis == 0 ? off.y : off.x) <= kyx::byEye::kRow * off.length())
            row.push_back(&each);
    }
    std::ranges::sort(row, {}, [axis](const DrawnHole* each) { return each->middle[axis]; });
    // Three holes give the one at index 1, four give those at 1 and 2. Two alone have none in
    // their middle.
    if (row.size() > 2)
        middles.emplace_back(row.begin() + (row.size() - 1) / 2, row.begin() + row.size() / 2 + 1);
    return middles;
}

// Those like the first one that are as far from there, beside it, when that lies in their middle along the axis.
Holes FindAbout(const Holes& middle, const DrawnHole& first, int axis, const std::vector<DrawnHole>& all)
{
    if (first.IsInRoundEnd())
        return {};
    const PkGePoint3d place = GetMiddle(middle);
    // A hole that is its own middle has the distance 0, and as the comparisons below are strict,
    // it gets no group.
    const double distance = first.middle.distanceTo(place), nearby = kyx::byEye::kMiddle * distance;
    Holes about;
    for (const DrawnHole& each : all)
        if (each.IsLike(first) && std::abs(each.middle.distanceTo(place) - distance) < nearby)
            about.push_back(&each);
    return about.size() > 1 && std::abs(GetMiddle(about)[axis] - place[axis]) < nearby ? about : Holes();
}
} // namespace

double kyx::BoltHoles::Place::GetMissing(const double* v) const
{
    const auto getMiddle = [](const double* from, const double* to) {
        return std::accumulate(from, to, 0.0) / (to - from);
    };
    // The values must come in the order of the variables. With the middle at 10 and the hole at
    // 35, 25 was drawn; if the middle alone moves to 12, this gives 23 - 25 = -2.
    return getMiddle(v + middles, v + variables.size()) - getMiddle(v, v + middles) - drawn;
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
    std::vector<DrawnHole> all;
    for (const SketchOutline& outline : outlines)
        if (!outline.IsCurvedSlot()) // which has its place from its pivot
            all.emplace_back(outline, holes, drawn);
    // Sorting has to come first: pointers to these elements are kept from here on, and FindMiddles
    // counts on falling widths.
    std::ranges::stable_sort(all, std::greater(), &DrawnHole::GetWidth);
    std::vector<BoltHoles> found;
    for (const int axis : {0, 1}) {
        std::set<const DrawnHole*> known; // each is about one middle
        for (const DrawnHole& first : all)
            for (const Holes& middle : FindMiddles(first, axis, all)) {
                // Middles come in order of preference, so once the hole has its place about one,
                // the rest are passed over.
                if (known.contains(&first))
                    break;
                BoltHoles own{axis, first.middle.distanceTo(GetMiddle(middle)), {}, {}, {}};
                for (const DrawnHole* bore : middle)
                    own.bores.push_back(bore->outline);
                for (const DrawnHole* each : FindAbout(middle, first, axis, all)) {
                    known.insert(each);
                    // The middle two of a row of four also lie about their own middle; they are
                    // listed once, as bores.
                    if (std::ranges::find(middle, each) == middle.end())
                        own.outlines.push_back(each->outline);
                    BoltHoles::Place place{};
                    for (const DrawnHole* bore : middle)
                        std::ranges::copy(FindPlace(*bore, axis), std::back_inserter(place.variables));
                    place.middles = place.variables.size();
                    const std::vector<Variable> its = each->outline->GetPlaces(axis);
                    place.variables.insert(place.variables.end(), its.begin(), its.end());
                    std::vector<double> values;
                    std::ranges::transform(place.variables, std::back_inserter(values), drawn);
                    // At this point drawn is still 0, so GetMissing returns the bare offset, which
                    // becomes the reference.
                    place.drawn = place.GetMissing(values.data());
                    own.places.push_back(std::move(place));
                }
                if (!own.places.empty())
                    found.push_back(std::move(own));
            }
    }
    return found;
}

std::vector<kyx::BoltHoles::Wish> kyx::BoltHoles::FindWishes() const
{
    using Places = std::vector<std::pair<const Place*, double>>; // each with its share in what is missing
    constexpr double kEven = 0.4, kInPlace = 0.3, kAsRow = 0.1;  // what it costs: a row that gets exact counts more
    std::vector<Wish> wishes;
    const auto add = [&](const Places& all, double cost, double off = 0) {
        std::vector<Variable> variables;
        for (const auto& [place, share] : all)
            variables.insert(variables.end(), place->variables.begin(), place->variables.end());
        // Copies the list, as the solver calls this after FindWishes has returned. The pointer
        // moves on place by place, in the order in which the variables were joined above.
        const auto getMissing = [=](const double* v) {
            double missing = off;
            for (const auto& [place, share] : all) {
                missing += share * place->GetMissing(v);
                v += place->variables.size();
            }
            return missing;
        };
        wishes.push_back({std::move(variables), getMissing, cost});
    };
    const auto isSame = [&](double own, double its) { return std::abs(its - own) < byEye::kMiddle * distance; };
    const double part = 1.0 / places.size();
    Places about;
    for (const Place& place : places) {
        add({{&place, 1}}, kInPlace * part);
        about.emplace_back(&place, part);
        Places alike; // as far from the middle, on either side
        for (const Place& other : places)
            if (isSame(std::abs(place.drawn), std::abs(other.drawn)))
                alike.emplace_back(&other, isSame(place.drawn, other.drawn) ? -1 : 1);
        double off = 0; // by so much a hand has missed the others: that may get less
        for (auto& [other, share] : alike) {
            // For holes drawn at 25 and -25.4 both shares become 0.5 and off becomes -0.2. The
            // wish without off keeps the mismatch as drawn, the one with it is met when both
            // offsets are equally large.
            share = share / alike.size() + (other == &place ? 1 : 0);
            off += share * other->drawn;
        }
        for (const double each : {0.0, off})
            add(alike, kEven / 2, each);
    }
    // This is the mean of all offsets: holes may shift against each other as long as the group
    // stays where it was.
    add(about, kAsRow);
    return wishes;
}

void kyx::AddWishes(EquationSolver& solver, const std::vector<BoltHoles>& all)
{
    for (const BoltHoles& each : all)
        for (BoltHoles::Wish& wish : each.FindWishes())
            solver.AddWish(std::move(wish.variables), std::move(wish.missing), wish::Level, wish.cost);
}
