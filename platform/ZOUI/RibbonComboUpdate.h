// The lists of styles in the ribbon. There is no ribbon here: the calls are counted.
#pragma once

class ZOxRibbonComboUpdate
{
public:
    static void UpdateRibbonCombo() { ++s_updates; } // the active style, or what can be chosen, has changed
    static int GetUpdateCount() { return s_updates; }

private:
    static inline int s_updates = 0;
};
