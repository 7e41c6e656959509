/*
 * Hosts the texture editor control in a dialog, built on the editor of the hosted dialog and the
 * units of the scene document, and leaves closing to the interactor.
 */
#include "Command/Material/TextureEditorDlg.h"

#include "Command/Material/HostedEditorDlg.h"
#include "Command/Material/Resources.h"
#include "ZOSrv/SceneDoc.h"

WAxTextureEditorDlg::WAxTextureEditorDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor)
    : ZOxTavrineDialogBase(MSG_TEXTURE_EDITOR), m_interactor(interactor), m_editor(editor)
{
    SetDefaultSize(350, 310);
}

void WAxTextureEditorDlg::CreateHostedControl()
{
    m_control = std::make_unique<Morvanta::MaterialUI::TextureEditor>(
        *m_editor.GetEditor(), KYxUnitContext(KYxUnitManager::Of(m_interactor->SceneDoc()->GetTQuDb())));
    m_control->CreateFor(this);
}

void WAxTextureEditorDlg::HandleClose()
{
    ZOxTavrineDialogEventPacket packet;
    m_interactor->DialogEventSink(this, ZOxTavrineDialogEventPacket::TextureEditorClosing, packet);
}

// The frame is added to the width: 350 makes the window 358 wide. A window rectangle of zeros is
// left alone.
void WAxTextureEditorDlg::ResizeWindow(int width, int)
{
    constexpr int kFrame = 8;
    CRect place;
    GetWindowRect(place);
    if (!place.IsRectNull())
        MoveWindow(place.left, place.top, width + kFrame, place.Height());
}
