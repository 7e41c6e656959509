// What assistive programs learn about the windows of the application. None of them asks yet.
#pragma once

#include "Windows/Types.h"

#include <functional>

class CWnd;

class UiaAccessibleInterface
{
public:
    virtual ~UiaAccessibleInterface() = default;
};

class UiaAccessible
{
public:
    using Factory = std::function<UiaAccessibleInterface*(HWND window)>;

    static bool IsEnabled() { return false; }

    // The function is called whenever somebody asks for the window's element; whoever registers keeps the element.
    // False when there is no window.
    static bool RegisterWindow(const CWnd& window, Factory factory);
    static void UnregisterWindow(const CWnd& window);

    static UiaAccessibleInterface* GetElement(HWND window); // as an assistive program would; null: there is none
};
