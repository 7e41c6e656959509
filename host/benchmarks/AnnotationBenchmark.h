// How long a step of a drag takes in a part with many annotations. It should be less than a frame.
#pragma once

#include <ostream>

class Application;

void MeasureAnnotations(Application& application, std::ostream& output);
