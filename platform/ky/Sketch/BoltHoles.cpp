#include "ky/Sketch/BoltHoles.h"

#include "ky/Sketch/ByEye.h"

#include <cmath>
#include <numeric>
#include <set>

namespace {
using kyx::DrawnHole;
using kyx::SketchHole;
using kyx::SketchOutline;
using Variable = kyx::EquationSolver::Variable;

// Those like the first one that are as far from the bore, beside it, when that lies in their middle.
std::vector<const DrawnHole*> FindAbout(const DrawnHole& bore, const DrawnHole& first,
                                        const std::vector<DrawnHole>& all)
{
    const double distance = first.middle.distanceTo(bore.middle), nearby = kyx::byEye::kMiddle * 2 * distance;
    std::vector<const DrawnHole*> about;
    PkGeVector3d off;
    for (const DrawnHole& each : all)
        if (each.IsLike(first) && std::abs(each.middle.distanceTo(bore.middle) - distance) < nearby) {
            about.push_back(&each);
            off = off + (each.middle - bore.middle);
        }
    return about.size() > 1 && distance > bore.size.x / 2 && off.length() < nearby * about.size()
               ? about
               : std::vector<const DrawnHole*>();
}
} // namespace

double kyx::BoltHoles::Place::GetMissing(const double* v) const
{
    const size_t count = variables.size() - 1;
    return std::accumulate(v + 1, v + 1 + count, 0.0) / count - v[0] - drawn;
}

std::vector<Variable> kyx::BoltHoles::GetVariables(int axis) const
{
    std::vector<Variable> variables;
    for (const Place& place : places[axis])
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
    std::vector<BoltHoles> found;
    std::set<const DrawnHole*> known; // each is about one bore
    for (const DrawnHole& bore : all)
        for (const DrawnHole& first : all) {
            if (!bore.outline->IsCircle() || bore.around != first.around || known.contains(&first) ||
                first.GetWidth() > (1 - byEye::kSameSize) * bore.GetWidth())
                continue;
            BoltHoles own{{}, first.middle.distanceTo(bore.middle), {}};
            for (const DrawnHole* each : FindAbout(bore, first, all)) {
                known.insert(each);
                own.outlines.push_back(each->outline);
                for (const int axis : {0, 1}) {
                    BoltHoles::Place place{{bore.outline->sides[0]->center[axis]}, 0};
                    const std::vector<Variable> its = each->outline->GetPlaces(axis);
                    place.variables.insert(place.variables.end(), its.begin(), its.end());
                    std::vector<double> values;
                    std::ranges::transform(place.variables, std::back_inserter(values), drawn);
                    place.drawn = place.GetMissing(values.data());
                    own.places[axis].push_back(std::move(place));
                }
            }
            if (!own.outlines.empty())
                found.push_back(std::move(own));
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
    for (const BoltHoles& each : all)
        for (const std::vector<BoltHoles::Place>& places : each.places) {
            Places about;
            for (const BoltHoles::Place& place : places) {
                add({{&place, 1}}, kBeside);
                const auto first = std::ranges::find_if(places, [&](const BoltHoles::Place& other) {
                    return std::abs(other.drawn - place.drawn) < byEye::kRow * each.distance;
                });
                if (&*first != &place)
                    add({{&*first, 1}, {&place, -1}}, kInLine);
                about.emplace_back(&place, 1.0 / places.size());
            }
            add(about, kInMiddle);
        }
}
