// Masses, densities, areas, volumes and moments as texts, with the digits that they need. The decimals of a document
// are meant for its lengths: more of them count here too, but fewer would make 24 g "0 kg".
#pragma once

#include "WyKernel/UnitContext.h"

namespace KYxUnitUtil {
// The value is as inside. Instead of the document's decimals others can be asked for.
std::wstring DisplayQuantity(const KYxUnitContext& context, const KYxUnitComplex& unit, double value,
                             int decimals = -1);
std::wstring FormatQuantity(const KYxUnitContext& context, const KYxUnitComplex& unit, double value); // without a unit
} // namespace KYxUnitUtil
