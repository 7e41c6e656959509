// The properties of a document: its title, its author, and those that the user or other programs have given it. They
// are saved, and undone with the transaction in which they were set.
#pragma once

#include "tqu/Database.h"
#include "tqu/DumpRef.h"
#include "tqu/Value.h"

#include <optional>

struct KUxProperty
{
    int id = 0;          // of a general one, see QVxDTUtil; others go by their names
    std::wstring name{}; // case matters
    std::wstring value{};

    bool operator==(const KUxProperty&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KUxProperty& property)
    {
        archive(property.id, property.name, property.value);
    }
};

struct KUxPropertySet
{
    std::wstring id{};
    std::wstring name{}; // as the user reads it
    std::vector<KUxProperty> properties{};

    const KUxProperty* Find(int propertyId, std::wstring_view propertyName = {}) const; // null when there is none
    bool operator==(const KUxPropertySet&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KUxPropertySet& set)
    {
        archive(set.id, set.name, set.properties);
    }
};

class KUxPropertyManager : public TQuIDed
{
    TQU_META(KUxPropertyManager)

public:
    // The sets that every document has. Those of other programs have ids of their own.
    static constexpr wchar_t kGeneralSet[] = L"General";
    static constexpr wchar_t kCustomSet[] = L"Custom";

    KUxPropertyManager();
    ~KUxPropertyManager() override;

    static KUxPropertyManager& Of(TQuDatabase& database);
    static const KUxPropertyManager* Find(const TQuDatabase& database); // null while the document has no properties

    const std::vector<KUxPropertySet>& GetPropertySets() const { return m_sets.Get(); }
    const KUxPropertySet* PropertySet(std::wstring_view id) const; // null when there is none

    void AddPropertySet(const std::wstring& id, const std::wstring& name); // one that is there gets the name
    // Adds the property when it isn't there.
    void SetProperty(const std::wstring& setId, const KUxProperty& property);

    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;

private:
    KUxPropertySet& Need(std::vector<KUxPropertySet>& sets, const std::wstring& id);

    TQuValue<std::vector<KUxPropertySet>> m_sets;
};
