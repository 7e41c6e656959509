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
