// How the tables of the precision dialogs are written: the controls of a row have their ids from one name.
#pragma once

#include "Command/DimensionFormat/Resources.h"

#define PRECISION_ROW(Controls, Value, Picture, Tip)                                                                   \
    {ZExNoteValue::Value,                                                                                              \
     IDB_NOTE_##Picture,                                                                                               \
     MSG_NOTE_##Tip,                                                                                                   \
     IDC_##Controls##_PICTURE,                                                                                         \
     IDC_##Controls##_PRECISION,                                                                                       \
     IDC_##Controls##_ALT_PRECISION,                                                                                   \
     IDC_##Controls##_HAS_TOLERANCE,                                                                                   \
     IDC_##Controls##_METHOD,                                                                                          \
     IDC_##Controls##_UPPER,                                                                                           \
     IDC_##Controls##_LOWER,                                                                                           \
     IDC_##Controls##_TOL_PRECISION,                                                                                   \
     IDC_##Controls##_ALT_TOL_PRECISION}

#define PRECISION_LAYOUT(Note, rows, setting)                                                                          \
    {IDD_##Note##_PRECISION,  rows,                                                                                    \
     ZExNoteSetting::setting, IDC_##Note##_GLOBAL_PRECISION,                                                           \
     IDC_##Note##_EXPAND,     IDC_##Note##_PRECISIONS,                                                                 \
     IDC_##Note##_TOLERANCES, IDC_##Note##_TOLERANCE_METHOD}
