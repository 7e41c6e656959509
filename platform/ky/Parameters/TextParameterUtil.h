// The values among which the user chooses that of a text: stored as expressions, as those of numbers are.
#pragma once

#include "WyKernel/Scalar.h"

#include <string>

namespace KYxTextParameterUtil {

std::wstring CreateStringExpression(const std::wstring& text); // steel 1/2" becomes "steel 1/2"""
// The parameter's list as the user reads and types it.
std::vector<std::wstring> UserVisibleValueListGet(const KYxScalar& parameter);

} // namespace KYxTextParameterUtil
