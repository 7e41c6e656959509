// The pictures of the model browser.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_WELD_BEADS = 340,

    // To which model states a change applies, for all of them and for each. See ZOxBrowserView::EEditScope.
    IDI_CHANGES_ACTIVE_STATE = 341,
    IDI_CHANGES_ALL_STATES,
    IDI_CHANGES_SOME_STATES,
    IDI_STATE_IS_ACTIVE,
    IDI_STATE_CHANGES,
    IDI_STATE_STAYS,

    IDI_BROWSER_ERROR = 351, // something is wrong with an object
    IDI_BROWSER_WARNING,
    IDI_PART_DOCUMENT,
    IDI_ASSEMBLY_DOCUMENT,
};
