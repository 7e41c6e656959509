// The base of what commands put into the scene for the user to grab: handles, not objects of the model.
#pragma once

#include "VOData/Selection.h"

class WAxSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    WAxSelection(const VOxScenePath& path, const PkGePoint3d& point);
    ~WAxSelection() override;

    // While one exists, picks give way to it.
    static bool InstancesExist() { return s_count > 0; }

private:
    static int s_count;
};
