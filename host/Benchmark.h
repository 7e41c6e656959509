// What the application's speed depends on, measured and printed.
#pragma once

#include <ostream>

class Application;

void RunBenchmark(Application& application, std::ostream& output, double startUpMilliseconds);
