// Lists of a fragment's parameters, in the order in which they were made.
#pragma once

#include "WyKernel/Fragment.h"

namespace KYxParamUtil {

std::vector<TQuRef<KYxScalar>> GetAllParameters(const TQuRef<KYxFragment>& fragment);
std::vector<TQuRef<KYxScalar>> GetModelParameters(const TQuRef<KYxFragment>& fragment); // dimensions of features
std::vector<TQuRef<KYxScalar>> GetUserParameters(const TQuRef<KYxFragment>& fragment);
std::vector<TQuRef<KYxScalar>> GetNamedParameters(const TQuRef<KYxFragment>& fragment); // whose name a user chose
bool HasNamedParameter(const TQuRef<KYxFragment>& fragment);
bool RenamedParam(const KYxScalar& parameter);

} // namespace KYxParamUtil
