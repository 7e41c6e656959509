/*
 * Turns a list of placed components into scenario steps and into the meetings that a test expects.
 * Interfaces are compared with every component at its home, which gives the wanted meetings. These
 * are summed up for each pair of components, and MatchAll spends the sums on match steps, starting
 * from the first component. Components are known by their index in the list, so all have to be put
 * before anything is derived from it, and LayAside has to come before PutTogether to have an
 * effect on the steps.
 */
#include "Plan.h"

PkGeMatrix3d Component::GetHome() const
{
    PkGeMatrix3d home, over;
    home.setToRotation(ToRadians(place.turned), kUp).setTranslation(place.at.asVector());
    // The rightmost comes first: over about its own X, then turned about Z, then moved. With 90
    // degrees and a place at 10 0 0, the point 1 2 3 goes to 1 -2 -3, to 2 1 -3 and at last to 12
    // 1 -3.
    return place.isOver ? home * over.setToRotation(std::numbers::pi, kRight) : home;
}

void AssemblyPlan::Put(const Part& part, const Place& place)
{
    const auto count =
        std::ranges::count(m_components, part.GetName(), [](const Component& each) { return each.part.GetName(); });
    // The number makes names unique: the second bolt becomes bolt2. Judge finds the instances by
    // these names.
    m_components.push_back({part.GetName() + std::to_string(count + 1), part, place});
}

void AssemblyPlan::LayAside(Sizes& size)
{
    TakeAnyHole();
    const int way = size.Count(1, 3);
    double x = 0;
    for (Component& each : m_components) {
        const BBox& bounds = each.part.GetBounds();
        if (&each != &m_components.front()) {
            // Leaves the gap between the bounds: after a right side at 10, a gap of 5 and a part
            // from -3 to 3 give 18, and x goes on from 21.
            x += size(2, 8) - bounds.Min().x;
            PkGePoint3d at{x, size.About(5), size(0, 5)}; // in a row
            if (way == 2)                                 // on the ground
                at = {x, -size(0, 40), -bounds.Min().z};
            else if (way == 3) // anywhere
                at = {x, size.About(60), size(-20, 60)};
            // PutTogether adds this to the place again, which gives just the point wanted here.
            // The turn is dropped because the bounds are those of the unturned part.
            each.place.off = at - each.place.at;
            each.place.putTurned = 0;
        }
        x += bounds.Max().x;
    }
}

std::vector<AssemblyPlan::Meeting> AssemblyPlan::FindMeetings(const std::vector<PkGeMatrix3d>& places) const
{
    // Places have to be in the order of the components. The lower index comes first in each
    // meeting, so wanted and found ones can be compared field by field.
    std::vector<Meeting> meetings;
    for (size_t i = 0; i < m_components.size(); ++i)
        for (size_t j = i + 1; j < m_components.size(); ++j) {
            const std::vector<Part::Interface>&one = m_components[i].part.GetInterfaces(),
                  &other = m_components[j].part.GetInterfaces();
            for (size_t k = 0; k < one.size(); ++k)
                for (size_t m = 0; m < other.size(); ++m)
                    if (one[k].TransformedBy(places[i]).Meets(other[m].TransformedBy(places[j])))
                        meetings.push_back({i, k, j, m});
        }
    return meetings;
}

std::vector<AssemblyPlan::Meeting> AssemblyPlan::FindWantedMeetings() const
{
    std::vector<PkGeMatrix3d> homes;
    for (const Component& each : m_components)
        homes.push_back(each.GetHome());
    return FindMeetings(homes);
}

std::vector<std::string> AssemblyPlan::MakeParts() const
{
    std::vector<std::string> steps;
    // Components of one name share one file, made from the first of them, so parts with the same
    // name have to be alike.
    std::set<std::string> made;
    for (const Component& each : m_components)
        if (const std::string& name = each.part.GetName(); made.insert(name).second) {
            steps.insert(steps.end(), each.part.GetSteps().begin(), each.part.GetSteps().end());
            steps.push_back("save " + name + ".qpk");
        }
    return steps;
}

std::vector<std::string> AssemblyPlan::PutTogether(Sizes& size) const
{
    std::vector<std::string> steps{"assembly"};
    for (const auto& [name, part, place] : m_components)
        steps.push_back("place " + part.GetName() + ".qpk" + Words(place.at + place.off) + " " + name +
                        (place.putTurned != 0 ? " turned" + Words({place.putTurned}) : ""));
    const std::vector<std::string> matches = MatchAll(size);
    steps.insert(steps.end(), matches.begin(), matches.end());
    return steps;
}

// Those that only are level with each other don't touch. Two rims hold a component, or three faces.
std::vector<AssemblyPlan::Pair> AssemblyPlan::FindPairs() const
{
    struct Contact
    {
        int rims = 0;
        bool isLevelOnly = true;
        std::vector<PkGeVector3d> faces{}; // that look different ways
    };
    std::map<std::pair<size_t, size_t>, Contact> contacts;
    for (const Meeting& each : FindWantedMeetings()) {
        const Part::Interface& interface = m_components[each.component].part.GetInterfaces()[each.interface];
        Contact& contact = contacts[{each.component, each.otherComponent}];
        contact.isLevelOnly = contact.isLevelOnly && interface.kind == Part::Interface::Flush;
        if (interface.kind == Part::Interface::Insert)
            ++contact.rims;
        else if (std::ranges::find(contact.faces, interface.towards) == contact.faces.end())
            contact.faces.push_back(interface.towards);
    }
    // One mated face and four rims take 1 + 2 = 3 matches. No pair gets zero, since whatever isn't
    // a flush adds a rim or a face. MatchAll relies on that when it counts down.
    std::vector<Pair> pairs;
    for (const auto& [components, contact] : contacts)
        if (!contact.isLevelOnly)
            pairs.push_back(
                {components.first, components.second, std::min(contact.rims, 2) + int(contact.faces.size())});
    return pairs;
}

std::vector<std::string> AssemblyPlan::MatchAll(Sizes& size) const
{
    std::vector<std::string> steps;
    std::vector<Pair> pairs = FindPairs();
    std::set<size_t> held{0};
    const bool isMixed = size.OneIn(5); // or else one pair after the other
    size.Shuffle(pairs);
    while (!pairs.empty()) {
        const auto next = std::ranges::find_if(
            pairs, [&](const Pair& each) { return held.contains(each.one) || held.contains(each.other); });
        // What is left has no link to the first component, so no order of matches could reach it.
        if (next == pairs.end())
            throw std::logic_error(m_components[pairs.front().one].name + " touches nothing that is held");
        size_t stays = next->one, comes = next->other;
        const bool areHeld = held.contains(stays) && held.contains(comes);
        // Whichever isn't held yet comes to the one that is. If both are held, either may come,
        // except while there are only two: then one of them is the first component, and it stays.
        if (areHeld && held.size() > 2 ? size.OneIn(2) : !held.contains(stays))
            std::swap(stays, comes);
        steps.push_back("match " + m_components[stays].name + " " + m_components[comes].name);
        held.insert(comes);
        if (--next->matches == 0)
            pairs.erase(next);
        if (isMixed)
            size.Shuffle(pairs);
    }
    return steps;
}
