#include "Command/Material/AppearanceBrowserDlg.h"

#include "Command/Material/Resources.h"
#include "QvSrv/Appearance/TavrineUtil.h"

std::unique_ptr<WAxHostedBrowserWindow> WAxAppearanceCmdBrowserDlg::MakeWindow()
{
    return std::make_unique<WAxAppearanceCmdBrowserDlgImpl>(*this);
}

WAxAppearanceCmdBrowserDlgImpl::WAxAppearanceCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner)
    : WAxHostedBrowserWindow(owner, MSG_APPEARANCE_BROWSER)
{
}

std::unique_ptr<WAxHostedBrowserCallbackHandler>
WAxAppearanceCmdBrowserDlgImpl::MakeHost(WAxHostedInteractor& interactor)
{
    return std::make_unique<WAxAppearanceBrowserCallbackHandler>(interactor, *this);
}

std::vector<KUxTavrineAssetPtr> WAxAppearanceBrowserCallbackHandler::GetAssetsOfSelectedObject() const
{
    const ZOxSelectionSet::List selections = m_interactor.Selections();
    if (selections.size() != 1)
        return {};
    return {QVxTavrineUtil::GetAppearanceAssetFromSelectedObject(selections.front())};
}
