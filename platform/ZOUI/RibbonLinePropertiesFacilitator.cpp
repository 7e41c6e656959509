#include "ZOUI/RibbonLinePropertiesFacilitator.h"

std::optional<ZOxRibbonLinePropertiesFacilitator::Update> ZOxRibbonLinePropertiesFacilitator::s_lastUpdate;
