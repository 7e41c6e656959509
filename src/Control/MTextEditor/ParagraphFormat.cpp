/*
 * Finds the place of a new tab stop by binary search, which needs the stops to be sorted already.
 */
#include "Control/MTextEditor/ParagraphFormat.h"

#include <algorithm>

void ParagraphFormat::AddTabStop(const TabStop& stop)
{
    const auto at = std::ranges::lower_bound(tabStops, stop.position, {}, &TabStop::position);
    const bool isTaken = at != tabStops.end() && at->position == stop.position;
    if (stop.position > 0 && !isTaken && tabStops.size() < kMaxTabStops)
        tabStops.insert(at, stop);
}
