// Commands and menus of documents.
#pragma once

#include "Windows/Types.h"

enum : UINT {
    // Styles.
    ID_EDIT_LAYERS = 29627,
    ID_EDIT_STYLES = 29628,
    ID_EDIT_COLOR_STYLES = 29817,
    ID_EDIT_MATERIAL_STYLES = 29773,
    ID_EDIT_LIGHTING_STYLES = 29819,
    ID_EDIT_SHADOW_STYLES = 31456,
    ID_EDIT_SPECIFIC_STYLE = 31472,
    ID_SELECTED_COLOR_STYLE = 24800, // the box that shows the selected component's colour style

    // Finding: in what the document is.
    ID_FIND = 29620,
    ID_FIND_IN_PART = 29619,
    ID_FIND_IN_ASSEMBLY = 30050,

    ID_DELETE = 24619,
    ID_DELETE_MENU_SECTION = 24739, // of a context menu
    ID_EXTEND_DELETE = 34692,       // asks all modules what else is to go; carries a QVxDeleteCtx

    ID_IMPORT = 29635, // a file of another program

    IDM_DELETE = 2550,
};
