/*
 * Hosts a material or appearance browser in a dialog, replays recorded actions on it, and answers
 * the browser's own requests. The dialog creates and deletes the control; while there is none,
 * replay and library updates do nothing. When the user picks a library or category, the host first
 * makes that library the selected one and then reports the action to the dialog. Edits to
 * materials go through the host that the derived class supplies.
 */
#include "ZOUI/Material/MaterialBrowserDialogBase.h"

#include "ZOUI/Files/FileDialog.h"

#include <cwchar>

void ZOxMaterialBrowserDialogBase::CreateHostedControl()
{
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
    if (KUxTavrineLib* library = m_browser ? m_browser->GetLibrary() : nullptr)
        ZOxMaterialUIMgr::Get().SelectLib(m_asset, library);
}

void ZOxMaterialBrowserDialogBase::UIA_PlayMaterialAction(const std::vector<std::wstring>& arguments)
{
    // Doesn't check the index, so the callers below test the count first. Text without leading
    // digits gives 0.
    const auto getNumber = [&](size_t index) { return std::wcstol(arguments[index].c_str(), nullptr, 10); };
    if (!m_browser || arguments.empty())
        return;
    const long action = getNumber(0);
    // Creating needs no entry, so the action number alone is enough; the other actions name one
    // with arguments 1 and 2.
    if (action == CreateAction)
        return m_browser->CreateNew();
    const auto* const entry =
        arguments.size() < 3 ? nullptr : m_browser->SelectEntry(getNumber(1) == OfDocument, arguments[2]);
    if (!entry)
        return;
    // The entry points into the browser's data, which the host calls below can change, so they
    // work on a copy.
    const Morvanta::MaterialUI::MaterialInfo material = *entry; // the lists change
    Morvanta::MaterialUI::MaterialBrowserHost& host = GetHost();
    switch (action) {
    case EditAction:
        host.EditMaterial(1, &material);
        break;
    case AddAction:
        host.AddMaterialToDocument(material);
        break;
    case AssignAction:
        host.ApplyMaterial(material);
        break;
    case DuplicateAction:
        host.DuplicateMaterial(material.instance);
        break;
    case RenameAction:
        // Exactly four arguments: action, list, present name, new name. With any other count
        // nothing is renamed.
        if (arguments.size() == 4)
            host.RenameMaterial(material.instance, arguments[3]);
        break;
    case DeleteAction:
        host.DeleteMaterial(material.instance);
        break;
    }
}

// --- The host --------------------------------------------------------------------------------------------------------

bool ZOxMaterialBrowserHost::ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                                            const Morvanta::MaterialUI::BrowserContext& context)
{
    using Morvanta::MaterialUI::Command;
    // False for all other commands tells the browser that they weren't handled here.
    if (!command || (command->GetId() != Command::SelectLibrary && command->GetId() != Command::SelectCategory))
        return false;
    m_browserWindow.UpdateMaterialLibraryInfo();
    m_browserWindow.UIA_OnLibraryAction(context.GetLibraryFile(), ZOxTavrineDialogBase::LibrarySelectedAction,
                                        context.GetCategory());
    return true;
}

bool ZOxMaterialBrowserHost::GetCustomFileDialog(const std::wstring& title, const std::vector<std::wstring>& filters,
                                                 int filter, std::wstring& path)
{
    CString list;
    // Each pattern serves as its own description: "*.abc" becomes "*.abc|*.abc|".
    for (const std::wstring& pattern : filters)
        list += pattern + L"|" + pattern + L"|";
    ZOxFileDialog dialog(true, {}, path, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, list);
    dialog.SetTitle(title);
    // The file dialog counts filters from 1, so the caller's 0 becomes 1.
    dialog.SetFilterIndex(filter + 1);
    // On cancel `path` keeps what the caller put in.
    if (dialog.DoModal() != IDOK)
        return false;
    path = dialog.GetPathName();
    return true;
}
