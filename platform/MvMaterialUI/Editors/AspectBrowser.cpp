#include "MvMaterialUI/Editors/AspectBrowser.h"

#include "JAx/Message.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MFC/App.h"
#include "MvMaterialUI/Editors/AppearanceEditor.h"
#include "MvMaterialUI/Editors/Resources.h"
#include "Windows/SystemColors.h"

#include <algorithm>

namespace Morvanta::MaterialUI {

BEGIN_MESSAGE_MAP(AspectBrowser, CWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_CBN_SELCHANGE(IDC_ASPECT_KIND, OnKindChange)
ON_NOTIFY(NM_CLICK, IDC_ASPECT_LIST, OnChoose)
ON_NOTIFY(NM_RETURN, IDC_ASPECT_LIST, OnChoose)
END_MESSAGE_MAP()

AspectBrowser::AspectBrowser(MaterialBrowserHost& host, AppearanceEditor& editor) : m_host(host), m_editor(editor) {}

BOOL AspectBrowser::Create(CWnd* parent)
{
    return CreateEx(WS_EX_CONTROLPARENT,
                    AfxRegisterWndClass(0, LoadCursorW(nullptr, IDC_ARROW), GetSysColorBrush(COLOR_3DFACE)), {},
                    WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, {}, parent, 0);
}

int AspectBrowser::OnCreate(CREATESTRUCT* creation)
{
    if (CWnd::OnCreate(creation) == -1)
        return -1;
    m_kind.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST, {}, this, IDC_ASPECT_KIND);
    m_list.Create(this, IDC_ASPECT_LIST);
    m_kind.AddString(JAxUtil::LoadJAxMessage(MSG_ASPECT_APPEARANCES));
    m_kind.AddString(JAxUtil::LoadJAxMessage(MSG_ASPECT_PHYSICS));
    m_kind.SetCurSel(0);
    Fill();
    return 0;
}

void AspectBrowser::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    constexpr int kGap = 6, kChoiceHeight = 24, kOpenList = 80;
    const int inner = std::max(width - 2 * kGap, 0), top = kChoiceHeight + 2 * kGap;
    m_kind.MoveWindow(kGap, kGap, inner, kChoiceHeight + kOpenList);
    m_list.MoveWindow(kGap, top, inner, std::max(height - top - kGap, 0));
}

void AspectBrowser::Fill()
{
    struct Collector : MaterialCollector
    {
        std::wstring type{};
        std::vector<AssetList::Entry> entries{};

        void Add(const KUxTavrineAssetPtr& asset, const std::wstring& name) override
        {
            if (asset && asset->GetAssetType() == type &&
                std::ranges::count(entries, name, &AssetList::Entry::name) == 0)
                entries.push_back({name, MaterialInfo(asset)});
        }
    } collector;
    const bool isPhysics = m_kind.GetCurSel() == 1;
    collector.type = isPhysics ? KUxTavrineDefs::s_asset_type_structural : KUxTavrineDefs::s_asset_type_appearance;
    m_host.GetInSceneMaterials(collector, nullptr);
    for (KUxTavrineLib* library : KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs())
        for (const KUxTavrineDefinitionPtr& definition : library->GetDefinitions(
                 isPhysics ? KUxStylesManager::c_MaterialCollection : KUxStylesManager::c_RenderingCollection)) {
            KUxTavrineAssetPtr asset = definition->MakeInstance();
            if (isPhysics)
                asset = KUxTavrineUtil::GetConnectedAsset(asset, KUxTavrineDefs::s_physical_aspects, collector.type);
            collector.Add(asset, KUxTavrineUtil::GetAssetInstanceUIName(asset));
        }
    m_list.SetEntries(std::move(collector.entries));
}

void AspectBrowser::OnChoose(NMHDR*, LRESULT*)
{
    const MaterialInfo* const chosen = m_list.GetSelected();
    if (!chosen)
        return;
    const MaterialInfo aspect = *chosen;
    const Command command(Command::TakeAspect);
    m_host.ExecuteCommand(&command, BrowserContext(aspect));
    m_editor.TakeAspect(aspect.instance);
}

} // namespace Morvanta::MaterialUI
