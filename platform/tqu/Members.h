// The saved members of an object as texts, by their names: for the copies that dialogs work on, and for requests that
// carry what these have changed.
#pragma once

#include "tqu/Database.h"
#include "tqu/Describe.h"

#include <map>
#include <string>

using TQuMemberTexts = std::map<std::string, std::string>;

namespace TQu {
// References are written to objects of this segment alone.
TQuMemberTexts WriteMembers(const TQuIDed& object, const TQuSegment& segment);
// Members without a text stay as they are. False when a text names no member, or can't be read: then some are changed.
bool ReadMembers(TQuIDed& object, const TQuMemberTexts& texts, const TQuSegment& segment);

// For dumps: each saved member that has something to tell.
std::vector<std::pair<std::string, TQuDescription>> DescribeMembers(const TQuIDed& object);

// An object of a class that can be saved, as it is when nothing was set.
TQuRef<TQuIDed> NewOf(const TQuMetaType& type, TQuSegment& segment);
} // namespace TQu
