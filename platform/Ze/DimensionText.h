// The text of a parameter's dimension, as the document wants its dimensions: the value, the name, the tolerance.
#pragma once

#include "WyKernel/Real.h"

// In one line, or as it is drawn: with stacks, see ZExDimTextItem.
std::wstring ZExMakeDimensionText(const KYxReal& parameter, bool hasStacks = false);
bool ZExHasDimensionFrame(const KYxReal& parameter); // a basic size, where the document wants to see tolerances
