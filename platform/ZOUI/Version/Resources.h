// The dialog that shows from which releases a document is.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDD_VERSIONS = 395,
    IDC_VERSIONS_CREATED = 396,
    IDC_VERSIONS_SAVED = 397,

    IDS_FIRST_VERSION = 395, // a name for each mark
};
