/*
 * Puts the browser window on screen for the interactor, keeps its lists up to date and turns what
 * the user does there into events. A callback of the control fills a packet and passes it to
 * WAxHostedInteractor::DialogEventSink with the window as the sender. The interactor does the work
 * and may write into the packet, from which the callback takes its answer. The dialog owns the
 * window and the window owns the host, and each holds a reference back to its owner.
 */
#include "Command/Material/HostedBrowserDlg.h"

#include "QvSrv/Appearance/TavrineUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

using Morvanta::MaterialUI::MaterialBrowser;

// --- The dialog of the interactor ------------------------------------------------------------------------------------

WAxHostedBrowserDlg::WAxHostedBrowserDlg(WAxHostedInteractor* interactor) : WAxDialog(interactor) {}

WAxHostedBrowserDlg::~WAxHostedBrowserDlg()
{
    // Virtual calls in a destructor stop at this class, so this runs the DeleteUI below even if a
    // derived class overrides it.
    DeleteUI();
}

void WAxHostedBrowserDlg::CreateUI()
{
    // A second call keeps the window that is there instead of opening another beside it.
    if (m_window)
        return;
    // Stored before Create, because DialogEventSink recognises the browser by GetWindow. An event
    // sent while m_window is still empty would be answered with true and nothing done.
    m_window = MakeWindow();
    m_window->Create(ZOxUtil::GetMainFrameWindow());
    m_window->ShowWindow(SW_SHOW);
}

void WAxHostedBrowserDlg::DeleteUI()
{
    // The pointer leaves m_window first, so whatever asks for the window while DestroyWindow runs
    // gets null instead of a window that is half gone. The object itself is freed at the end of
    // the if.
    if (const auto window = std::move(m_window))
        window->DestroyWindow();
}

CWnd* WAxHostedBrowserDlg::GetWindow() const
{
    return m_window.get();
}

void WAxHostedBrowserDlg::EventSink(WAxInput& input, WAxEventArgs& args)
{
    // Another selection changes what the filter ShowSelected yields, so the list has to be
    // collected again.
    if (input.InputType() == WAxInput::SelectInput && args.Event() == WAxEventArgs::Changed)
        InvalidateInSceneMaterials();
}

void WAxHostedBrowserDlg::InvalidateInSceneMaterials()
{
    // The transaction callbacks come here too, at times when the window or the control in it may
    // be missing.
    if (MaterialBrowser* const browser = m_window ? m_window->GetMaterialBrowser() : nullptr)
        browser->InvalidateInSceneMaterials();
}

void WAxHostedBrowserDlg::UpdateMaterialLibraryInfo()
{
    if (m_window)
        m_window->UpdateMaterialLibraryInfo();
}

// --- Its window ------------------------------------------------------------------------------------------------------

Morvanta::MaterialUI::MaterialBrowserHost& WAxHostedBrowserWindow::GetHost()
{
    // Not done in the constructor, because MakeHost is pure virtual here and the derived window
    // that implements it isn't complete at that time.
    if (!m_host)
        m_host = MakeHost(*m_owner.GetInteractor());
    return *m_host;
}

void WAxHostedBrowserWindow::HandleClose()
{
    WAxHostedInteractor* const interactor = m_owner.GetInteractor();
    ZOxTavrineDialogEventPacket packet;
    // False means that the user wants to go on editing or that saving failed, and the window stays
    // open. On true the interactor has closed the editor already, and OnEscape ends the command.
    if (interactor->DialogEventSink(this, ZOxTavrineDialogEventPacket::BrowserClosing, packet))
        interactor->OnEscape();
}

// --- The host --------------------------------------------------------------------------------------------------------

WAxHostedBrowserCallbackHandler::WAxHostedBrowserCallbackHandler(WAxHostedInteractor& interactor,
                                                                 WAxHostedBrowserWindow& window)
    : ZOxMaterialBrowserHost(window), m_interactor(interactor), m_window(window)
{
}

bool WAxHostedBrowserCallbackHandler::Send(Packet::EEvent event, Packet& packet)
{
    // The window is given as the sender, since that is how the interactor tells the events of the
    // browser from those of the editor.
    return m_interactor.DialogEventSink(&m_window, event, packet);
}

// Sends a material and gives back the instance that is in the packet afterwards; the bool of Send
// is dropped. If the interactor refuses before it does anything, a library material still has no
// instance, and the caller gets null.
KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::SendAsset(Packet::EEvent event, const Info& info)
{
    ZOxTavrineMaterialEventPacket packet(info);
    Send(event, packet);
    return packet.material.instance;
}

void WAxHostedBrowserCallbackHandler::Record(const Info& info, ZOxTavrineDialogBase::EUiaList list,
                                             ZOxTavrineDialogBase::EUiaAction action, const std::wstring& text) const
{
    m_window.UIA_OnSelectMaterialAction(info, list, action, text);
}

void WAxHostedBrowserCallbackHandler::RecordAssignment(const Info& info) const
{
    // With an instance the material is noted as one of the document, with a definition alone as
    // one of the library.
    Record(info, info.instance ? ZOxTavrineDialogBase::OfDocument : ZOxTavrineDialogBase::OfLibrary,
           ZOxTavrineDialogBase::AssignAction);
}

KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::AddMaterialToDocument(const Info& info)
{
    Record(info, ZOxTavrineDialogBase::OfLibrary, ZOxTavrineDialogBase::AddAction);
    return SendAsset(Packet::AddAsset, info);
}

KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::ApplyMaterial(const Info& info)
{
    RecordAssignment(info);
    return SendAsset(Packet::AssignAsset, info);
}

KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::CreateMaterial(const KUxTavrineDefinitionPtr& definition,
                                                                   const std::wstring& name)
{
    ZOxTavrineRenameEventPacket packet(Info(definition), name);
    m_window.UIA_OnMaterialAction(ZOxTavrineDialogBase::CreateAction);
    Send(Packet::CreateAsset, packet);
    return packet.material.instance;
}

KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::DuplicateMaterial(const KUxTavrineAssetPtr& asset)
{
    Info info;
    info.instance = asset;
    Record(info, ZOxTavrineDialogBase::OfDocument, ZOxTavrineDialogBase::DuplicateAction);
    return SendAsset(Packet::DuplicateAsset, info);
}

bool WAxHostedBrowserCallbackHandler::DeleteMaterial(const KUxTavrineAssetPtr& asset)
{
    ZOxTavrineMaterialEventPacket packet{Info(asset)};
    Record(packet.material, ZOxTavrineDialogBase::OfDocument, ZOxTavrineDialogBase::DeleteAction);
    return Send(Packet::DeleteAsset, packet);
}

bool WAxHostedBrowserCallbackHandler::RenameMaterial(const KUxTavrineAssetPtr& asset, const std::wstring& name)
{
    ZOxTavrineRenameEventPacket packet(Info(asset), name);
    // Noted before sending, while the material still has its old name; the new one goes along as
    // the text.
    Record(packet.material, ZOxTavrineDialogBase::OfDocument, ZOxTavrineDialogBase::RenameAction, name);
    return Send(Packet::RenameAsset, packet);
}

// Opens the editor for a material of the document, and brings one of the library into the document
// first. With a definition alone, AddMaterialToDocument sends AddAsset and returns the instance,
// and then StartEditor follows. With an instance alone, the definition is read from it.
void WAxHostedBrowserCallbackHandler::EditMaterial(int kind, const Info* info)
{
    if (!info || kind != 1)
        return;
    Info edited = *info;
    if (edited.instance && !edited.definition)
        edited.definition = edited.instance->GetDefinition();
    else if (!edited.instance && edited.definition)
        edited.instance = AddMaterialToDocument(edited);
    // Adding was refused or failed, or the info was empty from the start, so there is nothing to
    // open.
    if (!edited.instance)
        return;
    Record(edited, ZOxTavrineDialogBase::OfDocument, ZOxTavrineDialogBase::EditAction);
    ZOxTavrineStartEditorEventPacket packet(edited);
    Send(Packet::StartEditor, packet);
}

bool WAxHostedBrowserCallbackHandler::BeginMaterialPreview(const Info& info)
{
    ZOxTavrineMaterialEventPacket packet(info);
    return Send(Packet::BeginPreview, packet);
}

bool WAxHostedBrowserCallbackHandler::NextMaterialPreview(const Info& info)
{
    ZOxTavrineMaterialEventPacket packet(info);
    return Send(Packet::NextPreview, packet);
}

KUxTavrineAssetPtr WAxHostedBrowserCallbackHandler::ApplyMaterialPreview(const Info& info)
{
    RecordAssignment(info);
    return SendAsset(Packet::ApplyPreview, info);
}

bool WAxHostedBrowserCallbackHandler::CancelMaterialPreview()
{
    Packet packet;
    return Send(Packet::CancelPreview, packet);
}

void WAxHostedBrowserCallbackHandler::LibraryAdded(const std::wstring& path)
{
    // Not noted here, because the interactor does that when it handles LibraryAdded.
    ZOxTavrineLibraryAddedEventPacket packet(path);
    Send(Packet::LibraryAdded, packet);
}

void WAxHostedBrowserCallbackHandler::LibraryCreated(const std::wstring& path, const std::wstring& id)
{
    m_interactor.AddLibrary(path); // who repeats this needs it too
    m_window.UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryCreatedAction, id);
}

void WAxHostedBrowserCallbackHandler::LibraryRemoved(const std::wstring& path)
{
    m_window.UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryRemovedAction);
}

void WAxHostedBrowserCallbackHandler::CategoryChanged(const std::wstring& path, ECategoryChange change,
                                                      const std::wstring& name, const std::wstring& newName)
{
    m_window.UIA_OnCategoryAction(path, change, name, newName);
}

// Fills the list of the document. ShowSelected takes the assets of the selected object, ShowUsed
// and ShowUnused take one part of the collection, and any other id takes the whole collection.
bool WAxHostedBrowserCallbackHandler::GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector,
                                                          const Command* filter)
{
    const ZOxSceneDoc& document = *m_interactor.SceneDoc();
    const char* const collection = m_interactor.GetCollection();
    int id = filter ? filter->GetId() : 0;
    // For materials ShowUsedMaterials means the same as ShowUsed. For appearances the id stays as
    // it is and so leads to the whole collection.
    if (id == Command::ShowUsedMaterials && m_interactor.GetKind() == WAxHostedInteractor::EAsset::Material)
        id = Command::ShowUsed;
    // The temporary style of a preview is left out by its name, so that the user can't pick it
    // from the list. Null entries are skipped too.
    for (const KUxTavrineAssetPtr& asset :
         id == Command::ShowSelected ? GetAssetsOfSelectedObject()
         : id == Command::ShowUsed || id == Command::ShowUnused
             ? QVxTavrineUtil::GetLocalStyleInstances(document, collection, id == Command::ShowUsed)
             : QVxTavrineUtil::GetAllLocalStyleInstances(document, collection))
        if (asset && asset->GetUIName() != QVxTavrineUtil::GetTempRenderingStyleNameForPreview())
            collector.Add(asset, asset->GetUIName());
    return true;
}

bool WAxHostedBrowserCallbackHandler::UpdateCommandState(Command* command, const Context& context)
{
    if (!command)
        return true;
    // The base sets the state first, and the cases below then overrule it for the commands that
    // depend on the interactor.
    ZOxMaterialBrowserHost::UpdateCommandState(command, context);
    switch (command->GetId()) {
    case Command::Assign:
        command->Enable(!m_interactor.Selections().empty());
        break;
    case Command::Edit:
        // An asset that is open with unsaved changes can't be started again. In all other cases
        // CanEdit alone decides.
        command->Enable((!m_interactor.IsAssetBeingEdited(context.GetMaterial()) || !m_interactor.ChangesPending()) &&
                        m_interactor.GetDispatcher()->CanEdit(context.GetMaterial().instance));
        break;
    case Command::Delete:
        command->Enable(CanDelete());
        break;
    }
    return true;
}

bool WAxHostedBrowserCallbackHandler::CanDelete() const
{
    // The style must exist, belong to the document of the interactor and allow deletion. The null
    // test comes first because the other two use the style.
    const auto isDeletable = [&](const Info& info) {
        const TQuRef<ZOxTavrineStyleBase> style = m_interactor.GetDispatcher()->FindStyleOf(info.instance);
        return style && KAxDocUtil::DocumentOf(style) == m_interactor.SceneDoc() && style->IsDeleteable();
    };
    const MaterialBrowser* const browser = m_window.GetMaterialBrowser();
    // One item that can't go disables the command for the whole selection, and what is open in the
    // editor can't go. Entries without an instance don't count.
    for (size_t i = 0; browser && i < browser->GetSelectedInSceneMaterialCount(); ++i)
        if (const Info info = browser->GetSelectedInSceneMaterial(i);
            info.instance && (!isDeletable(info) || m_interactor.IsAssetBeingEdited(info)))
            return false;
    for (size_t i = 0; browser && i < browser->GetSelectedLibraryMaterialCount(); ++i)
        if (const Info info = browser->GetSelectedLibraryMaterial(i); info.instance && !isDeletable(info))
            return false;
    return true;
}
