// Restricts picks in cached graphics to one component, or to what lies below one path.
#pragma once

#include "KU/FilterItem.h"
#include "QvVoObjects/ComponentNode.h"
#include "VOData/Selection.h"

class VOxCachedGraphicsSceneNodeFilter : public ZOxEntityFilterItem
{
public:
    explicit VOxCachedGraphicsSceneNodeFilter(const TQuRef<QVxComponentNode>& component, uint32_t subtypes = 0);
    explicit VOxCachedGraphicsSceneNodeFilter(const VOxScenePath& path, uint32_t subtypes = 0);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    bool Qualify(const SmartPtr<VOxSelection>& selection) const; // whether it is a cached node as a whole
    bool PreQualify(const JAxHierPath& path) override;
    // Such a selection stays what it is, when it has a place in the active document.
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;

    // From the top of the active document down to where picks are restricted to, or else to the selection.
    bool GetTranslatePath(const SmartPtr<ZOxSelection>& selection, VOxScenePath& path) const;

private:
    bool Admits(const VOxScenePath& path) const;

    VOxScenePath m_path;
    TQuRef<QVxComponentNode> m_component; // counts when it is there
};
