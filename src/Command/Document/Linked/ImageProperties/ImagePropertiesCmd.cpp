/*
 * Lets the user choose what of one selected picture is transparent. FindImage decides whether a
 * selection qualifies, for the menu, for the enabling of the command and for the opening of the
 * dialog. While the dialog is open, its events reach QVxImagePropertiesDlgState, which turns a
 * choice into a change request and sends it through Process to the document that holds the
 * picture. The dialog is then updated from the picture, not from the click.
 */
#include "Command/Document/Linked/ImageProperties/ImagePropertiesCmd.h"

#include "Command/Document/Linked/ImageProperties/ImagePropertiesDlg.h"
#include "Command/Document/Linked/ImageProperties/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Linked/OleImageRequests.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/MenuContext.h"

// --- The open dialog -------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxImagePropertiesDlgState, QVxDialogState)
ON_FRAMEWORK_EVENT(QVxImagePropertiesDlg::ChoseOpaque, OnOpaque)
ON_FRAMEWORK_EVENT(QVxImagePropertiesDlg::ChoseMaskColor, OnMaskColor)
ON_FRAMEWORK_EVENT(QVxImagePropertiesDlg::ChoseAlpha, OnAlpha)
ON_FRAMEWORK_EVENT(QVxImagePropertiesDlg::PickColor, OnPickColor)
END_MESSAGE_MAP()

QVxImagePropertiesDlg& QVxImagePropertiesDlgState::GetImageDialog() const
{
    // Needs an open dialog; the cast holds because OnOpen sets no other kind.
    return static_cast<QVxImagePropertiesDlg&>(*GetDialog());
}

bool QVxImagePropertiesDlgState::OnOpen()
{
    const TQuRef<QVxOleImageNode> image = QVxImagePropertiesCmd::FindImage(GetActiveDocument()->GetPreSelectionSet());
    if (image)
        SetDialog(std::make_unique<QVxImagePropertiesDlg>(image, this));
    return bool(image);
}

// Undo may change the picture, or take it away: then there is nothing left to ask.
void QVxImagePropertiesDlgState::OnModelChanged()
{
    if (!IsOpen())
        return;
    // An empty reference means that the picture is gone. The dialog is then closed by a posted
    // message, so it isn't destroyed in the middle of this notification.
    if (GetImageDialog().GetImage())
        GetImageDialog().Update();
    else
        GetDialog()->PostMessage(WM_COMMAND, IDCANCEL);
}

void QVxImagePropertiesDlgState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    if (const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet())
        selected->RemoveAll();
}

void QVxImagePropertiesDlgState::SetMode(VOxImageNode::ETransparency mode)
{
    if (const TQuRef<QVxOleImageNode> image = GetImageDialog().GetImage())
        Process(*MakeCounted<QVxChangeOleImageTransparencyRequest>(image, mode));
}

void QVxImagePropertiesDlgState::OnPickColor()
{
    const TQuRef<QVxOleImageNode> image = GetImageDialog().GetImage();
    if (!image)
        return;
    // Keeps the three colour bytes of the COLORREF: 0xFF336699 becomes 0x336699, so the comparison
    // below isn't upset by the top byte.
    const COLORREF color = image->GetTransparencyMaskColor() & 0xFFFFFF;
    ZOxColorDialog dialog(color, GetDialog());
    const uint64_t serial = GetSerial();
    // DoModal runs a message loop, in which this object may come to its end. The serial is
    // therefore kept in a local and checked before IsOpen touches the object.
    if (dialog.DoModal() != IDOK || !SerialNumber::IsAlive(serial) || !IsOpen() || !image)
        return;
    // The same colour still makes a request when the picture is in another mode; in mask colour
    // mode there would be nothing to change.
    if (image->GetTransparencyMode() != VOxImageNode::MaskColor || dialog.GetColor() != color)
        Process(*MakeCounted<QVxChangeOleImageChromaKeyRequest>(image, dialog.GetColor()));
}

void QVxImagePropertiesDlgState::Process(ZOxChangeRequest& request)
{
    KAxDocUtil::DocumentOf(GetImageDialog().GetImage()->GetPicture())->ProcessChangeRequest(request);
    GetImageDialog().Update(); // also when it was refused
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxImagePropertiesCmd, ZOxDocStateCmd)
ON_COMMAND(ID_IMAGE_PROPERTIES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_IMAGE_PROPERTIES, OnUpdateImageProperties)
ON_FRAMEWORK_EVENT(ZOX_MENU_PROPERTIES, OnExtendContextMenu)
END_MESSAGE_MAP()

TQuRef<QVxOleImageNode> QVxImagePropertiesCmd::FindImage(const SmartPtr<ZOxSelectionSet>& selected)
{
    const auto only = selected && selected->GetCount() == 1
                          ? DynamicCast<QVxOleLinkEmbedEntrySelection>(selected->GetFirst())
                          : nullptr;
    const ZOxOleClientItem* item = only ? only->GetCntrItem() : nullptr;
    if (!item || item->GetDocument() != KAxDocUtil::GetActiveServerDocument())
        return {}; // of a component that isn't edited
    // The top of the path is the node that the selection leads to; the cast yields empty when that
    // isn't a picture.
    const auto* path = static_cast<const VOxScenePath*>(only->GetHierPath(typeid(VOxScenePath)));
    return path ? TQuRefCast<QVxOleImageNode>(path->Top()) : nullptr;
}

void QVxImagePropertiesCmd::OnUpdateImageProperties(CCmdUI* ui)
{
    // The base decides first. After that the command is at most disabled, so a refusal by the base
    // stands.
    OnUpdateCommand(ui);
    if (!FindImage(GetPreSelectionSet()))
        ui->Enable(false);
}

// Only for a file that shows nothing but a picture, and that the program can't open itself.
int QVxImagePropertiesCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const TQuRef<QVxOleImageNode> image = FindImage(extender->GetSelectionSet());
    const ZOxOleClientItem* item = image ? image->GetCntrItem() : nullptr;
    if (!GetDocument()->SupportsPictures() || !item || !item->GetRefdFile())
        return 0;
    const std::wstring name = item->GetDisplayName(true);
    if (JOxImageUtils::IsImageFile(FromPath(ToPath(name).extension())) && !ZOxDocManager::FindDocTemplate(name))
        extender->GetMenu()->AppendMenu(0, ID_IMAGE_PROPERTIES, JAxUtil::LoadJAxMessage(MSG_IMAGE_PROPERTIES));
    return 0;
}
