/*
 * Loads named styles from one XML file per collection in a folder, and saves them there. A
 * collection is read when first asked for, into a database that all of them share, and m_files
 * remembers the time and the result of that reading. When a file's time has changed, everything is
 * dropped and read again on demand. Collections that the material libraries hold are passed on to
 * their manager and are never saved here.
 */
#include "KU/GlobalStylesManager.h"

#include "KU/Resources.h"
#include "KU/StyleRecords.h"
#include "KU/TavrineLib.h"
#include "Windows/System/FileLock.h"
#include "Windows/System/Path.h"
#include "tqu/Unrecorded.h"

KUxGlobalStylesManager& KUxGlobalStylesManager::GetInstance()
{
    static KUxGlobalStylesManager& manager = *new KUxGlobalStylesManager; // classes of styles unregister at the end
    return manager;
}

void KUxGlobalStylesManager::SetFolder(const std::wstring& folder)
{
    Unload();
    m_folder = folder;
}

void KUxGlobalStylesManager::Unload()
{
    // Both must go together: an entry left in m_files would make GetStylesCollection take the
    // empty collection of a new database for a loaded one.
    m_files.clear();
    m_database.reset();
}

std::wstring KUxGlobalStylesManager::PathOf(std::string_view collection) const
{
    return FromPath(ToPath(m_folder) / (std::string(collection) + ".xml"));
}

bool KUxGlobalStylesManager::IsOfLibrary(const TQuDatabase& database) const
{
    return m_database.get() == &database || KUxTavrineLibManager::GetTavrineLibManager().Owns(database);
}

bool KUxGlobalStylesManager::WillMigrate() const
{
    return !m_folder.empty() && std::ranges::any_of(KUxStyleClass::GetAll(), [&](const KUxStyleClass* each) {
        return KUxStyleRecords::IsOfOlderVersion(PathOf(each->collection));
    });
}

bool KUxGlobalStylesManager::CollectionsInSync() const
{
    // Looks only at collections already asked for; with none loaded the answer is true.
    return std::ranges::all_of(
        m_files, [&](const auto& each) { return each.second.time == KUxStyleRecords::TimeOf(PathOf(each.first)); });
}

bool KUxGlobalStylesManager::Synchronize()
{
    const bool isInSync = CollectionsInSync();
    if (!isInSync)
        Unload();
    // The libraries' Synchronize stands first so that it runs even when the answer is already
    // known to be true.
    return KUxTavrineLibManager::GetTavrineLibManager().Synchronize() || !isInSync;
}

TQuRef<ZOxStylesCollection> KUxGlobalStylesManager::GetStylesCollection(std::string_view name,
                                                                        std::wstring_view materialLibrary)
{
    if (KUxTavrineLibManager::HoldsCollection(name)) {
        const KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
        KUxTavrineLib* library =
            materialLibrary.empty() ? manager.GetActiveLib(name) : manager.FindTavrineLib(materialLibrary);
        return library ? library->GetStylesCollection(name) : nullptr;
    }
    if (m_folder.empty() || !KUxStyleClass::Find(name))
        return {};
    const TQuUnrecorded unrecorded;
    if (!m_database)
        m_database = std::make_unique<TQuDatabase>();
    TQuRef<ZOxStylesCollection> collection = KUxStylesManager::Of(*m_database).GetStylesCollection(name);
    if (m_files.contains(name))
        return collection;

    const std::wstring path = PathOf(name);
    // The entry is made before reading, so a missing or faulty file isn't tried again at each
    // call, only after Unload.
    File& file = m_files[std::string(name)];
    file.time = KUxStyleRecords::TimeOf(path);
    if (file.time == std::filesystem::file_time_type::min())
        return collection;
    std::vector<KUxStyleRecord> records;
    file.result = KUxStyleRecords::Read(path, records);
    // A file may fill only the collection that it is named after.
    std::erase_if(records, [&](const KUxStyleRecord& record) { return record.collection != name; });
    if (file.result.IsOk())
        file.result = KUxStyleRecords::Take(records, *m_database, path);
    // A failure can come after some styles were taken, so the collection is emptied rather than
    // left half filled.
    if (file.result.IsError()) {
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            collection->RemoveStyle(style);
        file.result.PostResult();
    }
    return collection;
}

std::vector<TQuRef<ZOxStylesCollection>> KUxGlobalStylesManager::GetStylesCollections(std::string_view name)
{
    std::vector<TQuRef<ZOxStylesCollection>> collections;
    const auto add = [&](const TQuRef<ZOxStylesCollection>& collection) {
        // The active library comes first and turns up again among all libraries, hence the check
        // for duplicates.
        if (collection && !std::ranges::count(collections, collection))
            collections.push_back(collection);
    };
    add(GetStylesCollection(name));
    if (KUxTavrineLibManager::HoldsCollection(name))
        for (KUxTavrineLib* const library : KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs())
            add(library->GetStylesCollection(name));
    return collections;
}

JAxResult KUxGlobalStylesManager::SaveStyles(const std::vector<TQuRef<ZOxStyle>>& styles)
{
    if (m_folder.empty())
        return JAxResult(MSG_KU_NO_STYLE_LIBRARY);
    // The values are copied out first, because the styles may live in the database that Unload
    // destroys below.
    std::vector<KUxStyleRecord> taken;
    for (const TQuRef<ZOxStyle>& style : styles)
        if (!KUxTavrineLibManager::HoldsCollection(style->GetCollectionName()))
            taken.emplace_back(*style);
    const FileLock lock(ToPath(m_folder) / "Styles"); // until they are saved nobody else reads or writes any for that
    if (!CollectionsInSync())
        Unload(); // another session has saved styles too
    std::map<std::string, std::vector<KUxStyleRecord>> collections;
    for (const KUxStyleRecord& saved : taken) {
        const TQuRef<ZOxStylesCollection> collection = GetStylesCollection(saved.collection);
        // Stops before anything is written: saving over a file that couldn't be read would lose
        // its styles.
        if (m_files[saved.collection].result.IsError())
            return m_files[saved.collection].result;
        std::vector<KUxStyleRecord>& records = collections[saved.collection];
        // The first style for a collection brings in all that it already has, since the file is
        // written from this list.
        if (records.empty())
            for (const TQuRef<ZOxStyle>& each : collection->GetAllStyles())
                records.emplace_back(*each);
        const auto same = std::ranges::find_if(records, [&](const KUxStyleRecord& record) {
            return ZOxStylesCollection::CaseInsensitiveCompare(record.name, saved.name) == 0;
        });
        // Saving "Steel" where "steel" exists replaces its values and keeps the old spelling.
        if (same == records.end())
            records.push_back(saved);
        else
            same->values = saved.values;
    }

    const TQuUnrecorded unrecorded;
    for (const auto& [name, records] : collections) {
        const std::wstring path = PathOf(name);
        // An error ends the loop, but collections written before it stay saved.
        if (JAxResult result = KUxStyleRecords::Write(path, records); result.IsError())
            return result;
        KUxStyleRecords::Take(records, *m_database, path);
        // With the new time noted, our own writing isn't mistaken for another session's.
        m_files[name].time = KUxStyleRecords::TimeOf(path);
    }
    return {};
}
