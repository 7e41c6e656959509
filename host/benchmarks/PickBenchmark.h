// How long picks take in small and large scenes.
#pragma once

#include <ostream>

// Prints a line for each size of scene: one pick at a pixel, a rectangle over half of it, a picture with what is under
// the cursor, one while the camera turns, and the memory that the scene takes for each face that can be selected.
void MeasurePicking(std::ostream& output);
