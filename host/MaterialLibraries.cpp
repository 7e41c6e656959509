/*
 * Brings two fixed libraries and one writable library into the shared library manager, and
 * restores what the user had open. MakeMaterialLibraries builds assets and hands them to
 * MakeLibrary, which uses them only when the library's file isn't there yet.
 * OpenRememberedLibraries loads the stored paths, activates the stored choices, and installs a
 * Memory observer that writes later changes back to the preferences. Both functions set the active
 * libraries of the same two collections, so the one that is called later decides.
 */
#include "MaterialLibraries.h"

#include "JOData/Material.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/MaterialLibraryPreferences.h"

namespace {

// The texture is named after the resource's number: IDB_OAK, 57344, gives ">#57344.png". The one
// size goes to both axes.
KUxTavrineAssetPtr MakePainted(const wchar_t* name, UINT picture, double size)
{
    const KUxTavrineAssetPtr appearance = KUxTavrineUtil::MakeAppearance(name, {0.74f, 0.56f, 0.35f});
    // A resource is there whenever a document is opened, whatever has become of its library.
    const KUxTavrineAssetPtr texture = KUxTavrineTextureUtil::MakeTexture(L">#" + std::to_wstring(picture) + L".png");
    appearance->SetConnected(L"generic_diffuse", texture);
    KUxTavrineTextureUtil::SetPropertyForAllTextures(appearance, KUxTavrineTextureUtil::ScaleX, size);
    KUxTavrineTextureUtil::SetPropertyForAllTextures(appearance, KUxTavrineTextureUtil::ScaleY, size);
    return appearance;
}

// The assets count only for a new file. Once the file exists it is loaded as it is, so a change to
// the assets passed in doesn't reach it. The result can be null.
KUxTavrineLib* MakeLibrary(const std::filesystem::path& folder, const wchar_t* name,
                           const std::vector<KUxTavrineAssetPtr>& assets)
{
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    const std::wstring path = FromPath(folder / ToPath(std::wstring(name) + L".xml"));
    if (JAxPath::FileExists(path)) // what the user has saved there stays
        return manager.LoadTavrineLibByPath(path);
    KUxTavrineLib* const library = manager.CreateTavrineLib(path, name);
    if (!library)
        return nullptr; // the user was told; the application works without it too
    for (const KUxTavrineAssetPtr& asset : assets)
        library->AddAssetToLibrary(asset);
    // One commit, after the last asset. A failure is only posted, so the caller still gets the
    // library.
    manager.CommitLibrary(*library).PostResult();
    return library;
}

class Memory : public KUxTavrineLibObserver
{
    void OnOpened(const KUxTavrineLib& library) override { m_preferences.Add(library.GetLibPath()); }
    void OnRemoved(const KUxTavrineLib& library) override { m_preferences.Remove(library.GetLibPath()); }
    void OnActivated(std::string_view collection, const KUxTavrineLib* library) override
    {
        // No active library is remembered as an empty path.
        m_preferences.SetActive(FromUtf8(collection), library ? library->GetLibPath() : std::wstring());
    }

    ZOxMaterialLibraryPreferences m_preferences;
};

} // namespace

void MakeMaterialLibraries(const std::filesystem::path& folder)
{
    using Util = KUxTavrineUtil;
    KUxTavrineLib* const materials = MakeLibrary(
        folder, L"MorvantaPhysical",
        {Util::MakeMaterial(kNewPartMaterial, 1, Util::MakeAppearance(L"Default", JOxMaterial().GetColor())),
         Util::MakeMaterial(L"Glass", 2.5, Util::MakeAppearance(L"Glass", {0.7f, 0.88f, 0.9f})),
         Util::MakeMaterial(L"Titanium", 4.5, Util::MakeAppearance(L"Titanium", {0.52f, 0.5f, 0.47f}))});
    KUxTavrineLib* const appearances =
        MakeLibrary(folder, L"SystemAppearance",
                    {Util::MakeAppearance(L"Red", {1, 0, 0}), Util::MakeAppearance(L"Blue", {0, 0, 1}),
                     MakePainted(L"Oak", IDB_OAK, 4)});
    // Only now, after MakeLibrary has added and committed the assets. The favorites are made
    // further down and stay writable.
    for (KUxTavrineLib* library : {materials, appearances})
        if (library)
            library->SetReadOnly();

    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    manager.SetActiveLib(KUxStylesManager::c_MaterialCollection, materials);
    manager.SetActiveLib(KUxStylesManager::c_RenderingCollection, appearances);
    manager.SetFavoriteLib(MakeLibrary(folder, L"Favorites", {}));
}

void OpenRememberedLibraries()
{
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    ZOxMaterialLibraryPreferences preferences;
    for (const std::wstring& path : preferences.GetPaths())
        if (JAxPath::FileExists(path))
            manager.LoadTavrineLibByPath(path);
        else {
            preferences.Remove(path);
            JAxResult(MSG_LOST_LIBRARY, {path}).PostResult();
        }
    // A choice that isn't found among the manager's libraries leaves the collection's active
    // library as it was.
    for (const char* collection : {KUxStylesManager::c_MaterialCollection, KUxStylesManager::c_RenderingCollection})
        if (KUxTavrineLib* const active = manager.FindTavrineLibByPath(preferences.GetActive(FromUtf8(collection))))
            manager.SetActiveLib(collection, active);
    // Installed last, so that the loading and activating above doesn't reach it.
    manager.SetObserver(std::make_unique<Memory>());
}
