/*
 * Keeps one count for the whole program, starting at zero.
 */
#include "ZOUI/Frame/RibbonComboUpdate.h"

static int s_comboUpdates = 0;

void ZOxRibbonComboUpdate::UpdateRibbonCombo()
{
    ++s_comboUpdates;
}

int ZOxRibbonComboUpdate::GetUpdateCount()
{
    return s_comboUpdates;
}
