#include "QvSrv/Style/StyleRequests.h"

#include "KU/GlobalStylesManager.h"
#include "KU/StyleRecords.h"
#include "QvSrv/Style/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"
#include "tqu/Unrecorded.h"

IMPLEMENT_CHANGE_REQUEST(QVxStandardSubStyleRequestBase, ZOxChangeRequest, L"EditStyle")
IMPLEMENT_DYNAMIC(QVxStylesRequest, ZOxChangeRequest)
IMPLEMENT_CHANGE_REQUEST(QVxStyleDeleteReq, QVxStylesRequest, L"DeleteStyles")
IMPLEMENT_CHANGE_REQUEST(QVxReplaceStyleRequest, QVxStylesRequest, L"ReplaceStyles")
IMPLEMENT_CHANGE_REQUEST(QVxActivateStyleRequest, QVxStylesRequest, L"ActivateStyle")
IMPLEMENT_CHANGE_REQUEST(QVxImportStyleRequest, ZOxChangeRequest, L"ImportStyles")
IMPLEMENT_DYNAMIC(QVxStyleLibraryRequest, QVxStylesRequest)
IMPLEMENT_CHANGE_REQUEST(QVxSaveLibraryStyleRequest, QVxStyleLibraryRequest, L"SaveStylesToLibrary")
IMPLEMENT_CHANGE_REQUEST(QVxUpdateStyleRequest, QVxStyleLibraryRequest, L"UpdateStyles")
IMPLEMENT_CHANGE_REQUEST(QVxCacheStyleRequest, QVxStyleLibraryRequest, L"CacheStyles")

namespace {

KUxStyleLink LinkTo(const TQuRef<ZOxStyle>& style)
{
    return style ? KUxStyleLink{style->GetCollectionName(), style->GetStyleName()} : KUxStyleLink();
}

TQuRef<ZOxStylesCollection> CollectionOf(const ZOxStyle& style, ZOxSceneDoc& document)
{
    return KUxStylesManager::Of(document.GetTQuDb()).GetStylesCollection(style.GetCollectionName());
}

// A style and all that it uses, each once.
ZOxStyles WithSubStyles(ZOxStyles styles)
{
    for (size_t i = 0; i < styles.size(); ++i)
        for (const TQuRef<ZOxStyle>& style : styles[i]->GetSubStyles())
            if (!std::ranges::count(styles, style))
                styles.push_back(style);
    return styles;
}

// The document's own copy of a style of the library, as the library has it now.
TQuRef<ZOxStyle> CopyFromLibrary(const ZOxStyle& style, ZOxSceneDoc& document)
{
    TQuRef<ZOxStyle> copy = CollectionOf(style, document)->CopyStyle(style);
    copy->NoteInStep(style.GetValues());
    return copy;
}

bool IsUsed(const ZOxStyle& style)
{
    const TQuRef<ZOxStylesCollection> collection = style.GetOwningCollection();
    return (collection && collection->GetDefaultStyle().get() == &style) ||
           std::ranges::any_of(style.GetUsers(),
                               [](const TQuRef<ZOxStyle>& user) { return !user->OnlyOffersStyles(); });
}

void Delete(const TQuRef<ZOxStyle>& style)
{
    for (const TQuRef<ZOxStyle>& user : style->GetUsers())
        user->ReplaceLink(LinkTo(style), {});
    style->GetOwningCollection()->RemoveStyle(style);
}

} // namespace

TQuRef<ZOxStyle> QVxStyleUtil::NeedStyle(const TQuRef<ZOxStyle>& style, ZOxSceneDoc& document)
{
    if (!style || style->IsCached())
        return style;
    for (const TQuRef<ZOxStyle>& used : WithSubStyles({style}))
        if (!CollectionOf(*used, document)->GetStyleByName(used->GetStyleName(), StylesOfDocument))
            CopyFromLibrary(*used, document);
    return CollectionOf(*style, document)->GetStyleByName(style->GetStyleName(), StylesOfDocument);
}

// --- One style -------------------------------------------------------------------------------------------------------

QVxStandardSubStyleRequestBase::QVxStandardSubStyleRequestBase()
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL)
{
}

QVxStandardSubStyleRequestBase::QVxStandardSubStyleRequestBase(std::string_view collection, std::wstring style,
                                                               std::wstring name, KUxStyleValues values)
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL), m_collection(FromUtf8(collection)),
      m_style(std::move(style)), m_name(std::move(name)), m_fields(values.begin(), values.end())
{
}

JAxStringResource QVxStandardSubStyleRequestBase::GetRequestIdentity() const
{
    return m_style.empty() ? MSG_QV_NEW_STYLE : MSG_QV_EDIT_STYLE;
}

JAxResult QVxStandardSubStyleRequestBase::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxStylesCollection> collection =
        KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(ToUtf8(m_collection));
    if (!collection)
        return JAxResult(MSG_QV_NO_STYLE, {m_style});
    const TQuRef<ZOxStyle> style = m_style.empty()
                                       ? collection->AddStyle(m_name)
                                       : QVxStyleUtil::NeedStyle(collection->GetStyleByName(m_style), *document);
    if (!style)
        return m_style.empty() ? JAxResult(MSG_QV_STYLE_EXISTS, {m_name}) : JAxResult(MSG_QV_NO_STYLE, {m_style});
    if (!m_style.empty() && !m_name.empty() && !collection->RenameStyle(*style, m_name))
        return JAxResult(MSG_QV_STYLE_EXISTS, {m_name});
    if (!style->SetValues({m_fields.begin(), m_fields.end()}))
        return JAxResult(MSG_QV_BROKEN_STYLE, {style->GetStyleName()});
    m_result = style;
    return {};
}

void QVxStandardSubStyleRequestBase::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Collection", m_collection);
    arguments.Optional(L"Style", m_style);
    arguments.Optional(L"Name", m_name);
    arguments.List(L"Field", m_fields, [&](auto& field, const std::wstring& number) {
        arguments(L"Field" + number, field.first);
        arguments(L"Value" + number, field.second);
    });
}

// --- Several styles --------------------------------------------------------------------------------------------------

QVxStylesRequest::QVxStylesRequest(JAxStringResource identity, uint32_t classification, const ZOxStyles& styles)
    : ZOxChangeRequest(identity, classification)
{
    for (const TQuRef<ZOxStyle>& style : styles)
        if (style)
            m_styles.push_back(LinkTo(style));
}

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
        std::wstring collection = FromUtf8(link.collection);
        arguments(L"Collection" + number, collection);
        arguments(L"Style" + number, link.name);
        link.collection = ToUtf8(collection);
    });
}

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

JAxResult QVxStyleDeleteReq::_Execute(ZOxSceneDoc* document)
{
    ZOxStyles styles = FindStyles(*document, StylesOfDocument);
    if (m_withSubStyles) {
        styles = WithSubStyles(std::move(styles));
        std::erase_if(styles, [](const TQuRef<ZOxStyle>& style) { return !style->IsCached(); });
    }
    // A style can go once those have gone that use it.
    for (size_t before = 0; before != styles.size();) {
        before = styles.size();
        std::erase_if(styles, [](const TQuRef<ZOxStyle>& style) {
            const bool goes = !IsUsed(*style);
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

QVxReplaceStyleRequest::QVxReplaceStyleRequest(const ZOxStyles& styles, const TQuRef<ZOxStyle>& replacement,
                                               bool purges)
    : QVxStylesRequest(MSG_QV_REPLACE_STYLE, TQU_CHANGES_MODEL, styles), m_replacement(LinkTo(replacement)),
      m_purges(purges)
{
}

JAxResult QVxReplaceStyleRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<ZOxStyle> replacement =
        QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document->GetTQuDb(), m_replacement), *document);
    if (!replacement)
        return JAxResult(MSG_QV_NO_STYLE, {m_replacement.name});
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfDocument)) {
        const TQuRef<ZOxStylesCollection> collection = style->GetOwningCollection();
        if (style == replacement || collection != replacement->GetOwningCollection())
            continue;
        for (const TQuRef<ZOxStyle>& user : style->GetUsers())
            user->ReplaceLink(LinkTo(style), replacement->GetStyleName());
        if (collection->GetDefaultStyle() == style)
            collection->SetDefaultStyle(replacement);
        if (m_purges)
            Delete(style);
    }
    return {};
}

void QVxReplaceStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    std::wstring collection = FromUtf8(m_replacement.collection);
    arguments(L"Collection", collection);
    arguments(L"Replacement", m_replacement.name);
    m_replacement.collection = ToUtf8(collection);
    arguments.Optional(L"Purge", m_purges);
}

QVxActivateStyleRequest::QVxActivateStyleRequest(const TQuRef<ZOxStyle>& style)
    : QVxStylesRequest(MSG_QV_ACTIVATE_STYLE, TQU_CHANGES_MODEL, {style})
{
}

JAxResult QVxActivateStyleRequest::_Execute(ZOxSceneDoc* document)
{
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfBoth))
        CollectionOf(*style, *document)->SetDefaultStyle(QVxStyleUtil::NeedStyle(style, *document));
    return {};
}

// --- Files -----------------------------------------------------------------------------------------------------------

QVxImportStyleRequest::QVxImportStyleRequest(std::wstring path)
    : ZOxChangeRequest(MSG_QV_IMPORT_STYLES, TQU_CHANGES_MODEL), m_path(std::move(path))
{
}

JAxResult QVxImportStyleRequest::_Execute(ZOxSceneDoc* document)
{
    std::vector<KUxStyleRecord> records;
    const JAxResult result = KUxStyleRecords::Read(m_path, records);
    return result.IsError() ? result : KUxStyleRecords::Take(records, document->GetTQuDb(), m_path);
}

void QVxImportStyleRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"File", m_path);
}

// --- The style library -----------------------------------------------------------------------------------------------

QVxStyleLibraryRequest::QVxStyleLibraryRequest(JAxStringResource identity, uint32_t classification,
                                               const ZOxStyles& styles, Names overwritten)
    : QVxStylesRequest(identity, classification, styles), m_overwritten(std::move(overwritten))
{
}

void QVxStyleLibraryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxStylesRequest::ExchangeArguments(arguments);
    bool overwritesAll = !m_overwritten;
    arguments(L"OverwritesAll", overwritesAll);
    if (overwritesAll)
        return;
    if (!m_overwritten)
        m_overwritten.emplace();
    arguments.List(L"Overwritten", *m_overwritten,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"Overwritten" + number, name); });
}

bool QVxStyleLibraryRequest::IsOverwritten(const ZOxStyle& style) const
{
    return !m_overwritten || std::ranges::any_of(*m_overwritten, [&](const std::wstring& name) {
        return ZOxStylesCollection::CaseInsensitiveCompare(name, style.GetStyleName()) == 0;
    });
}

JAxResult QVxStyleLibraryRequest::TakeFromLibrary(ZOxSceneDoc& document) const
{
    for (const TQuRef<ZOxStyle>& style : WithSubStyles(FindStyles(document, StylesOfLibrary))) {
        const TQuRef<ZOxStyle> own =
            CollectionOf(*style, document)->GetStyleByName(style->GetStyleName(), StylesOfDocument);
        if (!own || IsOverwritten(*style))
            CopyFromLibrary(*style, document);
    }
    return {};
}

QVxSaveLibraryStyleRequest::QVxSaveLibraryStyleRequest(const ZOxStyles& styles, Names overwritten)
    : QVxStyleLibraryRequest(MSG_QV_SAVE_STYLES, TQU_CHANGES_FILES, styles, std::move(overwritten))
{
}

JAxResult QVxSaveLibraryStyleRequest::_Execute(ZOxSceneDoc* document)
{
    ZOxStyles styles = WithSubStyles(FindStyles(*document, StylesOfDocument));
    std::erase_if(styles, [&](const TQuRef<ZOxStyle>& style) {
        return !style->IsCached() || (style->GetReferenceStatus() == ZOxStyle::InBoth && !IsOverwritten(*style));
    });
    const JAxResult result = KUxGlobalStylesManager::GetInstance().SaveStyles(styles);
    if (result.IsError())
        return result;
    const TQuUnrecorded unrecorded; // undo doesn't change the library
    for (const TQuRef<ZOxStyle>& style : styles)
        style->NoteInStep(style->GetValues());
    return result;
}

QVxUpdateStyleRequest::QVxUpdateStyleRequest(const ZOxStyles& styles, Names overwritten)
    : QVxStyleLibraryRequest(MSG_QV_UPDATE_STYLES, TQU_CHANGES_MODEL, styles, std::move(overwritten))
{
}

JAxResult QVxUpdateStyleRequest::_Execute(ZOxSceneDoc* document)
{
    return TakeFromLibrary(*document);
}

QVxCacheStyleRequest::QVxCacheStyleRequest(const ZOxStyles& styles, Names overwritten)
    : QVxStyleLibraryRequest(MSG_QV_CACHE_STYLES, TQU_CHANGES_MODEL, styles, std::move(overwritten))
{
}

JAxResult QVxCacheStyleRequest::_Execute(ZOxSceneDoc* document)
{
    const JAxResult result = TakeFromLibrary(*document);
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(*document);
    if (result.IsError() || !standard)
        return result;
    for (const TQuRef<ZOxStyle>& style : FindStyles(*document, StylesOfDocument))
        if (!TQuRefCast<ZExStandardStyle>(style) &&
            !TQuRefCast<KUxObjectDefaultsStyle>(style)) // it offers none of these
            standard->OfferStyle(*style);
    return result;
}
