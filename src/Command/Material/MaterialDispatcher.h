// Makes the changes of the material and appearance commands: it turns what the user did into change requests, has the
// document execute them, and shows previews meanwhile.
#pragma once

#include "KU/MaterialStyle.h"
#include "MvMaterialUI/MaterialInfo.h"
#include "VOData/TextureTypePrimAttr.h"
#include "ZOSrv/RequestPreview.h"
#include "ZOUI/Material/MaterialUIMgr.h"

#include <functional>

class QVxEditTavrineStyleReq;
class WAxTavrineInteractor;

class QVxMaterialDispatcher : public CountedObj
{
public:
    using Info = Morvanta::MaterialUI::MaterialInfo;
    using EAsset = ZOxMaterialUIMgr::EAsset;

    explicit QVxMaterialDispatcher(WAxTavrineInteractor* interactor);

    // --- Assets of the document. On success the record has the asset that came of it.
    JAxResult Add(EAsset kind, Info& info);
    JAxResult Create(EAsset kind, Info& info, const std::wstring& name);
    JAxResult Duplicate(EAsset kind, Info& info);
    JAxResult DuplicateAsGeneric(Info& info);
    JAxResult Delete(EAsset kind, const std::wstring& name);
    // Without commit only the asset itself gets the name: the copy that is being edited.
    JAxResult Rename(EAsset kind, Info& info, const std::wstring& name, bool commit, bool& isRenamed);
    JAxResult Apply(EAsset kind, Info& info); // to what is selected
    JAxResult AddLibrary(const std::wstring& path);

    JAxResult AddMaterial(Info& info) { return Add(EAsset::Material, info); }
    JAxResult AddAppearance(Info& info) { return Add(EAsset::Appearance, info); }
    JAxResult CreateMaterial(Info& info, const std::wstring& name) { return Create(EAsset::Material, info, name); }
    JAxResult DuplicateMaterial(Info& info) { return Duplicate(EAsset::Material, info); }
    JAxResult ApplyMaterial(Info& info) { return Apply(EAsset::Material, info); }
    JAxResult ApplyAppearance(Info& info) { return Apply(EAsset::Appearance, info); }

    // The style of which this is the asset: the document's, or that of a component, whose assets the browser lists too.
    // It may be empty. KAxDocUtil::DocumentOf tells which document a change of it would change.
    TQuRef<ZOxTavrineStyleBase> FindStyleOf(const KUxTavrineAssetPtr& asset) const;
    bool CanEdit(const KUxTavrineAssetPtr& asset) const; // no, when it is in a component's file that nobody can change

    // --- The asset that is open in an editor
    void SetOriginalAsset(const KUxTavrineAssetPtr& asset);                        // as it was before
    const TQuRef<ZOxTavrineStyleBase>& GetEditedStyle() const { return m_edited; } // that has it; may be empty
    void SetCurrentAsset(const KUxTavrineAssetPtr& copy); // as it is now: shows it on the model
    JAxResult SaveEdited(EAsset kind, const KUxTavrineAssetPtr& copy);
    JAxResult SaveEditedMaterial(const KUxTavrineAssetPtr& copy) { return SaveEdited(EAsset::Material, copy); }
    JAxResult SaveEditedAppearance(const KUxTavrineAssetPtr& copy) { return SaveEdited(EAsset::Appearance, copy); }
    bool ChangesPending() const { return m_hasChanges; }

    // --- Previews on what is selected. Nothing happens while one is shown, except by Next. Each is there at once, and
    // steps aside for other changes.
    JAxResult BeginAppearancePreview(const Info& info);
    JAxResult NextAppearancePreview(const Info& info);
    JAxResult ApplyAppearancePreview(Info& info); // for good
    JAxResult BeginMappingPreview(const Info& info, const VOxTextureTypePrimAttr::TextureParameters& mapping);
    JAxResult BeginAlignDirectionPreview(const Info& info, bool align);
    JAxResult BeginEditPreview(const KUxTavrineAssetPtr& asset); // on all that has the style
    bool CancelPreview();
    bool IsPreviewing() const { return m_preview.IsWanted(); }

    JAxResult ExecuteRequest(ZOxChangeRequest& request);
    // Also tells the user that the document's own is taken.
    bool LocalCopyExists(EAsset kind, const std::wstring& name) const;
    // The physical assets of materials have names of their own.
    std::wstring GetUniqueStyleName(EAsset kind, const std::wstring& name, bool ofPhysicalAssets = false) const;

    // --- For other modules
    JAxResult CreateAppearance(Info& info, const std::wstring& name) { return Create(EAsset::Appearance, info, name); }
    JAxResult DuplicateAppearance(Info& info) { return Duplicate(EAsset::Appearance, info); }
    JAxResult DeleteMaterial(const std::wstring& name) { return Delete(EAsset::Material, name); }
    JAxResult DeleteAppearance(const std::wstring& name) { return Delete(EAsset::Appearance, name); }

protected:
    ~QVxMaterialDispatcher() override;

private:
    enum class Shown
    {
        Nothing,
        Material,
        Appearance,
    };
    using MakePreview = std::function<ZOxRequestPreview::Content()>;

    TQuRef<ZOxTavrineStyleBase> FindStyle(EAsset kind, const std::wstring& name) const; // the document's; may be empty
    TQuRef<ZOxTavrineStyleBase> FindStyle(EAsset kind, const Info& info) const;         // or else the library's
    JAxResult ExecuteEdit(const SmartPtr<QVxEditTavrineStyleReq>& request, const TQuRef<ZOxTavrineStyleBase>& style);
    JAxResult MakeStyle(EAsset kind, const KUxTavrineAssetPtr& asset, Info& info);
    void SeparateParts(const KUxTavrineAssetPtr& material) const;
    void SeparateTakenAppearance(const KUxTavrineAssetPtr& before, const KUxTavrineAssetPtr& material) const;
    JAxResult DuplicateAs(EAsset kind, const KUxTavrineAssetPtr& copy, Info& info);
    JAxResult ApplyMaterialToPart(Info& info, const std::wstring& name);
    JAxResult ApplyMaterialToComponents(const Info& info);
    JAxResult Paint(Info& info);

    bool PreparePreviewAsset(const Info& info);
    JAxResult BeginPreview(MakePreview make);
    void OnOtherPreview();

    WAxTavrineInteractor* const m_interactor;

    KUxTavrineAssetPtr m_original; // held: undo may take it from its style
    TQuRef<ZOxTavrineStyleBase> m_edited;
    bool m_hasChanges = false;

    Shown m_shown = Shown::Nothing;
    KUxTavrineAssetPtr m_previewAsset;
    MakePreview m_makePreview;
    ZOxRequestPreview m_preview{[this] { return m_makePreview(); }, [this] { OnOtherPreview(); }};
};
