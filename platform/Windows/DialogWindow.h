// Makes dialogs from their templates: a window with its controls, sized in units of its font.
#pragma once

#include "Windows/System/Resource.h"
#include "Windows/Window.h"

struct MSG;

constexpr wchar_t kDialogClass[] = L"#32770";

// The dialog and its controls, not shown yet and not initialised: its owner sends WM_INITDIALOG. `module` holds the
// menu and the pictures that the template names; `onHandle` hears the handle before the first message.
HWND CreateDialogWindow(const DialogTemplate& dialog, HMODULE module, HWND parent,
                        const std::function<void(HWND)>& onHandle = {});

// Gives the focus to a control of a dialog; an edit gets its text selected.
void FocusDialogControl(HWND control);

// That Enter presses while it has the focus; also one that draws itself.
bool IsPushButton(HWND control);

// The control that gets the key has its own use for it: a button for Enter, an open list for that and Esc.
bool IsForControl(const MSG& key);

// From dialog units to pixels. False when the window is no dialog.
BOOL MapDialogRect(HWND dialog, RECT* rect);
