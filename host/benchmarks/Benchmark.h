// What the application's speed depends on, measured and printed.
#pragma once

#include "JAx/Result.h"

#include <chrono>
#include <functional>
#include <ostream>

class Application;
class ZOxSceneDoc;

void RunBenchmark(Application& application, std::ostream& output, double startUpMilliseconds);

void Require(const JAxResult& result); // what can't be made can't be measured

template <class Action> double Milliseconds(const Action& action)
{
    const auto start = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void Change(ZOxSceneDoc& document, const std::function<void()>& action); // as one step
