#include "ky/BrowserUtil.h"

#include "ky/Part.h"

bool KYxBrowserUtil::IsAnyNodeAboveStopNode(const TQuRef<KYxFeature>& feature)
{
    const TQuRef<KYxPart> part = feature ? feature->GetPart() : nullptr;
    const TQuRef<KYxFeature> stop = part ? part->GetStopNode() : nullptr;
    return part && (!stop || feature->GetChronoId() < stop->GetChronoId());
}
