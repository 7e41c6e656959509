// While a part is edited in its assembly, keeps picks from the other places where the same part stands: what is made
// there would come out in the edited one, somewhere else than it was picked.
#pragma once

#include "KU/FilterItem.h"
#include "VOData/ScenePath.h"

class QVxDisallowOtherInstancesOfEditTargetFilter : public ZOxEntityFilterItem
{
public:
    // The path leads to the node of the edited part.
    QVxDisallowOtherInstancesOfEditTargetFilter(const SmartPtr<ZOxSelection>& editTarget, const VOxScenePath& path);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;

private:
    VOxScenePath m_path;
    bool m_admitsAll; // nothing is edited in its place
};
