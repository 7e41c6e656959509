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

// Reports the asset of the selected object to the browser, where exactly one object must be
// selected for the list to hold anything.
class WAxAppearanceBrowserCallbackHandler : public WAxHostedBrowserCallbackHandler
{
public:
    using WAxHostedBrowserCallbackHandler::WAxHostedBrowserCallbackHandler;

protected:
    std::vector<KUxTavrineAssetPtr> GetAssetsOfSelectedObject() const override;

private:
    // Mutable because the const getter refills it: the answer of the last call outside a preview,
    // empty until there has been one.
    mutable std::vector<KUxTavrineAssetPtr> m_ofSelected;
};

class WAxAppearanceCmdBrowserDlgImpl : public WAxHostedBrowserWindow
{
public:
    explicit WAxAppearanceCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner);

protected:
    std::unique_ptr<WAxHostedBrowserCallbackHandler> MakeHost(WAxHostedInteractor& interactor) override;
};
