// Which style and which layer new objects of a drawing get, for each kind of object.
#pragma once

#include "KU/StylesManager.h"

// The defaults for one kind of object. Two entries are equal only when all their fields are, both
// links included.
struct KUxObjectDefaultsStyleEntry
{
    std::wstring name{}; // as the user reads it
    std::string internalName{};
    uint32_t category = 0; // a bit mask
    KUxStyleLink objectStyle{};
    KUxStyleLink layer{KUxStylesManager::c_LayersCollection, {}};

    bool operator==(const KUxObjectDefaultsStyleEntry&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KUxObjectDefaultsStyleEntry& entry)
    {
        // The fields go without names, so their order is part of the format: moving or adding one
        // changes how entries are read.
        archive(entry.name, entry.internalName, entry.category, entry.objectStyle, entry.layer);
    }
};

struct KUxObjectDefaultsData
{
    std::vector<KUxObjectDefaultsStyleEntry> entries{};

    bool operator==(const KUxObjectDefaultsData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KUxObjectDefaultsData& data)
    {
        // The whole list is a single field, found by this name.
        fields(L"Entries", data.entries);
    }
};

class KUxObjectDefaultsStyle : public KUxStyleOf<KUxObjectDefaultsData>
{
    TQU_META(KUxObjectDefaultsStyle)

public:
    KUxObjectDefaultsStyle();
    ~KUxObjectDefaultsStyle() override;

    // Static, so that the collection can be named without having a style; the virtual function
    // below gives the same name.
    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_ObjectDefaultsCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }
};
