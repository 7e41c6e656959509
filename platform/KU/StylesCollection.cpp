/*
 * Holds the styles of one class and answers searches that may reach on into the style library.
 * Adding, renaming, removing and copying work on the collection's own styles, while the searches
 * take a filter and, for a document, go on to what GetOffered gives. Names are compared without
 * case throughout, so the ways to add or rename first ask GetStyleByName whether a name is taken.
 * Links between styles go by name, which is why a change of name has to pass through RenameStyle.
 */
#include "KU/StylesCollection.h"

#include "JAx/Message.h"
#include "KU/GlobalStylesManager.h"
#include "KU/PreviewStyle.h"
#include "KU/StylesManager.h"
#include "MFC/String.h"
#include "tqu/ValueImpl.h"

#include <set>

TQU_HELPER_META_IMPL(ZOxStylesCollection, TQuIDed)

namespace {
// What the library has of that name. Of appearances the user chooses among those of one library.
std::vector<TQuRef<ZOxStylesCollection>> GetOffered(const std::string& name)
{
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    if (name != KUxStylesManager::c_RenderingCollection)
        return library.GetStylesCollections(name);
    const TQuRef<ZOxStylesCollection> active = library.GetStylesCollection(name);
    return active ? std::vector{active} : std::vector<TQuRef<ZOxStylesCollection>>();
}
} // namespace

ZOxStylesCollection::ZOxStylesCollection()
    : m_name(this, {}, "name"), m_styles(this, "styles"), m_default(this, {}, "default")
{
}

ZOxStylesCollection::~ZOxStylesCollection() = default;

std::wstring ZOxStylesCollection::GetStylesCollectionName() const
{
    const KUxStyleClass* styleClass = KUxStyleClass::Find(m_name.Get());
    return styleClass ? JAxUtil::LoadJAxMessage(styleClass->title) : std::wstring();
}

std::vector<TQuRef<ZOxStyle>> ZOxStylesCollection::GetAllStyles(int filter) const
{
    std::vector<TQuRef<ZOxStyle>> styles(m_styles.begin(), m_styles.end());
    // The style for previews is left out of lists, but GetStyleByName goes through m_styles itself
    // and does find it.
    std::erase_if(styles, [](const auto& style) { return style->GetStyleName() == KUxPreviewStyleName; });
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    if (filter == StylesOfDocument || library.IsOfLibrary(*GetSegment()->GetDatabase()))
        return styles;
    if (filter == StylesOfLibrary)
        styles.clear();
    // Of names that differ in case alone the first stays: Note of the document hides NOTE of the
    // library. For StylesOfLibrary the list has just been emptied, so there the document hides
    // nothing.
    std::set<std::wstring_view, CaseInsensitivePtrLess> known;
    for (const TQuRef<ZOxStyle>& style : styles)
        known.insert(style->GetStyleName());
    for (const TQuRef<ZOxStylesCollection>& collection : GetOffered(m_name))
        for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles())
            if (known.insert(style->GetStyleName()).second)
                styles.push_back(style);
    return styles;
}

TQuRef<ZOxStyle> ZOxStylesCollection::GetStyleByName(std::wstring_view name, int filter) const
{
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    const bool isOfLibrary = library.IsOfLibrary(*GetSegment()->GetDatabase());
    if (filter != StylesOfLibrary || isOfLibrary)
        for (const TQuRef<ZOxStyle>& style : m_styles)
            if (CaseInsensitiveCompare(style->GetStyleName(), name) == 0)
                return style;
    // The call on the offered collection ends there, because a collection of the library searches
    // its own styles and goes no further.
    if (filter != StylesOfDocument && !isOfLibrary)
        for (const TQuRef<ZOxStylesCollection>& collection : GetOffered(m_name))
            if (const TQuRef<ZOxStyle> style = collection->GetStyleByName(name))
                return style;
    return {};
}

TQuRef<ZOxStyle> ZOxStylesCollection::GetStyleByInternalName(std::wstring_view name, int filter) const
{
    // An empty name finds nothing; otherwise it would match a style that has no internal name.
    // Case matters here, unlike in GetStyleByName.
    for (const TQuRef<ZOxStyle>& style : GetAllStyles(filter))
        if (!name.empty() && style->GetInternalName() == name)
            return style;
    return {};
}

TQuRef<ZOxStyle> ZOxStylesCollection::AddStyle(const std::wstring& name)
{
    const std::wstring repaired = ZOxStyle::RepairStyleName(name);
    const KUxStyleClass* styleClass = KUxStyleClass::Find(m_name.Get());
    // Only the collection's own styles make a name taken. A document may add a style whose name
    // the library has too, and from then on its own is found first.
    if (!styleClass || repaired.empty() || GetStyleByName(repaired, StylesOfDocument))
        return {};
    const TQuRef<ZOxStyle> style = styleClass->create(*GetSegment());
    style->m_name = repaired;
    m_styles.push_back(style);
    return style;
}

bool ZOxStylesCollection::RenameStyle(ZOxStyle& style, const std::wstring& name)
{
    const std::wstring repaired = ZOxStyle::RepairStyleName(name);
    const TQuRef<ZOxStyle> holder = GetStyleByName(repaired, StylesOfDocument);
    // The holder may be the style itself, which lets the user change note into Note.
    if (repaired.empty() || (holder && holder.get() != &style))
        return false;
    // Gathered before the name changes, since the users are linked by the old name. Each of them
    // is then told the old link and the new name.
    const std::vector<TQuRef<ZOxStyle>> users = style.GetUsers();
    const KUxStyleLink old{m_name, style.GetStyleName()};
    style.m_name = repaired;
    for (const TQuRef<ZOxStyle>& user : users)
        user->ReplaceLink(old, repaired);
    return true;
}

void ZOxStylesCollection::RemoveStyle(const TQuRef<ZOxStyle>& style)
{
    if (!m_styles.Remove(style))
        return;
    // Cleared before the style is deleted, so that the active style never refers to one that is
    // gone.
    if (m_default.Get() == style)
        m_default = TQuRef<ZOxStyle>();
    TQuRefDeleteTarget(style);
}

TQuRef<ZOxStyle> ZOxStylesCollection::CopyStyle(const ZOxStyle& style)
{
    TQuRef<ZOxStyle> copy = GetStyleByName(style.GetStyleName(), StylesOfDocument);
    if (!copy)
        copy = AddStyle(style.GetStyleName());
    // Copying a style of this collection onto itself changes nothing. The result is empty when
    // there was no such style and AddStyle refuses the name.
    if (copy && copy.get() != &style)
        copy->SetValues(style.GetValues());
    return copy;
}

int ZOxStylesCollection::CaseInsensitiveCompare(std::wstring_view one, std::wstring_view other)
{
    return CString(one).CompareNoCase(other);
}
