// The control in which the user chooses a material or an appearance. What he looks at is shown on what is selected, a
// click gives it to that, and a menu has the rest. Its host does all this.
#pragma once

#include "MvMaterialUI/AssetBrowser.h"

namespace Morvanta::MaterialUI {

class MaterialBrowser : public AssetBrowser
{
    DECLARE_MESSAGE_MAP()

public:
    // What it lists, by the collection in which its styles are.
    MaterialBrowser(std::string collection, MaterialBrowserHost& host);

    // What is selected in the lists.
    size_t GetSelectedInSceneMaterialCount() const { return m_ofDocument.GetSelected() ? 1 : 0; }
    MaterialInfo GetSelectedInSceneMaterial(size_t) const { return *m_ofDocument.GetSelected(); }
    size_t GetSelectedLibraryMaterialCount() const { return m_ofLibrary.GetSelected() ? 1 : 0; }
    MaterialInfo GetSelectedLibraryMaterial(size_t) const { return *m_ofLibrary.GetSelected(); }

    void CreateNew();

protected:
    const char* GetCollection() const override { return m_collection.c_str(); }
    void FillMenu(CMenu& menu, const AssetList& list, const MaterialInfo* material) override;
    void Execute(int item, AssetList& list) override;
    void OnMenuOpening() override;

private:
    enum EMenuItem : int // beside those of Command
    {
        AddItem = 1001,
        DuplicateItem,
        RenameItem,
        CreateItem,
    };

    void Look(const AssetList& list, const MaterialInfo* material);
    void StopPreview();
    void Give(const MaterialInfo& material);

    void OnClickEntry(NMHDR* header, LRESULT* result);
    void OnDoubleClickEntry(NMHDR* header, LRESULT* result);
    void OnEnterEntry(NMHDR* header, LRESULT* result);
    void OnKeyInList(NMHDR* header, LRESULT* result);
    void OnRenamed(NMHDR* header, LRESULT* result);

    const std::string m_collection;
    MaterialInfo m_lookedAt;
    const AssetList* m_lookedIn = nullptr;
    bool m_isPreviewing = false;
    bool m_isDoubleClick = false;
};

} // namespace Morvanta::MaterialUI
