/*
 * Keeps the choice for all kinds of symbols as bits of one number in the "Part" preferences, with
 * 0 as the default.
 */
#include "Scene/Annotation/LeaderSymUtil.h"

#include "ZOSrv/Preferences/Preferences.h"

namespace {
class LeaderPreferences : public ZOxPreferenceGroup
{
public:
    LeaderPreferences() : ZOxPreferenceGroup(L"Part") {}

    uint32_t GetSingleSegments() const { return GetNumber(L"SingleSegmentLeaders", 0); }
    void SetSingleSegments(uint32_t types) { SetNumber(L"SingleSegmentLeaders", types); }
};
} // namespace

bool QVx3daLeaderSymUtil::ReadLeaderSingleSegment(ESymbolType type)
{
    // All bits of type must be set: with 5 stored, 4 gives true and 6 gives false.
    return (LeaderPreferences().GetSingleSegments() & type) == type;
}

void QVx3daLeaderSymUtil::WriteLeaderSingleSegment(bool on, ESymbolType type)
{
    LeaderPreferences preferences;
    // The other kinds keep their bits: 5 without 4 leaves 1.
    const uint32_t others = preferences.GetSingleSegments() & ~uint32_t(type);
    preferences.SetSingleSegments(on ? others | type : others);
}
