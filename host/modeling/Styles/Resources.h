// Pages on which plain classes of styles are edited, and a command.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_TEXT_STYLE_PAGE = 20401,
    IDC_TEXT_STYLE_HEIGHT = 20402,
    IDD_STANDARD_PAGE = 20411,
    IDC_STANDARD_DESCRIPTION = 20412,

    ID_MIGRATE_STYLES = 20420,
};
