#include "MvMaterialUI/MaterialBrowser.h"

#include "JAx/Message.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "MvMaterialUI/Resources.h"
#include "Windows/SystemColors.h"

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
constexpr Filter kFilters[] = {{MSG_ASSETS_ALL, 0},
                               {MSG_ASSETS_USED, Command::ShowUsed},
                               {MSG_ASSETS_UNUSED, Command::ShowUnused},
                               {MSG_ASSETS_SELECTED, Command::ShowSelected}};
} // namespace

BEGIN_MESSAGE_MAP(MaterialBrowser, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_CONTEXTMENU()
ON_CBN_SELCHANGE(DocumentFilter, OnFilterChange)
ON_CBN_SELCHANGE(LibraryChoice, OnLibraryChange)
ON_NOTIFY_RANGE(NM_CLICK, DocumentList, LibraryList, OnClickEntry)
ON_NOTIFY_RANGE(NM_DBLCLK, DocumentList, LibraryList, OnDoubleClickEntry)
ON_NOTIFY_RANGE(NM_RETURN, DocumentList, LibraryList, OnEnterEntry)
ON_NOTIFY_RANGE(LVN_KEYDOWN, DocumentList, LibraryList, OnKeyInList)
ON_NOTIFY(LVN_ENDLABELEDIT, DocumentList, OnRenamed)
ON_MESSAGE(kFillDocumentList, OnFillDocumentList)
END_MESSAGE_MAP()

MaterialBrowser::MaterialBrowser(std::string collection, MaterialBrowserHost& host)
    : m_collection(std::move(collection)), m_host(host),
      m_ofDocument([this](const MaterialInfo* material) { Look(m_ofDocument, material); }),
      m_ofLibrary([this](const MaterialInfo* material) { Look(m_ofLibrary, material); })
{
}

BOOL MaterialBrowser::Create(CWnd* parent)
{
    return CreateEx(WS_EX_CONTROLPARENT,
                    AfxRegisterWndClass(0, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_3DFACE)), {},
                    WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, {}, parent, 0);
}

int MaterialBrowser::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    constexpr DWORD kChoice = WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST;
    m_filter.Create(kChoice, {}, this, DocumentFilter);
    m_ofDocument.Create(this, DocumentList);
    m_libraries.Create(kChoice, {}, this, LibraryChoice);
    m_ofLibrary.Create(this, LibraryList);
    for (const Filter& filter : kFilters)
        m_filter.AddString(JAxUtil::LoadJAxMessage(filter.text));
    m_filter.SetCurSel(0);
    FillDocumentList();
    if (const KUxTavrineLib* active = KUxTavrineLibManager::GetTavrineLibManager().GetActiveLib(m_collection))
        m_libraryId = active->GetLibraryId();
    ShowLibraries();
    return 0;
}

void MaterialBrowser::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    constexpr int kGap = 6, kChoiceHeight = 24, kOpenList = 200;
    const int inner = std::max(width - 2 * kGap, 0);
    const int list = std::max((height - 2 * kChoiceHeight - 5 * kGap) / 2, 0);
    int top = kGap;
    const auto place = [&](CWnd& control, int shown, int whole) {
        control.MoveWindow(kGap, top, inner, whole);
        top += shown + kGap;
    };
    place(m_filter, kChoiceHeight, kChoiceHeight + kOpenList);
    place(m_ofDocument, list, list);
    place(m_libraries, kChoiceHeight, kChoiceHeight + kOpenList);
    place(m_ofLibrary, list, list);
}

void MaterialBrowser::OnSetFocus(CWnd*)
{
    m_ofDocument.SetFocus();
}

// --- The lists -------------------------------------------------------------------------------------------------------

void MaterialBrowser::InvalidateInSceneMaterials()
{
    if (m_hWnd && !std::exchange(m_isFillDue, true))
        PostMessage(kFillDocumentList);
}

LRESULT MaterialBrowser::OnFillDocumentList(WPARAM, LPARAM)
{
    m_isFillDue = false;
    if (!m_ofDocument.IsRenaming()) // otherwise it is filled behind that
        FillDocumentList();
    return 0;
}

void MaterialBrowser::FillDocumentList()
{
    struct Collector : MaterialCollector
    {
        std::vector<AssetList::Entry> entries;
        void Add(const KUxTavrineAssetPtr& asset, const std::wstring& name) override
        {
            entries.push_back({name, MaterialInfo(asset)});
        }
    } collector;
    const int id = kFilters[std::max(m_filter.GetCurSel(), 0)].id;
    const Command filter(id);
    m_host.GetInSceneMaterials(collector, id ? &filter : nullptr);
    m_ofDocument.SetEntries(std::move(collector.entries));
}

void MaterialBrowser::OnFilterChange()
{
    FillDocumentList();
}

void MaterialBrowser::ShowLibraries()
{
    m_libraries.ResetContent();
    for (const KUxTavrineLib* library : KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs()) {
        const int index = m_libraries.AddString(library->GetLibName());
        if (library->GetLibraryId() == m_libraryId)
            m_libraries.SetCurSel(index);
    }
    FillLibraryList();
}

KUxTavrineLib* MaterialBrowser::GetLibrary() const
{
    return KUxTavrineLibManager::GetTavrineLibManager().FindTavrineLib(m_libraryId);
}

void MaterialBrowser::FillLibraryList()
{
    std::vector<AssetList::Entry> entries;
    if (KUxTavrineLib* library = GetLibrary())
        for (const KUxTavrineDefinitionPtr& definition : library->GetDefinitions(m_collection))
            entries.push_back({definition->GetUIName(), MaterialInfo(definition)});
    m_ofLibrary.SetEntries(std::move(entries));
}

void MaterialBrowser::OnLibraryChange()
{
    const std::vector<KUxTavrineLib*> libraries = KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs();
    const int chosen = m_libraries.GetCurSel();
    if (chosen < 0 || chosen >= int(libraries.size()))
        return;
    m_libraryId = libraries[chosen]->GetLibraryId();
    FillLibraryList();
    const Command command(Command::SelectLibrary);
    m_host.ExecuteCommand(&command, BrowserContext({}, libraries[chosen]->GetLibPath()));
}

// --- On what is selected ---------------------------------------------------------------------------------------------

void MaterialBrowser::Look(const AssetList& list, const MaterialInfo* material)
{
    if (!material && m_lookedIn != &list)
        return; // a list hears that the mouse has left it when that is over the other one already
    m_lookedIn = &list;
    const MaterialInfo next = material ? *material : MaterialInfo();
    if (next.instance == m_lookedAt.instance && next.definition == m_lookedAt.definition)
        return;
    m_lookedAt = next;
    if (!material)
        StopPreview();
    else
        m_isPreviewing = m_isPreviewing ? m_host.NextMaterialPreview(next) : m_host.BeginMaterialPreview(next);
}

void MaterialBrowser::StopPreview()
{
    if (std::exchange(m_isPreviewing, false))
        m_host.CancelMaterialPreview();
}

void MaterialBrowser::Give(const MaterialInfo& material)
{
    m_lookedAt = material; // it isn't shown again until the user has looked at another one
    if (std::exchange(m_isPreviewing, false))
        m_host.ApplyMaterialPreview(material);
    else
        m_host.ApplyMaterial(material);
}

void MaterialBrowser::OnClickEntry(NMHDR* header, LRESULT*)
{
    const AssetList& list = ListOf(*header);
    const int row = reinterpret_cast<NMITEMACTIVATE*>(header)->iItem;
    // The second click of a double click means nothing, nor does one that began elsewhere.
    if (!std::exchange(m_isDoubleClick, false) && row >= 0 && row == list.GetSelectedRow())
        Give(MaterialInfo(*list.GetMaterial(row)));
}

void MaterialBrowser::OnDoubleClickEntry(NMHDR* header, LRESULT*)
{
    m_isDoubleClick = true;
    if (const MaterialInfo* const selected = ListOf(*header).GetSelected())
        m_host.MaterialDoubleClicked(MaterialInfo(*selected));
}

void MaterialBrowser::OnEnterEntry(NMHDR* header, LRESULT*)
{
    if (const MaterialInfo* const selected = ListOf(*header).GetSelected())
        Give(MaterialInfo(*selected));
}

// --- The menu --------------------------------------------------------------------------------------------------------

void MaterialBrowser::OnContextMenu(CWnd* window, CPoint screen)
{
    AssetList& list = window == &m_ofLibrary ? m_ofLibrary : m_ofDocument;
    const MaterialInfo* const material = list.GetSelected();
    if (screen == CPoint(-1, -1)) { // by the keyboard
        CRect place;
        list.GetWindowRect(place);
        screen = place.TopLeft() + CSize(20, 20);
    }
    const BrowserContext context(material ? *material : MaterialInfo());
    CMenu menu;
    menu.CreatePopupMenu();
    const auto add = [&](int item, MvMaterialUIMessage text) {
        Command command(item);
        m_host.UpdateCommandState(&command, context);
        menu.AppendMenu(MF_STRING | (command.IsEnabled() ? 0U : UINT(MF_GRAYED)), item, JAxUtil::LoadJAxMessage(text));
    };
    if (material) {
        add(Command::Assign, MSG_ASSET_ASSIGN);
        if (&list == &m_ofLibrary)
            add(AddItem, MSG_ASSET_ADD);
        add(Command::Edit, MSG_ASSET_EDIT);
        if (&list == &m_ofDocument) {
            add(DuplicateItem, MSG_ASSET_DUPLICATE);
            add(RenameItem, MSG_ASSET_RENAME);
            add(Command::Delete, MSG_ASSET_DELETE);
        }
        menu.AppendMenu(MF_SEPARATOR);
    }
    if (&list == &m_ofDocument)
        add(CreateItem, MSG_ASSET_CREATE);
    else
        add(OpenLibraryItem, MSG_LIBRARY_OPEN);
    StopPreview();
    m_lookedAt = {};
    const HWND self = m_hWnd;
    const int item = menu.TrackPopupMenu(TPM_RETURNCMD, screen.x, screen.y, this);
    if (item && IsWindow(self))
        Execute(item, list);
}

void MaterialBrowser::Execute(int item, AssetList& list)
{
    StopPreview();
    if (item == CreateItem)
        return CreateNew();
    if (item == OpenLibraryItem)
        return OpenLibrary();
    const MaterialInfo* const selected = list.GetSelected();
    if (!selected)
        return;
    const MaterialInfo material = *selected; // the list may be filled anew meanwhile
    switch (item) {
    case Command::Assign:
        m_host.ApplyMaterial(material);
        break;
    case AddItem:
        m_host.AddMaterialToDocument(material);
        break;
    case Command::Edit:
        m_host.EditMaterial(1, &material);
        break;
    case DuplicateItem:
        m_host.DuplicateMaterial(material.instance);
        break;
    case RenameItem:
        list.Rename(list.GetSelectedRow());
        break;
    case Command::Delete:
        m_host.DeleteMaterial(material.instance);
        break;
    }
}

void MaterialBrowser::OnKeyInList(NMHDR* header, LRESULT*)
{
    AssetList& list = ListOf(*header);
    const int key = reinterpret_cast<NMLVKEYDOWN*>(header)->wVKey;
    const MaterialInfo* const selected = list.GetSelected();
    if (&list != &m_ofDocument || !selected)
        return;
    if (key == VK_F2)
        return Execute(RenameItem, list);
    Command command(Command::Delete);
    if (key == VK_DELETE && m_host.UpdateCommandState(&command, BrowserContext(*selected)) && command.IsEnabled())
        Execute(Command::Delete, list);
}

void MaterialBrowser::OnRenamed(NMHDR* header, LRESULT* result)
{
    *result = FALSE; // the list gets the name that it has then
    const LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(header)->item;
    const MaterialInfo* const renamed = m_ofDocument.GetMaterial(item.iItem);
    const KUxTavrineAssetPtr asset = renamed ? renamed->instance : nullptr;
    if (item.pszText && asset && asset->GetUIName() != item.pszText)
        m_host.RenameMaterial(asset, item.pszText);
    InvalidateInSceneMaterials();
}

void MaterialBrowser::CreateNew()
{
    const bool isAppearance = m_collection == KUxStylesManager::c_RenderingCollection;
    const std::wstring name = JAxUtil::LoadJAxMessage(isAppearance ? MSG_NEW_APPEARANCE : MSG_NEW_MATERIAL);
    const KUxTavrineAssetPtr appearance = KUxTavrineUtil::MakeAppearance(name, {0.8f, 0.8f, 0.8f});
    const KUxTavrineAssetPtr asset = isAppearance ? appearance : KUxTavrineUtil::MakeMaterial(name, 1, appearance);
    if (const KUxTavrineAssetPtr made = m_host.CreateMaterial(asset->GetDefinition(), name)) {
        FillDocumentList();
        m_ofDocument.Select(made->GetUIName());
    }
}

void MaterialBrowser::OpenLibrary()
{
    std::wstring path;
    if (!m_host.GetFile(JAxUtil::LoadJAxMessage(MSG_LIBRARY_OPEN), {L"*.mrvqlib;*.xml"}, 0, path))
        return;
    m_host.LibraryAdded(path);
    if (const KUxTavrineLib* added = KUxTavrineLibManager::GetTavrineLibManager().FindTavrineLibByPath(path)) {
        m_libraryId = added->GetLibraryId();
        ShowLibraries();
        OnLibraryChange();
    }
}

} // namespace Morvanta::MaterialUI
