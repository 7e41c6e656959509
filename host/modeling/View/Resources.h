// The dialog of colour schemes, the bar of styles, and their commands; the recording of videos.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_COLORS = 20100,
    IDD_COLORS = 20101,
    ID_STYLES_BAR = 20102,
    IDD_STYLES_BAR = 20103,

    ID_RECORD_VIDEO = 20977,
    MSG_RECORDING_BROKEN = 0xE00F0977,
};
