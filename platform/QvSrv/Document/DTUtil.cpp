/*
 * Lists the ids of document properties and translates them to the messages that name them. General
 * properties carry explicit ids in a table, while physical and sheet metal ones are numbered by
 * their place in an array. Custom properties and the sets of other programs are read from the
 * property manager of a database instead, and are known by strings.
 */
#include "QvSrv/Document/DTUtil.h"

#include "KU/PropertyManager.h"
#include "QvSrv/Document/Resources.h"

#include <numeric>
#include <span>

namespace {

// Documents hold the ids.
constexpr struct
{
    int id;
    uint32_t name;
    bool isOfDrawings;
} kGeneralProperties[] = {
    {1, MSG_QV_PROPERTY_TITLE, true},        {2, MSG_QV_PROPERTY_SUBJECT, true},
    {3, MSG_QV_PROPERTY_AUTHOR, true},       {4, MSG_QV_PROPERTY_KEYWORDS, true},
    {5, MSG_QV_PROPERTY_COMMENTS, true},     {6, MSG_QV_PROPERTY_REVISION, true},
    {7, MSG_QV_PROPERTY_PART_NUMBER, false}, {8, MSG_QV_PROPERTY_DESCRIPTION, false},
    {9, MSG_QV_PROPERTY_PROJECT, true},      {10, MSG_QV_PROPERTY_DESIGNER, true},
    {11, MSG_QV_PROPERTY_VENDOR, false},
};

// The ids are places in these, from 1 on.
constexpr uint32_t kPhysicalProperties[] = {MSG_QV_PROPERTY_MASS, MSG_QV_PROPERTY_VOLUME, MSG_QV_PROPERTY_AREA,
                                            MSG_QV_PROPERTY_DENSITY};
// A new entry belongs at the end: one put in between would shift the ids of those after it.
constexpr uint32_t kSheetMetalProperties[] = {MSG_QV_PROPERTY_FLAT_LENGTH, MSG_QV_PROPERTY_FLAT_WIDTH,
                                              MSG_QV_PROPERTY_FLAT_AREA, MSG_QV_PROPERTY_THICKNESS};

std::vector<int> NumberFromOne(size_t count)
{
    std::vector<int> ids(count);
    std::iota(ids.begin(), ids.end(), 1);
    return ids;
}

uint32_t AtId(std::span<const uint32_t> names, int id)
{
    // Id 1 is the first name and, with four names, id 4 the last; 0 and 5 both give 0. Without the
    // lower test, id 0 would read before the array.
    return id >= 1 && size_t(id) <= names.size() ? names[id - 1] : 0;
}

} // namespace

std::vector<int> QVxDTUtil::GetGenPropIDs(int usage)
{
    std::vector<int> ids;
    // Models get all eleven ids. Any other usage gets the eight marked for drawings: 1 to 6, 9 and
    // 10.
    for (const auto& property : kGeneralProperties)
        if (usage == OfModels || property.isOfDrawings)
            ids.push_back(property.id);
    return ids;
}

int QVxDTUtil::FindGenProp(const std::wstring& name)
{
    // Compares with the loaded message texts, so the name must match exactly, in the language of
    // the messages.
    for (const int id : GetGenPropIDs(OfModels))
        if (JAxUtil::LoadJAxMessage(GetResID(id)) == name)
            return id;
    return 0;
}

std::vector<int> QVxDTUtil::GetMassPropIDs()
{
    return NumberFromOne(std::size(kPhysicalProperties));
}

std::vector<int> QVxDTUtil::GetSheetMetalPropIDs()
{
    return NumberFromOne(std::size(kSheetMetalProperties));
}

uint32_t QVxDTUtil::GetResID(int id, int kind)
{
    if (kind == Physical)
        return AtId(kPhysicalProperties, id);
    if (kind == SheetMetal)
        return AtId(kSheetMetalProperties, id);
    // Any kind other than the two above is taken as general. The search is by id, so the order of
    // the table does not matter here.
    for (const auto& property : kGeneralProperties)
        if (property.id == id)
            return property.name;
    return 0;
}

std::vector<std::wstring> QVxDTUtil::GetCustPropIDs(const TQuDatabase& database)
{
    std::vector<std::wstring> names;
    const KUxPropertyManager* const manager = KUxPropertyManager::Find(database);
    // A database without a manager or without the custom set gives an empty list.
    if (const KUxPropertySet* set = manager ? manager->PropertySet(KUxPropertyManager::kCustomSet) : nullptr)
        for (const KUxProperty& property : set->properties)
            names.push_back(property.name);
    return names;
}

std::vector<std::pair<std::wstring, std::wstring>> QVxDTUtil::GetExternalPropIDs(const TQuDatabase& database)
{
    std::vector<std::pair<std::wstring, std::wstring>> sets;
    if (const KUxPropertyManager* manager = KUxPropertyManager::Find(database))
        for (const KUxPropertySet& set : manager->GetPropertySets())
            if (set.id != KUxPropertyManager::kGeneralSet && set.id != KUxPropertyManager::kCustomSet)
                sets.emplace_back(set.name, set.id);
    return sets;
}
