// Finds the objects that use a parameter, as a user knows them: the feature and not its hole placement, the sketch and
// not its dimension.
#pragma once

#include "WyKernel/Scalar.h"

struct ParameterConsumer
{
    TQuRef<KYxNode> object;
    std::wstring style{}; // rule style of sheet metal, in which alone the object uses the parameter

    bool operator==(const ParameterConsumer&) const = default;
};

std::vector<ParameterConsumer>
FindParameterConsumers(const KYxScalar& parameter); // each once, in the order of their age
