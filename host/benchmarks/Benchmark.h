// What the application's speed depends on, measured and printed.
#pragma once

#include <ostream>

class Application;
class JAxResult;

void RunBenchmark(Application& application, std::ostream& output, double startUpMilliseconds);

void Require(const JAxResult& result); // what can't be made can't be measured
