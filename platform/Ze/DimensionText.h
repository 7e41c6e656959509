// The text of a parameter's dimension, as the document wants its dimensions: the value, the name, the tolerance.
#pragma once

#include "WyKernel/Real.h"

std::wstring ZExMakeDimensionText(const KYxReal& parameter);

// By how much its value may be missed, in centimetres or radians.
struct ZExDeviations
{
    double upper = 0, lower = 0;
};
ZExDeviations ZExGetDeviations(const KYxReal& parameter);
