// Where each component of an assembly belongs, and where somebody puts it first. All else follows from that: which
// interfaces have to meet, and which components are matched with each other.
#pragma once

#include "Part.h"
#include "Sizes.h"

struct Place
{
    PkGePoint3d at;       // where its origin belongs
    PkGeVector3d off{};   // so far from there it is put
    double turned = 0;    // degrees about Z, as it belongs
    double putTurned = 0; // the same as it is put
    bool isOver = false;  // it belongs upside down, but is put upright
};

struct Component
{
    std::string name;
    Part part;
    Place place;

    PkGeMatrix3d GetHome() const; // where it belongs
};

class AssemblyPlan
{
public:
    // The first component stays where it is, and the others are matched with it, and with each other.
    void Put(const Part& part, const Place& place);
    // Equal holes in one face are equally right.
    void TakeAnyHole() { m_takesAnyHole = true; }
    // They are also put together when they lie beside each other at first. Then any hole is right.
    void TryAsideToo() { m_triesAside = true; }
    void LayAside(Sizes& size);

    const std::vector<Component>& GetComponents() const { return m_components; }
    bool TakesAnyHole() const { return m_takesAnyHole; }
    bool TriesAside() const { return m_triesAside; }

    // Two interfaces that lie on each other when the components have these places.
    struct Meeting
    {
        size_t component, interface, otherComponent, otherInterface;
        auto operator<=>(const Meeting&) const = default;
    };
    std::vector<Meeting> FindMeetings(const std::vector<PkGeMatrix3d>& places) const;
    std::vector<Meeting> FindWantedMeetings() const;

    // Steps of a scenario. The components are matched from the first one on, in any order.
    std::vector<std::string> MakeParts() const;
    std::vector<std::string> PutTogether(Sizes& size) const;

private:
    struct Pair
    {
        size_t one, other; // components
        int matches;       // that it takes to hold one by the other
    };
    std::vector<Pair> FindPairs() const;
    std::vector<std::string> MatchAll(Sizes& size) const;

    std::vector<Component> m_components;
    bool m_takesAnyHole = false;
    bool m_triesAside = false;
};
