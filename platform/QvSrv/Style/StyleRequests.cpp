/*
 * Makes the changes of a document's styles: editing, deleting, purging, copying, replacing,
 * activating, importing, and the exchange with the style library. Most requests hold links, that
 * is collection and name, and look the styles up when they run; copying between documents holds
 * the styles themselves. Before a library style is used, NeedStyle gives the document a copy of it
 * and of what it uses. What the user picks is also offered in the current standard, through Take
 * or OfferInCurrentStandard. Requests of the library synchronize with it before they compare or
 * copy anything.
 */
#include "QvSrv/Style/StyleRequests.h"

#include "KU/GlobalStylesManager.h"
#include "KU/MaterialStyle.h"
#include "KU/StyleRecords.h"
#include "KU/StyleUse.h"
#include "QvSrv/Style/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"
#include "tqu/Unrecorded.h"

IMPLEMENT_CHANGE_REQUEST(QVxStandardSubStyleRequestBase, ZOxChangeRequest, L"EditStyle")
IMPLEMENT_DYNAMIC(QVxStylesRequest, ZOxChangeRequest)
IMPLEMENT_CHANGE_REQUEST(QVxStyleDeleteReq, QVxStylesRequest, L"DeleteStyles")
IMPLEMENT_CHANGE_REQUEST(QVxPurgeStyleRequest, QVxStylesRequest, L"PurgeStyles")
IMPLEMENT_CHANGE_REQUEST(QVxStandardSubStyleReq, ZOxChangeRequest, L"ChangeStandardStyles")
IMPLEMENT_CHANGE_REQUEST(QVxStyleCopyReq, ZOxChangeRequest, L"CopyStyles")
IMPLEMENT_CHANGE_REQUEST(QVxReplaceStyleRequest, QVxStylesRequest, L"ReplaceStyles")
IMPLEMENT_CHANGE_REQUEST(QVxActivateStyleRequest, QVxStylesRequest, L"ActivateStyle")
IMPLEMENT_CHANGE_REQUEST(QVxImportStyleRequest, ZOxChangeRequest, L"ImportStyles")
IMPLEMENT_DYNAMIC(QVxStyleLibraryRequest, QVxStylesRequest)
IMPLEMENT_CHANGE_REQUEST(QVxSaveLibraryStyleRequest, QVxStyleLibraryRequest, L"SaveStylesToLibrary")
IMPLEMENT_CHANGE_REQUEST(QVxUpdateStyleRequest, QVxStyleLibraryRequest, L"UpdateStyles")
IMPLEMENT_CHANGE_REQUEST(QVxCacheStyleRequest, QVxStyleLibraryRequest, L"CacheStyles")

namespace {

// Null gives an empty link, so optional styles can be passed without a check.
KUxStyleLink LinkTo(const TQuRef<ZOxStyle>& style)
{
    return style ? KUxStyleLink{style->GetCollectionName(), style->GetStyleName()} : KUxStyleLink();
}

// Null styles are left out, so the result can be shorter than the input and positions needn't
// match.
std::vector<KUxStyleLink> LinksTo(const ZOxStyles& styles)
{
    std::vector<KUxStyleLink> links;
    for (const TQuRef<ZOxStyle>& style : styles)
        if (style)
            links.push_back(LinkTo(style));
    return links;
}

// Serves reading and writing alike: the collection goes through wide text, as arguments need it,
// and back. When writing, this leaves the link as it was.
void ExchangeLink(ZOxRequestArguments& arguments, const std::wstring& collectionName, const std::wstring& styleName,
                  KUxStyleLink& link)
{
    std::wstring collection = FromUtf8(link.collection);
    arguments(collectionName, collection);
    arguments(styleName, link.name);
    link.collection = ToUtf8(collection);
}

// Goes by the name of the collection, so the style may belong to the library or to another
// document; the collection returned is that of the given document.
TQuRef<ZOxStylesCollection> CollectionOf(const ZOxStyle& style, ZOxSceneDoc& document)
{
    return KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(style.GetCollectionName());
}

// Compares names only. The style found may have other values than the one given, and null means
// that the document has none of this name, even if the library does.
TQuRef<ZOxStyle> FindOwn(const ZOxStyle& style, ZOxSceneDoc& document)
{
    return CollectionOf(style, document)->GetStyleByName(style.GetStyleName(), StylesOfDocument);
}

// The document's own copy of a style of the library, as the library has it now.
TQuRef<ZOxStyle> CopyFromLibrary(const ZOxStyle& style, ZOxSceneDoc& document)
{
    TQuRef<ZOxStyle> copy = CollectionOf(style, document)->CopyStyle(style);
    // Keeps the library's values of this moment with the copy, as saving to the library does in
    // the other direction.
    copy->NoteInStep(style.GetValues());
    return copy;
}

// Whether a style counts as used when another one merely offers it. Purging counts offers, and so
// does deleting for styles that only come along; for those chosen for deletion an offer is no
// obstacle.
enum class Offers
{
    Count,
    AreNoUse,
};

// A style is in use when it is the default of its collection, when QOxStyleUse reports a use, or
// when another style refers to it. The last two arguments affect only these references, never the
// first two cases.
bool IsUsed(const ZOxStyle& style, Offers offers, const ZOxStyles& without = {})
{
    const TQuRef<ZOxStylesCollection> collection = style.GetOwningCollection();
    const QOxStyleUse* use = QOxStyleUse::Of(style);
    return (collection && collection->GetDefaultStyle().get() == &style) || (use && use->Uses(style)) ||
           std::ranges::any_of(style.GetUsers(), [&](const TQuRef<ZOxStyle>& user) {
               // Styles in "without" are treated as gone already, so what they refer to isn't held
               // by them.
               return (offers == Offers::Count || !user->OnlyOffersStyles()) && !std::ranges::count(without, user);
           });
}

// Clears the links of other styles before the removal, since the link is made from the collection
// and name of the style, and no style should go on naming one that is gone.
void Delete(const TQuRef<ZOxStyle>& style)
{
    for (const TQuRef<ZOxStyle>& user : style->GetUsers())
        user->ReplaceLink(LinkTo(style), {});
    style->GetOwningCollection()->RemoveStyle(style);
}

// Whatever a standard offers the document has for itself.
JAxResult Offer(const KUxStyleLink& standardLink, const std::vector<KUxStyleLink>& added,
                const std::vector<KUxStyleLink>& removed, ZOxSceneDoc& document)
{
    // Shared by the request that changes a standard and by the one that makes a new style. The
    // standard and each added style are brought into the document first if they are in the
    // library.
    const auto standard = TQuRefCast<ZExStandardStyle>(
        QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document.GetTQuDb(), standardLink), document));
    if (!standard)
        return JAxResult(MSG_QV_NO_STYLE, {standardLink.name});
    // Additions come before removals, so a style in both lists ends up not offered.
    for (const KUxStyleLink& link : added) {
        const TQuRef<ZOxStyle> style =
            QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document.GetTQuDb(), link), document);
        if (!style)
            return JAxResult(MSG_QV_NO_STYLE, {link.name});
        standard->OfferStyle(*style);
    }
    // Removals go by the link alone; the style isn't looked up, so it need not be found any more.
    for (const KUxStyleLink& link : removed)
        standard->StopOffering(link);
    return {};
}

// What the user takes into the document. Styles that only come along with others aren't offered.
void OfferInCurrentStandard(const ZOxStyle& style, const ZOxSceneDoc& document)
{
    // Without a current standard the style is simply not offered; that is no error.
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(document);
    if (standard && !dynamic_cast<const ZExStandardStyle*>(&style) &&
        !dynamic_cast<const KUxObjectDefaultsStyle*>(&style)) // it offers none of these
        standard->OfferStyle(style);
}

// The document's own style, which the user edits or has chosen for another one.
TQuRef<ZOxStyle> Take(const TQuRef<ZOxStyle>& style, ZOxSceneDoc& document)
{
    // NeedStyle returns the same object for a style that the document has, so only one newly taken
    // is offered. Editing an own style doesn't bring back an offer that was withdrawn. Null passes
    // through, as both sides are then equal.
    const TQuRef<ZOxStyle> own = QVxStyleUtil::NeedStyle(style, document);
    if (own != style)
        OfferInCurrentStandard(*own, document);
    return own;
}

} // namespace

// Appends what the styles use, directly or through others, behind those given. If A uses B and C,
// and B uses C, then {A} becomes A, B, C. Each style found is added once, which also ends the loop
// when styles use each other in a circle. The list given must have no null.
ZOxStyles QVxStyleUtil::WithSubStyles(ZOxStyles styles)
{
    // Goes by index because the list grows inside the loop: push_back can move the elements, and
    // iterators would become invalid.
    for (size_t i = 0; i < styles.size(); ++i)
        for (const TQuRef<ZOxStyle>& style : styles[i]->GetSubStyles())
            if (!std::ranges::count(styles, style))
                styles.push_back(style);
    return styles;
}

// Returns null and the document's own styles as they are. For others it copies those styles of the
// whole chain that the document lacks by name; existing ones keep their values, even if the
// library has others.
TQuRef<ZOxStyle> QVxStyleUtil::NeedStyle(const TQuRef<ZOxStyle>& style, ZOxSceneDoc& document)
{
    if (!style || style->IsCached())
        return style;
    for (const TQuRef<ZOxStyle>& used : QVxStyleUtil::WithSubStyles({style}))
        if (!FindOwn(*used, document))
            CopyFromLibrary(*used, document);
    // Looked up again, since the style passed in is not the document's. If the document already
    // had one of this name, that one is returned.
    return FindOwn(*style, document);
}

// --- One style -------------------------------------------------------------------------------------------------------

QVxStandardSubStyleRequestBase::QVxStandardSubStyleRequestBase()
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL)
{
}

// A null standard becomes an empty name. An empty style name makes this a request for a new style
// called by the name given; otherwise the name, if there is one, is what the style is renamed to.
QVxStandardSubStyleRequestBase::QVxStandardSubStyleRequestBase(std::string_view collection, std::wstring style,
                                                               std::wstring name, KUxStyleValues values,
                                                               const TQuRef<ZOxStyle>& standard)
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL), m_collection(FromUtf8(collection)),
      m_style(std::move(style)), m_name(std::move(name)), m_standard(standard ? standard->GetStyleName() : L""),
      m_fields(values.begin(), values.end())
{
}

// An empty style name means a new style, by the same rule as in _Execute.
JAxStringResource QVxStandardSubStyleRequestBase::GetRequestIdentity() const
{
    return m_style.empty() ? MSG_QV_NEW_STYLE : MSG_QV_EDIT_STYLE;
}

// Adds or finds the style, renames it if wanted, sets the values, and then brings in what these
// refer to. Offering it in a standard comes last and applies to new styles only.
JAxResult QVxStandardSubStyleRequestBase::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxStylesCollection> collection =
        KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(ToUtf8(m_collection));
    if (!collection)
        return JAxResult(MSG_QV_NO_STYLE, {m_style});
    // An existing style may come from the library. Take then copies it and offers the copy, so
    // that the edit changes the document and not the library.
    const TQuRef<ZOxStyle> style =
        m_style.empty() ? collection->AddStyle(m_name) : Take(collection->GetStyleByName(m_style), *document);
    // Null means opposite things in the two cases: a new name that is taken, or an old one that
    // isn't found.
    if (!style)
        return m_style.empty() ? JAxResult(MSG_QV_STYLE_EXISTS, {m_name}) : JAxResult(MSG_QV_NO_STYLE, {m_style});
    // A new style already has its name from AddStyle, so only an existing one is renamed. m_style
    // keeps the old name, by which the arguments still identify it.
    if (!m_style.empty() && !m_name.empty() && !collection->RenameStyle(*style, m_name))
        return JAxResult(MSG_QV_STYLE_EXISTS, {m_name});
    if (!style->SetValues({m_fields.begin(), m_fields.end()}))
        return JAxResult(MSG_QV_BROKEN_STYLE, {style->GetStyleName()});
    // Has to follow SetValues, because the new values decide which styles are used. Those of the
    // library are copied and offered as if they had been picked directly.
    for (const TQuRef<ZOxStyle>& used : style->GetSubStyles())
        Take(used, *document);
    m_result = style;
    // An edited style isn't offered through m_standard, even if one is given.
    if (!m_style.empty() || m_standard.empty())
        return {};
    return Offer({ZExStandardStyle::m_sStandardCollectionName, m_standard}, {LinkTo(style)}, {}, *document);
}

void QVxStandardSubStyleRequestBase::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Collection", m_collection);
    arguments.Optional(L"Style", m_style);
    arguments.Optional(L"Name", m_name);
    arguments.Optional(L"Standard", m_standard);
    // Each field takes two arguments that share a number: for "1" these are Field1 with the name
    // and Value1 with the value.
    arguments.List(L"Field", m_fields, [&](auto& field, const std::wstring& number) {
        arguments(L"Field" + number, field.first);
        arguments(L"Value" + number, field.second);
    });
}

// --- Several styles --------------------------------------------------------------------------------------------------

QVxStylesRequest::QVxStylesRequest(JAxStringResource identity, uint32_t classification, const ZOxStyles& styles)
    : ZOxChangeRequest(identity, classification), m_styles(LinksTo(styles))
{
}

// One missing style refuses the whole request before anything is changed. Styles of the library
// count as found here; whether a request acts on them depends on the filter that it gives
// FindStyles.
JAxResult QVxStylesRequest::ValidateInputs(ZOxSceneDoc* document)
{
    for (const KUxStyleLink& link : m_styles)
        if (!KUxStylesManager::FindStyle(document->GetTQuDb(), link))
            return JAxResult(MSG_QV_NO_STYLE, {link.name});
    return {};
}

void QVxStylesRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Style", m_styles, [&](KUxStyleLink& link, const std::wstring& number) {
        ExchangeLink(arguments, L"Collection" + number, L"Style" + number, link);
    });
}

// Leaves out what isn't found under the filter, so the result has no nulls, keeps the order of the
// links, and can be shorter than they are or empty.
ZOxStyles QVxStylesRequest::FindStyles(const ZOxSceneDoc& document, int filter) const
{
    ZOxStyles styles;
    for (const KUxStyleLink& link : m_styles)
        if (const TQuRef<ZOxStyle> style = KUxStylesManager::FindStyle(document.GetTQuDb(), link, filter))
            styles.push_back(style);
    return styles;
}

QVxStyleDeleteReq::QVxStyleDeleteReq(const ZOxStyles& styles, bool withSubStyles)
    : QVxStylesRequest(MSG_QV_DELETE_STYLES, TQU_CHANGES_MODEL, styles), m_withSubStyles(withSubStyles)
{
}

// Deletes what can go and leaves the rest: a style that is still used stays, without an error.
// With sub-styles, those used by the chosen ones go too if nothing else needs them.
JAxResult QVxStyleDeleteReq::_Execute(ZOxSceneDoc* document)
{
    // Only styles of the document are found here, so the library loses nothing.
    const ZOxStyles chosen = FindStyles(*document, StylesOfDocument);
    ZOxStyles styles = chosen;
    if (m_withSubStyles) {
        styles = QVxStyleUtil::WithSubStyles(std::move(styles));
        // Sub-styles can belong to the library, and these must not reach Delete.
        std::erase_if(styles, [](const TQuRef<ZOxStyle>& style) { return !style->IsCached(); });
    }
    // A style can go once those have gone that use it.
    for (size_t before = 0; before != styles.size();) {
        // Passes repeat until one removes nothing. With B before A in the list and A using B, the
        // first pass keeps B and deletes A, the second deletes B, and a third finds the list
        // unchanged at size 0.
        before = styles.size();
        // erase_if asks once for each style, so deleting inside the condition happens once. Styles
        // later in the list already see the effect in the same pass.
        std::erase_if(styles, [&](const TQuRef<ZOxStyle>& style) {
            // A standard that offers a chosen style doesn't hold it, and Delete clears that offer.
            // A sub-style that wasn't chosen stays while it is offered.
            const bool goes = !IsUsed(*style, std::ranges::count(chosen, style) ? Offers::AreNoUse : Offers::Count);
            if (goes)
                Delete(style);
            return goes;
        });
    }
    return {};
}

void QVxStyleDeleteReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    arguments.Optional(L"WithSubStyles", m_withSubStyles);
}

// The list of the base class has the opposite meaning here: it names the styles that stay, while
// the collections say where to purge.
QVxPurgeStyleRequest::QVxPurgeStyleRequest(std::vector<std::string> collections, const ZOxStyles& kept,
                                           bool withSubStyles)
    : QVxStylesRequest(MSG_QV_DELETE_STYLES, TQU_CHANGES_MODEL, kept), m_collections(std::move(collections)),
      m_withSubStyles(withSubStyles)
{
}

// Works out what a purge would remove without changing the document; _Execute then deletes just
// that. Offers count as use, so what a standard offers stays, unless that standard is itself found
// to go.
ZOxStyles QVxPurgeStyleRequest::FindPurged(const ZOxSceneDoc& document) const
{
    const KUxStylesManager* const manager = KUxStylesManager::Find(document.GetTQuDb());
    const ZOxStyles kept = FindStyles(document, StylesOfDocument);
    ZOxStyles purged, gone;
    // Each pass treats the finds of earlier ones as gone. If only A uses B and nothing uses A, the
    // first pass finds A, the second B, and the third nothing, which ends the loop. Without
    // sub-styles there is one pass, and B stays.
    do {
        // Uses are checked against this snapshot and not against the growing list. Otherwise a
        // single pass could already take sub-styles, depending on the order in which they come.
        gone = purged;
        for (const std::string& name : m_collections)
            if (const auto collection = manager ? manager->FindStylesCollection(name) : nullptr)
                for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
                    if (!std::ranges::count(kept, style) && !std::ranges::count(gone, style) &&
                        !IsUsed(*style, Offers::Count, gone))
                        purged.push_back(style);
    } while (m_withSubStyles && purged.size() != gone.size());
    return purged;
}

JAxResult QVxPurgeStyleRequest::_Execute(ZOxSceneDoc* document)
{
    // The list is complete before the first deletion, so deleting doesn't disturb the walk through
    // the collections. Styles found in a later pass come after those whose going made them unused.
    for (const TQuRef<ZOxStyle>& style : FindPurged(*document))
        Delete(style);
    return {};
}

// "Purged" names collections, while "Style" from the base names the styles that are kept.
void QVxPurgeStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Purged", m_collections, [&](std::string& collection, const std::wstring& number) {
        std::wstring name = FromUtf8(collection);
        arguments(L"Purged" + number, name);
        collection = ToUtf8(name);
    });
    QVxStylesRequest::ExchangeArguments(arguments);
    arguments.Optional(L"WithSubStyles", m_withSubStyles);
}

QVxStandardSubStyleReq::QVxStandardSubStyleReq(const TQuRef<ZExStandardStyle>& standard, const ZOxStyles& added,
                                               const ZOxStyles& removed)
    : ZOxChangeRequest(MSG_QV_STANDARD_STYLES, TQU_CHANGES_MODEL), m_standard(LinkTo(standard)),
      m_added(LinksTo(added)), m_removed(LinksTo(removed))
{
}

JAxResult QVxStandardSubStyleReq::_Execute(ZOxSceneDoc* document)
{
    return Offer(m_standard, m_added, m_removed, *document);
}

void QVxStandardSubStyleReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    ExchangeLink(arguments, L"Collection", L"Standard", m_standard);
    arguments.List(L"Added", m_added, [&](KUxStyleLink& link, const std::wstring& number) {
        ExchangeLink(arguments, L"AddedTo" + number, L"Added" + number, link);
    });
    arguments.List(L"Removed", m_removed, [&](KUxStyleLink& link, const std::wstring& number) {
        ExchangeLink(arguments, L"RemovedFrom" + number, L"Removed" + number, link);
    });
}

QVxStyleCopyReq::QVxStyleCopyReq(ZOxStyles styles)
    : ZOxChangeRequest(MSG_QV_COPY_STYLES, TQU_CHANGES_MODEL), m_styles(std::move(styles))
{
}

// Null for a style that wasn't copied: a chosen one whose name the document had, or a sub-style
// that it had with the same values. The keys are the styles of the source.
TQuRef<ZOxStyle> QVxStyleCopyReq::CopyOf(const TQuRef<ZOxStyle>& style) const
{
    const auto found = m_copies.find(style.get());
    return found == m_copies.end() ? nullptr : found->second;
}

// Chosen styles and sub-styles follow different rules. A chosen style is skipped when the document
// has one of its name, whatever the values. A sub-style is skipped only when the values are equal
// too; otherwise it is copied under a free name, and the copies are redirected to it.
JAxResult QVxStyleCopyReq::_Execute(ZOxSceneDoc* document)
{
    m_copies.clear();
    ZOxStyles missing = m_styles;
    // This also drops nulls, which WithSubStyles can't take. Sub-styles of a skipped style don't
    // come along on its account.
    std::erase_if(missing, [&](const TQuRef<ZOxStyle>& style) { return !style || FindOwn(*style, *document); });
    std::vector<std::pair<KUxStyleLink, std::wstring>> renamed;
    for (const TQuRef<ZOxStyle>& style : QVxStyleUtil::WithSubStyles(std::move(missing))) {
        const TQuRef<ZOxStyle> own = FindOwn(*style, *document);
        if (own && own->GetValues() == style->GetValues())
            continue;
        // What a copied style uses stays what it is, also beside another one of the name.
        std::wstring name = style->GetStyleName();
        const TQuRef<ZOxStylesCollection> collection = CollectionOf(*style, *document);
        // Tries numbers behind the original name until one is free: "Steel" becomes "Steel(1)",
        // and if that is taken too, "Steel(2)", not "Steel(1)(2)".
        for (int number = 1; collection->GetStyleByName(name, StylesOfDocument); ++number)
            name = style->GetStyleName() + L"(" + std::to_wstring(number) + L")";
        const TQuRef<ZOxStyle> copy = m_copies[style.get()] = collection->AddStyle(name);
        copy->SetValues(style->GetValues());
        // The name differs from the original just when the document had another style of it, and
        // only then do links need a change.
        if (own)
            renamed.emplace_back(LinkTo(style), name);
    }
    // The copied values still name the originals, and in this document such a name belongs to the
    // other style. This waits until all copies exist, since a style is copied before those it
    // uses, when their new names aren't known. Only the copies are changed; the document's other
    // styles keep their links.
    for (const auto& [original, copy] : m_copies)
        for (const auto& [link, name] : renamed)
            copy->ReplaceLink(link, name);
    return {};
}

// Styles go by their names, since previews use up the numbers of objects: a replay has others.
void QVxStyleCopyReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The document of the first style stands for all, so the styles of one request have to come
    // from the same document.
    ZOxSceneDoc* source = m_styles.empty() ? nullptr : KAxDocUtil::DocumentOf(m_styles.front());
    std::vector<KUxStyleLink> links = LinksTo(m_styles);
    arguments(L"From", source);
    arguments.List(L"Style", links, [&](KUxStyleLink& link, const std::wstring& number) {
        ExchangeLink(arguments, L"Collection" + number, L"Style" + number, link);
    });
    if (arguments.IsWriting())
        return;
    // When reading, the links are resolved in the source document. Without a source the list stays
    // empty, and a style that isn't found there is added as null, which _Execute skips.
    for (const KUxStyleLink& link : links)
        if (source)
            m_styles.push_back(KUxStylesManager::FindStyle(source->GetTQuDb(), link, StylesOfDocument));
}

QVxReplaceStyleRequest::QVxReplaceStyleRequest(const ZOxStyles& styles, const TQuRef<ZOxStyle>& replacement,
                                               bool purges)
    : QVxStylesRequest(MSG_QV_REPLACE_STYLE, TQU_CHANGES_MODEL, styles), m_replacement(LinkTo(replacement)),
      m_purges(purges)
{
}

// Moves the references of other styles, the uses that QOxStyleUse knows and the default over to
// the replacement, which are the same three that IsUsed checks. Only then is the old style
// deleted, if that is wanted.
JAxResult QVxReplaceStyleRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxStyle> replacement =
        QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document->GetTQuDb(), m_replacement), *document);
    if (!replacement)
        return JAxResult(MSG_QV_NO_STYLE, {m_replacement.name});
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfDocument)) {
        const TQuRef<ZOxStylesCollection> collection = style->GetOwningCollection();
        // A style can't replace itself, which with purging would delete it. One of another
        // collection is skipped, since ReplaceLink gets only a new name and the link keeps its
        // collection.
        if (style == replacement || collection != replacement->GetOwningCollection())
            continue;
        for (const TQuRef<ZOxStyle>& user : style->GetUsers())
            user->ReplaceLink(LinkTo(style), replacement->GetStyleName());
        if (QOxStyleUse* use = QOxStyleUse::Of(*style))
            use->Replace(*style, replacement);
        if (collection->GetDefaultStyle() == style)
            collection->SetDefaultStyle(replacement);
        // By now the users name the replacement, so Delete has no links of theirs to empty.
        if (m_purges)
            Delete(style);
    }
    return {};
}

void QVxReplaceStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    ExchangeLink(arguments, L"Collection", L"Replacement", m_replacement);
    arguments.Optional(L"Purge", m_purges);
}

QVxActivateStyleRequest::QVxActivateStyleRequest(const TQuRef<ZOxStyle>& style, bool isForWelding)
    : QVxStylesRequest(MSG_QV_ACTIVATE_STYLE, TQU_CHANGES_MODEL, {style}), m_isForWelding(isForWelding)
{
}

// Makes a style the default of its collection. One of the library is copied into the document
// first and the copy becomes the default. For welding, the material is also allowed for it; other
// kinds of style ignore that flag.
JAxResult QVxActivateStyleRequest::_Execute(ZOxSceneDoc* document)
{
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfBoth)) {
        const TQuRef<ZOxStyle> own = QVxStyleUtil::NeedStyle(style, *document);
        CollectionOf(*style, *document)->SetDefaultStyle(own);
        if (const TQuRef<ZOxMaterialStyle> material = TQuRefCast<ZOxMaterialStyle>(own); material && m_isForWelding)
            material->AllowWelding();
    }
    return {};
}

void QVxActivateStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    arguments.Optional(L"ForWelding", m_isForWelding);
}

// --- Files -----------------------------------------------------------------------------------------------------------

QVxImportStyleRequest::QVxImportStyleRequest(std::wstring path)
    : ZOxChangeRequest(MSG_QV_IMPORT_STYLES, TQU_CHANGES_MODEL), m_path(std::move(path))
{
}

// Reads all records, drops those that aren't needed, puts the rest into the document and offers
// the ones that the file has for their own sake. Errors of reading or taking are returned before
// anything is offered.
JAxResult QVxImportStyleRequest::_Execute(ZOxSceneDoc* document)
{
    std::vector<KUxStyleRecord> records;
    const JAxResult result = KUxStyleRecords::Read(m_path, records);
    // Records with this mark are in the file only because others use them. If the document already
    // has a style of the name, its own stays; records without the mark are kept and handed on in
    // any case.
    std::erase_if(records, [&](const KUxStyleRecord& record) {
        return record.values.contains(KUxStyleRecord::kOnlyUsedField) &&
               KUxStylesManager::FindStyle(document->GetTQuDb(), {record.collection, record.name}, StylesOfDocument);
    });
    if (result.IsError())
        return result;
    const JAxResult taken = KUxStyleRecords::Take(records, document->GetTQuDb(), m_path);
    if (taken.IsError())
        return taken;
    for (const KUxStyleRecord& record : records)
        if (!record.values.contains(KUxStyleRecord::kOnlyUsedField))
            OfferInCurrentStandard(
                *KUxStylesManager::FindStyle(document->GetTQuDb(), {record.collection, record.name}, StylesOfDocument),
                *document);
    return taken;
}

void QVxImportStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_path);
}

// --- The style library -----------------------------------------------------------------------------------------------

QVxStyleLibraryRequest::QVxStyleLibraryRequest(JAxStringResource identity, uint32_t classification,
                                               const ZOxStyles& styles, const std::optional<ZOxStyles>& overwritten)
    : QVxStylesRequest(identity, classification, styles)
{
    // No list and an empty list differ: without one, all given styles may be overwritten; with an
    // empty one, none.
    if (overwritten)
        m_overwritten = LinksTo(*overwritten);
}

void QVxStyleLibraryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    // The missing list is told by a flag of its own, since an empty list in the arguments would
    // mean that nothing is overwritten.
    bool overwritesAll = !m_overwritten; // that are given
    arguments(L"OverwritesAll", overwritesAll);
    if (overwritesAll)
        return;
    // When reading, the request starts without a list, so one is made to be filled. Even if it
    // stays empty, it now says that nothing is overwritten.
    if (!m_overwritten)
        m_overwritten.emplace();
    arguments.List(L"Overwritten", *m_overwritten, [&](KUxStyleLink& link, const std::wstring& number) {
        ExchangeLink(arguments, L"OverwrittenIn" + number, L"Overwritten" + number, link);
    });
}

// Without a list the styles of the request itself decide. Sub-styles that merely come along are
// then not overwritten, unless they were given too.
bool QVxStyleLibraryRequest::IsOverwritten(const ZOxStyle& style) const
{
    const KUxStyleLink link{style.GetCollectionName(), style.GetStyleName()};
    return std::ranges::any_of(m_overwritten ? *m_overwritten : GetLinks(),
                               [&](const KUxStyleLink& each) { return each.Names(link); });
}

// Shared by updating and caching. Styles that the document lacks are copied, and those it has are
// replaced only if they may be overwritten.
JAxResult QVxStyleLibraryRequest::TakeFromLibrary(ZOxSceneDoc& document)
{
    // First of all, so that the lookups below see the library as it is now.
    UnloadWhenOutdated();
    ZOxStyles styles;
    // A style of the document leads to its counterpart in the library and is dropped if there is
    // none; one of the library is taken as it is.
    for (const TQuRef<ZOxStyle>& style : FindStyles(document, StylesOfBoth))
        if (const TQuRef<ZOxStyle> found = style->IsCached() ? style->FindInLibrary(m_materialLibrary) : style)
            styles.push_back(found);
    // Sub-styles are collected from the library's side, since a style there may by now use others
    // than the document's copy does.
    for (const TQuRef<ZOxStyle>& style : QVxStyleUtil::WithSubStyles(std::move(styles)))
        if (!FindOwn(*style, document) || IsOverwritten(*style))
            CopyFromLibrary(*style, document);
    return {};
}

void QVxStyleLibraryRequest::UnloadWhenOutdated()
{
    // Adds up over several calls: once something has been unloaded, a later call that unloads
    // nothing doesn't reset this.
    m_hasUnloaded |= KUxGlobalStylesManager::GetInstance().Synchronize();
}

QVxSaveLibraryStyleRequest::QVxSaveLibraryStyleRequest(const ZOxStyles& styles,
                                                       const std::optional<ZOxStyles>& overwritten)
    : QVxStyleLibraryRequest(MSG_QV_SAVE_STYLES, TQU_CHANGES_FILES, styles, overwritten)
{
}

// Writes the chosen styles and what they use to the library, and on success notes with each the
// values that were saved.
JAxResult QVxSaveLibraryStyleRequest::_Execute(ZOxSceneDoc* document)
{
    UnloadWhenOutdated();
    ZOxStyles styles = QVxStyleUtil::WithSubStyles(FindStyles(*document, StylesOfDocument));
    // Leaves out sub-styles that belong to the library already, and those that both sides have
    // unless they may be overwritten. A style that the library lacks is saved without asking.
    std::erase_if(styles, [&](const TQuRef<ZOxStyle>& style) {
        return !style->IsCached() || (style->GetReferenceStatus() == ZOxStyle::InBoth && !IsOverwritten(*style));
    });
    const JAxResult result = KUxGlobalStylesManager::GetInstance().SaveStyles(styles);
    if (result.IsError())
        return result;
    // Has to live until the loop below is done, as its scope covers the notes made there.
    const TQuUnrecorded unrecorded; // undo doesn't change the library
    for (const TQuRef<ZOxStyle>& style : styles)
        style->NoteInStep(style->GetValues());
    return result;
}

QVxUpdateStyleRequest::QVxUpdateStyleRequest(const ZOxStyles& styles, const std::optional<ZOxStyles>& overwritten)
    : QVxStyleLibraryRequest(MSG_QV_UPDATE_STYLES, TQU_CHANGES_MODEL, styles, overwritten)
{
}

JAxResult QVxUpdateStyleRequest::_Execute(ZOxSceneDoc* document)
{
    return TakeFromLibrary(*document);
}

// The material library is optional; TakeFromLibrary passes it on when it looks for the counterpart
// of a style that the document has.
void QVxUpdateStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStyleLibraryRequest::ExchangeArguments(arguments);
    arguments.Optional(L"MaterialLibrary", m_materialLibrary);
}

QVxCacheStyleRequest::QVxCacheStyleRequest(const ZOxStyles& styles, const std::optional<ZOxStyles>& overwritten)
    : QVxStyleLibraryRequest(MSG_QV_CACHE_STYLES, TQU_CHANGES_MODEL, styles, overwritten)
{
}

// Does what an update does, and then offers the styles in the current standard.
JAxResult QVxCacheStyleRequest::_Execute(ZOxSceneDoc* document)
{
    const JAxResult result = TakeFromLibrary(*document);
    if (result.IsError())
        return result;
    // Looked up after the copying, so that new copies are found. These are the styles given;
    // sub-styles that came along aren't offered.
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfDocument))
        OfferInCurrentStandard(*style, *document);
    return result;
}
