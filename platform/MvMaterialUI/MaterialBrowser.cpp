/*
 * Turns mouse, keyboard and menu actions in the document's and the library's list into calls to
 * the host. Looking at an entry begins a preview or moves it on; a click or Enter then applies
 * that preview or, when none is running, the material itself. What was last looked at, in which
 * list, and whether a preview runs is kept between events, and the menu ends the preview before it
 * acts. Menu items and keys meet in Execute, which works on the selected entry of the list it is
 * given.
 */
#include "MvMaterialUI/MaterialBrowser.h"

#include "JAx/Message.h"
#include "KU/StylesManager.h"
#include "MvMaterialUI/MaterialUIManager.h"

#include <utility>

namespace Morvanta::MaterialUI {

// The ranges cover both lists, and ListOf finds the one that sent the message. Only the document's
// list reports new names, as library entries aren't renamed here.
BEGIN_MESSAGE_MAP(MaterialBrowser, AssetBrowser)
ON_NOTIFY_RANGE(NM_CLICK, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnClickEntry)
ON_NOTIFY_RANGE(NM_DBLCLK, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnDoubleClickEntry)
ON_NOTIFY_RANGE(NM_RETURN, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnEnterEntry)
ON_NOTIFY_RANGE(LVN_KEYDOWN, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnKeyInList)
ON_NOTIFY(LVN_ENDLABELEDIT, IDC_DOCUMENT_ASSETS, OnRenamed)
END_MESSAGE_MAP()

MaterialBrowser::MaterialBrowser(std::string collection, MaterialBrowserHost& host)
    : AssetBrowser(host, [this](const AssetList& list, const MaterialInfo* material) { Look(list, material); }),
      m_collection(std::move(collection))
{
}

// --- On what is selected ---------------------------------------------------------------------------------------------

void MaterialBrowser::Look(const AssetList& list, const MaterialInfo* material)
{
    if (!material && m_lookedIn != &list)
        return; // a list hears that the mouse has left it when that is over the other one already
    m_lookedIn = &list;
    const MaterialInfo next = material ? *material : MaterialInfo();
    // Both parts are compared: entries that only a library has are all without an instance, so
    // just the definition tells them apart.
    if (next.instance == m_lookedAt.instance && next.definition == m_lookedAt.definition)
        return;
    m_lookedAt = next;
    // The host's answer decides whether a preview is running. After a false one, the next entry
    // begins a preview instead of continuing it, and Give applies the material directly.
    if (!material)
        StopPreview();
    else
        m_isPreviewing = m_isPreviewing ? m_host.NextMaterialPreview(next) : m_host.BeginMaterialPreview(next);
}

void MaterialBrowser::StopPreview()
{
    // The flag falls before the host is called, so a second call, even from within the first,
    // cancels nothing.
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
    // The row is -1 when the click hit no entry.
    const int row = reinterpret_cast<NMITEMACTIVATE*>(header)->iItem;
    // The second click of a double click means nothing, nor does one that began elsewhere.
    if (!std::exchange(m_isDoubleClick, false) && row >= 0 && row == list.GetSelectedRow())
        Give(MaterialInfo(*list.GetMaterial(row)));
}

void MaterialBrowser::OnDoubleClickEntry(NMHDR* header, LRESULT*)
{
    // Makes OnClickEntry ignore the click that follows. It clears the flag as its first condition,
    // so this happens whatever row was hit.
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

void MaterialBrowser::FillMenu(CMenu& menu, const AssetList& list, const MaterialInfo* material)
{
    const auto add = [&](int item, uint32_t text) { AppendItem(menu, item, text, material); };
    if (material) {
        add(Command::Assign, MSG_ASSET_ASSIGN);
        if (&list == &m_ofLibrary)
            add(AddItem, MSG_ASSET_ADD);
        add(Command::Edit, MSG_ASSET_EDIT);
    }
    // What follows needs an instance in the document or makes one. Empty space in the library's
    // list therefore adds no items, and in the document's list only the one for creating.
    if (&list == &m_ofLibrary)
        return;
    if (material) {
        add(DuplicateItem, MSG_ASSET_DUPLICATE);
        add(RenameItem, MSG_ASSET_RENAME);
        add(Command::Delete, MSG_ASSET_DELETE);
        menu.AppendMenu(MF_SEPARATOR);
    }
    add(CreateItem, MSG_ASSET_CREATE);
}

void MaterialBrowser::OnMenuOpening()
{
    StopPreview();
    // With the entry forgotten, looking at it after the menu has closed begins a preview again.
    m_lookedAt = {};
}

void MaterialBrowser::Execute(int item, AssetList& list)
{
    StopPreview();
    // Creating is the one item that needs no selected entry, so it is dealt with before that is
    // looked up.
    if (item == CreateItem)
        return CreateNew();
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
        // The name itself comes later, through OnRenamed, when the user ends the edit.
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
    // The host has to agree to a deletion by key: with its default answer, false, the key does
    // nothing. F2 asks nobody.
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
    // The text is null when the user has cancelled the edit. An unchanged name isn't passed on
    // either.
    if (item.pszText && asset && asset->GetUIName() != item.pszText)
        m_host.RenameMaterial(asset, item.pszText);
    InvalidateInSceneMaterials();
}

void MaterialBrowser::CreateNew()
{
    // The collection decides what is made: an appearance for the rendering collection, a material
    // for any other.
    const KUxTavrineDefinitionPtr definition =
        MaterialUIManager::MakeDefinition(m_collection == KUxStylesManager::c_RenderingCollection);
    if (const KUxTavrineAssetPtr made = m_host.CreateMaterial(definition, definition->GetUIName())) {
        // The list is filled first, so that the new entry is there to be selected. It is sought by
        // the name of the asset made, which may differ from the one asked for.
        FillDocumentList();
        m_ofDocument.Select(made->GetUIName());
    }
}

} // namespace Morvanta::MaterialUI
