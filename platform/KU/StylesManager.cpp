#include "KU/StylesManager.h"

#include "KU/GlobalStylesManager.h"
#include "KU/StyleRecords.h"
#include "tqu/ReservedIds.h"
#include "tqu/Unrecorded.h"

TQU_META_IMPL(KUxStylesManager, TQuIDed)

namespace {
constexpr uint32_t kObjectId = TQuSegment::kFirstFixedId + 0x30;
}

KUxStylesManager::KUxStylesManager() : m_collections(this, "collections") {}

KUxStylesManager::~KUxStylesManager() = default;

const KUxStylesManager* KUxStylesManager::Find(const TQuDatabase& database)
{
    return TQuRefCast<KUxStylesManager>(database.MainSegment().Find(kObjectId)).get();
}

KUxStylesManager& KUxStylesManager::Of(TQuDatabase& database)
{
    if (const TQuRef<KUxStylesManager> manager = TQuRefCast<KUxStylesManager>(database.MainSegment().Find(kObjectId)))
        return *manager;
    const TQuUnrecorded unrecorded; // a question changes nothing, and undo leaves the empty manager alone
    return *TQuNewFixed<KUxStylesManager>(database.MainSegment(), kObjectId);
}

TQuRef<ZOxStylesCollection> KUxStylesManager::FindStylesCollection(std::string_view name) const
{
    const auto found = std::ranges::find(m_collections, name,
                                         [](const auto& each) { return std::string_view(each->GetInternalName()); });
    return found == m_collections.end() ? nullptr : *found;
}

TQuRef<ZOxStylesCollection> KUxStylesManager::GetStylesCollection(std::string_view name)
{
    TQuRef<ZOxStylesCollection> collection = FindStylesCollection(name);
    if (collection || !KUxStyleClass::Find(name))
        return collection;
    const TQuUnrecorded unrecorded;
    collection =
        TQuNewFixed<ZOxStylesCollection>(*GetSegment(), kFirstStylesCollectionId + uint32_t(m_collections.size()));
    collection->m_name = std::string(name);
    m_collections.push_back(collection);
    return collection;
}

TQuRef<ZOxStyle> KUxStylesManager::FindStyle(const TQuDatabase& database, const KUxStyleLink& link, int filter)
{
    const KUxStylesManager* manager = Find(database);
    const TQuRef<ZOxStylesCollection> collection = manager ? manager->FindStylesCollection(link.collection) : nullptr;
    if (collection)
        return collection->GetStyleByName(link.name, filter);
    const TQuRef<ZOxStylesCollection> library =
        filter == StylesOfDocument ? nullptr
                                   : KUxGlobalStylesManager::GetInstance().GetStylesCollection(link.collection);
    return library ? library->GetStyleByName(link.name) : nullptr;
}

void KUxStylesManager::OnLoaded()
{
    for (const TQuRef<ZOxStylesCollection>& collection : m_collections)
        m_known.insert(m_known.end(), collection->m_styles.begin(), collection->m_styles.end());
}

uint32_t KUxStylesManager::TakeStyleId()
{
    std::erase_if(m_known, [](const TQuRef<ZOxStyle>& style) { return style.IsGone(); });
    uint32_t id = kFirstStyleId;
    for (const TQuRef<ZOxStyle>& style : m_known)
        id = std::max(id, style.GetObjID() + 1);
    return id;
}

JAxResult KUxStylesManager::ExportStyle(const std::vector<TQuRef<ZOxStyle>>& styles, const std::wstring& path)
{
    std::vector<TQuRef<ZOxStyle>> all = styles;
    std::vector<KUxStyleRecord> records;
    for (size_t i = 0; i < all.size(); ++i) {
        records.emplace_back(*all[i]);
        for (const TQuRef<ZOxStyle>& style : all[i]->GetSubStyles())
            if (!std::ranges::count(all, style))
                all.push_back(style);
    }
    return KUxStyleRecords::Write(path, records);
}
