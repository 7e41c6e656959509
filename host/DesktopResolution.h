// How finely the desktop shows things. Its library has names of its own for windows, regions and cursors, so only one
// source sees it.
#pragma once

double GetDesktopResolution(); // dots per inch that the user wants there; X11 windows keep to them by themselves
