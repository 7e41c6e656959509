// All units that a user can choose, in groups of what they measure, and the prefixes of units.
#pragma once

#include <string>
#include <string_view>

namespace QVxUnitCatalog {

constexpr int kSize = 103;
constexpr int kNone = -1;
constexpr std::wstring_view kNoAbbreviation = L" "; // of the groups

// Where some groups stand: a unit that is added before them moves them. The units of each follow it.
enum EGroup : int
{
    Lengths = 0,
    Masses = 9,
    Angles = 22,
    Volumes = 34,
    Prefixes = 85, // stand directly in front of a unit: "kN"
};

int GetGroup(int index); // in which an entry stands; kNone for a group itself
const std::wstring& GetName(int index);
const std::wstring& GetAbbreviation(int index); // as texts have it; empty when there is no such entry
std::wstring GetLabel(int index);               // "Millimeter (mm)"
int Find(std::wstring_view abbreviation);       // a unit; kNone when no other than composed ones are written like that

} // namespace QVxUnitCatalog
