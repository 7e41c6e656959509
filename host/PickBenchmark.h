// How long picks take in small and large scenes.
#pragma once

#include <ostream>

// Prints a line for each size of scene: one pick at a pixel, a rectangle over half of it, and a picture with what is
// under the cursor.
void MeasurePicking(std::ostream& output);
