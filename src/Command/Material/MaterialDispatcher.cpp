/*
 * Carries out what the windows ask for: materials and appearances are added, created, copied,
 * renamed, edited, deleted, applied and previewed. Changes become requests that pass through
 * ExecuteRequest, which first ends a running preview; opening a library goes past it. Styles are
 * found by kind and name, and the record passed by reference receives the resulting asset. For the
 * editor, SetOriginalAsset comes first, then SetCurrentAsset or SaveEdited; they share m_original,
 * m_edited and m_hasChanges. A preview keeps its asset in m_previewAsset and its kind in m_shown,
 * from which ApplyAppearancePreview knows what to apply.
 */
#include "Command/Material/MaterialDispatcher.h"

#include "Command/Material/Resources.h"
#include "Command/Material/TavrineInteractor.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/TavrineUtil.h"
#include "MvMaterialUI/MaterialUIManager.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/MassProperties/MassPropRequests.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "Request/Material/AppearancePreviewReqs.h"
#include "Request/Material/Resources.h"
#include "VO/HighlightOption.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Prompter.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Part/Part.h"

#include <algorithm>

using Defs = KUxTavrineDefs;
using UIManager = Morvanta::MaterialUI::MaterialUIManager;
using morvanta::platform::assets::AssetData;
using morvanta::platform::assets::IAssetInstance;

namespace {
const char* CollectionOf(ZOxMaterialUIMgr::EAsset kind)
{
    return kind == ZOxMaterialUIMgr::Appearance ? KUxStylesManager::c_RenderingCollection
                                                : KUxStylesManager::c_MaterialCollection;
}

KUxTavrineAssetPtr GetPhysicalAsset(const KUxTavrineAssetPtr& material)
{
    return KUxTavrineUtil::GetConnectedAsset(material, Defs::s_physical_aspects, Defs::s_asset_type_structural);
}

KUxTavrineAssetPtr GetAppearanceAsset(const KUxTavrineAssetPtr& material)
{
    return KUxTavrineUtil::GetConnectedAsset(material, Defs::s_appearance_aspects, Defs::s_asset_type_appearance);
}
} // namespace

QVxMaterialDispatcher::QVxMaterialDispatcher(WAxTavrineInteractor* interactor) : m_interactor(interactor) {}

QVxMaterialDispatcher::~QVxMaterialDispatcher()
{
    // The highlighting setting is static and outlives this object, so a preview that still runs
    // has to give it back here.
    if (IsPreviewing())
        QVxConfigureHighlightOption::SetNoShadedHighlighting(false);
}

// The common way of changes into the document. Because the preview is cancelled first, m_shown and
// m_previewAsset are gone afterwards; a caller that needs them reads them before, as
// ApplyAppearancePreview does.
JAxResult QVxMaterialDispatcher::ExecuteRequest(ZOxChangeRequest& request)
{
    CancelPreview();
    KAxDocUtil::BringToFront(m_interactor->EditingSceneDoc()); // the windows stay open over other documents
    m_interactor->DeleteGraphicsUIArtifacts();
    const JAxResult result = m_interactor->SceneDoc()->ProcessChangeRequest(request);
    // Done after a failed request as well, or the interactor would be left without its graphics.
    m_interactor->MakeGraphicsUIArtifacts();
    return result;
}

// --- Styles of the document ------------------------------------------------------------------------------------------

namespace {
// Finds only styles that the document itself has. One that is merely in a library gives null, by
// which callers know that it must be added first.
TQuRef<ZOxTavrineStyleBase> FindOwnStyle(const ZOxSceneDoc& document, ZOxMaterialUIMgr::EAsset kind,
                                         const std::wstring& name)
{
    return TQuRefCast<ZOxTavrineStyleBase>(
        KUxStylesManager::FindStyle(document.GetTQuDb(), {CollectionOf(kind), name}, StylesOfDocument));
}
} // namespace

TQuRef<ZOxTavrineStyleBase> QVxMaterialDispatcher::FindStyle(EAsset kind, const std::wstring& name) const
{
    return FindOwnStyle(*m_interactor->SceneDoc(), kind, name);
}

// Finds the style that holds this very asset, not just one of the same name: first in the
// document, then in its components. If none holds it, the document's style of that name is
// returned, or null. A detached copy named "Steel" thus leads to the document's "Steel".
TQuRef<ZOxTavrineStyleBase> QVxMaterialDispatcher::FindStyleOf(const KUxTavrineAssetPtr& asset) const
{
    const ZOxSceneDoc* const document = m_interactor->SceneDoc();
    if (!asset || !document)
        return {};
    const EAsset kind = UIManager::IsAppearanceAsset(asset) ? EAsset::Appearance : EAsset::Material;
    const TQuRef<ZOxTavrineStyleBase> own = FindStyle(kind, asset->GetUIName());
    if (own && own->GetAsset() == asset)
        return own;
    for (const ZOxSceneDoc* const component : KAxUtil::GetDocManager()->GetComponents(*document))
        if (const auto style = FindOwnStyle(*component, kind, asset->GetUIName()); style && style->GetAsset() == asset)
            return style;
    return own;
}

// The document comes first: by the asset if the record has one, else by name. Only then is the
// definition's library asked. The result can therefore be a style that no document has yet, which
// AddMaterialRequests takes into account.
TQuRef<ZOxTavrineStyleBase> QVxMaterialDispatcher::FindStyle(EAsset kind, const Info& info) const
{
    if (const auto own = info.instance ? FindStyleOf(info.instance) : FindStyle(kind, info.GetUIName()))
        return own;
    KUxTavrineLib* const library =
        info.definition ? KUxTavrineLibManager::GetTavrineLibManager().FindTavrineLib(info.definition->GetLibraryId())
                        : nullptr;
    const TQuRef<ZOxStylesCollection> collection = library ? library->GetStylesCollection(CollectionOf(kind)) : nullptr;
    return collection ? TQuRefCast<ZOxTavrineStyleBase>(collection->GetStyleByName(info.GetUIName())) : nullptr;
}

// Not a silent check: if there is a copy, the user is told that it will be used. Ask only where a
// yes leads to just that.
bool QVxMaterialDispatcher::LocalCopyExists(EAsset kind, const std::wstring& name) const
{
    if (!FindStyle(kind, name))
        return false;
    ZOxPrompter::PromptEx(L"qi_JU_LOCAL_COPY_WILL_BE_USED", nullptr, name);
    return true;
}

namespace {
std::wstring GetUniqueNameIn(const ZOxSceneDoc& document, ZOxMaterialUIMgr::EAsset kind, const std::wstring& name,
                             bool ofPhysicalAssets = false)
{
    // For physical assets the names of the materials' physical parts are collected, which can
    // differ from the names of the materials. A material without such a part takes no name then.
    std::vector<std::wstring> taken;
    for (const KUxTavrineAssetPtr& asset : QVxTavrineUtil::GetAllLocalStyleInstances(document, CollectionOf(kind)))
        if (const KUxTavrineAssetPtr named = ofPhysicalAssets ? GetPhysicalAsset(asset) : asset)
            taken.push_back(named->GetUIName());
    return UIManager::GetUniqueMaterialName(name, taken);
}

// A material keeps its look, though the document has another appearance of that name.
void KeepAppearance(const ZOxSceneDoc& document, const KUxTavrineAssetPtr& material)
{
    const KUxTavrineAssetPtr appearance = GetAppearanceAsset(material);
    const auto own =
        appearance ? FindOwnStyle(document, ZOxMaterialUIMgr::Appearance, appearance->GetUIName()) : nullptr;
    // The same name with the same contents can stay. If the material brings a "Red" that differs
    // from the document's "Red", the incoming one is renamed and the document's style is not
    // touched.
    if (own && own->GetAsset() && !own->GetAsset()->GetData().HasSameContents(appearance->GetData()))
        appearance->SetUIName(GetUniqueNameIn(document, ZOxMaterialUIMgr::Appearance, appearance->GetUIName()));
}
} // namespace

std::wstring QVxMaterialDispatcher::GetUniqueStyleName(EAsset kind, const std::wstring& name,
                                                       bool ofPhysicalAssets) const
{
    return GetUniqueNameIn(*m_interactor->SceneDoc(), kind, name, ofPhysicalAssets);
}

// --- New assets ------------------------------------------------------------------------------------------------------

JAxResult QVxMaterialDispatcher::MakeStyle(EAsset kind, const KUxTavrineAssetPtr& asset, Info& info)
{
    const auto request = MakeCounted<QVxCreateTavrineStyleReq>(CollectionOf(kind), asset->GetLibraryId(), asset);
    const JAxResult result = ExecuteRequest(*request);
    // After an error the record stays as the caller passed it.
    if (result.IsOk())
        info = Info(request->GetStyle()->GetAsset());
    return result;
}

namespace {
bool IsInvalidMaterialWanted(const std::wstring& name, uint32_t reasons)
{
    // One reason is named. If the density is missing it is that one, even when other bits are set
    // too.
    const std::wstring reason = JAxUtil::LoadJAxMessage(
        reasons & KUxTavrineUtil::NoDensity ? MSG_MATERIAL_WITHOUT_DENSITY : MSG_MATERIAL_WITHOUT_PHYSICS);
    return JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ADD_INVALID_MATERIAL, name, reason),
                               JAxUtil::LoadJAxMessage(MSG_INVALID_MATERIAL_TITLE), MB_YESNO) == IDYES;
}
} // namespace

// Brings an asset from its library into the document. The default result is also returned where
// nothing could be added, so a caller has to look at info.instance to learn whether the record has
// an asset.
JAxResult QVxMaterialDispatcher::Add(EAsset kind, Info& info)
{
    if (info.instance || !info.definition)
        return {};
    const std::wstring name = info.definition->GetUIName();
    // The name decides, not the contents: a style of that name in the document is used in place of
    // the library's asset.
    if (LocalCopyExists(kind, name)) {
        info.instance = FindStyle(kind, name)->GetAsset();
        return {};
    }
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    manager.Synchronize(); // the asset is taken as the library has it now
    KUxTavrineLib* const library = manager.FindTavrineLib(info.definition->GetLibraryId());
    const KUxTavrineAssetPtr asset = library ? library->InstantiateAsset(CollectionOf(kind), name) : nullptr;
    if (!asset)
        return {};
    uint32_t reasons = 0;
    // Only materials are checked, and the question is put only for an invalid one. A no comes back
    // with a message, unlike the other early returns, and nothing has been added by then.
    if (kind == EAsset::Material && !KUxTavrineUtil::ValidateMaterialAsset(asset, &reasons) &&
        !IsInvalidMaterialWanted(name, reasons))
        return JAxResult(MSG_INVALID_MATERIAL_TITLE);
    asset->SetLibraryId(library->GetLibraryId());
    // Has to come before MakeStyle, which makes the style from the asset with the names it bears
    // at that moment.
    KeepAppearance(*m_interactor->SceneDoc(), asset);
    return MakeStyle(kind, asset, info);
}

// Under names of their own the physical properties and the appearance of a new material are shared with no other one.
void QVxMaterialDispatcher::SeparateParts(const KUxTavrineAssetPtr& material) const
{
    const auto separate = [&](const KUxTavrineAssetPtr& part, EAsset kindOfNames, bool isPhysical) {
        // DuplicateAs passes appearances here as well as materials, and a material may lack an
        // appearance; a part that isn't there is passed over.
        if (!part)
            return;
        part->SetUIName(GetUniqueStyleName(kindOfNames, part->GetUIName(), isPhysical));
        KUxTavrineUtil::SetPropertyValue(part, Defs::s_shared_asset, int32_t(1));
    };
    separate(GetPhysicalAsset(material), EAsset::Material, true);
    separate(GetAppearanceAsset(material), EAsset::Appearance, false);
}

// Makes an asset from a definition under a name that is free in the document. Without a
// definition, or for a material without physical properties, nothing is made and the record stays
// as it was.
JAxResult QVxMaterialDispatcher::Create(EAsset kind, Info& info, const std::wstring& name)
{
    const KUxTavrineAssetPtr asset = info.definition ? info.definition->MakeInstance() : nullptr;
    if (!asset)
        return {};
    asset->SetUIName(GetUniqueStyleName(kind, name));
    asset->SetLibraryId({});
    if (kind == EAsset::Material) {
        const KUxTavrineAssetPtr physical = GetPhysicalAsset(asset);
        if (!physical)
            return {};
        // Both parts first take the wanted name, and SeparateParts then makes it unique among
        // names of their own sort. If the document has a material and a physical asset "Steel" but
        // no appearance of that name, the new appearance can stay "Steel" while the other two get
        // another name.
        physical->SetUIName(name);
        if (const KUxTavrineAssetPtr appearance = GetAppearanceAsset(asset))
            appearance->SetUIName(name);
        SeparateParts(asset);
    }
    return MakeStyle(kind, asset, info);
}

JAxResult QVxMaterialDispatcher::Duplicate(EAsset kind, Info& info)
{
    // The names are changed on the clone, so the original keeps its own.
    return DuplicateAs(kind, UIManager::DeepClone(info.instance), info);
}

// Renames `copy` and its parts in place. It must be an asset that nothing else uses, such as a
// deep clone or one just made.
JAxResult QVxMaterialDispatcher::DuplicateAs(EAsset kind, const KUxTavrineAssetPtr& copy, Info& info)
{
    if (!copy)
        return {};
    copy->SetUIName(GetUniqueStyleName(kind, copy->GetUIName()));
    copy->SetLibraryId({});
    SeparateParts(copy);
    return MakeStyle(kind, copy, info);
}

// With the colour and the first picture, which all appearances have in common.
JAxResult QVxMaterialDispatcher::DuplicateAsGeneric(Info& info)
{
    // An appearance that is generic already is copied whole, with everything it has, and not
    // reduced to colour and picture.
    if (!info.instance || info.instance->GetSchemaName() == Defs::s_generic_schema)
        return Duplicate(EAsset::Appearance, info);
    const KUxTavrineAssetPtr generic =
        KUxTavrineUtil::MakeAppearance(info.instance->GetUIName(), KUxTavrineUtil::GetAppearanceColor(info.instance));
    const std::vector<KUxTavrineAssetPtr> pictures = KUxTavrineTextureUtil::GetTextures(info.instance);
    // The picture is cloned, so that the new appearance and the old one don't share it. Of three
    // pictures the second and third are left behind.
    if (!pictures.empty())
        generic->SetConnected(morvanta::platform::assets::Schema::Find(Defs::s_generic_schema)->colorProperty,
                              pictures.front()->DeepClone());
    return DuplicateAs(EAsset::Appearance, generic, info);
}

// --- Changes of assets -----------------------------------------------------------------------------------------------

JAxResult QVxMaterialDispatcher::Delete(EAsset kind, const std::wstring& name)
{
    // Only a style of the document itself can be found here, never a library's. One that is
    // missing or may not be deleted is left alone without a message.
    const TQuRef<ZOxTavrineStyleBase> style = FindStyle(kind, name);
    if (!style || !style->IsDeleteable())
        return {};
    return ExecuteRequest(*MakeCounted<QVxStyleDeleteReq>(ZOxStyles{style}));
}

namespace {
// `style` is the name that the style has now. A new name belongs in `data`.
SmartPtr<QVxEditTavrineStyleReq> MakeEditRequest(ZOxMaterialUIMgr::EAsset kind, const std::wstring& style,
                                                 const QVxTavrineStyleData& data)
{
    if (kind == ZOxMaterialUIMgr::Appearance)
        return MakeCounted<QVxEditRendStyleReq>(style, data);
    return MakeCounted<QVxEditMaterialStyleReq>(style, data);
}

bool CanChangeMaterial(const ZOxSceneDoc& part)
{
    // A document can be open for writing while its file is write-protected on disk, so both are
    // asked.
    return !part.GetYAZxRep()->IsMemberRep() && !part.IsReadOnly() && !KAxDocUtil::IsFileOSReadOnly(part.GetPathName());
}
} // namespace

// Only styles of components are restricted. An asset that has no style yet, or one in the
// interactor's own document, can be edited.
bool QVxMaterialDispatcher::CanEdit(const KUxTavrineAssetPtr& asset) const
{
    const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(FindStyleOf(asset));
    return !document || document == m_interactor->SceneDoc() || CanChangeMaterial(*document);
}

// What belongs to a component changes there.
JAxResult QVxMaterialDispatcher::ExecuteEdit(const SmartPtr<QVxEditTavrineStyleReq>& request,
                                             const TQuRef<ZOxTavrineStyleBase>& style)
{
    ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(style);
    if (!document || document == m_interactor->SceneDoc())
        return ExecuteRequest(*request);
    // Asked again at the time of the change, and here with a message. The result carries it too,
    // so the caller doesn't take the edit for done.
    if (!CanChangeMaterial(*document)) {
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_PARTS_KEEP_MATERIAL));
        return JAxResult(MSG_PARTS_KEEP_MATERIAL);
    }
    // ExecuteRequest hands the request to the interactor's document. The composite names the
    // component's document for it, so that the change is made there.
    const auto inComponent = MakeCounted<ZOxCompositChangeRequest>(TQU_CHANGES_MODEL);
    inComponent->AddRequest(request, document);
    return ExecuteRequest(*inComponent);
}

// With `commit` a request renames the style at once; without it only the editor's copy gets the
// name, and SaveEdited does the rest. isRenamed stays true if there is no asset or the name is the
// same already. It is false for a name that is refused, for a request that fails and for a name
// not yet saved.
JAxResult QVxMaterialDispatcher::Rename(EAsset kind, Info& info, const std::wstring& name, bool commit, bool& isRenamed)
{
    isRenamed = true;
    if (!info.instance)
        return {};
    // Repaired first, so that the checks below see the name that the style would get.
    const std::wstring newName = ZOxStyle::RepairStyleName(name);
    // The editor's copy may already bear an unsaved name, by which FindStyleOf would miss its
    // style. m_edited still knows it.
    const TQuRef<ZOxTavrineStyleBase> style = commit ? FindStyleOf(info.instance) : m_edited;
    // The name must be free in the document that has the style, which can be a component's.
    const ZOxSceneDoc* const document = style ? KAxDocUtil::DocumentOf(style) : m_interactor->SceneDoc();
    const TQuRef<ZOxTavrineStyleBase> taken = FindOwnStyle(*document, kind, newName);
    // An empty name is refused silently, one that another style has with a message. If the style
    // found is the one being renamed, the name is its own and the rename goes on.
    if (newName.empty() || (taken && taken != style)) { // only its case may change
        if (taken)
            JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_ASSET_NAME_EXISTS),
                                JAxUtil::LoadJAxMessage(MSG_RENAME_ASSET_TITLE));
        isRenamed = false;
        return {};
    }
    if (newName == info.instance->GetUIName())
        return {};
    if (!commit) {
        info.instance->SetUIName(newName);
        // Worked out from the whole comparison and not simply set, so that other edits of the copy
        // count as well.
        m_hasChanges = !CompareWithEdited(info.instance).newSet.IsEmpty();
        isRenamed = false; // until it is saved
        return {};
    }
    const std::wstring oldName = info.instance->GetUIName();
    // The old name finds the style. Both value sets hold nothing but the name, so this request
    // states no other property.
    const auto request = MakeEditRequest(kind, oldName, {info.instance, {.name = oldName}, {.name = newName}});
    const JAxResult result = ExecuteEdit(request, style);
    isRenamed = result.IsOk();
    if (isRenamed)
        info = Info(request->GetStyle()->GetAsset());
    return result;
}

void QVxMaterialDispatcher::SetOriginalAsset(const KUxTavrineAssetPtr& asset)
{
    // Starts an edit. m_edited stays null if the asset has no style, and m_original is then what
    // the copy is compared with. A null asset clears all three, after which SaveEdited does
    // nothing.
    m_original = asset;
    m_hasChanges = false;
    m_edited = FindStyleOf(asset);
}

void QVxMaterialDispatcher::SetCurrentAsset(const KUxTavrineAssetPtr& copy)
{
    // BeginEditPreview does nothing while a preview is running. Without this the views would keep
    // showing the state before the last change.
    CancelPreview();
    m_hasChanges = !CompareWithEdited(copy).newSet.IsEmpty(); // the user may have taken them back
    BeginEditPreview(copy);
}

// Undo may have changed the style meanwhile: it becomes what the editor shows.
QVxTavrineStyleData QVxMaterialDispatcher::CompareWithEdited(const KUxTavrineAssetPtr& copy) const
{
    QVxTavrineStyleData data{m_edited ? m_edited->GetAsset() : m_original};
    // An empty newSet means that the copy has nothing to save; the callers derive m_hasChanges
    // from that.
    KUxTavrineUtil::GetAssetPropDataSet(data.asset, copy, data.oldSet, data.newSet);
    return data;
}

// An appearance that the material has taken over and changed is another one from then on. Whatever else shows the first
// one keeps it.
void QVxMaterialDispatcher::SeparateTakenAppearance(const KUxTavrineAssetPtr& before,
                                                    const KUxTavrineAssetPtr& material) const
{
    const KUxTavrineAssetPtr appearance = GetAppearanceAsset(material);
    const std::wstring name = KUxTavrineUtil::GetAssetInstanceUIName(appearance);
    // An unchanged name means that this is still the material's own appearance, which may change
    // under its name.
    if (!appearance || name == KUxTavrineUtil::GetAssetInstanceUIName(GetAppearanceAsset(before)))
        return;
    // Unlike FindOwnStyle, this search isn't limited to the document, so an appearance of a
    // library counts as taken too.
    const auto taken = TQuRefCast<ZOxTavrineStyleBase>(KUxStylesManager::FindStyle(
        m_interactor->SceneDoc()->GetTQuDb(), {KUxStylesManager::c_RenderingCollection, name}));
    if (!taken || taken->GetAsset()->GetData().HasSameContents(appearance->GetData()))
        return;
    const std::wstring unique = GetUniqueStyleName(EAsset::Appearance, name);
    // GetUniqueStyleName knows only the names in the document. If just a library has "Chrome", the
    // name comes back unchanged and becomes "Chrome(1)"; if the document has it, the unique name
    // is used as it is.
    appearance->SetUIName(unique == name ? name + L"(1)" : unique); // a library has that one
}

JAxResult QVxMaterialDispatcher::SaveEdited(EAsset kind, const KUxTavrineAssetPtr& copy)
{
    CancelPreview();
    if (!m_original || !copy)
        return {};
    // Before the comparison, so that a new name of the appearance is among the changes that are
    // saved.
    SeparateTakenAppearance(m_edited ? m_edited->GetAsset() : m_original, copy);
    const QVxTavrineStyleData data = CompareWithEdited(copy);
    // Without a style to compare with, even an unchanged copy goes on to the request.
    if (m_edited && data.newSet.IsEmpty()) {
        m_hasChanges = false;
        return {};
    }
    // The style goes by the name of the asset compared with, because the copy may already bear a
    // new one.
    const auto request = MakeEditRequest(kind, data.asset->GetUIName(), data);
    const JAxResult result = ExecuteEdit(request, m_edited);
    if (result.IsError()) {
        BeginEditPreview(copy); // the editor stays, with its changes
        return result;
    }
    // What was saved is the new starting point: the next comparison counts only changes made after
    // it. The request also supplies a style where m_edited was null.
    m_edited = request->GetStyle();
    m_original = m_edited->GetAsset();
    m_hasChanges = false;
    return result;
}

JAxResult QVxMaterialDispatcher::AddLibrary(const std::wstring& path)
{
    // Goes past ExecuteRequest, so a running preview is not cancelled.
    return m_interactor->SceneDoc()->ProcessNoTxnRequest(*MakeCounted<QVxOpenTavrineLibraryRequest>(path));
}

// --- To what is selected ---------------------------------------------------------------------------------------------

JAxResult QVxMaterialDispatcher::Apply(EAsset kind, Info& info)
{
    const std::wstring name = info.GetUIName();
    if (name.empty())
        return {};
    const int type = m_interactor->SceneDocType();
    // With nothing picked, an appearance is only added to the document.
    if (kind == EAsset::Appearance && m_interactor->Selections().empty())
        return Add(kind, info);
    // A style of that name in the document takes precedence over the library's. An appearance in
    // an assembly is left out: its record goes to Paint as it is, with the name and the library.
    if (!info.instance && (kind == EAsset::Material || type == QOxDocument::PartDocument) &&
        LocalCopyExists(kind, name))
        info.instance = FindStyle(kind, name)->GetAsset();

    JAxResult result;
    if (kind == EAsset::Appearance)
        result = Paint(info);
    else if (type == QOxDocument::PartDocument)
        result = ApplyMaterialToPart(info, name);
    else if (type == QOxDocument::AssemblyDocument)
        result = ApplyMaterialToComponents(info);
    // The requests work with names and styles and may leave the record without an asset. It gets
    // the document's, if there is one by now, whatever the result was.
    if (const TQuRef<ZOxTavrineStyleBase> style = info.instance ? nullptr : FindStyle(kind, name))
        info.instance = style->GetAsset();
    return result;
}

JAxResult QVxMaterialDispatcher::Paint(Info& info)
{
    ZOxSceneDoc& document = *m_interactor->SceneDoc();
    std::vector<KYxPaintTarget> targets = QVxFindPaintTargets(document, m_interactor->Selections());
    // Checked before the list is moved into the request.
    if (targets.empty())
        return {};
    const auto paint = MakeCounted<QVxPaintReq>(info.GetUIName(), std::move(targets),
                                                info.definition ? info.definition->GetLibraryId() : std::wstring());
    const TQuRef<ZOxTavrineStyleBase> style = FindStyleOf(info.instance);
    const bool isOfComponent = style && KAxDocUtil::DocumentOf(style) != &document;
    // The paint request knows the appearance only by name. If it belongs to a component, this
    // document may have no style of that name, and then one is created first. The prompt about a
    // local copy can appear only in that case.
    if (!isOfComponent || LocalCopyExists(EAsset::Appearance, info.GetUIName()))
        return ExecuteRequest(*paint);
    const auto all = JYxCompositeRequests::CreateAppearanceChangeRequest();
    // Must come before the paint request in the composite, which refers to the style made here.
    all->AddRequest(MakeCounted<QVxCreateTavrineStyleReq>(KUxStylesManager::c_RenderingCollection,
                                                          style->GetTavrineLibraryId(), style->GetAsset()));
    all->AddRequest(paint);
    return ExecuteRequest(*all);
}

JAxResult QVxMaterialDispatcher::ApplyMaterialToPart(Info& info, const std::wstring& name)
{
    // The record can still hold an asset whose style is gone. Add ignores a record that has an
    // asset, so it is emptied before the material is taken from the library again.
    if (!FindStyle(EAsset::Material, name)) {
        info.instance = {}; // undo has taken it away
        if (const JAxResult result = Add(EAsset::Material, info); result.IsError())
            return result;
    }
    // Looked up anew, since Add may just have made the style. It is null if the record had no
    // definition to add from.
    const auto material = TQuRefCast<ZOxMaterialStyle>(FindStyle(EAsset::Material, name));
    // With nothing picked, the material has been added but isn't assigned. The one that is active
    // already needs no request.
    if (!material || m_interactor->Selections().empty() ||
        material == ZOxMaterialStyle::GetActive(m_interactor->SceneDoc()->GetTQuDb()))
        return {};
    return ExecuteRequest(*MakeCounted<QIxUpdateActiveMatStyleReq>(material));
}

namespace {
// What of the components that are selected can have a material, each document once.
struct MaterialTargets
{
    std::vector<ZOxSceneDoc*> parts{};
    std::vector<TQuRef<KYxComponentInstance>> virtualOnes{}; // that have no document
    std::vector<ZOxSceneDoc*> weldments{};                   // assemblies whose welds are selected
    bool hasFixedOnes = false;                               // parts that can't be changed
};

// Its family would give it the old material back.
bool IsAsItsFamilySays(const ZOxSceneDoc& part)
{
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(part.GetTQuDb());
    // A part outside any family has no member and isn't held back. A member with values of its own
    // isn't either.
    return member && !QVxPartDeselUtil::HasOwnValues(*member);
}

template <class T> void AddOnce(std::vector<T>& list, const T& item)
{
    if (!std::ranges::count(list, item))
        list.push_back(item);
}

// Sorts the picked objects by the kind of request they need. Whatever can't be changed only sets
// hasFixedOnes, and the caller tells the user once for all of them.
MaterialTargets SortMaterialTargets(ZOxSceneDoc& assembly, const ZOxSelectionSet::List& selections)
{
    MaterialTargets targets;
    std::vector<const ZOxSceneDoc*> seen;
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        // A picked weld is no component. It counts for the document that has its feature, so it
        // never gets as far as the search for a place.
        if (selection->IsA<QVxAssemblyFeatureWeldBeadSelection, QVxAssemblyFeatureCosmeticWeldSelection>()) {
            ZOxSceneDoc* const owner =
                KAxDocUtil::DocumentOf(DynamicCast<QVxAssemblyFeatureSelection>(selection)->Feature());
            if (owner && CanChangeMaterial(*owner))
                AddOnce(targets.weldments, owner);
            else
                targets.hasFixedOnes = true;
            continue;
        }
        KYxOccurrencePath place;
        // Passed over without counting as fixed, so no message comes of it.
        if (!QVxFindPlace(assembly, selection, place) || place.IsEmpty())
            continue;
        const TQuRef<KYxComponentInstance> instance = place.Last();
        const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(place);
        // Welds and virtual components are asked for first. If one of them has no component of its
        // own, it would otherwise be reported as fixed.
        if (KYxPlaceholderComponent::IsWelds(instance))
            AddOnce(targets.weldments, KAxDocUtil::DocumentOf(instance));
        else if (KYxPlaceholderComponent::IsVirtual(instance))
            AddOnce(targets.virtualOnes, instance);
        else if (!component)
            targets.hasFixedOnes = true;
        ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(component);
        // What is not a part, such as a subassembly, is passed over without a message.
        if (!document || !TQuRefCast<KYxPart>(component) || std::ranges::count(seen, document))
            continue;
        // Holds the fixed parts too, which targets.parts doesn't. Three picked occurrences of one
        // part are thus checked once and give one entry at most.
        seen.push_back(document);
        if (CanChangeMaterial(*document) && !IsAsItsFamilySays(*document))
            targets.parts.push_back(document);
        else
            targets.hasFixedOnes = true;
    }
    return targets;
}

// The document may lack a style that is in no library which it would be looked for in.
void AddMaterialRequests(ZOxCompositChangeRequest& all, ZOxSceneDoc& document, const TQuRef<ZOxMaterialStyle>& material,
                         const SmartPtr<ZOxChangeRequest>& request)
{
    const char* const collection = material->GetCollectionName();
    if (!KUxStylesManager::FindStyle(document.GetTQuDb(), {collection, material->GetStyleName()}, StylesOfDocument)) {
        // Each document gets a clone of its own, because KeepAppearance may rename the appearance
        // to suit that document. The source and the other documents must not see that name.
        const KUxTavrineAssetPtr asset = material->GetAsset()->DeepClone();
        KeepAppearance(document, asset);
        all.AddRequest(MakeCounted<QVxCreateTavrineStyleReq>(collection, material->GetTavrineLibraryId(), asset),
                       &document);
    }
    // After the request that creates the style, so that the document has it when it is assigned.
    all.AddRequest(request, &document);
}
} // namespace

JAxResult QVxMaterialDispatcher::ApplyMaterialToComponents(const Info& info)
{
    ZOxSceneDoc& assembly = *m_interactor->SceneDoc();
    // Can be a style that only a library has; AddMaterialRequests brings it into each document
    // that lacks it.
    const auto material = TQuRefCast<ZOxMaterialStyle>(FindStyle(EAsset::Material, info));
    if (!material)
        return {};
    const MaterialTargets targets = SortMaterialTargets(assembly, m_interactor->Selections());
    // The message doesn't end the command: the other targets still get the material.
    if (targets.hasFixedOnes)
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_PARTS_KEEP_MATERIAL));

    const auto all = MakeCounted<ZOxGenericCompositeRequest>(MSG_ASSIGN_MATERIAL, TQU_CHANGES_MODEL);
    for (ZOxSceneDoc* part : targets.parts)
        AddMaterialRequests(*all, *part, material, MakeCounted<QIxUpdateActiveMatStyleReq>(material));
    // A virtual component has no document, so its request goes to the one that has its instance.
    for (const TQuRef<KYxComponentInstance>& instance : targets.virtualOnes)
        AddMaterialRequests(*all, *KAxDocUtil::DocumentOf(instance), material,
                            MakeCounted<QVxVirtualCompMatStyleRequest>(instance, material));
    for (ZOxSceneDoc* weldment : targets.weldments)
        AddMaterialRequests(*all, *weldment, material, MakeCounted<QVxWeldMaterialStyleRequest>(material, true));
    // An empty composite isn't executed, which also leaves a running preview alone.
    return all->IsEmpty() ? JAxResult() : ExecuteRequest(*all);
}

// --- Previews --------------------------------------------------------------------------------------------------------

bool QVxMaterialDispatcher::PreparePreviewAsset(const Info& info)
{
    // The document's asset is preferred to a new instance of the definition. Of a material only
    // the appearance can be shown, and m_shown records where it came from. If there is none, both
    // members are cleared and the answer is false.
    const KUxTavrineAssetPtr asset = info.instance     ? info.instance
                                     : info.definition ? info.definition->MakeInstance()
                                                       : nullptr;
    const bool isAppearance = UIManager::IsAppearanceAsset(asset);
    m_previewAsset = isAppearance ? asset : UIManager::ExtractAppearanceAsset(asset);
    m_shown = !m_previewAsset ? Shown::Nothing : isAppearance ? Shown::Appearance : Shown::Material;
    return bool(m_previewAsset);
}

JAxResult QVxMaterialDispatcher::BeginPreview(MakePreview make)
{
    // The maker is only stored here. It reads m_previewAsset and the selection when it is called,
    // so its content is that of the moment and not of this call.
    m_makePreview = std::move(make);
    const JAxResult result = m_preview.Show();
    // Drops what PreparePreviewAsset has set if no preview came up. Otherwise
    // ApplyAppearancePreview would apply something that was never shown.
    if (!IsPreviewing())
        CancelPreview();
    return result;
}

void QVxMaterialDispatcher::OnOtherPreview()
{
    // Brings the state into line with whether a preview of this dispatcher is running. If not,
    // nothing may be left for ApplyAppearancePreview to apply, and shaded highlighting is allowed
    // again.
    if (!IsPreviewing()) {
        m_shown = Shown::Nothing;
        m_previewAsset = {};
    }
    QVxConfigureHighlightOption::SetNoShadedHighlighting(IsPreviewing());
    m_interactor->UpdateViews();
}

JAxResult QVxMaterialDispatcher::BeginAppearancePreview(const Info& info)
{
    // Doesn't replace a preview that is running; NextAppearancePreview does.
    if (IsPreviewing() || !PreparePreviewAsset(info))
        return {};
    constexpr int kAssembly = QOxDocument::AssemblyDocument;
    // The document being edited is used only if both documents are assemblies. While a part is
    // edited within an assembly, the preview is made in SceneDoc().
    const bool isInAssembly =
        m_interactor->SceneDocType() == kAssembly && m_interactor->EditingSceneDocType() == kAssembly;
    ZOxSceneDoc* const document = isInAssembly ? m_interactor->EditingSceneDoc() : m_interactor->SceneDoc();
    return BeginPreview([this, document]() -> ZOxRequestPreview::Content {
        return {document, MakeCounted<QVxAppearancePrePreviewReq>(m_previewAsset, m_interactor->Selections(),
                                                                  m_shown == Shown::Material)};
    });
}

JAxResult QVxMaterialDispatcher::NextAppearancePreview(const Info& info)
{
    CancelPreview();
    return BeginAppearancePreview(info);
}

JAxResult QVxMaterialDispatcher::BeginMappingPreview(const Info& info,
                                                     const VOxTextureTypePrimAttr::TextureParameters& mapping)
{
    if (IsPreviewing() || !PreparePreviewAsset(info))
        return {};
    // The mapping is captured by value: the maker is stored and can't rely on the caller's
    // reference.
    return BeginPreview([this, document = m_interactor->SceneDoc(), mapping]() -> ZOxRequestPreview::Content {
        auto request = MakeCounted<QVxAppearancePrePreviewReq>(m_previewAsset, m_interactor->Selections(), false);
        request->SetTextureParameters(mapping);
        return {document, request};
    });
}

JAxResult QVxMaterialDispatcher::BeginAlignDirectionPreview(const Info& info, bool align)
{
    if (IsPreviewing() || !PreparePreviewAsset(info))
        return {};
    return BeginPreview([this, document = m_interactor->SceneDoc(), align]() -> ZOxRequestPreview::Content {
        // Requested as for an appearance, even if PreparePreviewAsset took it out of a material.
        auto request = MakeCounted<QVxAppearancePrePreviewReq>(m_previewAsset, m_interactor->Selections(), false);
        request->SetAlignDirection(align);
        return {document, request};
    });
}

JAxResult QVxMaterialDispatcher::BeginEditPreview(const KUxTavrineAssetPtr& asset)
{
    // A material can take another appearance, and then what else has the present one keeps that.
    const auto getStyle = [this]() -> TQuRef<ZOxTavrineStyleBase> {
        // Only a material is previewed through m_edited itself. For an appearance the interactor
        // says which style is meant.
        return TQuRefCast<ZOxMaterialStyle>(m_edited) ? m_edited : m_interactor->GetRenderStyleForEditPreview();
    };
    if (IsPreviewing() || !getStyle() || !PreparePreviewAsset(Info(asset)))
        return {};
    return BeginPreview([this, document = m_interactor->SceneDoc(), getStyle]() -> ZOxRequestPreview::Content {
        // Asked again and not captured, as the style may be another one, or gone, when the maker
        // is called. Without a style the content has no request.
        const TQuRef<ZOxTavrineStyleBase> style = getStyle();
        return {document, style ? MakeCounted<QVxEditStylePreviewReq>(style, m_previewAsset) : nullptr};
    });
}

// Can be called whether or not a preview is running, and the answer is true either way.
bool QVxMaterialDispatcher::CancelPreview()
{
    m_shown = Shown::Nothing;
    m_previewAsset = {};
    m_preview.Hide();
    return true;
}

JAxResult QVxMaterialDispatcher::ApplyAppearancePreview(Info& info)
{
    // Read before CancelPreview, which resets it.
    const Shown shown = m_shown;
    CancelPreview();
    if (shown == Shown::Nothing)
        return {};
    // A preview shows only the appearance of a material, but what is applied is the material. With
    // Shown::Material the picked part gets the material and isn't just painted.
    return Apply(shown == Shown::Material ? EAsset::Material : EAsset::Appearance, info);
}
