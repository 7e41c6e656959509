/*
 * Reads, writes and compares styles through their values, a map from field names to texts, so that
 * little here depends on a style's class. GetValues turns a document's line type numbers into
 * named types, and SetValues turns those into numbers of the receiving document. Links are names
 * too, so users are found by searching the document's styles for them. GetUpdateStatus sets a
 * style against its library twin and the values noted in m_inStep; GetPurgeCheck combines that
 * with what uses the style.
 */
#include "KU/Style.h"

#include "KU/DocumentStyles.h"
#include "KU/GlobalStylesManager.h"
#include "KU/MaterialLook.h"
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
    // A static inside the function, because classes register from static objects in various source
    // files, whose order of construction is not fixed.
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

namespace {
// Each document counts its own line types. Among the values they stand with names and dashes instead, so that another
// document, the library and files have the same ones.
bool IsLineType(const std::wstring& field)
{
    return field.ends_with(L"LineType");
}

// A missing field isn't a failure: the reader leaves the value alone, and T{} comes back. Only a
// text that can't be read as a whole gives nullopt, so callers pass fields that they know are
// there.
template <class T> std::optional<T> ReadField(const KUxStyleValues& values, const std::wstring& field)
{
    T value{};
    KUxStyleFieldReader reader(values);
    reader(field.c_str(), value);
    return reader.HasFailed() ? std::nullopt : std::optional(value);
}

void NameLineTypes(KUxStyleValues& values, const TQuDatabase& database)
{
    const TQuRef<KUxDocumentStyles> own = KUxDocumentStyles::Of(database);
    // Runs over a copy, because the loop writes into the values. A number that the document
    // doesn't know stays a number.
    for (const auto& [field, text] : own ? KUxStyleValues(values) : KUxStyleValues())
        if (const auto id = IsLineType(field) ? ReadField<uint32_t>(values, field) : std::nullopt)
            if (const auto found = own->GetLineTypes().find(*id); found != own->GetLineTypes().end()) {
                const KUxLineType& type = found->second;
                // The number is 0 because it counts only within this document; pattern, name and
                // description carry the type to another.
                KUxLineType named(0, type.LineTypePattern(), type.Name(), type.Description());
                KUxStyleFieldWriter writer(values);
                writer(field.c_str(), named);
            }
}

// One of the same name stays as it is.
uint32_t NeedLineType(const KUxLineType& wanted, TQuDatabase& database)
{
    const TQuRef<KUxDocumentStyles> own = KUxDocumentStyles::Of(database);
    uint32_t id = KUxDocumentStyles::kFirstOwnLineType;
    if (own)
        for (const auto& [known, type] : own->GetLineTypes()) {
            if (ZOxStylesCollection::CaseInsensitiveCompare(type.Name(), wanted.Name()) == 0)
                return known;
            // Leaves id one after the last type listed: 13 after 12. Without any types it stays
            // kFirstOwnLineType.
            id = known + 1;
        }
    KUxDocumentStyles::Need(database).SetLineType(
        KUxLineType(id, wanted.LineTypePattern(), wanted.Name(), wanted.Description()));
    return id;
}

// The way back from NameLineTypes. What reads as a number is kept, what reads as a named type gets
// this document's number, if need be by adding the type, and anything else is left for ReadFields
// to judge.
KUxStyleValues WithOwnLineTypes(KUxStyleValues values, TQuDatabase& database)
{
    for (const auto& [field, text] : KUxStyleValues(values))
        if (IsLineType(field) && !ReadField<uint32_t>(values, field))
            if (const auto named = ReadField<KUxLineType>(values, field)) {
                uint32_t id = NeedLineType(*named, database);
                KUxStyleFieldWriter writer(values);
                writer(field.c_str(), id);
            }
    return values;
}
} // namespace

KUxStyleValues ZOxStyle::GetValues() const
{
    KUxStyleValues values{{kDescription, m_description}, {kInternalName, m_internalName}};
    WriteFields(values);
    if (const TQuDatabase* const database = TQu::DatabaseOf(this))
        NameLineTypes(values, *database);
    return values;
}

bool ZOxStyle::SetValues(const KUxStyleValues& values)
{
    // Goes first, so that a field that can't be read leaves description and internal name alone as
    // well. The style must be in a segment by now, because missing line types are added to its
    // database.
    if (!ReadFields(WithOwnLineTypes(values, *GetSegment()->GetDatabase())))
        return false;
    if (const auto found = values.find(kDescription); found != values.end())
        m_description = found->second;
    if (const auto found = values.find(kInternalName); found != values.end())
        m_internalName = found->second;
    return true;
}

std::wstring ZOxStyle::RepairStyleName(std::wstring name)
{
    // Comes before trimming, so that a line break at the end goes as well: "Oak\n" becomes "Oak "
    // and then "Oak".
    std::ranges::replace_if(name, [](wchar_t c) { return std::iswcntrl(c); }, L' ');
    return CString(name).Trim();
}

// --- What it uses, and what uses it ----------------------------------------------------------------------------------

std::vector<KUxStyleLink> ZOxStyle::GetLinks() const
{
    std::vector<KUxStyleLink> links;
    // Of links to the same style only the first is kept, even if they differ in case; empty ones
    // name none.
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

// No style knows its users, so the document's styles are all asked for their links, which takes
// longer the more there are.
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
bool HaveSameLineType(const KUxStyleValues& one, const KUxStyleValues& other, const std::wstring& field)
{
    // Only the names count; a different pattern under the same name makes no difference.
    const auto a = ReadField<KUxLineType>(one, field), b = ReadField<KUxLineType>(other, field);
    return a && b && ZOxStylesCollection::CaseInsensitiveCompare(a->Name(), b->Name()) == 0;
}

// Fields that came later than one of the two don't count.
bool AreSame(const KUxStyleValues& one, const KUxStyleValues& other)
{
    // Walks through one side only, and a field that either side lacks is passed over: {Size 1,
    // Angle 0} and {Size 1} are the same, in either order. The library field may differ as well,
    // and line types are compared by name.
    return std::ranges::all_of(one, [&](const auto& field) {
        const auto found = other.find(field.first);
        return found == other.end() || found->second == field.second ||
               field.first == ZOxTavrineStyleBase::kLibraryField ||
               (IsLineType(field.first) && HaveSameLineType(one, other, field.first));
    });
}
} // namespace

TQuRef<ZOxStyle> ZOxStyle::FindInLibrary(std::wstring_view materialLibrary) const
{
    // A ZOxTavrineStyleBase falls back on its own library when the caller names none.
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
    // Also the answer without a twin, so NoChanges alone doesn't prove that the library has the
    // style; GetPurgeCheck asks GetReferenceStatus as well.
    if (!twin)
        return NoChanges;
    const KUxStyleValues own = GetValues();
    KUxStyleValues theirs = twin->GetValues();
    constexpr auto kRendering = KUxMaterialLook::kAppearanceField; // another name of it is no other look
    if (const auto* const material = dynamic_cast<const ZOxMaterialStyle*>(this);
        material && own.at(kRendering) != theirs.at(kRendering)) {
        // Appearances with different names may look the same. Then the library's name is
        // overwritten in the local copy, so that AreSame sees no difference there.
        const TQuRef<ZOxRenderingStyle> look = material->GetRenderingStyle(),
                                        theirLook = TQuRefCast<ZOxMaterialStyle>(twin)->GetRenderingStyle();
        if (look && theirLook && KUxMaterialLook::AreSame(look->GetValues(), theirLook->GetValues()))
            theirs[kRendering] = own.at(kRendering);
    }
    if (AreSame(own, theirs))
        return NoChanges;
    // An empty map would pass AreSame with anything, so it has to be ruled out first. With Size 1
    // noted, own 1 and library 2 give LibraryChanged, own 2 and library 1 DocumentChanged, own 2
    // and library 3 BothChanged. With nothing noted, a difference counts as BothChanged.
    const bool wasInStep = !m_inStep->empty();
    if (wasInStep && AreSame(m_inStep, own))
        return LibraryChanged;
    return wasInStep && AreSame(m_inStep, theirs) ? DocumentChanged : BothChanged;
}

ZOxStyle::EPurgeCheck ZOxStyle::GetPurgeCheck(std::wstring_view materialLibrary) const
{
    const TQuRef<ZOxStylesCollection> collection = GetOwningCollection();
    const QOxStyleUse* use = QOxStyleUse::Of(*this);
    // The default style counts as used even if nothing refers to it. Where use is null, only the
    // default and links from other styles decide.
    if ((collection && collection->GetDefaultStyle().get() == this) || !GetUsers().empty() || (use && use->Uses(*this)))
        return Used;
    return GetReferenceStatus(materialLibrary) == InBoth && GetUpdateStatus(materialLibrary) == NoChanges
               ? SafeToPurge
               : LostWhenPurged;
}
