/*
 * Creates and edits asset-based styles of a document and opens material libraries. Constructors
 * turn live assets into strings, ExchangeArguments writes these to a transcript or fills them from
 * one, and _Execute parses them again, so a direct run and a replayed one take the same path. The
 * requests for materials and appearances share the editing code and differ in the collection that
 * they search. After a successful run the style that was made or changed is held in a member, from
 * which the caller can fetch it.
 */
#include "QvSrv/Style/TavrineStyleRequests.h"

#include "KU/TavrineLib.h"
#include "QvSrv/Style/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

#include <functional>

// The editing base has a protected constructor without defaults, so it gets type information but
// no request name. The requests with names can be constructed without arguments and filled by
// ExchangeArguments afterwards.
IMPLEMENT_CHANGE_REQUEST(QVxCreateTavrineStyleReq, ZOxChangeRequest, L"CreateAssetStyle")
IMPLEMENT_DYNAMIC(QVxEditTavrineStyleReq, ZOxChangeRequest)
IMPLEMENT_CHANGE_REQUEST(QVxEditMaterialStyleReq, QVxEditTavrineStyleReq, L"EditMaterial")
IMPLEMENT_CHANGE_REQUEST(QVxEditRendStyleReq, QVxEditTavrineStyleReq, L"EditAppearance")
IMPLEMENT_CHANGE_REQUEST(QVxOpenTavrineLibraryRequest, ZOxNoTxnRequest, L"OpenMaterialLibrary")

using Defs = KUxTavrineDefs;

// Writing converts a local copy, so the request keeps its own file names. Reading needs the text
// first and then replaces its file names with whole paths, so that _Execute finds paths in either
// case.
void QVxExchangeAsset(ZOxRequestArguments& arguments, std::wstring_view name, std::wstring& asset)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    const auto rename = [&](const std::function<std::wstring(const std::wstring&)>& find) {
        const KUxTavrineAssetPtr before = KUxTavrineUtil::ConvertStringToAssetInstance(asset);
        const KUxTavrineAssetPtr renamed = KUxTavrineTextureUtil::WithFiles(before, find);
        // When WithFiles returns the very asset that it was given, the text is passed on as it
        // came instead of being built again.
        return renamed == before ? asset : KUxTavrineUtil::ConvertAssetInstanceToString(renamed);
    };
    if (arguments.IsWriting()) {
        std::wstring written = rename([&](const std::wstring& file) { return transcript.StringFromFile(file); });
        arguments(name, written);
    } else {
        arguments(name, asset);
        asset =
            rename([&](const std::wstring& file) { return ZOxDocManager::GetWholePath(transcript.FindFile(file)); });
    }
}

// --- A new style -----------------------------------------------------------------------------------------------------

QVxCreateTavrineStyleReq::QVxCreateTavrineStyleReq(std::string_view collection, std::wstring libraryId,
                                                   const KUxTavrineAssetPtr& asset)
    : ZOxChangeRequest(MSG_QV_NEW_STYLE, TQU_CHANGES_MODEL), m_collection(FromUtf8(collection)),
      m_libraryId(std::move(libraryId)), m_asset(KUxTavrineUtil::ConvertAssetInstanceToString(asset))
{
}

// Works on an asset parsed afresh from the text, so changing its connected appearance or library
// doesn't touch the object that the caller passed in.
JAxResult QVxCreateTavrineStyleReq::_Execute(ZOxSceneDoc* document)
{
    KUxStylesManager& styles = KUxStylesManager::Of(document->GetTQuDb());
    const TQuRef<ZOxStylesCollection> collection = styles.GetStylesCollection(ToUtf8(m_collection));
    const KUxTavrineAssetPtr asset = KUxTavrineUtil::ConvertStringToAssetInstance(m_asset);
    if (!collection || !asset)
        return JAxResult(MSG_QV_BROKEN_STYLE, {KUxTavrineUtil::GetAssetInstanceUIName(asset)});
    // The style's name is the asset's. A null result, here reported as a name already in use, ends
    // the request before anything is set on a style.
    m_style = TQuRefCast<ZOxTavrineStyleBase>(collection->AddStyle(asset->GetUIName()));
    if (!m_style)
        return JAxResult(MSG_QV_STYLE_EXISTS, {asset->GetUIName()});

    // An appearance that the document has already stays as it is there.
    if (const KUxTavrineAssetPtr appearance = asset->GetConnected(Defs::s_appearance_aspects))
        if (const auto own =
                TQuRefCast<ZOxRenderingStyle>(styles.GetStylesCollection(KUxStylesManager::c_RenderingCollection)
                                                  ->GetStyleByName(appearance->GetUIName(), StylesOfDocument)))
            asset->SetConnected(Defs::s_appearance_aspects, own->GetAsset());
    asset->SetLibraryId(m_libraryId);
    // Comes after the appearance and the library id are settled, so the style receives the
    // finished asset in one go.
    m_style->SetAsset(asset);
    // If setting the asset left the style without a noted change, its present values are noted
    // explicitly, so that the step includes it.
    if (m_style->GetUpdateStatus() == ZOxStyle::NoChanges)
        m_style->NoteInStep(m_style->GetValues());
    return {};
}

void QVxCreateTavrineStyleReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Collection", m_collection);
    // An asset made in the document has no library, so this argument may be absent.
    arguments.Optional(L"Library", m_libraryId);
    QVxExchangeAsset(arguments, L"Asset", m_asset);
}

// --- Edits -----------------------------------------------------------------------------------------------------------

QVxEditTavrineStyleReq::QVxEditTavrineStyleReq(const char* collection, std::wstring style,
                                               const QVxTavrineStyleData& data)
    : ZOxChangeRequest(MSG_QV_EDIT_STYLE, TQU_CHANGES_MODEL), m_collection(collection), m_style(std::move(style))
{
    // The edit is packed as an asset of the generic schema, which lets it use the same text form
    // and the same file name handling as a whole asset.
    morvanta::platform::assets::AssetData changes{.schema = Defs::s_generic_schema,
                                                  .name = data.newSet.name,
                                                  .properties = data.newSet.properties,
                                                  .connected = data.newSet.connected};
    // A null connection means removal. The predicate collects its purpose while erasing it: from
    // {a: asset, b: null} the changes keep a, and m_removed becomes [b].
    std::erase_if(changes.connected, [&](const auto& connected) {
        if (!connected.second)
            m_removed.push_back(connected.first);
        return !connected.second;
    });
    m_changes = KUxTavrineUtil::ConvertAssetInstanceToString(
        MakeCounted<morvanta::platform::assets::IAssetInstance>(std::move(changes)));
}

namespace {
// That of a new material has its name, and goes on having it: otherwise those of all new ones would be the same.
void RenameAppearance(const ZOxStyle& style, const std::wstring& formerName)
{
    // The appearance is renamed along with its material if it is cached, still has the material's
    // former name and has exactly one user. One that is shared or was named separately keeps its
    // name.
    const auto* const material = dynamic_cast<const ZOxMaterialStyle*>(&style);
    const TQuRef<ZOxRenderingStyle> appearance = material ? material->GetRenderingStyle() : nullptr;
    if (appearance && appearance->IsCached() && appearance->GetStyleName() == formerName &&
        appearance->GetUsers().size() == 1)
        appearance->GetOwningCollection()->RenameStyle(*appearance, style.GetStyleName());
}
} // namespace

JAxResult QVxEditTavrineStyleReq::_Execute(ZOxSceneDoc* document)
{
    const auto style = TQuRefCast<ZOxTavrineStyleBase>(
        QVxStyleUtil::NeedStyle(KUxStylesManager::FindStyle(document->GetTQuDb(), {m_collection, m_style}), *document));
    const KUxTavrineAssetPtr changes = KUxTavrineUtil::ConvertStringToAssetInstance(m_changes);
    // Edits go to a deep clone, so the style's present asset stays intact until SetAsset replaces
    // it.
    const KUxTavrineAssetPtr asset = style && style->GetAsset() ? style->GetAsset()->DeepClone() : nullptr;
    if (!asset)
        return JAxResult(MSG_QV_NO_STYLE, {m_style});
    if (!changes)
        return JAxResult(MSG_QV_BROKEN_STYLE, {m_style});
    const std::wstring formerName = style->GetStyleName();
    // Renaming comes first because it can be refused, and then the asset hasn't been changed yet.
    // An empty name means that the edit leaves the name alone.
    if (!changes->GetUIName().empty() && !style->GetOwningCollection()->RenameStyle(*style, changes->GetUIName()))
        return JAxResult(MSG_QV_STYLE_EXISTS, {changes->GetUIName()});
    KUxAssetPropDataSet set{.properties = changes->GetData().properties, .connected = changes->GetData().connected};
    // Puts the removals back as null connections, the form in which the constructor received them.
    for (const std::wstring& purpose : m_removed)
        set.connected[purpose] = nullptr;
    set.ApplyTo(*asset);
    style->SetAsset(asset);
    if (style->GetStyleName() != formerName)
        RenameAppearance(*style, formerName);
    m_result = style;
    return {};
}

void QVxEditTavrineStyleReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The collection isn't an argument: it is fixed by the class of the request, which the
    // transcript already names.
    arguments(L"Style", m_style);
    QVxExchangeAsset(arguments, L"Changes", m_changes);
    arguments.List(L"Removed", m_removed,
                   [&](std::wstring& purpose, const std::wstring& number) { arguments(L"Removed" + number, purpose); });
}

// --- Libraries -------------------------------------------------------------------------------------------------------

QVxOpenTavrineLibraryRequest::QVxOpenTavrineLibraryRequest(std::wstring path)
    : ZOxNoTxnRequest(MSG_QV_OPEN_MATERIAL_LIBRARY, TQU_CHANGES_SETTINGS), m_path(std::move(path))
{
}

JAxResult QVxOpenTavrineLibraryRequest::_Execute(ZOxSceneDoc*)
{
    JAxResult result;
    KUxTavrineLibManager::GetTavrineLibManager().LoadTavrineLibByPath(m_path, false, &result);
    return result;
}

void QVxOpenTavrineLibraryRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.File(L"Library", m_path);
}
