// The tree lists of dialogs: what they show, and where.
#pragma once

#include "Windows/Window.h"

#include <ostream>
#include <string>

bool PrintTreeList(std::ostream& output, HWND window, int depth); // false: it is none

// On the screen. The first row with that text in its first column, and the column with that title.
POINT FindTreeListCell(const std::wstring& row, const std::wstring& column);
