// Finds places for the components of an assembly where all its constraints hold, as near as it can to where they stand.
#pragma once

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Assembly/ComponentOrder.h"

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <utility>

namespace kyx {

class AssemblySolver
{
public:
    using Constraints = std::vector<TQuRef<KYxAssyConstraint>>;
    using PlacesById = std::map<uint32_t, PkGeMatrix3d>;

    // Moves the components, and tells which constraints they can't keep beside those before them. Unless that may be,
    // it stops at the first component that can't, and the caller takes all back. Constraints that are suppressed, or
    // wait for their geometry, hold nothing. To which side an angle has turned was chance as long as something was
    // still to be added: for what is new it may turn to the other one. Those that follow new values have places at
    // rest, by node ids: to these the way back leads.
    static Constraints MoveComponents(Constraints constraints, bool mayLose, bool hasNew, const PlacesById& rest);

private:
    static constexpr size_t kAssembly = SIZE_MAX; // stands for all that doesn't move

    struct Hold // of a component by another one
    {
        size_t holder, moved;
        KYxAssyGeometry first, second; // each in the coordinates of its component
        KYxAssyRule resting, free;
        bool rests;      // at its nominal value, otherwise anywhere between its limits
        bool isReversed; // the component with the first one moves
        bool wasKept;    // where the components stood, or is new
        bool isNew;

        const PkGePoint3d& GetGrip() const { return (isReversed ? first : second).origin; } // in the moved one
        const PkGePoint3d& GetGripOfHolder() const { return (isReversed ? second : first).origin; }
    };
    using Places = std::vector<PkGeMatrix3d>;
    using Components = std::set<size_t>;

    enum class Reach : uint8_t // what it tries
    {
        StraightWays,
        AllPlaces,
        OtherSides, // of angles that held already, too
    };
    AssemblySolver(const Constraints& constraints, const ComponentOrder& order, Reach reach);
    static bool Follow(const Constraints& constraints, const ComponentOrder& order, const PlacesById& rest);
    bool FindPlaces();                        // false when there are none
    bool MoveThere() const;                   // always true
    bool GiveWay(size_t many, bool wereKept); // false when nothing is left that could
    void StartFrom(const PlacesById& rest);   // what is free keeps the value that it has, where it can
    bool LeadsBackTo(const PlacesById& rest);
    void PutTo(const PlacesById& rest);

    bool IsHinge(const Hold& hold) const;
    Components FindCylinders() const;
    // What hangs together with it by such constraints, and not by new ones.
    Components GetJoined(size_t component, const std::function<bool(const Hold&)>& joins) const;
    std::vector<Places> GetStarts() const;     // from which different places may be found
    double MeasureWay(size_t component) const; // from where it stands
    double MeasureWays() const;
    bool TakeShortestWay(const Places& before, bool isFound); // false when no places are found

    size_t Enter(const TQuRef<KYxComponentInstance>& instance);
    const PkGeMatrix3d& GetPlace(size_t component) const;
    const KYxAssyRule& GetRule(const Hold& hold) const;
    // Both pieces of geometry where they are now.
    std::pair<KYxAssyGeometry, KYxAssyGeometry> Locate(const Hold& hold) const;
    PkGeVector3d FindHinge(const Hold& angle) const; // null when there is none
    // What brings the component to where it belongs. Nothing when it is exactly there.
    std::optional<PkGeMatrix3d> FindMove(const Hold& hold) const;
    bool IsKept(const Hold& hold) const;
    bool AreKept(const Components& components) const; // by all that moves them

    // Each when those that hold it have their places. Where it finds none there, these give way too.
    bool MoveInOrder();
    bool HasTurned(const Places& before) const;
    void LetFirstStay(const Places& before);         // of those that hang together in a direction
    std::vector<PkGeVector3d> GetDirections() const; // in which components are held, or slide along what holds them
    // Finds places for what has found none alone, together with what it hangs in. Empty when there are none.
    Components CloseLoop(size_t stuck, const Components& tied, const Places& before);
    // What hangs between that holder, which stays, and others.
    Components GetBridge(const Hold& end) const;
    const Hold* FindFoot(const Components& bridge, const Hold& end) const;
    void Aim(size_t component);
    std::vector<size_t> GetOrder() const;
    bool Place(size_t component, const Places& before);
    bool IsHeld(size_t component) const { return component != kAssembly && !m_holdsOf[component].empty(); }
    Components WithHolders(Components components, size_t root) const; // but for that one
    struct Loop
    {
        Components members;
        size_t root; // on which all of them hang, so that it needn't move with them
    };
    std::vector<Loop> GetLoops(const Components& components) const; // that have these, the smallest first
    std::vector<Loop> GetLoopsToClose(size_t stuck, const Components& tied, const Components& tying) const;

    // Nothing else moves meanwhile, and nothing has moved when they are false.
    bool Shift(const Components& components);
    bool Turn(const Components& components, bool anyhow = true); // or only on a straight way
    bool Approach(const Components& components, int rounds);     // to each constraint, one after the other
    bool Lead(const Components& components);                     // to their values, as a hand would move them
    bool FindCommonPlaces(const Components& components);
    enum class Freedom : uint8_t
    {
        Turns,
        Shifts,
        Both,
        RatherCylinders, // move than others
        FewestMoves,     // of cylinders, and still fewer of others
    };
    double GetSize(const Components& components) const;
    bool Satisfy(const Components& components, Freedom freedom); // all their constraints at once

    const ComponentOrder& m_order;
    Reach m_reach;
    std::vector<TQuRef<KYxComponentInstance>> m_instances;
    std::vector<Hold> m_holds;
    std::vector<std::vector<Hold*>> m_holdsOf; // what moves each component
    Places m_places;
    std::map<const Hold*, KYxAssyRule> m_onTheWay; // of those that are led to their values
    Components m_cylinders;                        // which adapt themselves to what they move
    size_t m_stuck = kAssembly;                    // what has found no place
    bool m_isStuck = false; // no place helps: limits are crossed, or what doesn't move isn't where it should be
};

} // namespace kyx
