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

// A running command may take back its own last step. Otherwise the document takes back one of its.
enum : UINT
{
    ID_EDIT_UNDO = 0xE12B,
    ID_EDIT_REDO = 0xE12C,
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
