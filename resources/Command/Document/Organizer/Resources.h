// The dialog that copies styles between parts.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    ID_ORGANIZE_STYLES = 29629,

    IDD_ORGANIZER = 9690,
    IDC_ORGANIZER_OPEN = 9715,
    IDC_ORGANIZER_DOCUMENTS = 9716,
    IDC_ORGANIZER_HELP = 9958,
    IDC_ORGANIZER_PLACE = 10535,

    IDD_ORGANIZER_PAGE = 9691,
    IDC_ORGANIZER_SOURCE = 10464,
    IDC_ORGANIZER_TARGET = 9637,
    IDC_ORGANIZER_COPY = 9818,
    IDC_ORGANIZER_DELETE = 21706,

    MSG_ORGANIZER_FILES = 0x60513801, // the filter of the file prompt
};
