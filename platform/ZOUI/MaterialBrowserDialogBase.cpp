/*
 * Shows the browser for materials or appearances in its window and answers what the browser asks
 * of its host. A selected library reaches ExecuteCommand, which has the window pass it to the
 * material manager.
 */
#include "ZOUI/MaterialBrowserDialogBase.h"

#include "ZOUI/FileDialog.h"

void ZOxMaterialBrowserDialogBase::CreateHostedControl()
{
    // The kind of asset decides which collection the browser works on for its whole life.
    m_browser = std::make_unique<Morvanta::MaterialUI::MaterialBrowser>(m_asset == ZOxMaterialUIMgr::Appearance
                                                                            ? KUxStylesManager::c_RenderingCollection
                                                                            : KUxStylesManager::c_MaterialCollection,
                                                                        GetHost());
    m_browser->Create(this);
}

void ZOxMaterialBrowserDialogBase::DeleteHostedControl()
{
    m_browser.reset();
}

void ZOxMaterialBrowserDialogBase::UpdateMaterialLibraryInfo()
{
    // Without a browser or a library in it, the manager keeps its earlier selection.
    if (KUxTavrineLib* library = m_browser ? m_browser->GetLibrary() : nullptr)
        ZOxMaterialUIMgr::Get().SelectLib(m_asset, library);
}

// --- The host --------------------------------------------------------------------------------------------------------

bool ZOxMaterialBrowserHost::ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                                            const Morvanta::MaterialUI::BrowserContext&)
{
    if (!command || command->GetId() != Morvanta::MaterialUI::Command::SelectLibrary)
        return false;
    m_browserWindow.UpdateMaterialLibraryInfo();
    return true;
}

bool ZOxMaterialBrowserHost::GetCustomFileDialog(const std::wstring& title, const std::vector<std::wstring>& filters,
                                                 int filter, std::wstring& path)
{
    CString list;
    // Each pattern is its own label: "*.x" becomes "*.x|*.x|".
    for (const std::wstring& pattern : filters)
        list += pattern + L"|" + pattern + L"|";
    ZOxFileDialog dialog(true, {}, path, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, list);
    dialog.SetTitle(title);
    // The dialog counts filters from 1, the caller from 0.
    dialog.SetFilterIndex(filter + 1);
    if (dialog.DoModal() != IDOK)
        return false;
    // Written only after OK, so a cancelled dialog leaves the caller's path alone.
    path = dialog.GetPathName();
    return true;
}
