// Makes dialogs from their templates: a window with its controls, sized in units of its font.
#pragma once

#include "Windows/System/Resource.h"
#include "Windows/Window.h"

constexpr wchar_t kDialogClass[] = L"#32770";

// The dialog and its controls, not shown yet and not initialised: its owner sends WM_INITDIALOG. `module` holds the
// menu and the pictures that the template names; `onHandle` hears the handle before the first message.
HWND CreateDialogWindow(const DialogTemplate& dialog, HMODULE module, HWND parent,
                        const std::function<void(HWND)>& onHandle = {});

// Gives the focus to a control of a dialog; an edit gets its text selected.
void FocusDialogControl(HWND control);

// From dialog units to pixels. False when the window is no dialog.
BOOL MapDialogRect(HWND dialog, RECT* rect);
