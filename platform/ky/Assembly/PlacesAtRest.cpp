/*
 * Keeps a helper in the main segment with the values and places at rest, and the places found
 * last. Find runs before components follow new values, NoteFound afterwards. The next Find
 * compares what NoteFound left with where the components stand.
 */
#include "ky/Assembly/PlacesAtRest.h"

#include "ky/Assembly/RigidPlace.h"
#include "ky/Component/Component.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <ranges>

TQU_HELPER_META_IMPL(KYxPlacesAtRest, TQuIDed)

KYxPlacesAtRest::KYxPlacesAtRest() = default;

bool KYxPlacesAtRest::Find(TQuDatabase& database, const Values& before, const Values& now, Places& places)
{
    TQuRef<KYxPlacesAtRest> rest = database.MainSegment().FindHelper<KYxPlacesAtRest>();
    if (!rest)
        rest = TQuNew<KYxPlacesAtRest>(database.MainSegment());
    // Moved components or another set of constraints start a new rest from the state before this
    // change. Only the keys are compared, as the numbers may well differ.
    if (!(rest->m_found == places) ||
        !std::ranges::equal(rest->m_values.Get() | std::views::keys, now | std::views::keys)) {
        rest->m_values = before;
        rest->m_places = places;
        return false;
    }
    places = rest->m_places;
    return rest->m_values == now;
}

void KYxPlacesAtRest::NoteFound(const TQuDatabase& database, const Values& now, const Places& places)
{
    const TQuRef<KYxPlacesAtRest> rest = database.MainSegment().FindHelper<KYxPlacesAtRest>();
    if (!rest)
        return;
    rest->m_found = places;
    if (rest->m_values == now)
        rest->m_places = places;
}

bool KYxPlacesAtRest::IsWhole() const
{
    return TQuIDed::IsWhole() && std::ranges::all_of(m_places.Get() | std::views::values, kyx::IsRigid);
}
