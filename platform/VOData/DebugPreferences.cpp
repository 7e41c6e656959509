/*
 * Reads and writes the debug preferences as text in the registry. Both directions go through one
 * table of names, values and setters, so an entry added there is both read and written. All values
 * travel as double, and the setters turn them back into flags or whole numbers.
 */
#include "VOData/DebugPreferences.h"

#include <cmath>

namespace {

// Calls the function with each preference: its name, its value, and how to set it.
template <class Exchange> void ForEachPreference(const Exchange& exchange)
{
    using Debug = VOxDebugPreferences;
    exchange(L"ShowFacets", Debug::ShowFacets(), [](double value) { Debug::SetShowFacets(value != 0); });
    // The conversion to int can't overflow when reading, since ReadPreferences lets through at
    // most 1e9 in size, below the 2147483647 that an int holds.
    exchange(L"PostStat", Debug::PostStat(), [](double value) { Debug::SetPostStat(int(value)); });
    exchange(L"FPSStatTimeInterval", Debug::FPSStatTimeInterval(), Debug::SetFPSStatTimeInterval);
    exchange(L"DoBoundingBoxShortcut", Debug::GetDoBoundingBoxShortcut(),
             [](double value) { Debug::SetDoBoundingBoxShortcut(value != 0); });
    exchange(L"MinFullLODFrameRate", Debug::GetMinFullLODFrameRate(), Debug::SetMinFullLODFrameRate);
    exchange(L"MinShowPartsFrameRate", Debug::GetMinShowPartsFrameRate(), Debug::SetMinShowPartsFrameRate);
    exchange(L"DynamicLODFactor", Debug::GetDynamicLODFactor(), Debug::SetDynamicLODFactor);
    exchange(L"MinIcosaWrapTolerance", Debug::GetMinIcosaWrapTolerance(), Debug::SetMinIcosaWrapTolerance);
}

} // namespace

void VOxPreferences::ReadPreferences(HKEY key)
{
    ForEachPreference([&](const wchar_t* name, double, const auto& set) {
        RegistryValue value;
        if (RegQueryValueEx(key, name, &value) != ERROR_SUCCESS)
            return;
        const auto* text = std::get_if<std::wstring>(&value.data);
        wchar_t* end = nullptr;
        const double number = text ? std::wcstod(text->c_str(), &end) : 0;
        // The end stays at the start if no number was found, as with "abc", while "12abc" gives
        // 12. The comparison also fails for "nan" and "inf", so neither gets to a setter.
        if (text && end != text->c_str() && std::abs(number) <= 1e9) // whoever edits the registry may write anything
            set(number);
    });
}

void VOxPreferences::WritePreferences(HKEY key)
{
    // Numbers are written with six decimals: 50 becomes "50.000000" and a set flag "1.000000",
    // which wcstod reads back.
    ForEachPreference(
        [&](const wchar_t* name, double value, const auto&) { RegSetValueEx(key, name, {std::to_wstring(value)}); });
}
