// How sketches behave while the user works in them.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

class ZOxSketchPreferences : public ZOxPreferenceGroup
{
public:
    ZOxSketchPreferences() : ZOxPreferenceGroup(L"Sketch") {}

    // A sketch keeps its shape when its first dimension gets another value.
    bool GetScaleWithFirstDimension() const { return GetFlag(L"ScaleWithFirstDimension", true); }
    void SetScaleWithFirstDimension(bool scale) { SetFlag(L"ScaleWithFirstDimension", scale); }

    bool IsSnappingToGrid() const { return GetFlag(L"SnapToGrid", false); } // which is seen then
    void SetSnappingToGrid(bool snap) { SetFlag(L"SnapToGrid", snap); }
};
