/*
 * Lists the styles that the selected library lacks or holds differently, and saves the accepted
 * ones. OnOK divides them: materials go one by one into a composite request with the path of the
 * selected library, the remaining styles together into one request. What is listed, its first
 * action and the question before saving all depend on a style's status in the selected library.
 */
#include "Control/Styles/SaveStylesDialog.h"

#include "Control/Styles/Library/Resources.h"
#include "KU/GlobalStylesManager.h"
#include "KU/TavrineLib.h"
#include "QvSrv/Style/AddAssetToTavrineLibraryRequest.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxSaveStylesDialog, QVxManageStylesDialog)

BOOL QVxSaveStylesDialog::OnInitDialog()
{
    // Without consent to the migration the dialog ends here, and the base class never sets up its
    // list.
    if (KUxGlobalStylesManager::GetInstance().WillMigrate() && !Ask(MSG_SAVE_STYLES_MIGRATION)) {
        QVxDialog::OnCancel();
        return TRUE;
    }
    return QVxManageStylesDialog::OnInitDialog();
}

void QVxSaveStylesDialog::InitializeDialog()
{
    InitializeColumns(MSG_SAVE_STYLES_TITLE, MSG_SAVE_STYLES_EXPLANATION, MSG_SAVE_STYLES_ACTION);
    InitializeFilters(MSG_SAVED_LIBRARY, MSG_SAVE_STYLES_TIP, MSG_SAVE_MATERIALS_TIP, MSG_SAVE_MATERIALS_TIP);
}

void QVxSaveStylesDialog::InitializeMaterialList()
{
    using Paths = KUxTavrineLibPathUtil;
    const KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    std::vector<KUxTavrineLib*> libraries = manager.GetAllTavrineLibs();
    std::erase_if(libraries, [](const KUxTavrineLib* library) { return library->IsReadOnly(); });
    // Adds the matching libraries under a fixed title and takes them out of the vector, so that
    // the later steps can't list them a second time.
    const auto add = [&](uint32_t text, const auto& isIt) {
        for (KUxTavrineLib* library : libraries)
            if (isIt(library))
                AddLibrary(JAxUtil::LoadJAxMessage(text), library);
        std::erase_if(libraries, isIt);
    };
    add(MSG_OWN_PHYSICAL_LIBRARY,
        [](const KUxTavrineLib* library) { return Paths::IsSystemPhysicalTavrineLibrary(library->GetLibPath()); });
    add(MSG_FAVORITES_LIBRARY, [&](const KUxTavrineLib* library) { return library == manager.GetFavoriteLib(); });
    for (KUxTavrineLib* library : libraries) {
        const std::wstring& path = library->GetLibPath();
        // What is left appears under its own name, but for these four kinds, which stay out even
        // when they are writable.
        if (!Paths::IsSystemAppearanceTavrineLibrary(path) && !Paths::IsMorvantaPhysicalTavrineLibrary(path) &&
            !Paths::IsSystemAppearanceAdvancedLibrary(path) && !Paths::IsMorvantaPhysicalAdvancedLibrary(path))
            AddLibrary(GetMajorFileName(library->GetLibName()), library);
    }
    SelectActiveLibrary();
}

bool QVxSaveStylesDialog::ShowDisabledMessage() const
{
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_SAVE_STYLES_DISABLED), MB_OK, 0,
                               JAxUtil::LoadJAxMessage(MSG_SAVE_STYLES_TITLE));
    return true;
}

bool QVxSaveStylesDialog::ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>&) const
{
    if (!style->CanBeSaved())
        return false;
    const std::wstring library = GetSelectedLibraryID();
    const ZOxStyle::EReferenceStatus place = style->GetReferenceStatus(library);
    return place == ZOxStyle::OnlyInDocument ||
           (place == ZOxStyle::InBoth && style->GetUpdateStatus(library) != ZOxStyle::NoChanges);
}

QVxManageStylesDialog::eListActions QVxSaveStylesDialog::GetFirstAction(const ZOxStyle& style) const
{
    // A style that is in both places is listed only when it differs, so it starts with No and the
    // user has to choose to overwrite the library's.
    return style.GetUpdateStatus(GetSelectedLibraryID()) == ZOxStyle::NoChanges ? Yes : No;
}

UINT QVxSaveStylesDialog::GetIDD() const
{
    return IDH_SAVE_STYLES;
}

bool QVxSaveStylesDialog::Ask(uint32_t question) const
{
    return JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(question),
                               JAxUtil::LoadJAxMessage(MSG_SAVE_STYLES_QUESTION_TITLE), MB_YESNO | MB_ICONEXCLAMATION,
                               m_hWnd) == IDYES;
}

void QVxSaveStylesDialog::OnOK()
{
    if (IsListOutdated())
        return;
    const ZOxStyles chosen = GetStyles(Yes);
    const auto overwritten = StylesToOverwrite();
    const bool isUndecided = DeepOperation() && !overwritten; // such as rules of sheet metal, which are never listed
    const ZOxStyles& asked = isUndecided ? m_givenStyles : chosen;
    // In a deep operation with a list the user has decided there already, so the question is left
    // out. Otherwise one differing style is enough to ask: of two styles, one unchanged and one
    // changed, the changed one brings it up.
    if ((isUndecided || !DeepOperation()) &&
        std::ranges::any_of(asked,
                            [&](const TQuRef<ZOxStyle>& style) {
                                return style->GetUpdateStatus(GetSelectedLibraryID()) != ZOxStyle::NoChanges;
                            }) &&
        !Ask(MSG_SAVE_STYLES_QUESTION)) {
        if (isUndecided)
            QVxDialog::OnCancel(); // there is nothing to decide in its list
        // Without the cancel above the dialog stays open, so that the user can change his choices.
        return;
    }

    const auto isMaterial = [](const TQuRef<ZOxStyle>& style) {
        return style && KUxTavrineLibManager::HoldsCollection(style->GetCollectionName());
    };
    JAxResult result;
    const KUxTavrineLib* library = GetSelectedLibrary();
    QVxSaveStyleCompositeReq materials;
    for (const TQuRef<ZOxStyle>& style : chosen)
        if (const auto material = TQuRefCast<ZOxTavrineStyleBase>(style))
            materials.AddRequest(MakeCounted<QVxAddAssetToTavrineLibraryRequest>(
                material, library ? library->GetLibPath() : std::wstring()));
    if (!materials.IsEmpty())
        result = m_document->ProcessNoTxnRequest(materials);

    // What isn't listed is the same in the library.
    ZOxStyles others = overwritten.value_or(m_givenStyles);
    // Materials were handled above, from the chosen styles; left in, they would go into this
    // request too.
    std::erase_if(others, isMaterial);
    if (!others.empty()) {
        QVxSaveLibraryStyleRequest request(others);
        const JAxResult saved = m_document->ProcessChangeRequest(request);
        m_hasUnloadedLibrary |= request.UnloadedStylesLibrary();
        // An earlier failure is kept: the other styles are saved even when the materials have
        // failed, but their success must not hide that.
        if (result.IsOk())
            result = saved;
    }
    Finish(result);
}
