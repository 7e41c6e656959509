// Commands and menus of documents.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    ID_DELETE = 24619,
    ID_DELETE_MENU_SECTION = 24739, // of a context menu
    ID_EXTEND_DELETE = 34692,       // asks all modules what else is to go; carries a QVxDeleteCtx

    IDM_DELETE = 2550,
};
