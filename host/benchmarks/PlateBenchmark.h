// How long a user waits for a plate with many holes: to open it, and to drill one more.
#pragma once

#include <ostream>

class Application;

void MeasurePlate(std::ostream& output);
void MeasureShownPlates(Application& application, std::ostream& output); // and what they take of the memory
