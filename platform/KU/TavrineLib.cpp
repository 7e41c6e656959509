/*
 * Keeps libraries of materials and appearances, each of them a file with a copy of its styles in a
 * database of its own. Changes to a library go through Change, which locks the file, loads what
 * others have saved, applies the change to copies and writes the file if something differs. Assets
 * are first put on a waiting list by AddAssetToLibrary and reach the file with Commit. The manager
 * owns the libraries, finds them by id or path, remembers the active ones and tells an observer
 * about some of these events.
 */
#include "KU/TavrineLib.h"

#include "KU/MaterialLook.h"
#include "KU/MaterialStyle.h"
#include "KU/Resources.h"
#include "Windows/System/FileLock.h"
#include "Windows/System/Path.h"
#include "tqu/Unrecorded.h"

// --- One library -----------------------------------------------------------------------------------------------------

KUxTavrineLib::KUxTavrineLib(std::wstring path, std::wstring id, bool isReadOnly)
    : m_path(std::move(path)), m_head{std::move(id)}, m_isReadOnly(isReadOnly)
{
}

std::wstring KUxTavrineLib::GetLibName() const
{
    return FromPath(ToPath(m_path).filename());
}

// Other collections give nothing, and asking for them doesn't make them in the library's database
// either.
TQuRef<ZOxStylesCollection> KUxTavrineLib::GetStylesCollection(std::string_view name)
{
    return KUxTavrineLibManager::HoldsCollection(name) ? KUxStylesManager::Of(m_database).GetStylesCollection(name)
                                                       : nullptr;
}

JAxResult KUxTavrineLib::Load()
{
    // Taken before the file is read. If somebody saves in between, the times differ and
    // Synchronize loads the file again; taken afterwards, that change would be missed. It is also
    // kept when reading fails, so Synchronize reports a damaged file once and not at every call.
    m_time = KUxStyleRecords::TimeOf(m_path);
    std::vector<KUxStyleRecord> records;
    KUxLibraryHead head;
    const JAxResult result = KUxStyleRecords::Read(m_path, records, &head);
    if (result.IsError())
        return result;
    // Checked before anything in memory changes. A library needs an id and may hold nothing but
    // materials and appearances, so an ordinary style definition file is refused here.
    if (head.id.empty() || !std::ranges::all_of(records, [](const KUxStyleRecord& record) {
            return KUxTavrineLibManager::HoldsCollection(record.collection);
        }))
        return JAxResult(MSG_KU_BROKEN_STYLES, {m_path});
    m_head = std::move(head);
    m_categories.clear();
    // The categories are kept beside the styles, by collection and name, and Write puts them back
    // into the records.
    for (const KUxStyleRecord& record : records)
        if (const auto category = record.values.find(KUxLibraryHead::kCategoryField); category != record.values.end())
            m_categories[{record.collection, record.name}] = category->second;
    const TQuUnrecorded unrecorded;
    // Take adds and updates but doesn't remove, so styles that the file no longer has must go
    // first. GetAllStyles returns a list of its own, which makes it possible to remove from the
    // collection inside the loop.
    for (const TQuRef<ZOxStylesCollection>& collection : KUxStylesManager::Of(m_database).GetAllCollections())
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            if (std::ranges::none_of(records, [own = KUxStyleRecord(*style)](const KUxStyleRecord& record) {
                    return record.IsOfSameStyle(own);
                }))
                collection->RemoveStyle(style); // somebody has put an earlier file there
    return KUxStyleRecords::Take(records, m_database, m_path);
}

// Takes over what others have saved into the file, and keeps them from it until the change is there too.
JAxResult KUxTavrineLib::Change(const std::function<JAxResult(KUxLibraryHead&, Categories&)>& change)
{
    // Held until the end of the method, over loading, changing and writing. Without it two users
    // could load the same state, and the later one to write would drop the other's change. A
    // library that is read-only isn't written, so its path isn't given to the lock.
    const FileLock lock(m_isReadOnly ? std::filesystem::path() : ToPath(m_path));
    std::error_code error;
    // If the file is gone, the change starts from what is in memory, and writing makes the file
    // anew.
    JAxResult result = std::filesystem::exists(ToPath(m_path), error) ? Load() : JAxResult();
    // The change works on copies. When it is refused or writing fails, the members still say what
    // was loaded.
    KUxLibraryHead head = m_head;
    Categories categories = m_categories;
    if (result.IsOk())
        result = change(head, categories);
    // A change that alters nothing doesn't touch the file, so others have no reason to load it
    // again. Assets that wait to be added are reason enough to write, whichever method has called.
    const bool isChanged = !m_added.empty() || head.categories != m_head.categories || categories != m_categories;
    return result.IsOk() && isChanged ? Write(head, categories) : result;
}

// Gives the definitions of those styles that have an asset; a style without one is passed over.
std::vector<KUxTavrineDefinitionPtr> KUxTavrineLib::GetDefinitions(std::string_view collection)
{
    std::vector<KUxTavrineDefinitionPtr> definitions;
    if (const TQuRef<ZOxStylesCollection> styles = GetStylesCollection(collection))
        for (const TQuRef<ZOxStyle>& style : styles->GetAllStyles())
            if (const KUxTavrineAssetPtr asset = TQuRefCast<ZOxTavrineStyleBase>(style)->GetAsset())
                definitions.push_back(asset->GetDefinition());
    return definitions;
}

// The caller gets a deep copy and may change it without changing the library. Null when the
// collection, the style or its asset is missing.
KUxTavrineAssetPtr KUxTavrineLib::InstantiateAsset(std::string_view collection, std::wstring_view name)
{
    const TQuRef<ZOxStylesCollection> styles = GetStylesCollection(collection);
    const auto style = styles ? TQuRefCast<ZOxTavrineStyleBase>(styles->GetStyleByName(name)) : nullptr;
    const KUxTavrineAssetPtr asset = style ? style->GetAsset() : nullptr;
    return asset ? asset->DeepClone() : nullptr;
}

// Only takes records and puts them on the waiting list; the library's styles and its file change
// with Commit. The records carry the library's id in place of whatever the style had in that
// field.
void KUxTavrineLib::AddAssetToLibrary(const ZOxStyle& style)
{
    const auto recordOf = [&](const ZOxStyle& each) {
        KUxStyleRecord record(each);
        record.values[ZOxTavrineStyleBase::kLibraryField] = m_head.id;
        return record;
    };
    Added added{recordOf(style), {}};
    // What the style uses has to come along, as the library couldn't resolve the link otherwise.
    // Used styles of other collections stay behind, because Load would refuse a file that has
    // them.
    for (const TQuRef<ZOxStyle>& used : style.GetSubStyles())
        if (KUxTavrineLibManager::HoldsCollection(used->GetCollectionName()))
            added.used.push_back(recordOf(*used));
    m_added.push_back(std::move(added));
}

void KUxTavrineLib::AddAssetToLibrary(const KUxTavrineAssetPtr& asset)
{
    // The asset needs a style to be recorded from, and a database for the moment provides it. The
    // record has its own strings and values, so the database may go when the method ends. If
    // AddStyle refuses the asset's name, nothing is added.
    TQuDatabase database;
    const TQuUnrecorded unrecorded;
    const TQuRef<ZOxStylesCollection> collection = KUxStylesManager::Of(database).GetStylesCollection(
        asset->GetAssetType() == KUxTavrineDefs::s_asset_type_appearance ? KUxStylesManager::c_RenderingCollection
                                                                         : KUxStylesManager::c_MaterialCollection);
    if (const auto style = TQuRefCast<ZOxTavrineStyleBase>(collection->AddStyle(asset->GetUIName()))) {
        style->SetAsset(asset);
        AddAssetToLibrary(*style);
    }
}

JAxResult KUxTavrineLib::Commit()
{
    if (m_added.empty())
        return {};
    // The change itself does nothing; the waiting assets alone make Change write.
    JAxResult result = Change([](KUxLibraryHead&, Categories&) { return JAxResult(); });
    // Emptied after a failure too. Whoever wants to try again has to add the assets again.
    m_added.clear();
    return result;
}

// Gives the records that the file should have: the library's own styles, and merged into them
// those that wait. Neither the database nor the waiting list is changed, so a failed write leaves
// nothing to undo.
std::vector<KUxStyleRecord> KUxTavrineLib::WithAdded() const
{
    std::vector<KUxStyleRecord> records;
    if (const KUxStylesManager* const manager = KUxStylesManager::Find(m_database))
        for (const TQuRef<ZOxStylesCollection>& collection : manager->GetAllCollections())
            for (const TQuRef<ZOxStyle>& own : collection->GetAllStyles())
                records.emplace_back(*own);
    const auto find = [&](const KUxStyleRecord& wanted) {
        return std::ranges::find_if(records,
                                    [&](const KUxStyleRecord& record) { return record.IsOfSameStyle(wanted); });
    };
    const auto put = [&](const KUxStyleRecord& record) {
        if (const auto same = find(record); same != records.end())
            *same = record;
        else
            records.push_back(record);
    };
    for (const Added& added : m_added) {
        KUxStyleRecord style = added.style;
        for (KUxStyleRecord used : added.used) {
            const std::wstring name = used.name;
            auto same = find(used);
            // A used style must not replace another of the same name, as other materials may
            // depend on that one. If the library has a different Oak, the new one becomes Oak(1),
            // or Oak(2) if Oak(1) is there and differs as well. The search also stops at one with
            // the same look, which is then shared instead of stored twice.
            for (int number = 1; same != records.end() && !KUxMaterialLook::AreSame(same->values, used.values);
                 same = find(used))
                used.name = name + L"(" + std::to_wstring(number++) + L")";
            // The link has to follow the name that was found, or the style would show the
            // library's other look.
            style.values[KUxMaterialLook::kAppearanceField] = used.name;
            if (same == records.end())
                records.push_back(used);
        }
        // The style itself, unlike those it uses, replaces the library's style of the same name.
        put(style);
    }
    return records;
}

// With all that was added.
JAxResult KUxTavrineLib::Write(const KUxLibraryHead& head, const Categories& categories)
{
    if (m_isReadOnly)
        return JAxResult(MSG_KU_CANNOT_WRITE_STYLES, {m_path});
    std::vector<KUxStyleRecord> records = WithAdded();
    // The categories come from the argument, which has the change that is being written;
    // m_categories is still the former state.
    for (KUxStyleRecord& record : records)
        if (const auto category = categories.find({record.collection, record.name}); category != categories.end())
            record.values[KUxLibraryHead::kCategoryField] = category->second;
    // The file comes first and the members follow only when it is written, so memory doesn't get
    // ahead of the file.
    const JAxResult result = KUxStyleRecords::Write(m_path, records, head);
    if (result.IsError())
        return result;
    // Noted after writing, so that Synchronize doesn't take the library's own change for somebody
    // else's.
    m_time = KUxStyleRecords::TimeOf(m_path);
    m_head = head;
    m_categories = categories;
    const TQuUnrecorded unrecorded;
    // Brings the added styles, under the names they were finally given, into the library's
    // database as well.
    return KUxStyleRecords::Take(records, m_database, m_path);
}

// --- Categories ------------------------------------------------------------------------------------------------------

std::wstring KUxTavrineLib::GetCategoryOf(std::string_view collection, std::wstring_view name) const
{
    // An empty text says that the style is in no category, which is also how PutInto is told to
    // take it out of one.
    const auto found = m_categories.find({std::string(collection), std::wstring(name)});
    return found == m_categories.end() ? std::wstring() : found->second;
}

namespace {
// A name is taken when it differs from a known one in case alone: with Wood there, wood is
// refused. The empty name is refused because it stands for no category.
JAxResult CheckNewCategory(const KUxLibraryHead& head, const std::wstring& name)
{
    const bool isTaken = std::ranges::any_of(head.categories, [&](const std::wstring& known) {
        return ZOxStylesCollection::CaseInsensitiveCompare(known, name) == 0;
    });
    return name.empty() || isTaken ? JAxResult(MSG_KU_CATEGORY_NAME, {name}) : JAxResult();
}

// A colleague may have renamed or deleted it.
JAxResult CheckCategory(const KUxLibraryHead& head, const std::wstring& name)
{
    return std::ranges::count(head.categories, name) ? JAxResult() : JAxResult(MSG_KU_NO_CATEGORY, {name});
}
} // namespace

JAxResult KUxTavrineLib::CreateCategory(const std::wstring& name)
{
    // The check runs inside the change, after the file has been loaded, so it also sees categories
    // that others have made meanwhile.
    return Change([&](KUxLibraryHead& head, Categories&) {
        const JAxResult result = CheckNewCategory(head, name);
        if (result.IsOk())
            head.categories.push_back(name);
        return result;
    });
}

JAxResult KUxTavrineLib::RenameCategory(const std::wstring& name, const std::wstring& newName)
{
    return Change([&](KUxLibraryHead& head, Categories& categories) {
        JAxResult result = CheckCategory(head, name);
        // Renaming to the same name passes without the check, which would find the category
        // itself. Nothing differs then, and the file isn't written.
        if (result.IsOk() && name != newName)
            result = CheckNewCategory(head, newName);
        if (result.IsError())
            return result;
        // The list of the head and the entries of the styles both hold the name as text, so both
        // have to change together.
        std::ranges::replace(head.categories, name, newName);
        for (auto& [asset, category] : categories)
            if (category == name)
                category = newName;
        return result;
    });
}

JAxResult KUxTavrineLib::DeleteCategory(const std::wstring& name)
{
    // The styles stay in the library and merely lose their category. A name that is already gone
    // isn't an error: nothing differs, and nothing is written.
    return Change([&](KUxLibraryHead& head, Categories& categories) {
        std::erase(head.categories, name);
        std::erase_if(categories, [&](const auto& each) { return each.second == name; });
        return JAxResult();
    });
}

JAxResult KUxTavrineLib::PutInto(const std::wstring& category, std::string_view collection, const std::wstring& name)
{
    return Change([&](KUxLibraryHead& head, Categories& categories) {
        // An empty category takes the style out of the one it is in. Any other must be in the
        // head, since an entry for an unknown one would name a category that the library doesn't
        // list.
        if (category.empty()) {
            categories.erase({std::string(collection), name});
            return JAxResult();
        }
        const JAxResult result = CheckCategory(head, category);
        if (result.IsOk())
            categories[{std::string(collection), name}] = category;
        return result;
    });
}

// --- All of them -----------------------------------------------------------------------------------------------------

KUxTavrineLibManager& KUxTavrineLibManager::GetTavrineLibManager()
{
    static KUxTavrineLibManager& manager = *new KUxTavrineLibManager; // classes of styles unregister at the end
    return manager;
}

// The one rule for what a library may hold. Load, GetStylesCollection and AddAssetToLibrary all
// ask here, so they agree on it.
bool KUxTavrineLibManager::HoldsCollection(std::string_view name)
{
    return name == KUxStylesManager::c_MaterialCollection || name == KUxStylesManager::c_RenderingCollection;
}

// The libraries still belong to the manager. The pointers end with RemoveTavrineLib and
// UnloadLibs, and also when CreateTavrineLib replaces the library of the same path.
std::vector<KUxTavrineLib*> KUxTavrineLibManager::GetAllTavrineLibs() const
{
    std::vector<KUxTavrineLib*> libraries;
    for (const std::unique_ptr<KUxTavrineLib>& library : m_libraries)
        libraries.push_back(library.get());
    return libraries;
}

KUxTavrineLib* KUxTavrineLibManager::FindTavrineLib(std::wstring_view id) const
{
    const auto found =
        std::ranges::find(m_libraries, id, [](const auto& each) -> std::wstring_view { return each->GetLibraryId(); });
    return found == m_libraries.end() ? nullptr : found->get();
}

// Compares the paths as text, so two spellings of one path count as two libraries.
KUxTavrineLib* KUxTavrineLibManager::FindTavrineLibByPath(std::wstring_view path) const
{
    const auto found =
        std::ranges::find(m_libraries, path, [](const auto& each) -> std::wstring_view { return each->m_path; });
    return found == m_libraries.end() ? nullptr : found->get();
}

bool KUxTavrineLibManager::Owns(const TQuDatabase& database) const
{
    return std::ranges::any_of(m_libraries, [&](const auto& each) { return each->Owns(database); });
}

KUxTavrineLib* KUxTavrineLibManager::Add(std::unique_ptr<KUxTavrineLib> library, const JAxResult& result,
                                         JAxResult* taken)
{
    // A caller who passes a place for the result deals with errors himself; otherwise the result
    // is posted here.
    if (taken)
        *taken = result;
    else if (result.IsError())
        result.PostResult();
    // On an error the library is destroyed with the argument and doesn't enter the list.
    if (result.IsError())
        return nullptr;
    KUxTavrineLib* const added = m_libraries.emplace_back(std::move(library)).get();
    if (m_observer)
        m_observer->OnOpened(*added);
    return added;
}

KUxTavrineLib* KUxTavrineLibManager::LoadTavrineLibByPath(const std::wstring& path, bool isReadOnly, JAxResult* result)
{
    // A library that is already open is returned as it stands. The file isn't read again,
    // isReadOnly has no effect, and result keeps what the caller had in it.
    if (KUxTavrineLib* const known = FindTavrineLibByPath(path))
        return known;
    auto library = std::make_unique<KUxTavrineLib>(path, std::wstring(), isReadOnly);
    const JAxResult loaded = library->Load();
    return Add(std::move(library), loaded, result);
}

KUxTavrineLib* KUxTavrineLibManager::CreateTavrineLib(const std::wstring& path, const std::wstring& id,
                                                      JAxResult* result)
{
    auto library = std::make_unique<KUxTavrineLib>(path, id, false);
    // Writes a library without styles, which has nothing but its id. Only when that succeeds does
    // a former library of the same path give way.
    const JAxResult written = KUxStyleRecords::Write(path, {}, {id});
    if (const KUxTavrineLib* const former = written.IsOk() ? FindTavrineLibByPath(path) : nullptr) {
        // The choices move to the new library before the former is destroyed, or they would point
        // to nothing. The address stays valid, as moving the unique_ptr into the list doesn't move
        // the library.
        for (KUxTavrineLib** const chosen : {&m_activeMaterials, &m_activeAppearances, &m_favorite})
            if (*chosen == former) // somebody has deleted its file
                *chosen = library.get();
        std::erase_if(m_libraries, [&](const auto& each) { return each.get() == former; });
    }
    return Add(std::move(library), written, result);
}

void KUxTavrineLibManager::RemoveTavrineLib(KUxTavrineLib& library)
{
    const auto replace = [&](KUxTavrineLib*& chosen, bool (*isOfApplication)(std::wstring_view)) {
        if (chosen != &library)
            return;
        // The choice falls back to the application's own library for that purpose. If that is the
        // one being removed, or isn't open, there is no active library afterwards.
        const auto found =
            std::ranges::find_if(m_libraries, [&](const auto& each) { return isOfApplication(each->m_path); });
        chosen = found == m_libraries.end() || found->get() == &library ? nullptr : found->get();
    };
    replace(m_activeMaterials, KUxTavrineLibPathUtil::IsMorvantaPhysicalTavrineLibrary);
    replace(m_activeAppearances, KUxTavrineLibPathUtil::IsSystemAppearanceTavrineLibrary);
    if (m_favorite == &library)
        m_favorite = nullptr;
    // Told after the choices have been replaced but before the library is destroyed, so the
    // observer can still use the reference. It is invalid once this method ends.
    if (m_observer)
        m_observer->OnRemoved(library);
    std::erase_if(m_libraries, [&](const auto& each) { return each.get() == &library; });
}

void KUxTavrineLibManager::UnloadLibs()
{
    // The choices point into the list and have to be dropped along with it.
    m_activeMaterials = m_activeAppearances = m_favorite = nullptr;
    m_libraries.clear();
}

bool KUxTavrineLibManager::Synchronize()
{
    bool hasChanged = false;
    for (const std::unique_ptr<KUxTavrineLib>& library : m_libraries)
        if (const auto time = KUxStyleRecords::TimeOf(library->m_path);
            time != library->m_time && time != std::filesystem::file_time_type::min()) {
            library->Load().PostResult(); // a damaged file leaves the library as it was
            hasChanged = true;
        }
    return hasChanged;
}

KUxTavrineLib* KUxTavrineLibManager::GetActiveLib(std::string_view collection) const
{
    // Whatever isn't the collection of appearances is answered with the library of materials.
    return collection == KUxStylesManager::c_RenderingCollection ? m_activeAppearances : m_activeMaterials;
}

void KUxTavrineLibManager::SetActiveLib(std::string_view collection, KUxTavrineLib* library)
{
    (collection == KUxStylesManager::c_RenderingCollection ? m_activeAppearances : m_activeMaterials) = library;
    // The observer is told after the change, so if it asks GetActiveLib it gets the new one. Null
    // is passed on when no library is active any more.
    if (m_observer)
        m_observer->OnActivated(collection, library);
}

void KUxTavrineLibManager::SetActiveLib(KUxTavrineLib* library)
{
    // Sets both choices at once and, unlike the method above, doesn't tell the observer.
    m_activeMaterials = m_activeAppearances = library;
}

// --- Those of the application ----------------------------------------------------------------------------------------

namespace {
// Compares the file name without folder and extension, and without case. It has to match as a
// whole, so MorvantaPhysicalAdvanced isn't taken for MorvantaPhysical.
bool HasName(std::wstring_view path, std::wstring_view name)
{
    return ZOxStylesCollection::CaseInsensitiveCompare(FromPath(ToPath(path).stem()), name) == 0;
}
} // namespace

// RemoveTavrineLib uses this to find the library that takes over as the active one for materials.
bool KUxTavrineLibPathUtil::IsMorvantaPhysicalTavrineLibrary(std::wstring_view path)
{
    return HasName(path, L"MorvantaPhysical");
}

// The counterpart for appearances when the active library is removed.
bool KUxTavrineLibPathUtil::IsSystemAppearanceTavrineLibrary(std::wstring_view path)
{
    return HasName(path, L"SystemAppearance");
}

bool KUxTavrineLibPathUtil::IsMorvantaPhysicalAdvancedLibrary(std::wstring_view path)
{
    return HasName(path, L"MorvantaPhysicalAdvanced");
}

bool KUxTavrineLibPathUtil::IsSystemAppearanceAdvancedLibrary(std::wstring_view path)
{
    return HasName(path, L"SystemAppearanceAdvanced");
}

bool KUxTavrineLibPathUtil::IsSystemPhysicalTavrineLibrary(std::wstring_view path)
{
    return HasName(path, L"SystemPhysical");
}
