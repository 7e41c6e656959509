/*
 * Sets up the appearance editor with its default size and its own callback handler. Asked for a
 * generic duplicate, the handler doesn't make one itself but sends an event through the window.
 */
#include "Command/Material/AppearanceEditorDlg.h"

#include "Command/Material/Resources.h"

WAxAppearanceEditorDlg::WAxAppearanceEditorDlg(WAxTavrineInteractor* interactor, const Info& info)
    : WAxHostedEditorDlg(interactor, EAsset::Appearance, info, MSG_APPEARANCE_EDITOR)
{
    SetDefaultSize(350, 550);
}

std::unique_ptr<WAxHostedEditorCallbackHandler> WAxAppearanceEditorDlg::MakeHost()
{
    return std::make_unique<WAxAppearanceEditorCallbackHandler>(*this);
}

WAxHostedEditorCallbackHandler::Info
WAxAppearanceEditorCallbackHandler::DuplicateAsGeneric(const KUxTavrineAssetPtr& asset)
{
    // The answer comes back in the same packet, so its material is read only after the send.
    ZOxTavrineMaterialEventPacket packet{Info(asset)};
    m_window.Send(ZOxTavrineDialogEventPacket::DuplicateAsGeneric, packet);
    return packet.material;
}
