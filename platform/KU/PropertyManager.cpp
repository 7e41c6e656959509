/*
 * Keeps the property sets of a document in a helper object of its main segment. Find only looks
 * for that object, while Of makes it when it is missing. A change copies the list of sets, edits
 * the copy and assigns it back to m_sets as a whole; nothing is edited in place.
 */
#include "KU/PropertyManager.h"

#include "tqu/TempDumpObj.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KUxPropertyManager, TQuIDed)

namespace {
auto IsProperty(int id, std::wstring_view name)
{
    // An id other than 0 decides alone, and the name is then ignored. The name is held as a view,
    // so its text must outlive the predicate.
    return [=](const KUxProperty& property) { return id ? property.id == id : property.name == name; };
}
} // namespace

const KUxProperty* KUxPropertySet::Find(int propertyId, std::wstring_view propertyName) const
{
    const auto found = std::ranges::find_if(properties, IsProperty(propertyId, propertyName));
    return found == properties.end() ? nullptr : &*found;
}

KUxPropertyManager::KUxPropertyManager() : m_sets(this, {}, "sets") {}

KUxPropertyManager::~KUxPropertyManager() = default;

const KUxPropertyManager* KUxPropertyManager::Find(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KUxPropertyManager>().get();
}

KUxPropertyManager& KUxPropertyManager::Of(TQuDatabase& database)
{
    if (const auto manager = database.MainSegment().FindHelper<KUxPropertyManager>())
        return *manager;
    // Has to stand before the manager is made, and lasts until the function returns.
    const TQuUnrecorded unrecorded; // undo leaves the empty manager alone
    return *TQuNew<KUxPropertyManager>(database.MainSegment());
}

const KUxPropertySet* KUxPropertyManager::PropertySet(std::wstring_view id) const
{
    const auto found = std::ranges::find(m_sets.Get(), id, &KUxPropertySet::id);
    // Points into the list that m_sets holds, so don't keep it across a change of the sets.
    return found == m_sets->end() ? nullptr : &*found;
}

std::vector<TQuDumpRef> KUxPropertyManager::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = TQuIDed::Dump_Children(relation, label);
    if (relation != Children)
        return children;
    for (const KUxPropertySet& set : m_sets.Get()) {
        auto dump = std::make_unique<TQuTempDumpObj>(std::vector<std::wstring>{set.name, L"KUxPropertySet"});
        // A property without a name is shown under its number.
        for (const KUxProperty& property : set.properties)
            dump->AddAttr(property.name.empty() ? std::to_wstring(property.id) : property.name, property.value);
        children.emplace_back(std::move(dump));
    }
    return children;
}

KUxPropertySet& KUxPropertyManager::Need(std::vector<KUxPropertySet>& sets, const std::wstring& id)
{
    const auto found = std::ranges::find(sets, id, &KUxPropertySet::id);
    // A new set bears its id as its name until AddPropertySet gives it another. The reference is
    // into the caller's vector and is good only until that grows.
    return found == sets.end() ? sets.emplace_back(KUxPropertySet{.id = id, .name = id}) : *found;
}

void KUxPropertyManager::AddPropertySet(const std::wstring& id, const std::wstring& name)
{
    std::vector<KUxPropertySet> sets = m_sets;
    Need(sets, id).name = name;
    m_sets = std::move(sets);
}

void KUxPropertyManager::SetProperty(const std::wstring& setId, const KUxProperty& property)
{
    std::vector<KUxPropertySet> sets = m_sets;
    std::vector<KUxProperty>& properties = Need(sets, setId).properties;
    // Of a property that is found only the value changes; its id and name stay as they were.
    const auto found = std::ranges::find_if(properties, IsProperty(property.id, property.name));
    if (found == properties.end())
        properties.push_back(property);
    else
        found->value = property.value;
    m_sets = std::move(sets);
}
