// The lists, the toolbar and the dialog for how lines of sketches look.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_LINE_PROPERTIES = 31088,
    ID_HIDE_FORMAT = 29735,

    // The toolbar and its lists. The lists' tool tips have the same ids.
    IDC_LINE_PROPERTIES_BAR = 29731,
    IDC_BAR_LINE_COLOR = 29732,
    IDC_BAR_LINE_TYPE = 29733,
    IDC_BAR_LINE_WEIGHT = 29734,

    IDD_LINE_PROPERTIES = 2711,
    IDC_LINE_APPLY = 2712,
    IDC_LINE_COLOR = 3421,
    IDC_LINE_OWN_SCALE = 3424,
    IDC_LINE_SCALE = 3425,
    IDC_LINE_TYPE = 3426,
    IDC_LINE_WEIGHT = 3428,

    MSG_LINE_PROPERTIES = 34749, // in the context menu
    MSG_LINE_SCALE_TIP = 34750,

    MSG_LINE_COLOR_PROMPT = 0x60513CF0,
    MSG_LINE_DEFAULT = 0x60513CF1,
    MSG_LINE_TYPE_PROMPT = 0x60513CF2,
    MSG_LINE_VARIES = 0x60513CF3,
    MSG_LINE_WEIGHT_PROMPT = 0x60513CF4,
    MSG_LINE_MORE_COLORS = 0x60513CF5,
    MSG_LINE_WEIGHT_WRONG = 0x60514195,
};
