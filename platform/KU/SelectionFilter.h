// Decides what a picking step accepts: asked by path, by class and, at last, with the selection itself.
#pragma once

#include "KU/FilterItem.h"

// A selection passes when a type item admits it (or there is none) and every entity item lets it through.
class ZOxSelectionFilter
{
public:
    ZOxSelectionFilter() = default;
    ZOxSelectionFilter(const ZOxSelectionFilter&) = default; // shares the items
    ZOxSelectionFilter& operator=(const ZOxSelectionFilter&) = default;
    virtual ~ZOxSelectionFilter() = default;

    void Add(const SmartPtr<ZOxFilterItem>& item);
    void Clear();
    bool IsEmpty() const { return m_types.empty() && m_entities.empty() && m_notEntities.empty(); }

    bool PreQualify(const JAxHierPath& path) const;
    bool PreQualify(const std::type_info& type) const;
    bool Qualify(const SmartPtr<ZOxSelection>& selection) const;

    // What the entity items make of an accepted selection: itself, or another one in its place.
    SmartPtr<ZOxSelection> Translate(const SmartPtr<ZOxSelection>& accepted) const;
    SmartPtr<ZOxSelection> TranslateChosen(const SmartPtr<ZOxSelection>& accepted) const; // outside the view
    // After a selection by window: adds what lies only partly inside.
    void GetPartialSelections(const SmartPtr<ZOxSelectionSet>& partial) const;

    size_t GetTypeCount() const { return m_types.size(); }
    size_t GetEntityCount() const { return m_entities.size(); }
    size_t GetNotEntityCount() const { return m_notEntities.size(); }
    const SmartPtr<ZOxTypeFilterItem>& GetTypeFilterItem(size_t index) const { return m_types[index]; }
    const SmartPtr<ZOxEntityFilterItem>& GetEntityFilterItem(size_t index) const { return m_entities[index]; }
    const SmartPtr<ZOxEntityFilterItem>& GetNotEntityFilterItem(size_t index) const { return m_notEntities[index]; }

private:
    std::vector<SmartPtr<ZOxTypeFilterItem>> m_types;
    std::vector<SmartPtr<ZOxEntityFilterItem>> m_entities;
    std::vector<SmartPtr<ZOxEntityFilterItem>> m_notEntities;
};
