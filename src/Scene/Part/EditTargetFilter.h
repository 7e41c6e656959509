// Keeps picks from what can't be used, though it is seen.
#pragma once

#include "KU/FilterItem.h"
#include "VOData/ScenePath.h"
#include "ky/Part/Feature.h"

// While a part is edited in its assembly, the other places where the same part stands: what is made there would come
// out in the edited one, somewhere else than it was picked.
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

// While a step of the history is defined anew, what the part has only had since. Without a step it admits all.
class QVxDisallowLaterGeometryFilter : public ZOxEntityFilterItem
{
public:
    explicit QVxDisallowLaterGeometryFilter(const TQuRef<KYxFeature>& step);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    // The newest step that has made what is picked. Empty when none of them is newer than the step.
    TQuRef<KYxFeature> FindLaterMaker(const SmartPtr<ZOxSelection>& selection) const;

private:
    TQuRef<KYxFeature> m_step;
};
