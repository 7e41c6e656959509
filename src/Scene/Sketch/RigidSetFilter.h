// Filter items for blocks of sketches: whoever picks something inside an instance of a block takes the whole instance.
#pragma once

#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "VOData/FilterItem.h"

#include <map>

class QVxSketchRigidSetInstFilter : public ZOxEntityFilterItem
{
public:
    explicit QVxSketchRigidSetInstFilter(bool admitsInstances = true, bool onlyInEdit = false,
                                         bool exceptNested = false, bool exceptFlagged = false,
                                         bool countsHits = false);

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    bool TranslateSelection(const SmartPtr<ZOxSelection>& accepted, SmartPtr<ZOxSelection>& result) override;
    // Of the instances that were hit, those of which something was not.
    void GetSelectionsNotTotallyInFenceWindow(SmartPtr<ZOxSelectionSet> partial) override;

private:
    bool AdmitsInInstance(const SmartPtr<ZOxSelection>& selection, const WUxSketchSelection& picked,
                          const KYxPlanarSketch* block) const;

    bool m_exceptNested, m_onlyInEdit, m_exceptFlagged, m_admitsInstances, m_countsHits;
    std::vector<std::pair<SmartPtr<QVxSketchRigidSetInstSelection>, size_t>> m_hits;
};

// Admits instances, and what lies in a block that isn't being edited.
class QVxSketchRigidSetInstTypeFilter : public ZOxTypeFilterItem
{
public:
    QVxSketchRigidSetInstTypeFilter() : ZOxTypeFilterItem(typeid(QVxSketchRigidSetInstSelection), 0, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
};

// Admits the definitions of blocks.
class QVxSketchRigidSetTypeFilter : public ZOxTypeFilterItem
{
public:
    QVxSketchRigidSetTypeFilter() : ZOxTypeFilterItem(0, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
};
