#include "ky/Sketch/SketchShape.h"

#include "WyKernel/Fragment.h"
#include "tqu/ValueImpl.h"

#include <cmath>

TQU_HELPER_META_IMPL(KYxSketchRest, KYxAttribute)

KYxSketchRest::KYxSketchRest() = default;

kyx::SketchRest KYxSketchRest::Of(const KYxObject& sketch)
{
    const auto found = TQu::FindAttribute<KYxSketchRest>(sketch);
    return found ? found->m_rest.Get() : kyx::SketchRest();
}

void KYxSketchRest::Set(KYxObject& sketch, const kyx::SketchRest& rest)
{
    auto found = TQu::FindAttribute<KYxSketchRest>(sketch);
    if (rest.empty()) {
        TQuRefDeleteTarget(found);
        return;
    }
    if (!found)
        found = KYxNewAttribute<KYxSketchRest>(sketch, *sketch.GetSegment());
    found->m_rest = rest;
}

namespace kyx {

void SketchShape::Copy(const KYxObject& original, KYxObject& copy, const std::function<uint32_t(uint32_t)>& getCopy)
{
    SketchRest rest;
    for (const auto& [geometry, numbers] : KYxSketchRest::Of(original))
        if (const uint32_t drawn = getCopy(geometry))
            rest[drawn] = numbers;
    KYxSketchRest::Set(copy, rest);
    copy.SetFlag(kRedrawn, false);
}

// From the shape at rest the values lead to the same each time. Where they lead nowhere from there, they may from where
// the sketch is, or when what was drawn onto sides leaves them.
std::optional<SketchSystem> SketchShape::Lead(const SketchRest& rest, const Add& prepare) const
{
    for (const bool holdsEnds : {true, false})
        for (const bool beginsAtRest : {true, false}) {
            SketchSystem system(rest, beginsAtRest);
            m_add(system);
            if (prepare)
                prepare(system);
            if (holdsEnds && !system.HoldEndsOnSides())
                break;
            if (system.FindShape())
                return system;
            if (rest.empty())
                break;
        }
    return {};
}

std::optional<SketchSystem> SketchShape::Solve(const Add& prepare) const
{
    const SketchRest rest = m_sketch.HasState(kRedrawn) ? SketchRest() : KYxSketchRest::Of(m_sketch);
    SketchSystem system(rest);
    m_add(system);
    if (prepare)
        prepare(system);
    const bool isSolved = system.IsSolved() && system.IsOnLines() && system.HasShape();
    const bool isAsDrawn = isSolved && rest.empty();
    // Its place may follow from its ground: when that has changed, or other values have led it there.
    const bool mayLieElsewhere =
        rest.empty() ? system.HasOtherGround() && !m_sketch.HasState(kRedrawn) : system.HasGround();
    if (isSolved && !mayLieElsewhere)
        return system;
    SketchSystem drawn;
    const bool isBound = m_sketch.HasState(kRedrawn) && !m_makeExact(drawn); // by a new constraint
    // Only its own values make it exact, or that it has no room: its ground takes it along as it was drawn.
    std::optional<SketchSystem> led = Lead(isSolved && !isAsDrawn ? rest : FindExact(rest), [&](SketchSystem& each) {
        if (prepare)
            prepare(each);
        if (isBound)
            each.SetBound();
    });
    const bool stays = isAsDrawn && (!led || led->GetRest().empty());
    return stays ? system : led;
}

SketchRest SketchShape::FindExact(const SketchRest& rest) const
{
    SketchSystem system(rest, true);
    constexpr double kCaution = 1e-8; // much of that says the same
    const bool isExact = m_makeExact(system) && system.Solve(kCaution) && system.HasShape();
    return isExact && !system.GetRest().empty() ? system.GetPlaces() : rest;
}

void SketchShape::Remember(const SketchSystem& solved)
{
    KYxSketchRest::Set(m_sketch, m_sketch.HasState(kRedrawn) ? FindRest(solved) : solved.GetRest());
    m_sketch.SetFlag(kRedrawn, false);
}

// What was drawn, bound, deleted or dragged while values had changed the shape goes back into the one as drawn: as it
// has to be there so that these values lead to what is there now.
SketchRest SketchShape::FindRest(const SketchSystem& solved) const
{
    const SketchRest before = KYxSketchRest::Of(m_sketch);
    if (before.empty())
        return {};
    const SketchRest places = solved.GetPlaces();
    SketchRest rest = solved.FindPlacesIn(before);
    constexpr int kMostTries = 30;
    constexpr double kSame = 1e-6;
    const auto limit = [&](SketchSystem& system) { system.TakeLimits(solved); }; // or it is led elsewhere
    for (int i = 0; i < kMostTries; ++i) {
        const std::optional<SketchSystem> led = Lead(rest, limit);
        if (!led)
            break;
        SketchRest missing = led->GetPlaces();
        double off = 0;
        for (auto& [geometry, numbers] : missing)
            for (size_t each = 0; each < numbers.size(); ++each) {
                numbers[each] = places.at(geometry)[each] - numbers[each];
                off = std::max(off, std::abs(numbers[each]));
            }
        if (off < kSame) // no value leads to a side that is drawn anew
            return led->LeansAtRest() ? SketchRest() : rest;
        for (const auto& [geometry, numbers] : missing)
            for (size_t each = 0; each < numbers.size(); ++each)
                rest[geometry][each] += numbers[each];
    }
    return {}; // the shape that it has now
}

} // namespace kyx
