// What the controls for materials and appearances ask of those in whose windows they are. An answer that nobody gives
// is false or empty.
#pragma once

#include "MvMaterialUI/MaterialInfo.h"

namespace Morvanta::MaterialUI {

// What the user can do there, or by what a list is narrowed down.
class Command
{
public:
    enum EId : int
    {
        Assign = 1,
        Delete = 5,
        Edit = 6,
        DuplicateAspect = 10, // of a material that is edited
        ReplaceAspect = 12,
        EditAspect = 14,
        Layout = 22, // the editor has other controls now
        OK = 23,
        Cancel = 24,
        Apply = 25,
        SelectLibrary = 40,
        SelectCategory = 42,
        ShowSelected = 139, // the assets of what the command itself has picked
        TakeAspect = 147,   // into the material that is edited
        ShowUsed = 5004,
        ShowUnused = 5005,
        ShowUsedMaterials = 5006,
    };

    explicit Command(int id) : m_id(id) {}

    int GetId() const { return m_id; }
    bool IsEnabled() const { return m_isEnabled; }
    void Enable(bool enable) { m_isEnabled = enable; }

private:
    int m_id;
    bool m_isEnabled = true;
};

// For what a command is carried out.
class BrowserContext
{
public:
    BrowserContext() = default;
    explicit BrowserContext(MaterialInfo material, std::wstring library = {}, std::wstring category = {})
        : m_material(std::move(material)), m_library(std::move(library)), m_category(std::move(category))
    {
    }

    const MaterialInfo& GetMaterial() const { return m_material; }
    const std::wstring& GetLibraryFile() const { return m_library; }
    const std::wstring& GetCategory() const { return m_category; }

    // --- For other modules
    std::wstring GetAssetType() const { return m_material.GetAssetType(); }

private:
    MaterialInfo m_material;
    std::wstring m_library, m_category;
};

class EditorContext
{
public:
    explicit EditorContext(std::wstring assetType) : m_assetType(std::move(assetType)) {}

    // --- For other modules
    const std::wstring& GetAssetType() const { return m_assetType; } // of the part of the material that is meant

private:
    std::wstring m_assetType;
};

// Takes the assets that a list shows.
class MaterialCollector
{
public:
    virtual void Add(const KUxTavrineAssetPtr& asset, const std::wstring& name) = 0;

protected:
    ~MaterialCollector() = default;
};

// Of a browser: it lists the assets of the document and of the libraries.
class MaterialBrowserHost
{
public:
    virtual ~MaterialBrowserHost() = default;

    virtual void BrowserInitialized() {}
    virtual bool GetInSceneMaterials(MaterialCollector&, const Command* /*filter*/) { return false; }
    virtual bool UpdateCommandState(Command*, const BrowserContext&) { return false; }
    virtual bool ExecuteCommand(const Command*, const BrowserContext&) { return false; }

    // --- Changes. They answer the document's asset, or null when there is none.
    virtual KUxTavrineAssetPtr AddMaterialToDocument(const MaterialInfo&) { return {}; }
    virtual KUxTavrineAssetPtr ApplyMaterial(const MaterialInfo&) { return {}; } // to what is selected
    virtual KUxTavrineAssetPtr CreateMaterial(const KUxTavrineDefinitionPtr&, const std::wstring& /*name*/)
    {
        return {};
    }
    virtual KUxTavrineAssetPtr DuplicateMaterial(const KUxTavrineAssetPtr&) { return {}; }
    virtual bool DeleteMaterial(const KUxTavrineAssetPtr&) { return false; }
    virtual bool RenameMaterial(const KUxTavrineAssetPtr&, const std::wstring& /*name*/) { return false; }
    virtual void EditMaterial(int /*kind*/, const MaterialInfo*) {} // kind 1: in a window of its own

    // --- While the cursor is over an entry
    virtual bool BeginMaterialPreview(const MaterialInfo&) { return false; }
    virtual bool NextMaterialPreview(const MaterialInfo&) { return false; }
    virtual KUxTavrineAssetPtr ApplyMaterialPreview(const MaterialInfo&) { return {}; }
    virtual bool CancelMaterialPreview() { return false; }

    virtual bool MaterialSelectionChanged(const MaterialInfo&) { return false; }
    virtual void MaterialDoubleClicked(const MaterialInfo&) {}

    // The choice of libraries has changed. One that was added may have to be loaded first.
    virtual void LibraryAdded(const std::wstring& /*path*/) {}
    virtual void LibraryCreated(const std::wstring& /*path*/, const std::wstring& /*id*/) {}
    virtual void LibraryRemoved(const std::wstring& /*path*/) {}
    // What became of a category: it is new, has another name, which comes second, or is gone.
    enum ECategoryChange
    {
        CategoryCreated,
        CategoryRenamed,
        CategoryDeleted,
    };
    virtual void CategoryChanged(const std::wstring& /*path*/, ECategoryChange, const std::wstring& /*name*/,
                                 const std::wstring& /*newName*/)
    {
    }
    virtual bool GetFile(const std::wstring& /*title*/, const std::vector<std::wstring>& /*filters*/, int /*filter*/,
                         std::wstring& /*path*/)
    {
        return false;
    }
};

// Of an editor: it changes the asset that it was given.
class MaterialEditorHost
{
public:
    virtual ~MaterialEditorHost() = default;

    virtual void AssetChanged() {}
    virtual bool ExecuteCommand(const Command*, const EditorContext&) { return false; }

    virtual KUxTavrineAssetPtr CreateMaterial(const KUxTavrineDefinitionPtr&, const std::wstring& /*name*/)
    {
        return {};
    }
    virtual MaterialInfo DuplicateMaterial(const KUxTavrineAssetPtr&) { return {}; }
    virtual MaterialInfo DuplicateAsGeneric(const KUxTavrineAssetPtr&) { return {}; }
    virtual bool RenameMaterial(const KUxTavrineAssetPtr&, const std::wstring& /*name*/) { return false; }

    virtual bool GetFile(const std::wstring& /*title*/, const std::vector<std::wstring>& /*filters*/, int /*filter*/,
                         std::wstring& /*path*/)
    {
        return false;
    }
    virtual bool PickColor(int& /*red*/, int& /*green*/, int& /*blue*/) { return false; } // 0 to 255

    virtual void ShowTextureEditor(bool /*show*/) {}
    virtual void ResizeTextureEditor(int /*width*/, int /*height*/) {}
    virtual void ShowAspectBrowser(bool /*show*/) {}
    virtual bool IsAspectBrowserVisible() { return false; }
};

} // namespace Morvanta::MaterialUI
