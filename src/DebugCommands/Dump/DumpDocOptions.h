// What the user sets for the document dump dialog. It is kept with the size of that dialog.
#pragma once

#include "Windows/Registry.h"

struct QVxDumpDocSelectOptions // how the view shows what is chosen in the dialog
{
    enum ECoordinates : int32_t
    {
        Local,
        Global,
        Sketch, // only for geometry of sketches
    };

    bool DrawSelection = false;
    bool DrawCoordinates = false;
    bool IncludeCoreValues = false; // labels also say the coordinates in the model's own units
    int32_t SelectionType = 0;      // kept for the user, without a meaning
    int32_t CoordinatesType = Local;
    int32_t SketchCoordinatesType = Sketch;

    void OnRegistryEvent(HKEY key, bool read);
};
