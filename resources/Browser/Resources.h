// What the tips of the model browser tell of bodies, and the filters of the browser.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    MSG_SICK_BODIES = 0x60513AE8,
    MSG_HEALTHY_BODIES = 0x60513AE9,
    MSG_ALL_BODIES = 0x60513AEA,
    MSG_UNCHECKED_BODIES = 0x60513AEB,
    MSG_SICK_SOLIDS = 0x604B307F,
    MSG_SICK_SURFACES = 0x604B3080,

    // Other modules serve these.
    ID_REPAIR_BODIES = 30006,
    ID_EDIT_COMPONENT_INTERFACE = 31066,
    ID_EDIT_MODEL_STATE_TABLE = 29211,
    ID_ACTIVATE_MODEL_STATE = 31153,
    ID_EDIT_3D_PRINT = 31424,
    ID_MODEL_STATES_ACTION = 31576,
};
