// Drawings of the other program: pasting them, inserting them, and opening the drawing of a model.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_PASTE_PELM = 34712,
    ID_PASTE_PELM_OPTIONS = 31085,
    IDM_PASTE_PELM = 2600, // while the drawing is being placed

    // Commands of other modules that paste outside of sketches.
    ID_PASTE_PELM_IN_DOCUMENT = 29841,
    ID_PASTE_FOREIGN_PELM_IN_DRAWING = 30167,

    ID_IMPORT_PELM = 29153,

    IDD_PASTE_PELM_OPTIONS = 2783,
    IDC_PELM_JOIN_ENDS = 4134,
    IDC_PELM_CONSTRAIN = 4135,
    IDC_PELM_AS_BLOCK = 4136,
    IDC_PELM_KEEP_CONSTRAINTS = 4137,
    IDC_PELM_DRAWING_UNITS = 4138, // their name
    IDC_PELM_USE_DRAWING_UNITS = 4139,
    IDC_PELM_USE_CHOSEN_UNITS = 4140,
    IDC_PELM_CHOSEN_UNITS = 4141,
    IDC_PELM_HELP = 9958,

    MSG_PLACE_DRAWING = 0x60513ADD, // while the mouse has it
    MSG_PELM_CENTIMETRE = 0x60513ADE,
    MSG_PELM_FOOT = 0x60513ADF,
    MSG_PELM_INCH = 0x60513AE0,
    MSG_PELM_METRE = 0x60513AE1,
    MSG_PELM_MICROMETRE = 0x60513AE2,
    MSG_PELM_MILLIMETRE = 0x60513AE3,
    MSG_DRAWING_FILES = 0x60513D5A, // the filter of file prompts
};
