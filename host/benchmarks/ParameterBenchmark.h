// How long a user waits in a part with thousands of parameters: for the dialog that lists them, and for an edit there.
#pragma once

#include <ostream>

class Application;

void MeasureParameters(Application& application, std::ostream& output);
