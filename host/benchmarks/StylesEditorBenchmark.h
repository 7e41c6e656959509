// How long a user waits for the styles editor, which makes the sheets of all styles at once.
#pragma once

#include <ostream>

class Application;

void MeasureStylesEditor(Application& application, std::ostream& output);
