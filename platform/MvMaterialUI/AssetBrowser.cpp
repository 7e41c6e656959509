/*
 * Runs a pane with two lists of materials: the upper one holds those of the document, narrowed by
 * a filter, the lower one those of a library, narrowed by a category. What the lower half shows is
 * kept as an id and a name, m_libraryId and m_category, and ShowLibraries rebuilds its controls
 * from these two. Choosing or changing a library ends in a method that tells the host and shows
 * the result. Changes in the document are gathered behind m_isFillDue into one posted refill. The
 * library manager is shared, so Synchronize is called on focus and before a posted refill.
 */
#include "MvMaterialUI/AssetBrowser.h"

#include "JAx/Message.h"
#include "KU/TavrineLib.h"
#include "MFC/App.h"
#include "MFC/Dialog.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Guid.h"
#include "ZOUI/Files/FileDialog.h"

#include <algorithm>
#include <utility>

namespace Morvanta::MaterialUI {

namespace {
constexpr UINT kFillDocumentList = WM_USER + 1;

struct Filter
{
    MvMaterialUIMessage text;
    int id;
};
// The position in this table is the index in the filter box. The last entry may be left out there,
// and being last it shifts none of the others.
constexpr Filter kFilters[] = {{MSG_ASSETS_ALL, 0},
                               {MSG_ASSETS_USED, Command::ShowUsed},
                               {MSG_ASSETS_UNUSED, Command::ShowUnused},
                               {MSG_ASSETS_SELECTED, Command::ShowSelected}};

KUxTavrineLibManager& GetLibraries()
{
    return KUxTavrineLibManager::GetTavrineLibManager();
}

// Those of the application stay.
bool CanRemove(const KUxTavrineLib* library)
{
    return library && !library->IsReadOnly() && library != GetLibraries().GetFavoriteLib();
}
} // namespace

// CBN_SELCHANGE comes from the user's choice and not from SetCurSel, so ShowLibraries can set the
// boxes without running these handlers.
BEGIN_MESSAGE_MAP(AssetBrowser, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_CONTEXTMENU()
ON_CBN_SELCHANGE(IDC_ASSETS_FILTER, OnFilterChange)
ON_CBN_SELCHANGE(IDC_ASSET_LIBRARY, OnLibraryChange)
ON_CBN_SELCHANGE(IDC_ASSET_CATEGORY, OnCategoryChange)
ON_MESSAGE(kFillDocumentList, OnFillDocumentList)
END_MESSAGE_MAP()

AssetBrowser::AssetBrowser(MaterialBrowserHost& host, const Look& look)
    : m_host(host), m_ofDocument([this, look](const MaterialInfo* material) { look(m_ofDocument, material); }),
      m_ofLibrary([this, look](const MaterialInfo* material) { look(m_ofLibrary, material); })
{
}

BOOL AssetBrowser::Create(CWnd* parent)
{
    return CreateEx(WS_EX_CONTROLPARENT,
                    AfxRegisterWndClass(0, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_3DFACE)), {},
                    WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, {}, parent, 0);
}

int AssetBrowser::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    // Without CBS_SORT the boxes keep the order of adding; the change handlers rely on that when
    // they use an index as a position in the source list.
    constexpr DWORD kChoice = WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
    m_filter.Create(kChoice, {}, this, IDC_ASSETS_FILTER);
    m_ofDocument.Create(this, IDC_DOCUMENT_ASSETS);
    m_libraries.Create(kChoice, {}, this, IDC_ASSET_LIBRARY);
    // Hidden until ShowLibraries finds a library with categories. Arrange reads the same style bit
    // to decide whether the box takes up room.
    m_categories.Create(kChoice & ~WS_VISIBLE, {}, this, IDC_ASSET_CATEGORY);
    m_ofLibrary.Create(this, IDC_LIBRARY_ASSETS);
    for (const Filter& filter : kFilters)
        if (filter.id != Command::ShowSelected || CanShowSelected())
            m_filter.AddString(JAxUtil::LoadJAxMessage(filter.text));
    m_filter.SetCurSel(0);
    FillDocumentList();
    ShowActiveLibrary();
    return 0;
}

void AssetBrowser::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    // At a width of 0, 0 - kGap would put the right edge left of the left one. max stops it at
    // kGap, which leaves an empty area; the height is treated alike.
    Arrange(CRect(kGap, kGap, std::max(width - kGap, kGap), std::max(height - kGap, kGap)));
}

void AssetBrowser::Arrange(CRect area)
{
    constexpr int kOpenList = 200;
    // The box's own style bit is asked, since IsWindowVisible is false as well while the pane
    // itself is hidden.
    const bool hasCategories = m_categories.GetStyle() & WS_VISIBLE;
    const int choices = hasCategories ? 3 : 2;
    // The two lists share what the boxes and gaps leave; among n boxes and 2 lists there are n + 1
    // gaps. If a box were 20 high and a gap 4, a height of 300 with 2 boxes would give (300 - 40 -
    // 12) / 2 = 124 for each list.
    const int list = std::max((area.Height() - choices * kChoiceHeight - (choices + 1) * kGap) / 2, 0);
    int top = area.top;
    // Moves top down by what the closed control takes up. A box gets a window taller by kOpenList,
    // the room for its open list, which isn't counted in the layout.
    const auto place = [&](CWnd& control, int shown, int whole) {
        control.MoveWindow(area.left, top, area.Width(), whole);
        top += shown + kGap;
    };
    place(m_filter, kChoiceHeight, kChoiceHeight + kOpenList);
    place(m_ofDocument, list, list);
    place(m_libraries, kChoiceHeight, kChoiceHeight + kOpenList);
    if (hasCategories)
        place(m_categories, kChoiceHeight, kChoiceHeight + kOpenList);
    place(m_ofLibrary, list, list);
}

void AssetBrowser::OnSetFocus(CWnd*)
{
    if (GetLibraries().Synchronize())
        ShowLibraries();
    m_ofDocument.SetFocus();
}

// --- What the document has -------------------------------------------------------------------------------------------

void AssetBrowser::InvalidateInSceneMaterials()
{
    // m_hWnd is tested first: were the flag set without a window, nothing would be posted to reset
    // it, and later calls would find a fill already due. With a window, ten calls in a row post
    // one message.
    if (m_hWnd && !std::exchange(m_isFillDue, true))
        PostMessage(kFillDocumentList);
}

LRESULT AssetBrowser::OnFillDocumentList(WPARAM, LPARAM)
{
    // Reset before filling, so that a change reported in the meantime posts a new fill.
    m_isFillDue = false;
    if (GetLibraries().Synchronize())
        ShowLibraries();
    if (!m_ofDocument.IsRenaming()) // otherwise it is filled behind that
        FillDocumentList();
    return 0;
}

void AssetBrowser::FillDocumentList()
{
    struct Collector : MaterialCollector
    {
        explicit Collector(const AssetBrowser& browser) : browser(browser) {}
        void Add(const KUxTavrineAssetPtr& asset, const std::wstring& name) override
        {
            if (browser.Shows(asset))
                entries.push_back({name, MaterialInfo(asset), browser.GetDetail(asset)});
        }

        const AssetBrowser& browser;
        std::vector<AssetList::Entry> entries{};
    } collector(*this);
    // GetCurSel gives -1 without a choice; max turns that into 0, the entry without a filter.
    const int id = kFilters[std::max(m_filter.GetCurSel(), 0)].id;
    const Command filter(id);
    m_host.GetInSceneMaterials(collector, id ? &filter : nullptr);
    m_ofDocument.SetEntries(std::move(collector.entries));
}

const MaterialInfo* AssetBrowser::SelectEntry(bool ofDocument, const std::wstring& name)
{
    FillDocumentList(); // it may be due
    AssetList& list = ofDocument ? m_ofDocument : m_ofLibrary;
    list.Select(name);
    const MaterialInfo* const selected = list.GetSelected();
    // What is selected now needn't bear the name, for instance when the list has no such entry;
    // null tells the caller.
    return selected && selected->GetUIName() == name ? selected : nullptr;
}

// --- The libraries ---------------------------------------------------------------------------------------------------

KUxTavrineLib* AssetBrowser::GetLibrary() const
{
    // Searched by id at each call instead of keeping a pointer, which could dangle once the
    // library is removed. Callers have to expect null.
    return GetLibraries().FindTavrineLib(m_libraryId);
}

void AssetBrowser::ShowActiveLibrary()
{
    GetLibraries().Synchronize();
    if (const KUxTavrineLib* const active = GetLibraries().GetActiveLib(GetCollection()))
        m_libraryId = active->GetLibraryId();
    ShowLibraries();
}

void AssetBrowser::ShowLibraries()
{
    m_libraries.ResetContent();
    for (const KUxTavrineLib* library : GetLibraries().GetAllTavrineLibs()) {
        const int index = m_libraries.AddString(library->GetLibName());
        if (library->GetLibraryId() == m_libraryId)
            m_libraries.SetCurSel(index);
    }
    const KUxTavrineLib* const chosen = GetLibrary();
    const std::vector<std::wstring> categories = chosen ? chosen->GetCategories() : std::vector<std::wstring>();
    m_categories.ResetContent();
    m_categories.AddString(JAxUtil::LoadJAxMessage(MSG_CATEGORY_ALL));
    for (const std::wstring& category : categories)
        m_categories.AddString(category);
    // A category that this library lacks, after a change of library or a deletion, falls back to
    // all categories.
    const auto shown = std::ranges::find(categories, m_category);
    if (shown == categories.end())
        m_category.clear();
    // Index 0 is the line for all, so names are shifted by one: with {A, B} and B shown, the
    // distance is 1 and the index 2.
    m_categories.SetCurSel(m_category.empty() ? 0 : int(shown - categories.begin()) + 1);
    // True when the box is shown though there are no categories, or hidden though there are. The
    // pane then has to be laid out anew, since Arrange gives the lists what the boxes leave.
    if (!categories.empty() != bool(m_categories.GetStyle() & WS_VISIBLE)) {
        m_categories.ShowWindow(categories.empty() ? SW_HIDE : SW_SHOWNOACTIVATE);
        CRect client;
        GetClientRect(client);
        OnSize(0, client.Width(), client.Height());
    }
    FillLibraryList();
}

std::vector<KUxTavrineDefinitionPtr> AssetBrowser::GetDefinitions(KUxTavrineLib& library) const
{
    std::vector<KUxTavrineDefinitionPtr> definitions = library.GetDefinitions(GetCollection());
    if (!m_category.empty())
        std::erase_if(definitions, [&](const KUxTavrineDefinitionPtr& each) {
            return library.GetCategoryOf(GetCollection(), each->GetUIName()) != m_category;
        });
    return definitions;
}

std::vector<AssetList::Entry> AssetBrowser::GetLibraryEntries(KUxTavrineLib& library) const
{
    std::vector<AssetList::Entry> entries;
    for (const KUxTavrineDefinitionPtr& definition : GetDefinitions(library))
        entries.push_back({definition->GetUIName(), MaterialInfo(definition)});
    return entries;
}

void AssetBrowser::FillLibraryList()
{
    KUxTavrineLib* const library = GetLibrary();
    m_ofLibrary.SetEntries(library ? GetLibraryEntries(*library) : std::vector<AssetList::Entry>());
}

void AssetBrowser::OnLibraryChange()
{
    const std::vector<KUxTavrineLib*> libraries = GetLibraries().GetAllTavrineLibs();
    if (const int chosen = m_libraries.GetCurSel(); chosen >= 0 && chosen < int(libraries.size()))
        Select(libraries[size_t(chosen)]->GetLibPath());
}

void AssetBrowser::OnCategoryChange()
{
    const KUxTavrineLib* const library = GetLibrary();
    const int chosen = m_categories.GetCurSel();
    if (library && chosen >= 0)
        Select(library->GetLibPath(), chosen > 0 ? library->GetCategories()[size_t(chosen) - 1] : std::wstring());
}

void AssetBrowser::Select(const std::wstring& path, const std::wstring& category)
{
    const KUxTavrineLib* const library = GetLibraries().FindTavrineLibByPath(path);
    if (!library)
        return;
    m_libraryId = library->GetLibraryId();
    m_category = category;
    ShowLibraries();
    // Chosen after ShowLibraries, which clears a category that the library doesn't have; the host
    // then hears of the library alone.
    const Command command(m_category.empty() ? Command::SelectLibrary : Command::SelectCategory);
    m_host.ExecuteCommand(&command, BrowserContext({}, path, m_category));
}

void AssetBrowser::AddLibraryFile(const std::wstring& path)
{
    m_host.LibraryAdded(path);
    Select(path);
}

void AssetBrowser::CreateLibrary(const std::wstring& path, const std::wstring& id)
{
    if (!GetLibraries().CreateTavrineLib(path, id)) // the user was told
        return;
    m_host.LibraryCreated(path, id);
    Select(path);
}

void AssetBrowser::RemoveLibraryFile(const std::wstring& path)
{
    KUxTavrineLib* const library = GetLibraries().FindTavrineLibByPath(path);
    if (!CanRemove(library))
        return;
    // Asked before the removal, after which GetLibrary can't find the library to compare. path is
    // used afterwards too, so it mustn't refer to a string inside the library.
    const bool isShown = library == GetLibrary();
    GetLibraries().RemoveTavrineLib(*library);
    m_host.LibraryRemoved(path);
    if (isShown)
        ShowActiveLibrary();
    else
        ShowLibraries();
}

void AssetBrowser::OpenLibrary()
{
    if (std::wstring path; m_host.GetFile(JAxUtil::LoadJAxMessage(MSG_LIBRARY_OPEN), {L"*.mrvqlib;*.xml"}, 0, path))
        AddLibraryFile(path);
}

void AssetBrowser::NewLibrary()
{
    ZOxFileDialog dialog(false, L"mrvqlib", {}, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, L"*.mrvqlib|*.mrvqlib||");
    dialog.SetTitle(JAxUtil::LoadJAxMessage(MSG_LIBRARY_NEW));
    if (dialog.DoModal() != IDOK)
        return;
    JAxGUID id;
    id.Randomize();
    CreateLibrary(std::wstring(dialog.GetPathName()), id.AsString());
}

// --- Categories ------------------------------------------------------------------------------------------------------

namespace {
// m_name goes into the field when the dialog opens and comes back with OK. Ask trims it, so a name
// of blanks counts as a cancelled dialog, and the callers have one test for both.
class CategoryNameDialog : public CDialog
{
public:
    CategoryNameDialog(CString name, CWnd* parent) : CDialog(IDD_CATEGORY_NAME, parent), m_name(std::move(name)) {}

    std::wstring Ask() { return DoModal() == IDOK ? std::wstring(m_name.Trim()) : std::wstring(); } // empty: none

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Text(exchange, IDC_CATEGORY_NAME, m_name); }

    CString m_name;
};
} // namespace

// Called with the outcome of a change already tried. The host hears of it unless it failed, but
// the boxes are rebuilt in either case. After a rename or deletion that rebuild can clear
// m_category.
bool AssetBrowser::TakeCategoryChange(KUxTavrineLib& library, const JAxResult& result,
                                      MaterialBrowserHost::ECategoryChange change, const std::wstring& name,
                                      const std::wstring& newName)
{
    if (result.IsError())
        result.PostResult();
    else
        m_host.CategoryChanged(library.GetLibPath(), change, name, newName);
    ShowLibraries();
    return result.IsOk();
}

void AssetBrowser::CreateLibraryCategory(const std::wstring& path, const std::wstring& name)
{
    KUxTavrineLib* const library = GetLibraries().FindTavrineLibByPath(path);
    if (library && TakeCategoryChange(*library, library->CreateCategory(name), m_host.CategoryCreated, name))
        Select(path, name);
}

void AssetBrowser::RenameLibraryCategory(const std::wstring& path, const std::wstring& name,
                                         const std::wstring& newName)
{
    KUxTavrineLib* const library = GetLibraries().FindTavrineLibByPath(path);
    // Noted before the change: TakeCategoryChange calls ShowLibraries, which no longer finds the
    // old name and clears m_category. Select then brings the shown category back under its new
    // name.
    const bool isShown = library && library == GetLibrary() && m_category == name;
    if (library && name != newName &&
        TakeCategoryChange(*library, library->RenameCategory(name, newName), m_host.CategoryRenamed, name, newName) &&
        isShown)
        Select(path, newName);
}

void AssetBrowser::DeleteLibraryCategory(const std::wstring& path, const std::wstring& name)
{
    // Nothing is selected afterwards: if the deleted category was shown, ShowLibraries has gone
    // back to all.
    if (KUxTavrineLib* const library = GetLibraries().FindTavrineLibByPath(path))
        TakeCategoryChange(*library, library->DeleteCategory(name), m_host.CategoryDeleted, name);
}

// --- The menu --------------------------------------------------------------------------------------------------------

void AssetBrowser::AppendItem(CMenu& menu, int item, uint32_t text, const MaterialInfo* material)
{
    Command command(item);
    m_host.UpdateCommandState(&command, BrowserContext(material ? *material : MaterialInfo()));
    menu.AppendMenu(MF_STRING | (command.IsEnabled() ? 0U : UINT(MF_GRAYED)), UINT(item),
                    JAxUtil::LoadJAxMessage(text));
}

void AssetBrowser::OnContextMenu(CWnd* window, CPoint screen)
{
    AssetList& list = window == &m_ofLibrary ? m_ofLibrary : m_ofDocument;
    if (screen == CPoint(-1, -1)) { // by the keyboard
        CRect place;
        list.GetWindowRect(place);
        screen = place.TopLeft() + CSize(20, 20);
    }
    CMenu menu;
    menu.CreatePopupMenu();
    FillMenu(menu, list, list.GetSelected());
    if (&list == &m_ofLibrary)
        FillLibraryMenu(menu, list.GetSelected());
    OnMenuOpening();
    // A menu runs its own message loop, in which the pane may be destroyed. The handle is copied
    // because m_hWnd couldn't be read from an object that is gone.
    const HWND self = m_hWnd;
    const int item = menu.TrackPopupMenu(TPM_RETURNCMD, screen.x, screen.y, this);
    if (!item || !IsWindow(self))
        return;
    if (!ExecuteOfLibrary(item))
        Execute(item, list);
}

void AssetBrowser::FillLibraryMenu(CMenu& menu, const MaterialInfo* material) const
{
    const KUxTavrineLib* const library = GetLibrary();
    const auto add = [&](int item, uint32_t text, bool isEnabled) {
        menu.AppendMenu(MF_STRING | (isEnabled ? 0U : UINT(MF_GRAYED)), UINT(item), JAxUtil::LoadJAxMessage(text));
    };
    if (menu.GetMenuItemCount() > 0)
        menu.AppendMenu(MF_SEPARATOR);
    add(OpenLibraryItem, MSG_LIBRARY_OPEN, true);
    add(NewLibraryItem, MSG_LIBRARY_NEW, true);
    add(RemoveLibraryItem, MSG_LIBRARY_REMOVE, CanRemove(library));
    if (!library || library->IsReadOnly())
        return;
    menu.AppendMenu(MF_SEPARATOR);
    if (material && !library->GetCategories().empty()) {
        CMenu categories;
        categories.CreatePopupMenu();
        const std::wstring current = library->GetCategoryOf(GetCollection(), material->GetUIName());
        // Items are numbered on from PutIntoCategoryItem: + 0 for no category, + 1 for the first
        // one. ExecuteOfLibrary works the category out again from that number.
        int item = PutIntoCategoryItem;
        const auto offer = [&](const std::wstring& name, const std::wstring& category) {
            categories.AppendMenu(MF_STRING | (category == current ? UINT(MF_CHECKED) : 0U), UINT(item++),
                                  NameForMenu(name));
        };
        offer(JAxUtil::LoadJAxMessage(MSG_CATEGORY_NONE), {});
        for (const std::wstring& category : library->GetCategories())
            offer(category, category);
        // The menu owns the submenu from here on. Without Detach, categories would destroy it at
        // the end of this block.
        menu.AppendMenu(MF_POPUP, reinterpret_cast<uintptr_t>(categories.Detach()),
                        JAxUtil::LoadJAxMessage(MSG_CATEGORY_PUT_INTO));
    }
    add(NewCategoryItem, MSG_CATEGORY_NEW, true);
    add(RenameCategoryItem, MSG_CATEGORY_RENAME, !m_category.empty());
    add(DeleteCategoryItem, MSG_CATEGORY_DELETE, !m_category.empty());
}

// False: the item is none of those.
bool AssetBrowser::ExecuteOfLibrary(int item)
{
    KUxTavrineLib* const library = GetLibrary();
    // Copies, since the calls below remove the library or clear m_category while they still use
    // these values.
    const std::wstring path = library ? library->GetLibPath() : std::wstring(), category = m_category;
    switch (item) {
    case OpenLibraryItem:
        OpenLibrary();
        return true;
    case NewLibraryItem:
        NewLibrary();
        return true;
    case RemoveLibraryItem:
        RemoveLibraryFile(path);
        return true;
    case NewCategoryItem:
        if (const std::wstring name = CategoryNameDialog({}, this).Ask(); !name.empty())
            CreateLibraryCategory(path, name);
        return true;
    case RenameCategoryItem:
        if (const std::wstring name = CategoryNameDialog(category, this).Ask(); !name.empty())
            RenameLibraryCategory(path, category, name);
        return true;
    case DeleteCategoryItem:
        DeleteLibraryCategory(path, category);
        return true;
    }
    const MaterialInfo* const material = m_ofLibrary.GetSelected();
    if (item < PutIntoCategoryItem || !library || !material)
        return false;
    // Index 0 passes an empty name, for no category; index 2 is GetCategories()[1], as
    // FillLibraryMenu numbered them.
    const size_t index = size_t(item - PutIntoCategoryItem);
    const JAxResult result = library->PutInto(index ? library->GetCategories()[index - 1] : std::wstring(),
                                              GetCollection(), material->GetUIName());
    if (result.IsError())
        result.PostResult();
    ShowLibraries(); // with what others have changed
    return true;
}

} // namespace Morvanta::MaterialUI
