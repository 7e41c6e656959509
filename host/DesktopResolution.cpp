/*
 * Asks the X server for the dots per inch that the user has set, else works them out from the
 * screen's width, else takes 96.
 */
#include "DesktopResolution.h"

#include <X11/Xlib.h>

#include <cstdlib>
#include <memory>

double GetDesktopResolution()
{
    constexpr double kUsual = 96, kMillimetres = 25.4;
    const std::unique_ptr<Display, int (*)(Display*)> display(XOpenDisplay(nullptr), &XCloseDisplay);
    if (!display)
        return kUsual;
    if (const char* wanted = XGetDefault(display.get(), "Xft", "dpi"))
        if (const double dots = std::strtod(wanted, nullptr); dots > 0)
            return dots;
    const int screen = DefaultScreen(display.get()), width = DisplayWidthMM(display.get(), screen);
    // 1920 pixels on 508 mm give 96.
    return width > 0 ? DisplayWidth(display.get(), screen) * kMillimetres / width : kUsual;
}
