/*
 * Lets the user pick an appearance or a set of physical properties and puts it into the material
 * that the editor holds. The choice in m_kind steers everything: which styles and assets are
 * listed, what stands beside them and how a library is searched. A click, Enter or the menu item
 * all end in Take, which informs the host before the editor changes the material.
 */
#include "MvMaterialUI/Editors/AspectBrowser.h"

#include "JAx/Message.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MvMaterialUI/Editors/AppearanceEditor.h"
#include "MvMaterialUI/Editors/Resources.h"

using Defs = KUxTavrineDefs;

namespace Morvanta::MaterialUI {

// The ranges run from one list's ID to the other's, so one handler serves both and ListOf tells
// them apart.
BEGIN_MESSAGE_MAP(AspectBrowser, AssetBrowser)
ON_WM_CREATE()
ON_CBN_SELCHANGE(IDC_ASPECT_KIND, OnKindChange)
ON_NOTIFY_RANGE(NM_CLICK, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnChoose)
ON_NOTIFY_RANGE(NM_RETURN, IDC_DOCUMENT_ASSETS, IDC_LIBRARY_ASSETS, OnChoose)
END_MESSAGE_MAP()

AspectBrowser::AspectBrowser(MaterialBrowserHost& host, AppearanceEditor& editor)
    : AssetBrowser(host, [](const AssetList&, const MaterialInfo*) {}), m_editor(editor)
{
}

int AspectBrowser::OnCreate(CREATESTRUCT* creation)
{
    // Created before the base class builds the rest, since the overridden methods ask this control
    // for the kind.
    m_kind.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST, {}, this, IDC_ASPECT_KIND);
    // The order matters: ShowAssetType selects physical properties as 1 and everything else as 0.
    m_kind.AddString(JAxUtil::LoadJAxMessage(MSG_ASPECT_APPEARANCES));
    m_kind.AddString(JAxUtil::LoadJAxMessage(MSG_ASPECT_PHYSICS));
    m_kind.SetCurSel(0);
    return AssetBrowser::OnCreate(creation);
}

void AspectBrowser::Arrange(CRect area)
{
    constexpr int kOpenList = 80;
    // The height of a combo box includes its open list: 24 + 80 = 104. The space taken from the
    // area is only 24 + 6 = 30.
    m_kind.MoveWindow(area.left, area.top, area.Width(), kChoiceHeight + kOpenList);
    area.top = std::min(area.top + kChoiceHeight + kGap, area.bottom);
    AssetBrowser::Arrange(area);
}

// --- What is listed --------------------------------------------------------------------------------------------------

const char* AspectBrowser::GetCollection() const
{
    return ShowsPhysics() ? KUxStylesManager::c_MaterialCollection : KUxStylesManager::c_RenderingCollection;
}

std::wstring AspectBrowser::GetDisplayedAssetType() const
{
    return ShowsPhysics() ? Defs::s_asset_type_structural : Defs::s_asset_type_appearance;
}

void AspectBrowser::ShowAssetType(std::wstring_view type)
{
    if (type == GetDisplayedAssetType())
        return;
    m_kind.SetCurSel(type == Defs::s_asset_type_structural ? 1 : 0);
    // SetCurSel sends no CBN_SELCHANGE, so the lists are refilled by hand.
    OnKindChange();
}

void AspectBrowser::OnKindChange()
{
    FillDocumentList();
    ShowActiveLibrary();
}

bool AspectBrowser::Shows(const KUxTavrineAssetPtr& asset) const
{
    return asset && asset->GetAssetType() == GetDisplayedAssetType();
}

std::wstring AspectBrowser::GetDetail(const KUxTavrineAssetPtr& asset) const
{
    return ShowsPhysics() ? m_editor.DescribeDensity(asset) : std::wstring();
}

// Materials have the physical properties in them.
std::vector<AssetList::Entry> AspectBrowser::GetLibraryEntries(KUxTavrineLib& library) const
{
    if (!ShowsPhysics())
        return AssetBrowser::GetLibraryEntries(library);
    std::vector<AssetList::Entry> entries;
    // Each material of the chosen category gives its physical part, under that part's own name.
    // Materials without one are left out.
    for (const KUxTavrineDefinitionPtr& material : GetDefinitions(library))
        if (const KUxTavrineAssetPtr physics = KUxTavrineUtil::GetConnectedAsset(
                material->MakeInstance(), Defs::s_physical_aspects, Defs::s_asset_type_structural))
            entries.push_back({physics->GetUIName(), MaterialInfo(physics->GetDefinition()), GetDetail(physics)});
    return entries;
}

// --- What is taken ---------------------------------------------------------------------------------------------------

void AspectBrowser::Take(const MaterialInfo& aspect)
{
    m_host.MaterialSelectionChanged(aspect);
    const Command command(Command::TakeAspect);
    m_host.ExecuteCommand(&command, BrowserContext(aspect));
    // A library entry may have only a definition, from which an instance is made. One of the two
    // has to be there.
    m_editor.TakeAspect(aspect.instance ? aspect.instance : aspect.definition->MakeInstance());
}

void AspectBrowser::OnChoose(NMHDR* header, LRESULT*)
{
    if (const MaterialInfo* const chosen = ListOf(*header).GetSelected())
        Take(MaterialInfo(*chosen)); // the list may be filled anew meanwhile
}

void AspectBrowser::FillMenu(CMenu& menu, const AssetList&, const MaterialInfo* material)
{
    // The item has the number of the command, for which Execute looks.
    if (material)
        AppendItem(menu, Command::TakeAspect, MSG_ASPECT_TAKE, material);
}

void AspectBrowser::Execute(int item, AssetList& list)
{
    if (const MaterialInfo* const chosen = list.GetSelected(); chosen && item == Command::TakeAspect)
        Take(MaterialInfo(*chosen));
}

} // namespace Morvanta::MaterialUI
