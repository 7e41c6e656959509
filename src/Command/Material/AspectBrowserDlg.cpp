/*
 * Links a hosted browser control with the dialog around it. The callback handler fills the control
 * with assets of the document and passes selections, commands and changes of libraries on to the
 * window as UIA_ calls. UIA_PlayMaterialAction goes the other way and turns text arguments back
 * into selecting and taking an entry; the entry is kept in between, so selecting has to come
 * before assigning. The control exists only between CreateHostedControl and DeleteHostedControl,
 * which also load and save what is listed.
 */
#include "Command/Material/AspectBrowserDlg.h"

#include "Command/Material/HostedEditorDlg.h"
#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/Resources.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MFC/App.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Material/MaterialBrowserDialogBase.h"

#include <cwchar>

using Morvanta::MaterialUI::Command;

bool WAxAspectBrowserCallbackHandler::GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector,
                                                          const Command* filter)
{
    const ZOxSceneDoc& document = *m_interactor.SceneDoc();
    const int id = filter ? filter->GetId() : 0;
    const auto getAssets = [&](const char* collection) {
        // The last argument picks used or unused ones. Another command, or no filter (id 0), leads
        // to the full list.
        return id == Command::ShowUsed || id == Command::ShowUnused
                   ? QVxTavrineUtil::GetLocalStyleInstances(document, collection, id == Command::ShowUsed)
                   : QVxTavrineUtil::GetAllLocalStyleInstances(document, collection);
    };
    // The temporary style of the preview lies among the document's own and is kept out by its
    // name.
    for (const KUxTavrineAssetPtr& asset : getAssets(KUxStylesManager::c_RenderingCollection))
        if (asset && asset->GetUIName() != QVxTavrineUtil::GetTempRenderingStyleNameForPreview())
            collector.Add(asset, asset->GetUIName());
    // A material is not listed itself but stands for the structural asset connected to it; one
    // without such an asset is skipped.
    for (const KUxTavrineAssetPtr& material : getAssets(KUxStylesManager::c_MaterialCollection))
        if (const KUxTavrineAssetPtr physics = KUxTavrineUtil::GetConnectedAsset(
                material, KUxTavrineDefs::s_physical_aspects, KUxTavrineDefs::s_asset_type_structural))
            collector.Add(physics, physics->GetUIName());
    return true;
}

bool WAxAspectBrowserCallbackHandler::MaterialSelectionChanged(const Morvanta::MaterialUI::MaterialInfo& info)
{
    // An instance marks an entry of the document; without one it is reported as coming from a
    // library.
    m_window.UIA_OnSelectAction(info,
                                info.instance ? ZOxTavrineDialogBase::OfDocument : ZOxTavrineDialogBase::OfLibrary);
    return false;
}

bool WAxAspectBrowserCallbackHandler::ExecuteCommand(const Command* command,
                                                     const Morvanta::MaterialUI::BrowserContext& context)
{
    if (!command)
        return false;
    // Both commands report the library together with the category of the context. Commands that
    // match neither branch are still answered with true.
    if (command->GetId() == Command::SelectLibrary || command->GetId() == Command::SelectCategory)
        m_window.UIA_OnLibraryAction(context.GetLibraryFile(), ZOxTavrineDialogBase::LibrarySelectedAction,
                                     context.GetCategory());
    else if (command->GetId() == Command::TakeAspect)
        m_window.UIA_OnMaterialAction(ZOxTavrineDialogBase::AssignAction);
    return true;
}

bool WAxAspectBrowserCallbackHandler::GetFile(const std::wstring& title, const std::vector<std::wstring>& filters,
                                              int filter, std::wstring& path)
{
    return ZOxMaterialBrowserHost::GetCustomFileDialog(title, filters, filter, path);
}

void WAxAspectBrowserCallbackHandler::LibraryAdded(const std::wstring& path)
{
    // The dispatcher gets to know the library before the window reports it.
    m_interactor.GetDispatcher()->AddLibrary(path);
    m_window.UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryAddedAction);
}

void WAxAspectBrowserCallbackHandler::LibraryCreated(const std::wstring& path, const std::wstring& id)
{
    m_interactor.GetDispatcher()->AddLibrary(path); // who repeats this needs it too
    m_window.UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryCreatedAction, id);
}

void WAxAspectBrowserCallbackHandler::LibraryRemoved(const std::wstring& path)
{
    m_window.UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryRemovedAction);
}

void WAxAspectBrowserCallbackHandler::CategoryChanged(const std::wstring& path, ECategoryChange change,
                                                      const std::wstring& name, const std::wstring& newName)
{
    m_window.UIA_OnCategoryAction(path, change, name, newName);
}

// The handler keeps references to the interactor and to this window, so the interactor must not be
// null and has to outlive the window.
WAxAspectBrowserDlg::WAxAspectBrowserDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor)
    : ZOxTavrineDialogBase(MSG_ASPECT_BROWSER), m_interactor(interactor), m_editor(editor), m_host(*interactor, *this)
{
    SetDefaultSize(500, 700);
}

void WAxAspectBrowserDlg::CreateHostedControl()
{
    // The control is built on the editor's own, which therefore has to exist by now. Settings are
    // loaded last because they are applied to the finished control.
    m_control = std::make_unique<Morvanta::MaterialUI::AspectBrowser>(m_host, *m_editor.GetEditor());
    m_control->Create(this);
    LoadSettings();
}

void WAxAspectBrowserDlg::DeleteHostedControl()
{
    // Saving reads from the control and so has to precede the reset. Without a control there is
    // nothing to save, and a second call does nothing.
    if (m_control)
        SaveSettings();
    m_control.reset();
}

namespace {
constexpr wchar_t kSettings[] = L"AssetBrowser", kType[] = L"Type", kLibrary[] = L"Library";
}

void WAxAspectBrowserDlg::LoadSettings()
{
    const CWinApp& application = *AfxGetApp();
    // When no type was saved, the one displayed now serves as the default and stays.
    m_control->ShowAssetType(application.GetProfileString(kSettings, kType, m_control->GetDisplayedAssetType()));
    if (const CString library = application.GetProfileString(kSettings, kLibrary); !library.IsEmpty())
        m_control->Select(library);
}

void WAxAspectBrowserDlg::SaveSettings() const
{
    CWinApp& application = *AfxGetApp();
    application.WriteProfileString(kSettings, kType, m_control->GetDisplayedAssetType());
    const KUxTavrineLib* const library = m_control->GetLibrary();
    // Without a library an empty path replaces the one saved earlier, and LoadSettings then
    // selects none.
    application.WriteProfileString(kSettings, kLibrary, library ? library->GetLibPath() : std::wstring());
}

void WAxAspectBrowserDlg::InvalidateInDocumentMaterials()
{
    if (m_control)
        m_control->InvalidateInSceneMaterials();
}

void WAxAspectBrowserDlg::UIA_PlayMaterialAction(const std::vector<std::wstring>& arguments)
{
    if (!m_control || arguments.empty())
        return;
    const long action = std::wcstol(arguments[0].c_str(), nullptr, 10);
    // Assigning takes what an earlier select action found; with no entry remembered it does
    // nothing.
    if (action == AssignAction && !m_selectedAgain.GetUIName().empty()) {
        // Goes through the control, like a click of the user, and not straight to the window.
        m_control->Take(m_selectedAgain);
    } else if (action == SelectAction && arguments.size() == 4) {
        // Selecting needs four arguments: the action, the source, the name of the entry and the
        // asset type. The type is shown first, so that the entry is looked for in the right list.
        m_control->ShowAssetType(arguments[3]);
        const auto* const entry =
            m_control->SelectEntry(std::wcstol(arguments[1].c_str(), nullptr, 10) == OfDocument, arguments[2]);
        // A failed search empties the memory, so that a following assign can't take an entry
        // selected before.
        m_selectedAgain = entry ? *entry : Morvanta::MaterialUI::MaterialInfo();
    }
}

void WAxAspectBrowserDlg::HandleClose()
{
    ZOxTavrineDialogEventPacket packet;
    // The packet goes out as constructed; the event alone tells the interactor what happens.
    m_interactor->DialogEventSink(this, ZOxTavrineDialogEventPacket::AspectBrowserClosing, packet);
}
