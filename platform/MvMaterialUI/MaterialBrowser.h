// The control in which the user chooses a material or an appearance: above those of the document, below those of a
// library. What he looks at is shown on what is selected, a click gives it to that, and a menu has the rest. Its host
// does all this.
#pragma once

#include "MFC/ComboBox.h"
#include "MvMaterialUI/AssetList.h"
#include "MvMaterialUI/Hosts.h"

class KUxTavrineLib;

namespace Morvanta::MaterialUI {

class MaterialBrowser : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    enum EControl : UINT
    {
        DocumentFilter = 20811,
        DocumentList = 20812,
        LibraryChoice = 20813,
        LibraryList = 20814,
    };

    // What it lists, by the collection in which its styles are.
    MaterialBrowser(std::string collection, MaterialBrowserHost& host);

    BOOL Create(CWnd* parent);

    void InvalidateInSceneMaterials(); // the host is asked for them again, once after the current message
    void ShowLibraries();              // as they are now
    KUxTavrineLib* GetLibrary() const; // that is chosen; null: none

    // What is selected in the lists.
    size_t GetSelectedInSceneMaterialCount() const { return m_ofDocument.GetSelected() ? 1 : 0; }
    MaterialInfo GetSelectedInSceneMaterial(size_t) const { return *m_ofDocument.GetSelected(); }
    size_t GetSelectedLibraryMaterialCount() const { return m_ofLibrary.GetSelected() ? 1 : 0; }
    MaterialInfo GetSelectedLibraryMaterial(size_t) const { return *m_ofLibrary.GetSelected(); }

    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    void OnSetFocus(CWnd* old);
    void OnContextMenu(CWnd* window, CPoint screen);

private:
    enum EMenuItem : int // beside those of Command
    {
        AddItem = 1001,
        DuplicateItem,
        RenameItem,
        CreateItem,
        OpenLibraryItem,
    };

    LRESULT OnFillDocumentList(WPARAM, LPARAM);
    void FillDocumentList();
    void FillLibraryList();
    void Look(const AssetList& list, const MaterialInfo* material);
    void StopPreview();
    void Give(const MaterialInfo& material);
    void Execute(int item, AssetList& list);
    void CreateNew();
    void OpenLibrary();

    void OnFilterChange();
    void OnLibraryChange();
    void OnClickEntry(NMHDR* header, LRESULT* result);
    void OnDoubleClickEntry(NMHDR* header, LRESULT* result);
    void OnEnterEntry(NMHDR* header, LRESULT* result);
    void OnKeyInList(NMHDR* header, LRESULT* result);
    void OnRenamed(NMHDR* header, LRESULT* result);

    AssetList& ListOf(const NMHDR& header) { return header.idFrom == DocumentList ? m_ofDocument : m_ofLibrary; }

    const std::string m_collection;
    MaterialBrowserHost& m_host;
    CComboBox m_filter, m_libraries;
    AssetList m_ofDocument, m_ofLibrary;
    std::wstring m_libraryId;
    MaterialInfo m_lookedAt;
    const AssetList* m_lookedIn = nullptr;
    bool m_isPreviewing = false;
    bool m_isDoubleClick = false;
    bool m_isFillDue = false;
};

} // namespace Morvanta::MaterialUI
