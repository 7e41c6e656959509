/*
 * Edits a copy of an asset in a window of its own and lets the interactor show, save or drop the
 * changes. Load announces the original, clones it and gives the clone to the control; a change
 * there goes out as AssetChanged and a save as SaveAsset, both with the clone. CanLoadNew and
 * HandleClose ask about open changes through PromptForSave, and LoadNew expects that this question
 * is settled. After undo and redo the window compares its clone with the document and loads again
 * if it has no changes of its own.
 */
#include "Command/Material/HostedEditorDlg.h"

#include "Command/Material/MaterialDispatcher.h"
#include "Control/Styles/Resources.h"
#include "KU/StylesManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

using Packet = ZOxTavrineDialogEventPacket;
using Morvanta::MaterialUI::AppearanceEditor;

namespace {
// A private message that the window posts to itself in PostFollow.
constexpr UINT kFollowDocument = WM_USER + 1;
}

BEGIN_MESSAGE_MAP(WAxHostedEditorDlg, ZOxTavrineDialogBase)
ON_MESSAGE(kFollowDocument, OnFollow)
END_MESSAGE_MAP()

WAxHostedEditorDlg::WAxHostedEditorDlg(WAxTavrineInteractor* interactor, EAsset kind, const Info& info,
                                       JAxStringResource title)
    : ZOxTavrineDialogBase(title), ZOxUnsavedWork(interactor->Command()->GetFWCommand()), m_interactor(interactor),
      m_kind(kind), m_material(info)
{
    UpdateCaption(info.GetUIName());
}

WAxHostedEditorDlg::~WAxHostedEditorDlg() = default;

std::unique_ptr<WAxHostedEditorCallbackHandler> WAxHostedEditorDlg::MakeHost()
{
    return std::make_unique<WAxHostedEditorCallbackHandler>(*this);
}

bool WAxHostedEditorDlg::Send(Packet::EEvent event, Packet& packet)
{
    return m_interactor->DialogEventSink(this, event, packet);
}

void WAxHostedEditorDlg::CreateHostedControl()
{
    // Made here and not in the constructor, since MakeHost is virtual and a derived class may
    // replace it. The editor gets a reference to the host, so the host comes first.
    m_host = MakeHost();
    m_editor = std::make_unique<AppearanceEditor>(
        *m_host, KYxUnitContext(KYxUnitManager::Of(m_interactor->SceneDoc()->GetTQuDb())));
    m_editor->CreateFor(m_kind == EAsset::Material, this);
    Load(m_material);
    UpdateCaption(m_material.GetUIName());
}

void WAxHostedEditorDlg::DeleteHostedControl()
{
    // The editor refers to the host and therefore has to go before it.
    m_editor.reset();
    m_host.reset();
}

// --- What is edited --------------------------------------------------------------------------------------------------

void WAxHostedEditorDlg::Load(Info& info)
{
    // Sent before the clone is made, so that the interactor gets the document's own asset.
    // GetEditedStyle is asked after that, when the dispatcher knows the new original.
    SetOriginalAssetProperties(info);
    m_loadedStyle = m_interactor->GetDispatcher()->GetEditedStyle();
    // The caller's info holds the clone from here on as well. What the control changes is the
    // clone and not the document's instance.
    if (info.instance)
        info.instance = info.instance->DeepClone();
    m_editor->SetMaterial(info.instance);
    m_material = info;
}

void WAxHostedEditorDlg::LoadNew(Info& info)
{
    // m_material holds the clone, so the document's own asset counts as new and is loaded again,
    // even if it is the one being edited.
    if (info.instance == m_material.instance)
        return;
    Load(info);
    UpdateCaption(info.GetUIName());
}

void WAxHostedEditorDlg::SetOriginalAssetProperties(const Info& info)
{
    ZOxTavrineMaterialEventPacket packet(info);
    Send(Packet::OriginalAsset, packet);
    m_editor->EnableOkApplyButtons(false);
}

void WAxHostedEditorDlg::SetCurrentAssetProperties()
{
    ZOxTavrineMaterialEventPacket packet(m_material);
    Send(Packet::AssetChanged, packet);
    m_editor->EnableOkApplyButtons(true);
}

void WAxHostedEditorDlg::PostFollow()
{
    // Posted rather than done at once, so the work starts after the transaction callback has
    // returned. Without a window there is nothing to follow.
    if (m_hWnd)
        PostMessage(kFollowDocument);
}

// Undo and redo change what is edited, or take it away. What the user has changed here stays.
LRESULT WAxHostedEditorDlg::OnFollow(WPARAM, LPARAM)
{
    // Without a style PromptForSave asks nothing, so the window closes. It is freed by the time
    // HandleClose returns, and no member may be used after that.
    if (!m_loadedStyle) {
        HandleClose();
        return 0;
    }
    Info current(m_loadedStyle->GetAsset());
    // Undo of some other step leaves the name and the contents equal, and then nothing is loaded
    // again.
    if (!HasChanges() && current.instance && m_material.instance &&
        (current.GetUIName() != m_material.GetUIName() ||
         !current.instance->GetData().HasSameContents(m_material.instance->GetData())))
        LoadNew(current);
    return 0;
}

// --- Saving ----------------------------------------------------------------------------------------------------------

bool WAxHostedEditorDlg::HasChanges() const
{
    // Input still open in the control counts as well, although the dispatcher may not know of it
    // yet.
    return m_interactor->GetDispatcher()->ChangesPending() || (m_editor && m_editor->HasOpenInput());
}

bool WAxHostedEditorDlg::Save()
{
    // Open input is taken over first, so that Validate and the packet see it. If either fails,
    // nothing is sent and the changes stay.
    if (!m_editor->TakeOpenInput() || !Validate())
        return false;
    ZOxTavrineMaterialEventPacket packet(m_material);
    return Send(Packet::SaveAsset, packet);
}

void WAxHostedEditorDlg::CancelPreview()
{
    Packet packet;
    Send(Packet::CancelPreview, packet);
}

// Settles open changes before the asset is replaced or the window closed. Yes saves, and a save
// that fails counts as cancelled, so the changes aren't lost; No drops the preview; Cancel leaves
// everything as it is.
void WAxHostedEditorDlg::PromptForSave(bool& isCancelled)
{
    isCancelled = false;
    if (!m_loadedStyle || !HasChanges()) // there is nothing into which they could be saved, or none
        return CancelPreview();
    KAxDocUtil::BringToFront(m_interactor->EditingSceneDoc());
    switch (ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_STYLES_SAVE_QUESTION), MB_YESNOCANCEL)) {
    case IDYES:
        isCancelled = !Save();
        break;
    case IDNO:
        CancelPreview();
        break;
    default:
        isCancelled = true;
    }
}

bool WAxHostedEditorDlg::CanLoadNew()
{
    // Asked before and after the question: if there are changes both times and the user didn't
    // cancel, he has given them up.
    const bool hadChanges = HasChanges();
    bool isCancelled = false;
    PromptForSave(isCancelled);
    if (isCancelled)
        return false;
    // Without the changes that the user gave up, should nothing be loaded after all.
    if (hadChanges && HasChanges() && m_loadedStyle) {
        Info unchanged(m_loadedStyle->GetAsset());
        LoadNew(unchanged);
    }
    return true;
}

void WAxHostedEditorDlg::HandleClose()
{
    bool isCancelled = false;
    PromptForSave(isCancelled);
    if (isCancelled)
        return;
    // The window is freed while this event is handled, so nothing may follow that uses a member.
    Packet packet;
    Send(Packet::EditorClosed, packet); // deletes the window
}

void WAxHostedEditorDlg::OnOK()
{
    // Posted, because the click comes from the control through ExecuteCommand. Closing at once
    // would free the control and its host while their functions are still running.
    if (m_editor->AreOkApplyButtonsEnabled() && Save())
        PostMessage(WM_CLOSE);
}

void WAxHostedEditorDlg::OnApply()
{
    if (!m_editor->AreOkApplyButtonsEnabled() || !Save())
        return;
    // The window stays open, so the buttons go off until the next AssetChanged.
    m_editor->EnableOkApplyButtons(false);
    UpdateCaption(m_material.GetUIName());
}

void WAxHostedEditorDlg::OnCancel()
{
    PostMessage(WM_CLOSE);
}

// --- What the control asks for ---------------------------------------------------------------------------------------

KUxTavrineAssetPtr WAxHostedEditorCallbackHandler::CreateMaterial(const KUxTavrineDefinitionPtr& definition,
                                                                  const std::wstring& name)
{
    ZOxTavrineRenameEventPacket packet(Info(definition), name);
    m_window.Send(Packet::CreateAsset, packet);
    return packet.material.instance;
}

WAxHostedEditorCallbackHandler::Info WAxHostedEditorCallbackHandler::DuplicateMaterial(const KUxTavrineAssetPtr& asset)
{
    ZOxTavrineMaterialEventPacket packet{Info(asset)};
    m_window.Send(Packet::DuplicateAsset, packet);
    return packet.material;
}

bool WAxHostedEditorCallbackHandler::RenameMaterial(const KUxTavrineAssetPtr& asset, const std::wstring& name)
{
    ZOxTavrineRenameEventPacket packet(Info(asset), name);
    const bool isRenamed = m_window.Send(Packet::RenameAsset, packet);
    // The interactor carries out a rename at once, so it leaves nothing to save; the buttons
    // depend on whether other changes are pending.
    m_window.GetEditor()->EnableOkApplyButtons(m_window.GetInteractor()->GetDispatcher()->ChangesPending());
    return isRenamed;
}

bool WAxHostedEditorCallbackHandler::GetFile(const std::wstring& title, const std::vector<std::wstring>& filters,
                                             int filter, std::wstring& path)
{
    // "Pictures (*.png *.bmp)" tells its patterns itself.
    std::wstring pairs;
    // Builds the filter string of the file dialog. "Pictures (*.png *.bmp)" becomes "Pictures
    // (*.png *.bmp)|*.png;*.bmp|", and one more bar after the last pair ends the list. A text
    // without parentheses gets empty patterns.
    for (const std::wstring& text : filters) {
        const size_t open = text.find(L'('), close = text.find(L')');
        std::wstring patterns =
            open < close && close != std::wstring::npos ? text.substr(open + 1, close - open - 1) : std::wstring();
        std::ranges::replace(patterns, L' ', L';');
        pairs += text + L"|" + patterns + L"|";
    }
    ZOxFileDialog dialog(true, {}, {}, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST, pairs + L"|");
    dialog.SetTitle(title);
    dialog.SetFilterIndex(filter);
    if (dialog.DoModal() != IDOK || dialog.GetPathName().IsEmpty())
        return false;
    path = dialog.GetPathName();
    return true;
}

bool WAxHostedEditorCallbackHandler::PickColor(int& red, int& green, int& blue)
{
    ZOxColorDialog dialog(RGB(red, green, blue));
    if (dialog.DoModal() != IDOK)
        return false;
    // Red is in the lowest byte: 0x00336699 gives red 153, green 102 and blue 51. On Cancel the
    // three values stay as they were.
    red = int(dialog.GetColor() & 0xFF);
    green = int(dialog.GetColor() >> 8 & 0xFF);
    blue = int(dialog.GetColor() >> 16 & 0xFF);
    return true;
}

void WAxHostedEditorCallbackHandler::ShowTextureEditor(bool show)
{
    ZOxTavrineStartTextureEditorEventPacket packet(show);
    m_window.Send(Packet::ShowTextureEditor, packet);
}

void WAxHostedEditorCallbackHandler::ResizeTextureEditor(int width, int height)
{
    ZOxTavrineResizeTextureEditorEventPacket packet(width, height);
    m_window.Send(Packet::ResizeTextureEditor, packet);
}

bool WAxHostedEditorCallbackHandler::ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                                                    const Morvanta::MaterialUI::EditorContext&)
{
    using Morvanta::MaterialUI::Command;
    if (!command)
        return false;
    if (command->GetId() == Command::OK)
        m_window.OnOK();
    else if (command->GetId() == Command::Cancel)
        m_window.OnCancel();
    else if (command->GetId() == Command::Apply)
        m_window.OnApply();
    return true;
}
