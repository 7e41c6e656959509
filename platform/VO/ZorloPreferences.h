// How the user wants the navigation tools to work.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

struct VOxZorloSteeringWheelPreferences
{
    bool isShownInAllViews = true; // switching it on or off does so in every view

    bool operator==(const VOxZorloSteeringWheelPreferences&) const = default;
};

struct VOxZorloViewCubePreferences
{
    enum ECorner : int
    {
        TopRight,
        BottomRight,
        BottomLeft,
        TopLeft
    };
    enum ESize : int
    {
        Small,
        Normal,
        Large
    };

    int corner = TopRight;
    int size = Normal;

    bool operator==(const VOxZorloViewCubePreferences&) const = default;
};

class VOxZorloPreferences : public ZOxPreferenceGroup
{
public:
    static VOxZorloPreferences* GetZorloPreferences();

    VOxZorloSteeringWheelPreferences GetSteeringWheelPreferences() const;
    void SetSteeringWheelPreferences(const VOxZorloSteeringWheelPreferences& preferences);

    VOxZorloViewCubePreferences GetViewCubePreferences() const;
    void SetViewCubePreferences(const VOxZorloViewCubePreferences& preferences);

    bool GetClickToggle() const { return GetFlag(L"ClickToggle", false); } // a middle click shows or hides the wheel
    void SetClickToggle(bool on) { SetFlag(L"ClickToggle", on); }
    bool GetRecordViews() const { return GetFlag(L"RecordViews", true); } // changes of views go into the transcript

private:
    VOxZorloPreferences() : ZOxPreferenceGroup(L"Navigation") {}
};
