/*
 * Settles what the requests of an object defaults composite change, and leaves the change itself
 * to the general style request they derive from. _Execute first calls the virtual Prepare, which
 * finds the target through the composite and sets the name, values or description that the general
 * request then applies. On success the composite is told the resulting style, and requests after
 * it that name none work on that one. The order of the requests therefore matters, and nothing
 * about the target is fixed before execution.
 */
#include "QvSrv/Style/ObjectDefaultsRequests.h"

#include "QvSrv/Style/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

namespace {

// Null when there is no such entry.
KUxObjectDefaultsStyleEntry* FindEntry(KUxObjectDefaultsData& data, std::string_view name)
{
    // The pointer goes into the entries of the data passed in, so it is of use only as long as
    // these live and the vector doesn't grow or move.
    const auto found = std::ranges::find(data.entries, name, &KUxObjectDefaultsStyleEntry::internalName);
    return found == data.entries.end() ? nullptr : &*found;
}

} // namespace

// --- The composite ---------------------------------------------------------------------------------------------------

QVxObjectDefaultsRequest::QVxObjectDefaultsRequest()
    : ZOxGenericCompositeRequest(MSG_QV_OBJECT_DEFAULTS, TQU_CHANGES_MODEL)
{
}

// A name given by the request wins, then the style last made or changed, then the composite's
// name, and last the object defaults of the current standard. Null when the place that is asked
// has none.
TQuRef<KUxObjectDefaultsStyle> QVxObjectDefaultsRequest::FindStyle(const std::wstring& name,
                                                                   const ZOxSceneDoc& document) const
{
    // Asked before m_name, since a renaming changes the style but not the name that the composite
    // holds.
    if (name.empty() && m_style)
        return TQuRefCast<KUxObjectDefaultsStyle>(m_style);
    // A name that isn't found gives null and doesn't lead on to the standard.
    if (const std::wstring& wanted = name.empty() ? m_name : name; !wanted.empty())
        return TQuRefCast<KUxObjectDefaultsStyle>(KUxStylesManager::FindStyle(
            document.GetTQuDb(), {KUxObjectDefaultsStyle::GetInternalStylesCollectionNameStatic(), wanted}));
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(document);
    return standard ? standard->ObjectDefaults() : nullptr;
}

// --- Its requests ----------------------------------------------------------------------------------------------------

QVxObjectDefaultsSubRequest::QVxObjectDefaultsSubRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                         std::wstring newName, const TQuRef<ZOxStyle>& standard)
    : QVxStandardSubStyleRequestBase(KUxObjectDefaultsStyle::GetInternalStylesCollectionNameStatic(), {},
                                     std::move(newName), {}, standard),
      m_parent(parent), m_styleName(std::move(style))
{
}

// Prepare has to come first, as it supplies what the base class works with. A failure of either
// leaves the style of the composite as it was.
JAxResult QVxObjectDefaultsSubRequest::_Execute(ZOxSceneDoc* document)
{
    JAxResult result = Prepare(*document);
    if (result.IsOk())
        result = QVxStandardSubStyleRequestBase::_Execute(document);
    if (result.IsOk())
        m_parent->StyleData(GetStyle());
    return result;
}

// The constructor gives the base no style name, which the base would take as the wish for a new
// style. The name is set here, once the target is known; overrides call this first and then read
// Target().
JAxResult QVxObjectDefaultsSubRequest::Prepare(ZOxSceneDoc& document)
{
    m_target = m_parent->FindStyle(m_styleName, document);
    // Names what was looked for, either by the request or by the composite. Both are empty when
    // the current standard had nothing.
    if (!m_target)
        return JAxResult(MSG_QV_NO_STYLE, {m_styleName.empty() ? m_parent->NameData() : m_styleName});
    SetStyle(m_target->GetStyleName());
    return {};
}

QVxAddObjectDefaultsRequest::QVxAddObjectDefaultsRequest(QVxObjectDefaultsRequest* parent, std::wstring name,
                                                         std::wstring copied, const TQuRef<ZOxStyle>& standard)
    : QVxObjectDefaultsSubRequest(parent, std::move(copied), {}, standard), m_name(std::move(name))
{
}

// Turns the target into a template: its values and description are taken over, and the style name
// is cleared again.
JAxResult QVxAddObjectDefaultsRequest::Prepare(ZOxSceneDoc& document)
{
    const JAxResult result = QVxObjectDefaultsSubRequest::Prepare(document);
    if (result.IsError())
        return result;
    SetValues(ValuesOf(Target()->GetData()));
    SetDescription(Target()->GetStyleDescription());
    // Undoes what the base Prepare has set. With the name of the template still there, the
    // template itself would be edited and no style added.
    SetStyle({});
    SetName(m_name.empty() ? Parent().NameData() : m_name);
    return {};
}

QVxRenameObjectDefaultsRequest::QVxRenameObjectDefaultsRequest(QVxObjectDefaultsRequest* parent,
                                                               const TQuRef<ZOxStyle>& style, std::wstring newName)
    : QVxObjectDefaultsSubRequest(parent, style ? style->GetStyleName() : L"", std::move(newName))
{
    // Done when the request is made and not when it runs. A reference still finds the style after
    // the renaming, while its old name would not.
    parent->StyleData(style); // the requests before this one don't know the new name
}

QVxDefaultsDescriptionRequest::QVxDefaultsDescriptionRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                             const std::wstring& text)
    : QVxObjectDefaultsSubRequest(parent, std::move(style))
{
    // The text doesn't depend on the target, so it can be set at once and needs no Prepare of its
    // own.
    SetDescription(text);
}

QVxDefaultsEntryRequest::QVxDefaultsEntryRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                 std::string entry, KUxStyleLink KUxObjectDefaultsStyleEntry::* field,
                                                 KUxStyleLink used)
    : QVxObjectDefaultsSubRequest(parent, std::move(style)), m_entry(std::move(entry)), m_field(field),
      m_used(std::move(used))
{
}

// Hands the base all values of the target with one link replaced. The change is made in a copy, so
// an unknown entry ends the request with the style untouched.
JAxResult QVxDefaultsEntryRequest::Prepare(ZOxSceneDoc& document)
{
    const JAxResult result = QVxObjectDefaultsSubRequest::Prepare(document);
    if (result.IsError())
        return result;
    KUxObjectDefaultsData data = Target()->GetData();
    KUxObjectDefaultsStyleEntry* const entry = FindEntry(data, m_entry);
    if (!entry)
        return JAxResult(MSG_QV_BROKEN_STYLE, {Target()->GetStyleName()});
    // m_field selects objectStyle or layer, as the constructor of the derived class has set it.
    entry->*m_field = m_used;
    // The data are moved away here, so the pointer to the entry must not be used after this.
    SetValues(ValuesOf(std::move(data)));
    return {};
}
