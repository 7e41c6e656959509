#include "KU/StyleRecords.h"

#include "KU/Resources.h"
#include "KU/StylesManager.h"
#include "KU/XmlElement.h"
#include "Windows/System/Path.h"

#include <filesystem>

KUxStyleRecord::KUxStyleRecord(const ZOxStyle& style)
    : KUxStyleRecord(style.GetCollectionName(), style.GetStyleName(), style.GetValues())
{
}

void KUxStyleRecord::SaveTo(KUxXmlElement& style) const
{
    style[L"Name"] = name;
    for (const auto& [field, value] : values)
        style[field] = value;
}

JAxResult KUxStyleRecords::Read(const std::wstring& path, std::vector<KUxStyleRecord>& records, std::wstring* id)
{
    const JAxResult broken(MSG_KU_BROKEN_STYLES, {path});
    KUxXmlElement root;
    if (!root.load(path) || root.GetName() != L"Styles")
        return broken;
    std::vector<KUxStyleRecord> read;
    for (const KUxXmlElement& collection : root.GetChildren())
        for (const KUxXmlElement& style : collection.GetChildren()) {
            KUxStyleValues values(style.GetAttributes().begin(), style.GetAttributes().end());
            const std::wstring name = style.attribute_value(L"Name");
            values.erase(L"Name");
            if (style.GetName() != L"Style" || name.empty() || name != ZOxStyle::RepairStyleName(name))
                return broken;
            read.emplace_back(ToUtf8(collection.GetName()), name, std::move(values));
        }
    records = std::move(read);
    if (id)
        *id = root.attribute_value(L"Id");
    return {};
}

bool KUxStyleRecords::IsOfOlderVersion(const std::wstring& path)
{
    KUxXmlElement root;
    return root.load(path) && root.GetName() == L"Styles" && !root.attribute_exists(L"Version");
}

JAxResult KUxStyleRecords::Write(const std::wstring& path, const std::vector<KUxStyleRecord>& records,
                                 const std::wstring& id)
{
    std::map<std::string, KUxXmlElement> collections;
    for (const KUxStyleRecord& record : records) {
        KUxXmlElement& collection =
            collections.try_emplace(record.collection, KUxXmlElement(FromUtf8(record.collection))).first->second;
        record.SaveTo(collection.push_back(KUxXmlElement(L"Style")));
    }
    KUxXmlElement root(L"Styles");
    root[L"Version"] = L"1";
    if (!id.empty())
        root[L"Id"] = id;
    for (auto& [name, collection] : collections)
        root.push_back(std::move(collection));

    return root.save(path) ? JAxResult() : JAxResult(MSG_KU_CANNOT_WRITE_STYLES, {path});
}

JAxResult KUxStyleRecords::Take(const std::vector<KUxStyleRecord>& records, TQuDatabase& database,
                                const std::wstring& path)
{
    for (const KUxStyleRecord& record : records) {
        const TQuRef<ZOxStylesCollection> collection =
            KUxStylesManager::Of(database).GetStylesCollection(record.collection);
        TQuRef<ZOxStyle> style = collection ? collection->GetStyleByName(record.name, StylesOfDocument) : nullptr;
        if (collection && !style)
            style = collection->AddStyle(record.name);
        if (!style || !style->SetValues(record.values))
            return JAxResult(MSG_KU_BROKEN_STYLES, {path});
    }
    return {};
}
