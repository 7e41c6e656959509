// The names that font families have in the languages of the world, and the languages of the user and the system.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// "de-DE", from the environment; "en-US" when that names none.
std::wstring GetUserDefaultLocaleName();
std::wstring GetSystemDefaultLocaleName();

struct FontFamilyNames
{
    std::map<std::wstring, std::wstring, std::less<>> byLocale; // in small letters: "ja-jp"

    std::wstring Find(std::wstring_view locale) const; // empty: none
};
// The well-known families that have more than one name.
const std::vector<FontFamilyNames>& GetSystemFontCollection();
