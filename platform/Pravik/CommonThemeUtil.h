// Visual themes of the desktop. They are off here: the controls have one look, and there is nothing to draw with.
#pragma once

#include "Windows/Types.h"

#include <string_view>

using HTHEME = struct ThemeHandle*;

class CommonThemeUtil
{
public:
    static bool GetThemeEnabled() { return false; }
    static HTHEME OpenThemeData(HWND, std::wstring_view /*classes*/) { return nullptr; }
    static void CloseThemeData(HTHEME) {}
    static void SetWindowTheme(HWND, std::wstring_view /*application*/, std::wstring_view /*classes*/) {}
};
