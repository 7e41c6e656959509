// Working on the components of an assembly.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    ID_EDIT_COMPONENT = 20230,
    ID_OPEN_COMPONENT = 20231,
    ID_RETURN = 20232,
    ID_EDIT_CONSTRAINT = 20233, // the value of the selected one

    IDM_COMPONENT = 20230,
    IDM_RETURN = 20231,
};
