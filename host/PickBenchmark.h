// How long picks take in small and large scenes.
#pragma once

#include <ostream>

// Prints a line for each size of scene: one pick at a pixel, and a rectangle over half of it.
void MeasurePicking(std::ostream& output);
