// The editor of the Material command. It can take appearances and physical properties from the browser beside it.
#pragma once

#include "Command/Material/HostedEditorDlg.h"

class WAxMaterialEditorDlg : public WAxHostedEditorDlg
{
public:
    WAxMaterialEditorDlg(WAxTavrineInteractor* interactor, const Info& info);

protected:
    std::unique_ptr<WAxHostedEditorCallbackHandler> MakeHost() override;
    bool Validate() override;
};

class WAxMaterialEditorCallbackHandler : public WAxHostedEditorCallbackHandler
{
public:
    using WAxHostedEditorCallbackHandler::WAxHostedEditorCallbackHandler;

    void ShowAspectBrowser(bool show) override;
};
