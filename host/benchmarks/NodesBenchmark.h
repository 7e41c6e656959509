// How long the tool that lists a model's nodes takes with a large part.
#pragma once

#include <ostream>

class Application;

void MeasureNodes(Application& application, std::ostream& output);
