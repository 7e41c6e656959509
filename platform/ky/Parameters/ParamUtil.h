// Lists of a fragment's parameters, in the order in which they were made.
#pragma once

#include "WyKernel/Fragment.h"

// Marks a parameter whose value is measured, not typed.
class KYxDrivenParameterAttr : public KYxAttribute
{
    TQU_META(KYxDrivenParameterAttr)

public:
    KYxDrivenParameterAttr();
};

namespace KYxParamUtil {

std::vector<TQuRef<KYxScalar>> GetAllParameters(const TQuRef<KYxFragment>& fragment);
std::vector<TQuRef<KYxScalar>> GetModelParameters(const TQuRef<KYxFragment>& fragment); // dimensions of features
std::vector<TQuRef<KYxScalar>> GetNamedParameters(const TQuRef<KYxFragment>& fragment); // whose name a user chose
bool HasNamedParameter(const TQuRef<KYxFragment>& fragment);                            // that a value can use
bool RenamedParam(const KYxScalar& parameter);
bool IsDriven(const KYxScalar& parameter); // its value is measured, not typed
// Those that nothing needs, now that their owner has let go of them. What else is among the nodes stays.
void DeleteUnused(const std::vector<TQuRef<KYxNode>>& nodes);

// The numbers among them. Exported ones are in two lists.
void GetRegisteredParameters(const TQuRef<KYxFragment>& fragment, std::vector<TQuRef<KYxReal>>& model,
                             std::vector<TQuRef<KYxReal>>& user, std::vector<TQuRef<KYxReal>>& exported,
                             std::vector<TQuRef<KYxReal>>& reference);

} // namespace KYxParamUtil
