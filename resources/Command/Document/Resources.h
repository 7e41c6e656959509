// Commands and menus of documents.
#pragma once

#include "Windows/Types.h"

enum : UINT
{
    // Styles.
    ID_EDIT_LAYERS = 29627,
    ID_EDIT_STYLES = 29628,
    ID_EDIT_COLOR_STYLES = 29817,
    ID_EDIT_MATERIAL_STYLES = 29773,
    ID_EDIT_LIGHTING_STYLES = 29819,
    ID_EDIT_SHADOW_STYLES = 31456,
    ID_EDIT_SPECIFIC_STYLE = 31472,
    ID_SELECTED_MATERIAL = 29112,
    ID_SELECTED_COLOR_STYLE = 24800, // the box that shows the selected component's colour style

    // Finding: in what the document is.
    ID_FIND = 29620,
    ID_FIND_IN_PART = 29619,
    ID_FIND_IN_ASSEMBLY = 30050,

    // Preferences of the application's windows.
    ID_AUTO_EXPAND_REPRESENTATIONS = 34944,
    ID_HIDE_BLUE_DOTS = 34943,

    // How much of an assembly is loaded.
    ID_TO_LIGHTWEIGHT_MODE = 31277,
    ID_TO_FULL_MODE = 31278,
    MSG_SWITCH_CLOSING = 0x605141AB,
    MSG_SWITCH_OPENING = 0x605141AC,
    MSG_SWITCH_READ_ONLY = 0x605141AD,
    MSG_SWITCH_NOT_OPENED = 0x605141A9,

    ID_DELETE = 24619,
    ID_EXTEND_DELETE = 34692,       // asks all modules what else is to go; carries a QVxDeleteCtx

    ID_IMPORT = 29635, // a file of another program

    IDM_DELETE = 2550,

    ID_SEGMENTS = 29661,
    IDM_SEGMENTS = 2580,
    MSG_SEGMENTS = 0x604BA8DE,

    // In environments that have deletions of their own.
    ID_DELETE_REPAIRED_FACES = 31102,
    ID_DELETE_FREEFORM = 31359,
    ID_DELETE_IN_PRESENTATION = 31497,

    IDD_DELETE_NODES = 2754, // what else is to go
    IDC_DELETE_SKETCHES = 4030,
    IDC_DELETE_SKETCHES_COLOR = 4031,
    IDC_DELETE_FEATURES = 4032,
    IDC_DELETE_FEATURES_COLOR = 4033,
    IDC_DELETE_WORK_FEATURES = 4034,
    IDC_DELETE_WORK_FEATURES_COLOR = 4035,
};
