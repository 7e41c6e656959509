// The text of a parameter's dimension, as the document wants its dimensions: the value, the name, the tolerance.
#pragma once

#include "WyKernel/Real.h"

std::wstring ZExMakeDimensionText(const KYxReal& parameter);
