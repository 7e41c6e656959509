// The browser of the Material command.
#pragma once

#include "Command/Material/HostedBrowserDlg.h"

// Differs from its base class only in the window it makes.
class WAxMaterialCmdBrowserDlg : public WAxHostedBrowserDlg
{
public:
    using WAxHostedBrowserDlg::WAxHostedBrowserDlg;

protected:
    std::unique_ptr<WAxHostedBrowserWindow> MakeWindow() override;
};

class WAxMaterialBrowserCallbackHandler : public WAxHostedBrowserCallbackHandler
{
public:
    using WAxHostedBrowserCallbackHandler::WAxHostedBrowserCallbackHandler;

protected:
    // Empty unless exactly one object is selected.
    std::vector<KUxTavrineAssetPtr> GetAssetsOfSelectedObject() const override;
};

// Pairs the window with the callback handler of the Material command, so the handler's answers
// about the selected object reach this browser.
class WAxMaterialCmdBrowserDlgImpl : public WAxHostedBrowserWindow
{
public:
    explicit WAxMaterialCmdBrowserDlgImpl(WAxHostedBrowserDlg& owner);

protected:
    std::unique_ptr<WAxHostedBrowserCallbackHandler> MakeHost(WAxHostedInteractor& interactor) override;
};
