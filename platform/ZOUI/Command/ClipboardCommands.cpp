/*
 * Carries out Copy and Paste without knowing any data itself: each step wraps the selection or the
 * clipboard in an object and sends it through the document's command routing, where handlers fill
 * it in or accept it. The update handlers make the same inquiry as a trial, with objects that are
 * told not to touch the clipboard or not to accept for real. Both operations work on the selection
 * made before a command.
 */
#include "ZOUI/Command/ClipboardCommands.h"

#include "MFC/CmdUI.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Resources.h"

IMPLEMENT_DYNAMIC(ZOxClipboardCommands, ZOxDocCommandGroup)
BEGIN_MESSAGE_MAP(ZOxClipboardCommands, ZOxDocCommandGroup)
ON_COMMAND(ID_EDIT_COPY, OnCopy)
ON_COMMAND(ID_EDIT_PASTE, OnPaste)
ON_UPDATE_COMMAND_UI(ID_EDIT_COPY, OnUpdateCopy)
ON_UPDATE_COMMAND_UI(ID_EDIT_PASTE, OnUpdatePaste)
END_MESSAGE_MAP()

void ZOxClipboardCommands::Ask(UINT event, void* data)
{
    // The event travels as a command message whose extra pointer is the data object, so handlers
    // answer by changing that object; the routing result is not used.
    GetDocument()->OnCmdMsg(event, CN_FRAMEWORK_EVENT, data, nullptr);
}

// --- Copy ------------------------------------------------------------------------------------------------------------

bool ZOxClipboardCommands::CanCopy()
{
    ZOxSourceObject source(GetDocument()->GetPreSelectionSet(), ZOxSourceObject::CopyWithoutClipboard);
    Ask(ID_POPULATE_DATA, &source);
    return source.IsPopulated();
}

void ZOxClipboardCommands::OnUpdateCopy(CCmdUI* ui)
{
    ui->Enable(CanCopy());
}

void ZOxClipboardCommands::OnCopy()
{
    // A fresh object is filled here, as the one from CanCopy was only a trial.
    ZOxSourceObject source(GetDocument()->GetPreSelectionSet(), ZOxSourceObject::Copy);
    Ask(ID_POPULATE_DATA, &source);
    const HGLOBAL memory = source.GetHGlobal();
    // All that can fail is checked before EmptyClipboard, so a failed copy keeps what was on the
    // clipboard.
    if (!source.IsPopulated() || !memory || !OpenClipboard(nullptr))
        return;
    const auto put = [](UINT format, const void* data, size_t size) {
        const auto* first = static_cast<const std::byte*>(data);
        SetClipboardData(format, {first, first + size});
    };
    const uint32_t effect = source.GetDropEffect();
    EmptyClipboard();
    put(source.GetClipboardFormat(), GlobalLock(memory), GlobalSize(memory));
    put(RegisterClipboardFormat(L"Preferred DropEffect"), &effect, sizeof effect);
    GlobalUnlock(memory);
    CloseClipboard();
}

// --- Paste -----------------------------------------------------------------------------------------------------------

namespace {
ZOxDataObject MakeDataObject(const ZOxSceneDoc& document, bool accept)
{
    COleDataObject data;
    data.AttachClipboard();
    return {data, document.GetPreSelectionSet()->GetFirst(), ZOxDataObject::Paste, accept};
}
} // namespace

bool ZOxClipboardCommands::CanPaste()
{
    const ZOxSceneDocUI& ui = *GetDocument()->UI();
    // Checked first, so that handlers aren't asked while a command runs or changes to the model
    // aren't permitted.
    if (ui.IsCommandContext() || !ui.PermittedCommand(TQU_CHANGES_MODEL))
        return false;
    ZOxDataObject data = MakeDataObject(*GetDocument(), false);
    Ask(ID_ACCEPT_DATA, &data);
    return data.GetAccepted();
}

void ZOxClipboardCommands::OnUpdatePaste(CCmdUI* ui)
{
    ui->Enable(CanPaste());
}

void ZOxClipboardCommands::OnPaste()
{
    // Asked again because the state may have changed since the menu was last updated.
    if (!CanPaste())
        return;
    ZOxDataObject data = MakeDataObject(*GetDocument(), true); // before the commands put the selection away
    Ask(ID_PRE_COMMIT_DATA, &data);
    Ask(ID_ACCEPT_DATA, &data);
    if (data.GetAccepted())
        data.GetChangeRequestInfo().ProcessChangeRequest();
    // Sent even if nothing was accepted, so each ID_PRE_COMMIT_DATA is followed by its
    // counterpart.
    Ask(ID_POST_COMMIT_DATA, &data);
    GetDocument()->UpdateViews();
}
