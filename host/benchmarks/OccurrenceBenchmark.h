// How long a user waits in an assembly that shows one part in many places: for a pick, and for a change of the part.
#pragma once

#include <ostream>

class Application;

void MeasureOccurrences(Application& application, std::ostream& output);
