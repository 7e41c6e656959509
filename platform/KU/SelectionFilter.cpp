/*
 * Sorts filter items into three lists and decides with them whether a pick passes. PreQualify asks
 * about a path or a class alone, while Qualify puts the selection itself to all three lists: a
 * type item must admit it, every accepting entity item must match it and no refusing one may. What
 * has passed can go on to Translate, where the accepting entity items may put another selection in
 * its place.
 */
#include "KU/SelectionFilter.h"

#include "KU/SelectionSet.h"

ZOxTypeFilterItem::ZOxTypeFilterItem(const std::type_info& type, uint32_t subtypes, bool active)
    : ZOxFilterItem(active), m_types{&type}, m_subtypes(subtypes)
{
}

ZOxTypeFilterItem::ZOxTypeFilterItem(const std::type_info& first, const std::type_info& second, uint32_t subtypes,
                                     bool active)
    : ZOxFilterItem(active), m_types{&first, &second}, m_subtypes(subtypes)
{
}

// Goes by the exact class of the object behind the pointer, so an item for a base class does not
// admit what derives from it.
bool ZOxTypeFilterItem::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return selection && PreQualify(typeid(*selection));
}

bool ZOxTypeFilterItem::PreQualify(const std::type_info& type)
{
    return IsActive() && std::any_of(m_types.begin(), m_types.end(),
                                     [&](const std::type_info* admitted) { return *admitted == type; });
}

ZOxEntityFilterItem::ZOxEntityFilterItem(SmartPtr<ZOxSelection> entity, bool accept)
    : ZOxFilterItem(true), m_entity(std::move(entity)), m_accept(accept)
{
}

ZOxEntityFilterItem::~ZOxEntityFilterItem() = default;

// Leaves m_accept aside: a match is found the same way for both kinds, and the filter reads it as
// a refusal for items in m_notEntities. An item without an entity matches every selection.
bool ZOxEntityFilterItem::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return selection && (!m_entity || selection->IsEqual(m_entity) || selection->IsComponentOf(m_entity));
}

void ZOxSelectionFilter::Add(const SmartPtr<ZOxFilterItem>& item)
{
    if (const SmartPtr<ZOxTypeFilterItem> type = DynamicCast<ZOxTypeFilterItem>(item))
        m_types.push_back(type);
    else if (const SmartPtr<ZOxEntityFilterItem> entity = DynamicCast<ZOxEntityFilterItem>(item))
        (entity->IsAccepting() ? m_entities : m_notEntities).push_back(entity);
}

void ZOxSelectionFilter::Clear()
{
    m_types.clear();
    m_entities.clear();
    m_notEntities.clear();
}

// Refusing items aren't asked here; they have their say in Qualify.
bool ZOxSelectionFilter::PreQualify(const JAxHierPath& path) const
{
    return std::all_of(m_entities.begin(), m_entities.end(),
                       [&](const SmartPtr<ZOxEntityFilterItem>& item) { return item->PreQualify(path); });
}

bool ZOxSelectionFilter::PreQualify(const std::type_info& type) const
{
    // Only an empty list admits every class. If all its items are inactive, none is admitted.
    return m_types.empty() || std::any_of(m_types.begin(), m_types.end(), [&](const SmartPtr<ZOxTypeFilterItem>& item) {
               return item->PreQualify(type);
           });
}

bool ZOxSelectionFilter::Qualify(const SmartPtr<ZOxSelection>& selection) const
{
    const auto admits = [&](const auto& item) { return item->Qualify(selection); };
    return selection && (m_types.empty() || std::any_of(m_types.begin(), m_types.end(), admits)) &&
           std::all_of(m_entities.begin(), m_entities.end(), admits) &&
           std::none_of(m_notEntities.begin(), m_notEntities.end(), admits);
}

SmartPtr<ZOxSelection> ZOxSelectionFilter::Translate(const SmartPtr<ZOxSelection>& accepted) const
{
    // Each item gets what the one before it made, so the order of adding counts. An item that
    // fails or gives null leaves the selection as it was.
    SmartPtr<ZOxSelection> selection = accepted;
    for (const SmartPtr<ZOxEntityFilterItem>& item : m_entities)
        if (SmartPtr<ZOxSelection> result; item->TranslateSelection(selection, result) && result)
            selection = result;
    return selection;
}

SmartPtr<ZOxSelection> ZOxSelectionFilter::TranslateChosen(const SmartPtr<ZOxSelection>& accepted) const
{
    SmartPtr<ZOxSelection> selection = accepted;
    for (const SmartPtr<ZOxEntityFilterItem>& item : m_entities)
        if (SmartPtr<ZOxSelection> result; item->TranslateChosen(selection, result) && result)
            selection = result;
    return selection;
}

void ZOxSelectionFilter::GetPartialSelections(const SmartPtr<ZOxSelectionSet>& partial) const
{
    for (const SmartPtr<ZOxTypeFilterItem>& item : m_types)
        item->GetSelectionsNotTotallyInFenceWindow(partial);
    for (const SmartPtr<ZOxEntityFilterItem>& item : m_entities)
        item->GetSelectionsNotTotallyInFenceWindow(partial);
}
