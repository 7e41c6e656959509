// The grid of plane sketches: points that are clicked snap to it, and it is seen, while the user wants it.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"
#include "pkge232/Geometry2d.h"

class TQuDatabase;

class SketchGridPreferences : public ZOxPreferenceGroup
{
public:
    SketchGridPreferences() : ZOxPreferenceGroup(L"Sketch") {}

    bool IsSnapping() const { return GetFlag(L"SnapToGrid", false); }
    void SetSnapping(bool snap) { SetFlag(L"SnapToGrid", snap); }
};

// As the settings of a document have it. An axis with the step 0 has no grid.
struct SketchGrid
{
    PkGeVector2d step;
    int stepsPerLine = 1;
    int linesPerThickOne = 1;

    explicit SketchGrid(const TQuDatabase& database);
    PkGePoint2d Snap(const PkGePoint2d& place) const;
};
