/*
 * Keeps the collections of styles of a database in a helper on its main segment. Find and
 * FindStylesCollection only look, while Of and GetStylesCollection make what isn't there yet and
 * do so outside of undo. FindStyle follows a link without making anything, and ExportStyle writes
 * styles together with those they use.
 */
#include "KU/StylesManager.h"

#include "KU/GlobalStylesManager.h"
#include "KU/StyleRecords.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KUxStylesManager, TQuIDed)

KUxStylesManager::KUxStylesManager() : m_collections(this, "collections") {}

KUxStylesManager::~KUxStylesManager() = default;

const KUxStylesManager* KUxStylesManager::Find(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KUxStylesManager>().get();
}

KUxStylesManager& KUxStylesManager::Of(TQuDatabase& database)
{
    if (const TQuRef<KUxStylesManager> manager = database.MainSegment().FindHelper<KUxStylesManager>())
        return *manager;
    const TQuUnrecorded unrecorded; // a question changes nothing, and undo leaves the empty manager alone
    return *TQuNew<KUxStylesManager>(database.MainSegment());
}

TQuRef<ZOxStylesCollection> KUxStylesManager::FindStylesCollection(std::string_view name) const
{
    const auto found = std::ranges::find(m_collections, name,
                                         [](const auto& each) { return std::string_view(each->GetInternalName()); });
    return found == m_collections.end() ? nullptr : *found;
}

TQuRef<ZOxStylesCollection> KUxStylesManager::GetStylesCollection(std::string_view name)
{
    const TQuRef<ZOxStylesCollection> collection = FindStylesCollection(name);
    // A name that no class of styles has gives nothing and makes nothing. For a known one the
    // missing collections of all classes are made below, and those already there stay.
    if (collection || !KUxStyleClass::Find(name))
        return collection;
    // All at once, so that it doesn't matter later who has asked for which.
    const TQuUnrecorded unrecorded;
    for (const KUxStyleClass* each : KUxStyleClass::GetAll())
        if (!FindStylesCollection(each->collection)) {
            const auto made = TQuNew<ZOxStylesCollection>(*GetSegment());
            made->m_name = each->collection;
            m_collections.push_back(made);
        }
    return FindStylesCollection(name);
}

TQuRef<ZOxStyle> KUxStylesManager::FindStyle(const TQuDatabase& database, const KUxStyleLink& link, int filter)
{
    const KUxStylesManager* manager = Find(database);
    const TQuRef<ZOxStylesCollection> collection = manager ? manager->FindStylesCollection(link.collection) : nullptr;
    // An existing collection reaches into the library by itself as the filter says. The way below
    // is for a document without such a collection, which would otherwise miss the library's
    // styles.
    if (collection)
        return collection->GetStyleByName(link.name, filter);
    const TQuRef<ZOxStylesCollection> library =
        filter == StylesOfDocument ? nullptr
                                   : KUxGlobalStylesManager::GetInstance().GetStylesCollection(link.collection);
    return library ? library->GetStyleByName(link.name) : nullptr;
}

JAxResult KUxStylesManager::ExportStyle(const std::vector<TQuRef<ZOxStyle>>& styles, const std::wstring& path)
{
    std::vector<TQuRef<ZOxStyle>> all = styles;
    std::vector<KUxStyleRecord> records;
    // The list grows while it is walked, hence the index. If A is chosen, A uses B and B uses C,
    // it becomes A, B, C, and B and C are marked as only used because their index isn't below 1.
    // Styles already in the list aren't added again, so the walk ends even when styles use each
    // other in a circle.
    for (size_t i = 0; i < all.size(); ++i) {
        if (records.emplace_back(*all[i]); i >= styles.size())
            records.back().values[KUxStyleRecord::kOnlyUsedField] = L"1";
        for (const TQuRef<ZOxStyle>& style : all[i]->GetSubStyles())
            if (!std::ranges::count(all, style))
                all.push_back(style);
    }
    return KUxStyleRecords::Write(path, records);
}
