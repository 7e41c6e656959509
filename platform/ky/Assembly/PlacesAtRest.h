// Where the components of an assembly were before the user began to change values, and with each of those since. When
// all values are as they were, so are the components, by whatever way they have come: also through a dead centre, from
// which a linkage can go on to either side.
#pragma once

#include "ky/Assembly/ComponentInstance.h"
#include "tqu/Database.h"

#include <map>
#include <vector>

class KYxPlacesAtRest : public TQuIDed
{
    TQU_META(KYxPlacesAtRest)

public:
    using Values = std::map<uint32_t, std::vector<double>>; // of constraints, by their node ids
    using Places = std::map<uint32_t, PkGeMatrix3d>;        // of components, likewise

    KYxPlacesAtRest();

    // Before components follow new values: gives the places from which they do. True when they had them with just
    // these.
    static bool Find(TQuDatabase& database, const Values& before, const Values& now, Places& places);
    static void NoteFound(const TQuDatabase& database, const Values& now, const Places& places); // where they have come

protected:
    bool IsWhole() const override;

private:
    struct State
    {
        Values values;
        Places places;

        bool operator==(const State&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, State& state)
        {
            archive(state.values, state.places);
        }
    };

    const State* FindNeighbour(const Values& before, const Values& now) const; // null: they start where they stand

    TQuVector<State> m_known{this, "known"};     // in the order in which the user came there
    TQuValue<Places> m_found{this, {}, "found"}; // with the last values: what isn't there any more somebody has moved
};
