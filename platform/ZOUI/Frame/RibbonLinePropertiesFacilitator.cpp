/*
 * Defines the one shared record, empty until the first update.
 */
#include "ZOUI/Frame/RibbonLinePropertiesFacilitator.h"

std::optional<ZOxRibbonLinePropertiesFacilitator::Update> ZOxRibbonLinePropertiesFacilitator::s_lastUpdate;
