/*
 * Gives the browser of the Material command its window, and that window its callback handler, each
 * made by a factory override. The handler then answers from the interactor's selection which
 * physical assets the picked object has.
 */
#include "Command/Material/MaterialBrowserDlg.h"

#include "Command/Material/Resources.h"
#include "QvSrv/Appearance/TavrineUtil.h"

std::unique_ptr<WAxHostedBrowserWindow> WAxMaterialCmdBrowserDlg::MakeWindow()
{
    return std::make_unique<WAxMaterialCmdBrowserDlgImpl>(*this);
}

WAxMaterialCmdBrowserDlgImpl::WAxMaterialCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner)
    : WAxHostedBrowserWindow(owner, MSG_MATERIAL_BROWSER)
{
}

std::unique_ptr<WAxHostedBrowserCallbackHandler> WAxMaterialCmdBrowserDlgImpl::MakeHost(WAxHostedInteractor& interactor)
{
    return std::make_unique<WAxMaterialBrowserCallbackHandler>(interactor, *this);
}

std::vector<KUxTavrineAssetPtr> WAxMaterialBrowserCallbackHandler::GetAssetsOfSelectedObject() const
{
    const ZOxSelectionSet::List selections = m_interactor.Selections();
    // Two picked objects give the same empty answer as none, since the assets are those of a
    // single one.
    if (selections.size() != 1)
        return {};
    return QVxTavrineUtil::GetPhysicalAssetsFromSelectedObject(selections.front());
}
