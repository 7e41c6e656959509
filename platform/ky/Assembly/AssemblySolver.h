// Finds places for the components of an assembly where all its constraints hold, as near as it can to where they stand.
#pragma once

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Assembly/ComponentInstance.h"

#include <set>

namespace kyx {

class AssemblySolver
{
public:
    // Constraints that are suppressed, or wait for their geometry, hold nothing.
    explicit AssemblySolver(const std::vector<TQuRef<KYxAssyConstraint>>& constraints);

    // False when there are no such places: the components then stay.
    bool MoveComponents();

private:
    static constexpr size_t kAssembly = SIZE_MAX; // stands for no component

    struct Hold // of the second component by the first one
    {
        size_t holder, moved;
        KYxAssyGeometry first, second; // each in the coordinates of its component
        KYxAssyRule resting, free;
    };
    struct Move
    {
        size_t component;
        PkGeMatrix3d way;
    };
    using Places = std::vector<PkGeMatrix3d>;
    using Components = std::set<size_t>;

    size_t Enter(const TQuRef<KYxComponentInstance>& instance);
    bool IsFixed(size_t component) const; // no constraint moves it
    const PkGeMatrix3d& GetPlace(size_t component) const;
    // What brings the second component to where it belongs, or the first one to it when it is grounded. Nothing when
    // they stand right.
    std::optional<Move> FindMove(const Hold& hold) const;
    bool IsKept(const Hold& hold) const { return !FindMove(hold); }

    bool MoveEach();     // to where its constraint holds, one after the other; false when all do
    bool MoveTogether(); // the same, each with those that it would leave behind
    bool Repeat(bool (AssemblySolver::*move)());
    bool FindCommonPlaces();
    Components GetLinked(Components components, bool withHolders) const;
    bool Satisfy(const Components& components);

    std::vector<TQuRef<KYxComponentInstance>> m_instances;
    std::vector<Hold> m_holds;
    Places m_places;
    bool m_canRest = false;
    bool m_restsAtNominal = true;
};

} // namespace kyx
