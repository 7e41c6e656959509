// How quickly the highlight follows the mouse, in a picking step and in the measure tool.
#pragma once

#include <iosfwd>

class Application;

void MeasureHovering(Application& application, std::ostream& output);
