#include "KU/Style.h"

#include "KU/GlobalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/StyleUse.h"
#include "KU/StylesManager.h"
#include "MFC/String.h"
#include "tqu/ValueImpl.h"

#include <cwctype>

TQU_HELPER_META_IMPL(ZOxStyle, TQuIDed)

namespace {

constexpr wchar_t kInternalName[] = L"InternalName";

std::vector<KUxStyleClass*>& Classes()
{
    static std::vector<KUxStyleClass*> classes;
    return classes;
}

} // namespace

bool KUxStyleLink::Names(const KUxStyleLink& other) const
{
    return collection == other.collection && ZOxStylesCollection::CaseInsensitiveCompare(name, other.name) == 0;
}

// --- Classes of styles -----------------------------------------------------------------------------------------------

KUxStyleClass::KUxStyleClass(std::string collection, JAxStringResource title, Create create)
    : collection(std::move(collection)), title(title), create(create)
{
    Classes().push_back(this);
    std::ranges::sort(Classes(), {}, &KUxStyleClass::collection);
}

KUxStyleClass::~KUxStyleClass()
{
    std::erase(Classes(), this);
    KUxGlobalStylesManager::GetInstance().Unload(); // it may have styles of the class, whose module goes now
}

const KUxStyleClass* KUxStyleClass::Find(std::string_view collection)
{
    const auto found = std::ranges::find(Classes(), collection, &KUxStyleClass::collection);
    return found == Classes().end() ? nullptr : *found;
}

std::vector<const KUxStyleClass*> KUxStyleClass::GetAll()
{
    return {Classes().begin(), Classes().end()};
}

// --- Styles ----------------------------------------------------------------------------------------------------------

ZOxStyle::ZOxStyle()
    : m_name(this, {}, "name"), m_description(this, {}, "description"), m_internalName(this, {}, "internalName"),
      m_purgePolicy(this, AutomaticPurge, "purgePolicy"), m_inStep(this, {}, "inStep")
{
}

ZOxStyle::~ZOxStyle() = default;

TQuRef<ZOxStylesCollection> ZOxStyle::GetOwningCollection() const
{
    const TQuDatabase* database = TQu::DatabaseOf(this);
    const KUxStylesManager* manager = database ? KUxStylesManager::Find(*database) : nullptr;
    return manager ? manager->FindStylesCollection(GetCollectionName()) : nullptr;
}

KUxStyleValues ZOxStyle::GetValues() const
{
    KUxStyleValues values{{kDescription, m_description}, {kInternalName, m_internalName}};
    WriteFields(values);
    return values;
}

bool ZOxStyle::SetValues(const KUxStyleValues& values)
{
    if (!ReadFields(values))
        return false;
    if (const auto found = values.find(kDescription); found != values.end())
        m_description = found->second;
    if (const auto found = values.find(kInternalName); found != values.end())
        m_internalName = found->second;
    return true;
}

std::wstring ZOxStyle::RepairStyleName(std::wstring name)
{
    std::ranges::replace_if(
        name, [](wchar_t c) { return std::iswcntrl(c); }, L' ');
    return CString(name).Trim();
}

// --- What it uses, and what uses it ----------------------------------------------------------------------------------

std::vector<KUxStyleLink> ZOxStyle::GetLinks() const
{
    std::vector<KUxStyleLink> links;
    for (const KUxStyleLink& link : FindLinks())
        if (!link.name.empty() && std::ranges::none_of(links, [&](const auto& known) { return known.Names(link); }))
            links.push_back(link);
    return links;
}

std::vector<TQuRef<ZOxStyle>> ZOxStyle::GetSubStyles() const
{
    std::vector<TQuRef<ZOxStyle>> styles;
    if (const TQuDatabase* database = TQu::DatabaseOf(this))
        for (const KUxStyleLink& link : GetLinks())
            if (const TQuRef<ZOxStyle> style = KUxStylesManager::FindStyle(*database, link))
                styles.push_back(style);
    return styles;
}

std::vector<TQuRef<ZOxStyle>> ZOxStyle::GetUsers() const
{
    std::vector<TQuRef<ZOxStyle>> users;
    const KUxStyleLink self{GetCollectionName(), m_name};
    const TQuDatabase* database = TQu::DatabaseOf(this);
    if (const KUxStylesManager* manager = database ? KUxStylesManager::Find(*database) : nullptr)
        for (const TQuRef<ZOxStylesCollection>& collection : manager->GetAllCollections())
            for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
                if (std::ranges::any_of(style->FindLinks(), [&](const auto& link) { return link.Names(self); }))
                    users.push_back(style);
    return users;
}

// --- Document and library --------------------------------------------------------------------------------------------

namespace {
// Fields that came later than one of the two don't count.
bool AreSame(const KUxStyleValues& one, const KUxStyleValues& other)
{
    return std::ranges::all_of(one, [&](const auto& field) {
        const auto found = other.find(field.first);
        return found == other.end() || found->second == field.second ||
               field.first == ZOxTavrineStyleBase::kLibraryField;
    });
}
} // namespace

TQuRef<ZOxStyle> ZOxStyle::FindInLibrary(std::wstring_view materialLibrary) const
{
    if (const auto* material = dynamic_cast<const ZOxTavrineStyleBase*>(this); material && materialLibrary.empty())
        materialLibrary = material->GetTavrineLibraryId();
    const TQuRef<ZOxStylesCollection> library =
        KUxGlobalStylesManager::GetInstance().GetStylesCollection(GetCollectionName(), materialLibrary);
    return library ? library->GetStyleByName(m_name.Get()) : nullptr;
}

bool ZOxStyle::IsCached() const
{
    const TQuDatabase* database = TQu::DatabaseOf(this);
    return database && !KUxGlobalStylesManager::GetInstance().IsOfLibrary(*database);
}

bool ZOxStyle::IsDeleteable() const
{
    return IsCached() && GetPurgeCheck() != Used;
}

ZOxStyle::EReferenceStatus ZOxStyle::GetReferenceStatus(std::wstring_view materialLibrary) const
{
    if (!IsCached())
        return OnlyInLibrary;
    return FindInLibrary(materialLibrary) ? InBoth : OnlyInDocument;
}

ZOxStyle::EUpdateStatus ZOxStyle::GetUpdateStatus(std::wstring_view materialLibrary) const
{
    const TQuRef<ZOxStyle> twin = IsCached() ? FindInLibrary(materialLibrary) : nullptr;
    if (!twin)
        return NoChanges;
    const KUxStyleValues own = GetValues(), theirs = twin->GetValues();
    if (AreSame(own, theirs))
        return NoChanges;
    const bool wasInStep = !m_inStep->empty();
    if (wasInStep && AreSame(m_inStep, own))
        return LibraryChanged;
    return wasInStep && AreSame(m_inStep, theirs) ? DocumentChanged : BothChanged;
}

ZOxStyle::EPurgeCheck ZOxStyle::GetPurgeCheck(std::wstring_view materialLibrary) const
{
    const TQuRef<ZOxStylesCollection> collection = GetOwningCollection();
    const QOxStyleUse* use = QOxStyleUse::Of(*this);
    if ((collection && collection->GetDefaultStyle().get() == this) || !GetUsers().empty() || (use && use->Uses(*this)))
        return Used;
    return GetReferenceStatus(materialLibrary) == InBoth && GetUpdateStatus(materialLibrary) == NoChanges
               ? SafeToPurge
               : LostWhenPurged;
}
