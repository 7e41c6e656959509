// The control in which the user chooses among assets: above those of the document, below those of a library that he has
// opened. What a choice does is up to the derived class and its host.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/Menu.h"
#include "MvMaterialUI/AssetList.h"
#include "MvMaterialUI/Hosts.h"
#include "MvMaterialUI/Resources.h"

class JAxResult;
class KUxTavrineLib;

namespace Morvanta::MaterialUI {

class AssetBrowser : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(CWnd* parent);

    void InvalidateInSceneMaterials(); // the host is asked for them again, once after the current message

    // The entry of that name, which is selected then; null: there is none.
    const MaterialInfo* SelectEntry(bool ofDocument, const std::wstring& name);

    // --- The libraries, by the paths of their files. The host hears what the user does with them in the menu; these
    // repeat it.
    KUxTavrineLib* GetLibrary() const;                                        // that is chosen; null: none
    void ShowLibraries();                                                     // as they are now
    void Select(const std::wstring& path, const std::wstring& category = {}); // empty: of all
    void AddLibraryFile(const std::wstring& path);
    void CreateLibrary(const std::wstring& path, const std::wstring& id);
    void RemoveLibraryFile(const std::wstring& path); // from the choice: the file stays
    void CreateLibraryCategory(const std::wstring& path, const std::wstring& name);
    void RenameLibraryCategory(const std::wstring& path, const std::wstring& name, const std::wstring& newName);
    void DeleteLibraryCategory(const std::wstring& path, const std::wstring& name);

    int OnCreate(CREATESTRUCT* creation);
    void OnSize(UINT type, int width, int height);
    void OnSetFocus(CWnd* old);
    void OnContextMenu(CWnd* window, CPoint screen);

protected:
    using Look = std::function<void(const AssetList& list, const MaterialInfo* material)>;

    AssetBrowser(MaterialBrowserHost& host, const Look& look);

    static constexpr int kGap = 6, kChoiceHeight = 24;

    virtual const char* GetCollection() const = 0; // of the styles whose assets are listed
    virtual void Arrange(CRect area);
    virtual std::vector<AssetList::Entry> GetLibraryEntries(KUxTavrineLib& library) const;
    std::vector<KUxTavrineDefinitionPtr> GetDefinitions(KUxTavrineLib& library) const; // of the chosen category
    virtual bool Shows(const KUxTavrineAssetPtr&) const { return true; }               // of the document's
    virtual std::wstring GetDetail(const KUxTavrineAssetPtr&) const { return {}; }
    virtual bool CanShowSelected() const { return true; } // whether that is a way to narrow them down

    // What can be done with an entry, which may be null, or with the whole list. The numbers below 2000 are free.
    virtual void FillMenu(CMenu& menu, const AssetList& list, const MaterialInfo* material) = 0;
    virtual void Execute(int item, AssetList& list) = 0;
    virtual void OnMenuOpening() {}
    void AppendItem(CMenu& menu, int item, uint32_t text, const MaterialInfo* material);

    void FillDocumentList();
    void ShowActiveLibrary(); // from which the user took such assets last
    AssetList& ListOf(const NMHDR& header) { return header.idFrom == IDC_DOCUMENT_ASSETS ? m_ofDocument : m_ofLibrary; }

    MaterialBrowserHost& m_host;
    AssetList m_ofDocument, m_ofLibrary;

private:
    enum EMenuItem : int
    {
        OpenLibraryItem = 2001,
        NewLibraryItem,
        RemoveLibraryItem,
        NewCategoryItem,
        RenameCategoryItem,
        DeleteCategoryItem,
        PutIntoCategoryItem = 2100, // into none, and from the next one on into each
    };

    LRESULT OnFillDocumentList(WPARAM, LPARAM);
    void OnFilterChange() { FillDocumentList(); }
    void FillLibraryList();
    void OnLibraryChange();
    void OpenLibrary();
    void NewLibrary();
    void FillLibraryMenu(CMenu& menu, const MaterialInfo* material) const;
    bool ExecuteOfLibrary(int item);
    void OnCategoryChange();
    bool TakeCategoryChange(KUxTavrineLib& library, const JAxResult& result,
                            MaterialBrowserHost::ECategoryChange change, const std::wstring& name,
                            const std::wstring& newName = {});

    CComboBox m_filter, m_libraries, m_categories;
    std::wstring m_libraryId, m_category;
    bool m_isFillDue = false;
};

} // namespace Morvanta::MaterialUI
