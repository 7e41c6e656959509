/*
 * Carries out edits of one set of object defaults: adding, renaming, describing, and changing the
 * style or layer of an entry. Each part's _Execute resolves what it works on through FindStyle,
 * makes its change and reports the style with SetChanged, so that later parts of the same
 * composite that name no style go on with it. FindStyle also writes the name it resolved into
 * m_style, and the arguments hold names, so a part can run again without a parent. The two entry
 * requests share one _Execute and differ in the member pointer that selects the field.
 */
#include "QvSrv/Style/ObjectDefaultsReq.h"

#include "QvSrv/Style/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

// The two bases have protected constructors and are registered for type checks only. The others
// are created by their argument names, which needs a constructor that works without arguments;
// that is why all parameters in their declarations have defaults.
IMPLEMENT_DYNAMIC(QVxObjectDefaultsPartRequest, ZOxChangeRequest)
IMPLEMENT_DYNAMIC(QVxDefaultEntryRequest, QVxObjectDefaultsPartRequest)
IMPLEMENT_CHANGE_REQUEST(QVxAddObjectDefaultsRequest, QVxObjectDefaultsPartRequest, L"AddObjectDefaults")
IMPLEMENT_CHANGE_REQUEST(QVxRenameObjectDefaultsRequest, QVxObjectDefaultsPartRequest, L"RenameObjectDefaults")
IMPLEMENT_CHANGE_REQUEST(QVxDefaultsDescriptionRequest, QVxObjectDefaultsPartRequest, L"DescribeObjectDefaults")
IMPLEMENT_CHANGE_REQUEST(QVxDefaultStyleRequest, QVxDefaultEntryRequest, L"DefaultStyle")
IMPLEMENT_CHANGE_REQUEST(QVxDefaultLayerRequest, QVxDefaultEntryRequest, L"DefaultLayer")

QVxObjectDefaultsRequest::QVxObjectDefaultsRequest()
    : ZOxGenericCompositeRequest(MSG_QV_EDIT_OBJECT_DEFAULTS, TQU_CHANGES_MODEL)
{
}

// --- Parts -----------------------------------------------------------------------------------------------------------

QVxObjectDefaultsPartRequest::QVxObjectDefaultsPartRequest(QVxObjectDefaultsRequest* parent, std::wstring style)
    : ZOxChangeRequest(MSG_QV_EDIT_OBJECT_DEFAULTS, TQU_CHANGES_MODEL), m_parent(parent), m_style(std::move(style))
{
}

// Looks in this order: the part's own name, the style that the parent last saw changed, the
// parent's name, and at last the object defaults of the current standard. A style that is found
// only in the library is copied into the document before it is returned.
TQuRef<KUxObjectDefaultsStyle> QVxObjectDefaultsPartRequest::FindStyle(ZOxSceneDoc& document, bool asksParent)
{
    // The changed style goes before NameData because NameData isn't updated by a renaming. With
    // NameData "A" and a part that has renamed A to B, the next unnamed part gets "B" here; "A"
    // would no longer be found.
    if (m_style.empty() && m_parent && asksParent) // a part before this one may have renamed it
        m_style = m_parent->StyleData() ? m_parent->StyleData()->GetStyleName() : m_parent->NameData();
    // With a name there is no falling back to the standard: a wrong name is an error and must not
    // change other defaults instead.
    TQuRef<ZOxStyle> style;
    if (!m_style.empty())
        style =
            KUxStylesManager::FindStyle(document.GetTQuDb(), {KUxStylesManager::c_ObjectDefaultsCollection, m_style});
    else if (const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(document))
        style = standard->ObjectDefaults();
    // m_style stays as it is here, so that GetNoStyle can tell the name that was looked for.
    if (!style)
        return {};
    // Keeps the resolved name, so that arguments exchanged afterwards name the style itself and
    // don't depend on a parent or on which standard is current then.
    m_style = style->GetStyleName();
    return TQuRefCast<KUxObjectDefaultsStyle>(QVxStyleUtil::NeedStyle(style, document));
}

// To be called after FindStyle, which may have filled in the name from the parent. The name is
// empty when the current standard was asked and gave nothing.
JAxResult QVxObjectDefaultsPartRequest::GetNoStyle() const
{
    return JAxResult(MSG_QV_NO_STYLE, {m_style});
}

// Does nothing without a parent; the part has then noted the name in m_style, and that has to do.
void QVxObjectDefaultsPartRequest::SetChanged(const TQuRef<ZOxStyle>& style)
{
    if (m_parent)
        m_parent->StyleData(style);
}

// The name may be left out, since an empty one is a valid request for the defaults of the current
// standard.
void QVxObjectDefaultsPartRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"Style", m_style);
}

// The source of the copy takes the place of the style name in the base, so "Style" in the
// arguments means the style copied from, not the new one. A null standard becomes an empty name,
// which means that no standard offers the new style.
QVxAddObjectDefaultsRequest::QVxAddObjectDefaultsRequest(QVxObjectDefaultsRequest* parent, std::wstring name,
                                                         std::wstring copied, const TQuRef<ZOxStyle>& standard)
    : QVxObjectDefaultsPartRequest(parent, std::move(copied)), m_name(std::move(name)),
      m_standard(standard ? standard->GetStyleName() : std::wstring())
{
}

// Finds the source, adds an empty style to the same collection, copies entries and description
// into it, and has the standard offer it if one is given.
JAxResult QVxAddObjectDefaultsRequest::_Execute(ZOxSceneDoc* document)
{
    // Stored in the member and not in a local, so that the arguments carry the name to a replay,
    // where there is no parent to ask.
    if (m_name.empty() && GetParent())
        m_name = GetParent()->NameData();
    // The parent isn't asked: an unnamed source means the defaults of the current standard, not
    // the style that the part before this one has changed.
    const TQuRef<KUxObjectDefaultsStyle> copied = FindStyle(*document, false);
    if (!copied)
        return GetNoStyle();
    // AddStyle gives null for a name that is taken, which is the error reported below.
    const auto style = TQuRefCast<KUxObjectDefaultsStyle>(copied->GetOwningCollection()->AddStyle(m_name));
    if (!style)
        return JAxResult(MSG_QV_STYLE_EXISTS, {m_name});
    style->SetData(copied->GetData());
    style->SetStyleDescription(copied->GetStyleDescription());
    // The standard may still be in the library; NeedStyle then brings it into the document, since
    // it is the document's copy that is changed.
    if (!m_standard.empty()) {
        const auto standard = TQuRefCast<ZExStandardStyle>(QVxStyleUtil::NeedStyle(
            KUxStylesManager::FindStyle(document->GetTQuDb(),
                                        {ZExStandardStyle::m_sStandardCollectionName, m_standard}),
            *document));
        // Also the way out when the style found is no drafting standard, as the cast gives null
        // for that too.
        if (!standard)
            return JAxResult(MSG_QV_NO_STYLE, {m_standard});
        standard->OfferStyle(*style);
    }
    // Last, so that the parent hears of the new style only when all steps have worked.
    SetChanged(style);
    return {};
}

// The name is required here, unlike the source and the standard: _Execute could take a missing one
// only from a parent.
void QVxAddObjectDefaultsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxObjectDefaultsPartRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
    arguments.Optional(L"Standard", m_standard);
}

// Without a style the name stays empty, and the parent or the current standard decides at
// execution what is renamed.
QVxRenameObjectDefaultsRequest::QVxRenameObjectDefaultsRequest(QVxObjectDefaultsRequest* parent,
                                                               const TQuRef<ZOxStyle>& style, std::wstring name)
    : QVxObjectDefaultsPartRequest(parent, style ? style->GetStyleName() : std::wstring()), m_name(std::move(name))
{
}

// FindStyle notes the name before the renaming, so m_style keeps the old name and m_name has the
// new one. The arguments thus say from what to what, as a replay needs it.
JAxResult QVxRenameObjectDefaultsRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KUxObjectDefaultsStyle> style = FindStyle(*document);
    if (!style)
        return GetNoStyle();
    if (!style->GetOwningCollection()->RenameStyle(*style, m_name))
        return JAxResult(MSG_QV_STYLE_EXISTS, {m_name});
    // Later parts without a name read the new name from this style.
    SetChanged(style);
    return {};
}

void QVxRenameObjectDefaultsRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxObjectDefaultsPartRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
}

QVxDefaultsDescriptionRequest::QVxDefaultsDescriptionRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                             std::wstring description)
    : QVxObjectDefaultsPartRequest(parent, std::move(style)), m_description(std::move(description))
{
}

// Replaces the whole description; an empty text clears it.
JAxResult QVxDefaultsDescriptionRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KUxObjectDefaultsStyle> style = FindStyle(*document);
    if (!style)
        return GetNoStyle();
    style->SetStyleDescription(m_description);
    SetChanged(style);
    return {};
}

void QVxDefaultsDescriptionRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxObjectDefaultsPartRequest::ExchangeArguments(arguments);
    arguments(L"Description", m_description);
}

// --- Entries ---------------------------------------------------------------------------------------------------------

QVxDefaultEntryRequest::QVxDefaultEntryRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                               std::string_view entry, KUxStyleLink link,
                                               KUxStyleLink KUxObjectDefaultsStyleEntry::*changed)
    : QVxObjectDefaultsPartRequest(parent, std::move(style)), m_link(std::move(link)), m_entry(FromUtf8(entry)),
      m_changed(changed)
{
}

// Changes one field of one entry. The style, the linked style and the entry must all be found, and
// are checked in this order; a missing one ends the request before SetData.
JAxResult QVxDefaultEntryRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KUxObjectDefaultsStyle> style = FindStyle(*document);
    if (!style)
        return GetNoStyle();
    // A linked style of the library is copied into the document first, so that the entry names one
    // that the document has.
    const TQuRef<ZOxStyle> used =
        QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document->GetTQuDb(), m_link), *document);
    if (!used)
        return JAxResult(MSG_QV_NO_STYLE, {m_link.name});
    // The change is made in a copy of the data, which SetData hands back as a whole. An unknown
    // entry therefore leaves the entries of the style as they were.
    KUxObjectDefaultsData data = style->GetData();
    const auto entry = std::ranges::find(data.entries, ToUtf8(m_entry), &KUxObjectDefaultsStyleEntry::internalName);
    // Once the entry is found, the member pointer picks the field to set: objectStyle for a style
    // request, layer for a layer request. Unary * binds tighter than .*, so the entry is
    // dereferenced first.
    if (entry == data.entries.end())
        return JAxResult(MSG_QV_NO_DEFAULTS_ENTRY, {m_entry});
    *entry.*m_changed = {m_link.collection, used->GetStyleName()};
    style->SetData(data);
    SetChanged(style);
    return {};
}

// Neither the collection nor the field is exchanged here. The field follows from the class, whose
// constructor sets it, and only the style request has a collection that varies.
void QVxDefaultEntryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxObjectDefaultsPartRequest::ExchangeArguments(arguments);
    arguments(L"Entry", m_entry);
    arguments(L"Name", m_link.name);
}

QVxDefaultStyleRequest::QVxDefaultStyleRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                               std::string_view entry, std::string_view collection,
                                               std::wstring objectStyle)
    : QVxDefaultEntryRequest(parent, std::move(style), entry, {std::string(collection), std::move(objectStyle)},
                             &KUxObjectDefaultsStyleEntry::objectStyle)
{
}

// Arguments are wide text and the link has UTF-8, so the name goes through a local. The same lines
// serve reading and writing; when writing, the conversion back gives the link what it had.
void QVxDefaultStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxDefaultEntryRequest::ExchangeArguments(arguments);
    std::wstring collection = FromUtf8(m_link.collection);
    arguments(L"Collection", collection);
    m_link.collection = ToUtf8(collection);
}

// Collection and field are fixed here, so also a request made without arguments has them, and the
// name of the layer is all that a replay must add to the link.
QVxDefaultLayerRequest::QVxDefaultLayerRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                               std::string_view entry, std::wstring layer)
    : QVxDefaultEntryRequest(parent, std::move(style), entry, {KUxStylesManager::c_LayersCollection, std::move(layer)},
                             &KUxObjectDefaultsStyleEntry::layer)
{
}
