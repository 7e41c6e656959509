// Checks of doubles in the data exchange of dialogs. A value beyond its bounds is told, and ends the exchange.
#pragma once

class CDataExchange;

void DDV_MinDouble(CDataExchange* exchange, double value, double minimum, bool inclusive);
void DDV_MaxDouble(CDataExchange* exchange, double value, double maximum, bool inclusive);
void DDV_RangeDouble(CDataExchange* exchange, double value, double minimum, bool minimumInclusive, double maximum,
                     bool maximumInclusive);
