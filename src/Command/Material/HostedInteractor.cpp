/*
 * Runs the command that gives materials or appearances to picked objects, with a browser, an
 * editor and a texture editor. The windows report to DialogEventSink, which tells the sender by
 * its pointer and hands the event to OnBrowserEvent or OnEditorEvent; these call the methods above
 * them, which have the dispatcher do the work. A method that may put another asset into the editor
 * asks CanReplaceEdited first and loads the result with ShowInEditor. From OpenEditor to
 * CloseEditor the selection input is off.
 */
#include "Command/Material/HostedInteractor.h"

#include "Command/Input/Factories/Resources.h"
#include "Command/Input/WAxSelect.h"
#include "Command/Material/HostedBrowserDlg.h"
#include "Command/Material/HostedEditorDlg.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "Command/Material/Resources.h"
#include "Command/Material/TextureEditorDlg.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Material/MaterialBrowserDialogBase.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/Uia.h"
#include "ZOUI/Util.h"

using Packet = ZOxTavrineDialogEventPacket;

WAxHostedInteractor::WAxHostedInteractor(WAxCommand* command, EAsset kind, std::wstring layout,
                                         const std::wstring& browserItem)
    : WAxTavrineInteractor(command), m_kind(kind), m_layout(std::move(layout))
{
    m_showBrowser = new WAxSwitch(this, kind == EAsset::Appearance ? L"AppearanceDlg" : L"MaterialDlg", browserItem);
    m_showBrowser->DisplayOptions(0);
    m_showBrowser->Set_Old(true, 0);

    constexpr uint32_t kSelectId = 9765;
    const std::wstring label = JAxUtil::LoadJAxMessage(MSG_INPUT_OBJECT);
    m_select = new QVxWAxSelect(
        this, L"Select",
        JAxUtil::LoadJAxMessage(kind == EAsset::Appearance ? MSG_PICK_MORE_FOR_APPEARANCE : MSG_CHOOSE_MATERIAL),
        {label, kSelectId}, WAxSelectFactories::c_strDefault, label);
    m_select->DisplayOptions(0);
    m_select->ApplyBrowserSelectionFixes();
    m_select->BeginAnewWithNextPick(); // who picks something doesn't mean what was selected before

    SynchronizeInputToMTBItem(browserItem, m_showBrowser);
    m_quickAccess = std::make_unique<QVxQATMaterialsObserver>(Command()->GetFWCommand());
}

WAxHostedInteractor::~WAxHostedInteractor() = default;

bool WAxHostedInteractor::CanStart(const ZOxSceneDoc* document)
{
    // The document is tested first, since the later conditions use it. The command isn't available
    // while the browser control is being initialized, in a presentation, or while the in-place
    // editor has a server document.
    return document && !ZOxMaterialUIMgr::Get().IsInitializingMaterialBrowser() &&
           document->GetDocumentType() != QOxDocument::PresentationDocument &&
           !document->GetInPlaceEditor()->GetServerDocument();
}

const char* WAxHostedInteractor::GetCollection() const
{
    // The lists and lookups of this class go through this name, which keeps materials and
    // appearances apart.
    return m_kind == EAsset::Appearance ? KUxStylesManager::c_RenderingCollection
                                        : KUxStylesManager::c_MaterialCollection;
}

bool WAxHostedInteractor::OnActivate()
{
    // Without the system library the command doesn't start: the user is told why, and false is the
    // answer.
    if (!KUxTavrineUtil::DoesSystemAppearanceLibraryExist()) {
        ZOxPrompter::PromptEx(L"qv_MissingSystemLibTavrine", ZOxUtil::GetMainFrameWindow());
        return false;
    }
    MiniToolbarName(m_layout); // shown once the inputs are ready
    return true;
}

void WAxHostedInteractor::OnTerminate()
{
    // The preview is cancelled while the editor is still there. Nothing is asked about unsaved
    // changes here, so whoever needs the question has to call PromptForSave before.
    GetDispatcher()->CancelPreview();
    CloseEditor();
    if (const ZOxSceneDoc* const document = EditingSceneDoc())
        document->GetPreSelectionSet()->RemoveAll();
}

// --- What is picked --------------------------------------------------------------------------------------------------

ZOxSelectionSet::List WAxHostedInteractor::Selections() const
{
    return m_select->GetSelectionSet()->GetSelections();
}

SmartPtr<ZOxSelectionSet> WAxHostedInteractor::SelectionSet() const
{
    return m_select->GetSelectionSet();
}

void WAxHostedInteractor::ClearSelections()
{
    m_select->Clear(false, nullptr);
}

// Handles two inputs and ignores the others. The switch merely shows or hides the browser, which
// stays alive meanwhile. A changed selection goes on to OnSelect, and when another input takes
// over from the selection, the event is flagged with UpdatesPreview.
void WAxHostedInteractor::InputEventSink(WAxInput& input, WAxEventArgs& args)
{
    if (&input == m_showBrowser) {
        if (CWnd* const browser = GetBrowserDlg() ? GetBrowserDlg()->GetWindow() : nullptr)
            browser->ShowWindow(m_showBrowser->Get() ? SW_SHOW : SW_HIDE);
        return;
    }
    if (&input != m_select)
        return;
    if (auto* const change = dynamic_cast<WAxSelectChangedEventArgs*>(&args)) {
        if (!change->Removed().empty()) // what was selected before the command would still look picked
            EditingSceneDoc()->GetPreSelectionSet()->RemoveAll();
        OnSelect(*change);
    } else if (const auto* const end = dynamic_cast<WAxDeactivatedEventArgs*>(&args); end && end->ActivatingInput())
        args.SetFlag(WAxEventArgs::UpdatesPreview, true);
}

// Builds the quick access state anew from the picks. Both resets come first so that nothing of an
// earlier selection remains, and the first pick that AddSelection turns down ends the loop.
void WAxHostedInteractor::UpdateQuickAccess()
{
    m_quickAccess->ResetAppearance();
    m_quickAccess->ResetMaterial();
    for (const SmartPtr<ZOxSelection>& selection : Selections())
        if (!m_quickAccess->AddSelection(selection, false))
            break;
}

// --- The editor ------------------------------------------------------------------------------------------------------

TQuRef<ZOxRenderingStyle> WAxHostedInteractor::GetRenderStyleForEditPreview() const
{
    // A material refers to a rendering style, which is what can be shown; an appearance is such a
    // style itself. Without an editor the style is empty.
    const TQuRef<ZOxTavrineStyleBase> style = m_editor ? m_editor->GetLoadedStyle() : nullptr;
    if (const auto material = TQuRefCast<ZOxMaterialStyle>(style))
        return material->GetRenderingStyle();
    return TQuRefCast<ZOxRenderingStyle>(style);
}

bool WAxHostedInteractor::IsAssetBeingEdited(const Info& info)
{
    // Compares styles and not instances, because the editor holds a clone whose pointer differs
    // from the document's. An empty loaded style is ruled out first, or it would equal the empty
    // result for an asset without a style.
    return m_editor && m_editor->GetLoadedStyle() &&
           m_editor->GetLoadedStyle() == GetDispatcher()->FindStyleOf(info.instance);
}

// True without an editor. With one, CanLoadNew asks about unsaved changes, and false tells the
// caller to leave everything as it is. It therefore has to be called before the dispatcher changes
// anything.
bool WAxHostedInteractor::CanReplaceEdited()
{
    return !m_editor || m_editor->CanLoadNew();
}

void WAxHostedInteractor::ShowInEditor(const Info& info)
{
    // LoadNew replaces the instance by the editor's clone. With an info of its own for that, the
    // packet keeps the document's instance, which the browser gets as its answer.
    Info edited = info; // which becomes a copy there
    if (m_editor && info.instance)
        m_editor->LoadNew(edited);
}

void WAxHostedInteractor::OpenEditor(const Info& info)
{
    if (!CanReplaceEdited())
        return;
    // Previews of the browser and an open editor exclude each other: BeginPreview is refused while
    // there is an editor, and a running preview ends here.
    CancelPreview();
    if (m_editor) {
        ShowInEditor(info);
        // Comes to the front without being activated. The flags make the zeros for position and
        // size meaningless.
        m_editor->SetWindowPos(&CWnd::wndTop, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE | SWP_NOACTIVATE);
        return;
    }
    // Set before Create, since DialogEventSink knows the editor by this pointer and Load sends
    // OriginalAsset as soon as the control is there. With m_editor still empty that event would be
    // answered with true and never reach the dispatcher.
    m_editor = MakeEditor(info);
    m_editor->Create(ZOxUtil::GetMainFrameWindow());
    m_editor->ShowWindow(SW_SHOW);
    OnEditorOpened();
    // The picks are dropped and the input is switched off for as long as the editor is open.
    // CloseEditor switches it on again, so a change here needs its counterpart there.
    ClearSelections();
    m_select->Disabled(true);
}

void WAxHostedInteractor::CloseEditor()
{
    // The texture editor was made with a reference to the editor, so it goes first. Both pointers
    // leave their members before DestroyWindow, so that calls made meanwhile find no window.
    if (const auto textures = std::move(m_textureEditor))
        textures->DestroyWindow();
    if (const auto editor = std::move(m_editor)) {
        editor->DestroyWindow();
        m_select->Disabled(false);
    }
}

// --- What the windows ask for ----------------------------------------------------------------------------------------

WAxHostedBrowserDlg* WAxHostedInteractor::GetBrowserDlg() const
{
    // The cast requires that a derived command uses a WAxHostedBrowserDlg as its dialog. Null
    // means that there is none.
    return static_cast<WAxHostedBrowserDlg*>(GetDialog());
}

void WAxHostedInteractor::InvalidateLists()
{
    if (WAxHostedBrowserDlg* const browser = GetBrowserDlg())
        browser->InvalidateInSceneMaterials();
}

// Gives the first asset in the document whose definition is the same as the given one. A null
// definition, or one without a match, gives an empty pointer.
KUxTavrineAssetPtr WAxHostedInteractor::GetLocalInstance(const KUxTavrineDefinitionPtr& definition) const
{
    if (definition)
        for (const KUxTavrineAssetPtr& asset : QVxTavrineUtil::GetAllLocalStyleInstances(*SceneDoc(), GetCollection()))
            if (const KUxTavrineDefinitionPtr own = asset->GetDefinition(); own && own->IsSame(*definition))
                return asset;
    return {};
}

// What has come from the library and is still as there is what the user means. Otherwise he is told that he gets the
// document's own.
WAxHostedInteractor::Info WAxHostedInteractor::Completed(const Info& info) const
{
    // Just an entry without an instance is looked up; one that has its instance is complete
    // already.
    const KUxTavrineAssetPtr own = info.instance ? nullptr : GetLocalInstance(info.definition);
    Info completed = info;
    // The document's asset is compared with a fresh instance of the library's definition. If the
    // contents are equal it is taken; if it was edited since, the instance stays empty and the
    // dispatcher gets the definition alone.
    if (own && own->GetData().HasSameContents(info.definition->MakeInstance()->GetData()))
        completed.instance = own;
    return completed;
}

// The document's own of the same name, which a click would give.
WAxHostedInteractor::Info WAxHostedInteractor::AsGiven(const Info& info) const
{
    Info given = info;
    // Searched by name, unlike in Completed, and without comparing the contents. An info that has
    // an instance comes back unchanged.
    if (const auto own = TQuRefCast<ZOxTavrineStyleBase>(
            KUxStylesManager::FindStyle(SceneDoc()->GetTQuDb(), {GetCollection(), info.GetUIName()}, StylesOfDocument));
        own && !info.instance)
        given.instance = own->GetAsset();
    return given;
}

void WAxHostedInteractor::AddMaterial(Info& info)
{
    if (!CanReplaceEdited())
        return;
    const JAxResult result = GetDispatcher()->Add(m_kind, info);
    InvalidateLists();
    if (result.IsOk())
        ShowInEditor(info);
}

// Common end of the methods that make a new asset. The lists are refreshed after an error as well,
// but the editor gets the asset just after a success.
bool WAxHostedInteractor::OnMade(const JAxResult& result, Info& info)
{
    InvalidateLists();
    if (result.IsError())
        return false;
    ShowInEditor(info);
    return true;
}

bool WAxHostedInteractor::CreateMaterial(Info& info, const std::wstring& name)
{
    // If the user cancels, the dispatcher isn't called at all. Otherwise it runs first, as an
    // argument of OnMade, so info is filled when OnMade shows it.
    return CanReplaceEdited() && OnMade(GetDispatcher()->Create(m_kind, info, name), info);
}

bool WAxHostedInteractor::DuplicateMaterial(Info& info)
{
    return CanReplaceEdited() && OnMade(GetDispatcher()->Duplicate(m_kind, info), info);
}

bool WAxHostedInteractor::DuplicateAsGeneric(Info& info)
{
    return CanReplaceEdited() && OnMade(GetDispatcher()->DuplicateAsGeneric(info), info);
}

void WAxHostedInteractor::ApplyMaterial(Info& info)
{
    if (!info.definition || !CanReplaceEdited())
        return;
    GetBrowserDlg()->UpdateMaterialLibraryInfo();
    // Written back into info, so that the browser gets the instance that was used and not merely
    // the definition it sent.
    info = Completed(info);
    if (GetDispatcher()->Apply(m_kind, info).IsOk()) {
        InvalidateLists();
        EditingSceneDoc()->UpdateAllViews();
        ShowInEditor(info);
        // After a success the next pick starts a new selection instead of adding to the objects
        // that have just got their material. After a failure the picks go on as before.
        m_select->BeginAnewWithNextPick();
    }
    UpdateQuickAccess();
}

bool WAxHostedInteractor::DeleteMaterial(Info& info)
{
    // Deletion goes by name. An entry of the library alone has no instance and is answered with
    // false before the dispatcher is called.
    return info.instance && GetDispatcher()->Delete(m_kind, info.instance->GetUIName()).IsOk();
}

// Renames for both windows. For the browser, an asset that is being edited has its changes settled
// first and is loaded again under the new name. For the editor nothing is asked or loaded, since
// that would disturb the changes the user is still making. The answer is isRenamed and not the
// result of the call.
bool WAxHostedInteractor::RenameMaterial(Info& info, const std::wstring& name, bool isFromBrowser)
{
    bool isRenamed = false;
    const bool isEdited = isFromBrowser && IsAssetBeingEdited(info);
    if (isEdited && !CanReplaceEdited())
        return false;
    const JAxResult result = GetDispatcher()->Rename(m_kind, info, name, isFromBrowser, isRenamed);
    if (result.IsOk() && isFromBrowser)
        InvalidateLists();
    if (isRenamed && isEdited)
        ShowInEditor(info);
    return isRenamed;
}

void WAxHostedInteractor::AddLibrary(const std::wstring& path)
{
    GetDispatcher()->AddLibrary(path);
}

bool WAxHostedInteractor::BeginAppearancePreview(const Info& info)
{
    return GetDispatcher()->BeginAppearancePreview(AsGiven(info)).IsOk();
}

bool WAxHostedInteractor::NextAppearancePreview(const Info& info)
{
    return GetDispatcher()->NextAppearancePreview(AsGiven(info)).IsOk();
}

bool WAxHostedInteractor::ApplyAppearancePreview(Info& info)
{
    if (!GetDispatcher()->IsPreviewing()) { // it looks like nothing, or the picks have changed meanwhile
        // ApplyMaterial reports no result, so this path answers with true; what came of it is in
        // info.
        ApplyMaterial(info);
        return true;
    }
    info = Completed(info);
    if (GetDispatcher()->ApplyAppearancePreview(info).IsError())
        return false;
    UpdateQuickAccess();
    InvalidateLists();
    SceneDoc()->UpdateAllViews();
    m_select->BeginAnewWithNextPick();
    return true;
}

bool WAxHostedInteractor::CancelPreview()
{
    return GetDispatcher()->CancelPreview();
}

bool WAxHostedInteractor::ChangesPending()
{
    return GetDispatcher()->ChangesPending();
}

// --- Their events ----------------------------------------------------------------------------------------------------

bool WAxHostedInteractor::DialogEventSink(CWnd* dialog, Packet::EEvent event, Packet& packet)
{
    // A window that fits none of the three, such as an editor that isn't in m_editor yet, gets
    // true as its answer and nothing happens.
    if (dialog && GetBrowserDlg() && dialog == GetBrowserDlg()->GetWindow())
        return OnBrowserEvent(event, packet);
    if (dialog && dialog == m_editor.get())
        return OnEditorEvent(event, packet);
    // Closing merely hides the texture editor, so the next ShowTextureEditor finds it again.
    // CloseEditor destroys it.
    if (dialog && dialog == m_textureEditor.get() && event == Packet::TextureEditorClosing)
        m_textureEditor->ShowWindow(SW_HIDE);
    return true;
}

bool WAxHostedInteractor::OnBrowserEvent(Packet::EEvent event, Packet& packet)
{
    // The cast isn't tested and relies on the sender choosing the packet that belongs to the
    // event. The rename packet derives from the material packet, so this serves both; it may be
    // called just in cases that carry a material.
    const auto info = [&]() -> Info& { return static_cast<ZOxTavrineMaterialEventPacket&>(packet).material; };
    switch (event) {
    case Packet::AddAsset:
        AddMaterial(info());
        return true;
    case Packet::CreateAsset:
        return CreateMaterial(info(), static_cast<ZOxTavrineRenameEventPacket&>(packet).name);
    case Packet::DuplicateAsset:
        return DuplicateMaterial(info());
    case Packet::AssignAsset:
        ApplyMaterial(info());
        return true;
    case Packet::DeleteAsset:
        return DeleteMaterial(info());
    case Packet::RenameAsset:
        return RenameMaterial(info(), static_cast<ZOxTavrineRenameEventPacket&>(packet).name, true);
    // The question comes before anything is closed. If the user cancels, false keeps both windows
    // open; otherwise the editor goes here and the browser through OnEscape.
    case Packet::BrowserClosing: {
        bool isCancelled = false;
        if (m_editor)
            m_editor->PromptForSave(isCancelled);
        if (!isCancelled)
            CloseEditor();
        return !isCancelled;
    }
    case Packet::StartEditor:
        OpenEditor(info());
        return true;
    case Packet::LibraryAdded: {
        const std::wstring& path = static_cast<ZOxTavrineLibraryAddedEventPacket&>(packet).path;
        AddLibrary(path);
        // Noted here for the host, and just while a recording runs.
        if (ZOxUia::Get()->IsRecording())
            GetBrowserDlg()->GetBrowserWindow()->UIA_OnLibraryAction(path, ZOxTavrineDialogBase::LibraryAddedAction);
        return true;
    }
    case Packet::BeginPreview:
        // A preview needs picked objects to appear on and no open editor. These tests come first,
        // so a refused preview doesn't reach the dispatcher.
        return !Selections().empty() && !m_editor && BeginAppearancePreview(info());
    case Packet::NextPreview:
        return NextAppearancePreview(info());
    case Packet::CancelPreview: {
        const bool isCancelled = CancelPreview();
        // The views are redrawn whether or not there was a preview to cancel.
        EditingSceneDoc()->UpdateAllViews();
        return isCancelled;
    }
    case Packet::ApplyPreview:
        return ApplyAppearancePreview(info());
    default:
        return true;
    }
}

bool WAxHostedInteractor::OnEditorEvent(Packet::EEvent event, Packet& packet)
{
    const auto info = [&]() -> Info& { return static_cast<ZOxTavrineMaterialEventPacket&>(packet).material; };
    switch (event) {
    case Packet::CreateAsset:
        return CreateMaterial(info(), static_cast<ZOxTavrineRenameEventPacket&>(packet).name);
    case Packet::DuplicateAsset:
        return DuplicateMaterial(info());
    case Packet::DuplicateAsGeneric:
        return DuplicateAsGeneric(info());
    case Packet::RenameAsset:
        return RenameMaterial(info(), static_cast<ZOxTavrineRenameEventPacket&>(packet).name, false);
    // The editor has asked about its changes before it sends this. CloseEditor frees that window,
    // so nothing of it may be used afterwards.
    case Packet::EditorClosed:
        CloseEditor();
        InvalidateLists();
        return true;
    case Packet::ShowTextureEditor: {
        const bool show = static_cast<ZOxTavrineStartTextureEditorEventPacket&>(packet).show;
        // Made at the first request to show it and then kept. A request to hide it before that
        // does nothing.
        if (!m_textureEditor && show) {
            m_textureEditor = std::make_unique<WAxTextureEditorDlg>(this, *m_editor);
            m_textureEditor->Create(ZOxUtil::GetMainFrameWindow());
        }
        if (m_textureEditor)
            m_textureEditor->ShowWindow(show ? SW_SHOWNORMAL : SW_HIDE);
        return true;
    }
    case Packet::ResizeTextureEditor: {
        const auto& size = static_cast<ZOxTavrineResizeTextureEditorEventPacket&>(packet);
        if (m_textureEditor)
            m_textureEditor->ResizeWindow(size.width, size.height);
        return true;
    }
    case Packet::SaveAsset: {
        // The answer goes back to Save in the editor: on false the window stays open with its
        // changes. The lists are refreshed in both cases.
        const bool isSaved = GetDispatcher()->SaveEdited(m_kind, info().instance).IsOk();
        InvalidateLists();
        return isSaved;
    }
    // Load sends this with the document's asset before it makes the clone, and AssetChanged later
    // brings the clone. Through the two the dispatcher gets the original and the edited state
    // apart.
    case Packet::OriginalAsset:
        GetDispatcher()->SetOriginalAsset(info().instance);
        return true;
    case Packet::AssetChanged:
        GetDispatcher()->SetCurrentAsset(info().instance);
        return true;
    case Packet::CancelPreview:
        return CancelPreview();
    // An event without a case does nothing and still counts as done, so a new event needs a case
    // here before its answer means anything.
    default:
        return true;
    }
}
