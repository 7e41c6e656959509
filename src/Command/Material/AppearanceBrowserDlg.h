// The browser of the Appearance command.
#pragma once

#include "Command/Material/HostedBrowserDlg.h"

class WAxAppearanceCmdBrowserDlg : public WAxHostedBrowserDlg
{
public:
    using WAxHostedBrowserDlg::WAxHostedBrowserDlg;

protected:
    std::unique_ptr<WAxHostedBrowserWindow> MakeWindow() override;
};

class WAxAppearanceBrowserCallbackHandler : public WAxHostedBrowserCallbackHandler
{
public:
    using WAxHostedBrowserCallbackHandler::WAxHostedBrowserCallbackHandler;

protected:
    std::vector<KUxTavrineAssetPtr> GetAssetsOfSelectedObject() const override;
};

class WAxAppearanceCmdBrowserDlgImpl : public WAxHostedBrowserWindow
{
public:
    explicit WAxAppearanceCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner);

protected:
    std::unique_ptr<WAxHostedBrowserCallbackHandler> MakeHost(WAxHostedInteractor& interactor) override;
};
