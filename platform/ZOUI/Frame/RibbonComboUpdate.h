// The lists of styles in the ribbon. There is no ribbon here: the calls are counted, and bars of the host go by that.
#pragma once

class ZOxRibbonComboUpdate
{
public:
    static void UpdateRibbonCombo(); // the active style, or what can be chosen, has changed
    static int GetUpdateCount();
};
