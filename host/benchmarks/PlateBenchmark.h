// How long a user waits for a plate with many holes: to open it, and to drill one more.
#pragma once

#include <ostream>

void MeasurePlate(std::ostream& output);
