/*
 * Reads and writes the navigation tools' settings by name through the preference group, with a
 * default for what is missing; one shared object serves all callers.
 */
#include "VO/ZorloPreferences.h"

VOxZorloPreferences* VOxZorloPreferences::GetZorloPreferences()
{
    static VOxZorloPreferences preferences;
    return &preferences;
}

VOxZorloSteeringWheelPreferences VOxZorloPreferences::GetSteeringWheelPreferences() const
{
    return {GetFlag(L"WheelInAllViews", true)};
}

void VOxZorloPreferences::SetSteeringWheelPreferences(const VOxZorloSteeringWheelPreferences& preferences)
{
    SetFlag(L"WheelInAllViews", preferences.isShownInAllViews);
}

VOxZorloViewCubePreferences VOxZorloPreferences::GetViewCubePreferences() const
{
    using Cube = VOxZorloViewCubePreferences;
    const auto get = [&](const wchar_t* name, int otherwise, int last) {
        const uint32_t value = GetNumber(name, otherwise);
        // Compared unsigned, so a stored negative number counts as too large. A CubeCorner of 7 is
        // above 3 and gives TopRight, which keeps unknown values out of the enums.
        return value <= uint32_t(last) ? int(value) : otherwise;
    };
    return {get(L"CubeCorner", Cube::TopRight, Cube::TopLeft), get(L"CubeSize", Cube::Normal, Cube::Large)};
}

void VOxZorloPreferences::SetViewCubePreferences(const VOxZorloViewCubePreferences& preferences)
{
    SetNumber(L"CubeCorner", preferences.corner);
    SetNumber(L"CubeSize", preferences.size);
}
