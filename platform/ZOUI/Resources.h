// The framework's own commands and the pictures of its controls.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    IDI_MTB_OK = 301,
    IDI_MTB_CANCEL,
    IDI_MTB_APPLY,
    IDI_MTB_UNDO,
    IDI_MTB_OPTIONS,

    IDD_FILE = 306,
    IDC_FILE_FOLDER,
    IDC_FILE_UP,
    IDC_FILE_LIST,
    IDC_FILE_NAME,
    IDC_FILE_TYPES,
    IDS_FILE_OPEN = 306,
    IDS_FILE_SAVE,

    IDD_COLOR = 320,
    IDC_COLOR_PALETTE,
    IDC_COLOR_CODE,
    IDC_COLOR_AUTOMATIC,
};

enum ZOxContextualCommand : UINT
{
    ZOX_CONTEXTUAL_APPLY = 24606,
    ZOX_CONTEXTUAL_BACK = 24607,
    ZOX_CONTEXTUAL_CANCEL = 24608,
    ZOX_CONTEXTUAL_COMMIT = 24609,
    ZOX_CONTEXTUAL_OK = 24612,
};
