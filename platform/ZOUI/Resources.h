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

    IDD_ERROR_REPORT = 330,
    IDC_ERROR_OPERATION,

    IDD_SPELLING = 360,
    IDC_SPELLING_ENABLED,
    IDC_SPELLING_LANGUAGE,
    IDC_SPELLING_DICTIONARY,
    IDC_SPELLING_CAPITALIZED,
    IDC_SPELLING_NUMBERS,
    IDC_SPELLING_UPPERCASE,
    IDC_SPELLING_MIXED_CASE,
    IDC_SPELLING_PUNCTUATION,
    IDS_FIRST_SPELLING_LANGUAGE = 360, // a name for each of their codes
};

enum ZOxContextualCommand : UINT
{
    ZOX_CONTEXTUAL_APPLY = 24606,
    ZOX_CONTEXTUAL_BACK = 24607,
    ZOX_CONTEXTUAL_CANCEL = 24608,
    ZOX_CONTEXTUAL_COMMIT = 24609,
    ZOX_CONTEXTUAL_OK = 24612,
};

constexpr UINT ID_DONE = 29683;  // in the context menu of a running command: ends it
constexpr UINT ID_APPLY = 34701; // to the running command: it does what its dialog or toolbar says, and goes on

// A running command may take back its own last step. Otherwise the document takes back one of its.
enum : UINT
{
    ID_EDIT_UNDO = 0xE12B,
    ID_EDIT_REDO = 0xE12C,
};

// The commands that move the camera, as the navigation bar and the middle mouse button start them.
enum : UINT
{
    ID_PAN = 24747,
    ID_ROTATE = 24777,
    ID_WHEEL = 24795,
    ID_LOOK_AT = 24842,
    ID_ZOOM_ALL = 24869,
    ID_ZOOM = 24870,
};

// What the commands of a document do with the clipboard, and the events with which all of them are asked to help. When
// the user drags an entry of the browser onto another one, the same events are sent.
enum : UINT
{
    ID_EDIT_COPY = 0xE122,
    ID_EDIT_PASTE = 0xE125,

    ID_ACCEPT_DATA = 24616,      // ZOxDataObject: can it be pasted, and with its accept flag, how
    ID_POPULATE_DATA = 24753,    // ZOxSourceObject: what is selected is copied
    ID_PRE_COMMIT_DATA = 29201,  // ZOxDataObject: something is about to be pasted
    ID_POST_COMMIT_DATA = 29202, // ZOxDataObject: it has been pasted
    ID_LEAVE_DROP = 24718,       // COleDataObject: what was dragged is no longer over the document
};

// With what the views of a document begin.
enum : UINT
{
    IDD_DISPLAY_APPEARANCE = 9620,
    IDC_APPEARANCE_VISUAL_STYLE = 9621,
    IDC_APPEARANCE_SHADOWS = 9622,
    IDS_STYLE_OF_APPLICATION = 9630,
    IDS_STYLE_REALISTIC,
    IDS_STYLE_SHADED,
    IDS_STYLE_EDGES,
    IDS_STYLE_HIDDEN_EDGES,
    IDS_STYLE_WIREFRAME,
    IDS_STYLE_MONOCHROME,
    IDS_STYLE_WATERCOLOR,
    IDS_STYLE_ILLUSTRATION,
    IDS_STYLE_TECHNICAL,
    IDS_SHADOWS_NONE,
    IDS_SHADOWS_GROUND,
    IDS_SHADOWS_OBJECTS,
    IDS_SHADOWS_AMBIENT,
    IDS_SHADOWS_ALL,
};
