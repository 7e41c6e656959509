// What the shared dialogs allow, and how large the lists of their toolbars are.
#pragma once

class WJxUtil
{
public:
    static bool AllowTestToolbar(); // the tools of developers: only where the environment variable asks for them

    // Widths in pixels.
    static int GetLinePropertiesColorCombo() { return 130; }
    static int GetLinePropertiesTypeCombo() { return 190; }
    static int GetLinePropertiesWeightCombo() { return 130; }
};
