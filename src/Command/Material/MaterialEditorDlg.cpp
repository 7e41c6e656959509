/*
 * Sets up the material editor window, supplies the handler for its callbacks and holds back a
 * material that fails validation. A request to show or hide the aspect browser goes out as a
 * dialog event, since the window doesn't keep that browser itself.
 */
#include "Command/Material/MaterialEditorDlg.h"

#include "Command/Material/Resources.h"
#include "KU/TavrineUtil.h"

WAxMaterialEditorDlg::WAxMaterialEditorDlg(WAxTavrineInteractor* interactor, const Info& info)
    : WAxHostedEditorDlg(interactor, EAsset::Material, info, MSG_MATERIAL_EDITOR)
{
    SetDefaultSize(350, 680);
}

std::unique_ptr<WAxHostedEditorCallbackHandler> WAxMaterialEditorDlg::MakeHost()
{
    return std::make_unique<WAxMaterialEditorCallbackHandler>(*this);
}

bool WAxMaterialEditorDlg::Validate()
{
    uint32_t reasons = 0;
    if (KUxTavrineUtil::ValidateMaterialAsset(GetMaterial().instance, &reasons))
        return true;
    // One reason is told even if there are several: a missing density wins over the rest.
    const std::wstring reason = JAxUtil::LoadJAxMessage(
        reasons & KUxTavrineUtil::NoDensity ? MSG_MATERIAL_WITHOUT_DENSITY : MSG_MATERIAL_WITHOUT_PHYSICS);
    JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_INVALID_MATERIAL, reason),
                        JAxUtil::LoadJAxMessage(MSG_INVALID_MATERIAL_TITLE));
    return false;
}

void WAxMaterialEditorCallbackHandler::ShowAspectBrowser(bool show)
{
    ZOxTavrineStartAspectBrowserEventPacket packet(show);
    m_window.Send(ZOxTavrineDialogEventPacket::ShowAspectBrowser, packet);
}
