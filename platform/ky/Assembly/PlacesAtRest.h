// Where the components of an assembly were before the user began to change values. When all values are as they were, so
// are the components, by whatever way they have come. Only a value that was held elsewhere then is reached when it is
// typed again.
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

    // Before components follow new values: gives the places at rest for those where they stand. True when they had them
    // with just these values.
    static bool Find(TQuDatabase& database, const Values& before, const Values& now, Places& places);
    // Where they have come then. With the values at rest that is where they rest from now on.
    static void NoteFound(const TQuDatabase& database, const Values& now, const Places& places);

protected:
    bool IsWhole() const override;

private:
    TQuValue<Values> m_values{this, {}, "values"};
    TQuValue<Places> m_places{this, {}, "places"};
    TQuValue<Places> m_found{this, {}, "found"}; // with the last values: what isn't there any more somebody has moved
};
