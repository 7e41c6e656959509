// What the application's speed depends on, measured and printed.
#pragma once

#include <ostream>

void RunBenchmark(std::ostream& output, double startUpMilliseconds);
