// Finds the objects that use a parameter, as a user knows them: the feature and not its hole placement, the sketch and
// not its dimension.
#pragma once

#include "WyKernel/Scalar.h"

std::vector<TQuRef<KYxNode>> FindParameterConsumers(const KYxScalar& parameter); // each once, in the order of their age
