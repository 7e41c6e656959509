// Commands that start a drawing or a presentation of the model.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    ID_CREATE_DRAWING_VIEW = 29739,
    ID_CREATE_PRESENTATION = 31504,
    ID_DRAWING_BASE_VIEW = 30198, // of the drawing

    IDM_CREATE_DRAWING_VIEW = 2653,
    IDM_CREATE_PRESENTATION = 4824,

    MSG_PRESENTATION_TEMPLATE = 0x6051421B,
    MSG_DEFAULT_DESIGN_VIEW = 0x604BA8F4, // the name of the one that shows everything
};
