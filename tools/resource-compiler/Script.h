// Reads the scripts and message files of an area.
#pragma once

#include "Library.h"
#include "Names.h"

// Faults that leave the rest of a file readable are added to `faults`; the others are thrown.
//
//   IDD_EXAMPLE DIALOG 0, 0, 120, 60
//   CAPTION "Example"                                       also STYLE, EXSTYLE, FONT 9, "Name" and MENU id
//   BEGIN
//       LTEXT       "&Name:", IDC_STATIC, 7, 9, 30, 8       text, id, position, size; then style and extended style
//       EDITTEXT    IDC_NAME, 40, 7, 73, 12
//       CONTROL     "", IDC_LIST, WC_LISTVIEW, LVS_REPORT | WS_TABSTOP, 7, 22, 106, 14
//       DEFPUSHBUTTON "OK", IDOK, 63, 39, 50, 14
//   END
//
//   IDM_EXAMPLE MENU BEGIN POPUP "&File" BEGIN MENUITEM "&Open", ID_OPEN, GRAYED MENUITEM SEPARATOR END END
//   IDR_EXAMPLE ACCELERATORS BEGIN "Z", ID_UNDO, CONTROL END        the key as a letter or a number; SHIFT, CONTROL,
//   ALT IDB_EXAMPLE BITMAP "arrow.png"                                  also ICON and CURSOR; see Picture.h STRINGTABLE
//   BEGIN IDS_EXAMPLE "Text" END
void ReadScript(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults);

// Lines of an id, or of the name of a message that has no number, and its text: MSG_EXAMPLE "Text"
void ReadMessages(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults);
