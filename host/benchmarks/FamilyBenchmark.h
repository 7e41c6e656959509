// How long a user waits for the dialog in which he chooses one of thousands of members of a family, and for each
// character that he types there.
#pragma once

#include <ostream>

class Application;

void MeasureFamily(Application& application, std::ostream& output);
