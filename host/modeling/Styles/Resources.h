// Pages on which plain classes of styles are edited, and a command.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_STANDARD_PAGE = 20411,
    IDC_STANDARD_DESCRIPTION = 20412,

    ID_MIGRATE_STYLES = 20420,

    IDD_APPEARANCE_PAGE = 20403,
    IDC_APPEARANCE_RED = 20404,
    IDC_APPEARANCE_GREEN = 20405,
    IDC_APPEARANCE_BLUE = 20406,
    IDD_MATERIAL_PAGE = 20407,
    IDC_MATERIAL_STYLE_DENSITY = 20408,
    IDB_DEFAULT_OF_NOTES = 20409,
};
