// What must be true of an assembly that was put together.
#pragma once

#include "Plan.h"

class KYxAssembly;

// Throws a Fault when a hole or face doesn't lie on its partner, a component is turned, or lies in another one.
void ExpectInPlace(const AssemblyPlan& plan, const KYxAssembly& assembly);
