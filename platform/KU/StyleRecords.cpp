/*
 * Carries styles between XML files, records in memory and the collections of a database. Read
 * turns a file into records, Take puts records into a database, and Write makes a file of records
 * again. Names of picture files inside the values pass through one function on reading and its
 * counterpart on writing, both given the path of the style file, so a record in memory may name
 * them otherwise than the file does.
 */
#include "KU/StyleRecords.h"

#include "JAxShared/XmlElement.h"
#include "KU/AssetFields.h"
#include "KU/Resources.h"
#include "KU/StylesManager.h"
#include "KU/TavrineUtil.h"
#include "Windows/System/Path.h"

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

namespace {
constexpr uint32_t kVersion = 1; // raised as the format of documents is, see tqu/DatabaseFile.cpp

// An appearance names the files of its pictures.
using ChangeFiles = KUxTavrineAssetPtr (*)(const std::wstring& path, const KUxTavrineAssetPtr& asset);

// Works on its own copy of the values. They come back unchanged unless their Properties mention
// texture_file; then the contents are unpacked, their asset is given to the function with the
// path, and the result is packed into the same field.
KUxStyleValues ChangePictures(KUxStyleValues values, const std::wstring& path, ChangeFiles change)
{
    constexpr wchar_t kContents[] = L"Properties";
    const auto text = values.find(kContents);
    if (text == values.end() || text->second.find(L"texture_file") == std::wstring::npos)
        return values;
    KUxAssetContents contents;
    KUxStyleFieldReader reader(values);
    reader(kContents, contents);
    if (reader.HasFailed())
        return values; // whoever takes it says what is wrong
    contents.data = change(path, MakeCounted<morvanta::platform::assets::IAssetInstance>(contents.data))->GetData();
    KUxStyleFieldWriter writer(values);
    writer(kContents, contents);
    return values;
}
} // namespace

JAxResult KUxStyleRecords::Read(const std::wstring& path, std::vector<KUxStyleRecord>& records, KUxLibraryHead* library)
{
    const JAxResult broken(MSG_KU_BROKEN_STYLES, {path});
    KUxXmlElement root;
    if (!root.load(path) || root.GetName() != L"Styles")
        return broken;
    const KUxStyleValues head(root.GetAttributes().begin(), root.GetAttributes().end());
    KUxStyleFieldReader reader(head);
    uint32_t version = 0; // also where somebody has written the file himself, without one
    reader(L"Version", version);
    // Without the attribute the version stays 0 and passes like 1. A 2 is refused before the
    // styles are looked at, since this code can't know what they mean there.
    if (version > kVersion)
        return JAxResult(MSG_KU_NEWER_STYLES, {path});
    if (reader.HasFailed())
        return broken;
    std::vector<KUxStyleRecord> read;
    // A Category element has no children, so the inner loop passes over it. The categories are
    // gathered after the styles, and only for a caller who wants the library's head.
    for (const KUxXmlElement& collection : root.GetChildren())
        for (const KUxXmlElement& style : collection.GetChildren()) {
            KUxStyleValues values(style.GetAttributes().begin(), style.GetAttributes().end());
            const std::wstring name = style.attribute_value(L"Name");
            // The name has its own member in the record, and SaveTo writes it separately. Left
            // here it would be taken for a field of the style.
            values.erase(L"Name");
            // A name that RepairStyleName would alter is refused: AddStyle would store the
            // repaired form, and the record would no longer name its style.
            if (style.GetName() != L"Style" || name.empty() || name != ZOxStyle::RepairStyleName(name))
                return broken;
            read.emplace_back(ToUtf8(collection.GetName()), name,
                              ChangePictures(std::move(values), path, &KUxTavrineTextureUtil::WithWholeFiles));
        }
    // Handed over only when the whole file has been read, so that after an error the caller's
    // records and library head are what they were.
    records = std::move(read);
    if (!library)
        return {};
    *library = {root.attribute_value(L"Id")};
    for (const KUxXmlElement& each : root.GetChildren())
        if (each.GetName() == KUxLibraryHead::kCategoryField)
            library->categories.push_back(each.attribute_value(L"Name"));
    return {};
}

std::filesystem::file_time_type KUxStyleRecords::TimeOf(const std::wstring& path)
{
    // With an error code a missing file doesn't throw. It gives the earliest time, which callers
    // can tell from a real one.
    std::error_code error;
    const auto time = std::filesystem::last_write_time(ToPath(path), error);
    return error ? std::filesystem::file_time_type::min() : time;
}

bool KUxStyleRecords::IsOfOlderVersion(const std::wstring& path)
{
    KUxXmlElement root;
    return root.load(path) && root.GetName() == L"Styles" && !root.attribute_exists(L"Version");
}

JAxResult KUxStyleRecords::Write(const std::wstring& path, const std::vector<KUxStyleRecord>& records,
                                 const KUxLibraryHead& library)
{
    // The records may come with their collections mixed, but a collection is one element in the
    // file. The map gathers them and also sets their order, by name; within a collection the
    // styles keep the order of the records.
    std::map<std::string, KUxXmlElement> collections;
    for (const KUxStyleRecord& record : records) {
        KUxXmlElement& collection =
            collections.try_emplace(record.collection, KUxXmlElement(FromUtf8(record.collection))).first->second;
        KUxStyleRecord saved = record;
        saved.values = ChangePictures(record.values, path, &KUxTavrineTextureUtil::WithFilesRelativeTo);
        saved.SaveTo(collection.push_back(KUxXmlElement(L"Style")));
    }
    KUxXmlElement root(L"Styles");
    root[L"Version"] = std::to_wstring(kVersion);
    if (!library.id.empty())
        root[L"Id"] = library.id;
    for (auto& [name, collection] : collections)
        root.push_back(std::move(collection));
    for (const std::wstring& category : library.categories) // what has no children is no collection
        root.push_back(KUxXmlElement(KUxLibraryHead::kCategoryField))[L"Name"] = category;

    return root.save(path) ? JAxResult() : JAxResult(MSG_KU_CANNOT_WRITE_STYLES, {path});
}

JAxResult KUxStyleRecords::Take(const std::vector<KUxStyleRecord>& records, TQuDatabase& database,
                                const std::wstring& path)
{
    for (const KUxStyleRecord& record : records) {
        const TQuRef<ZOxStylesCollection> collection =
            KUxStylesManager::Of(database).GetStylesCollection(record.collection);
        // Searches the database's own styles alone. With the default filter a style of the library
        // could be found instead, and SetValues would overwrite it there.
        TQuRef<ZOxStyle> style = collection ? collection->GetStyleByName(record.name, StylesOfDocument) : nullptr;
        if (collection && !style)
            style = collection->AddStyle(record.name);
        if (!style || !style->SetValues(record.values))
            return JAxResult(MSG_KU_BROKEN_STYLES, {path});
    }
    return {};
}
