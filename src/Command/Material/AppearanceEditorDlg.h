// The editor of the Appearance command.
#pragma once

#include "Command/Material/HostedEditorDlg.h"

// Fixes the asset type to appearances and gives the base class the handler below.
class WAxAppearanceEditorDlg : public WAxHostedEditorDlg
{
public:
    WAxAppearanceEditorDlg(WAxTavrineInteractor* interactor, const Info& info);

protected:
    std::unique_ptr<WAxHostedEditorCallbackHandler> MakeHost() override;
};

class WAxAppearanceEditorCallbackHandler : public WAxHostedEditorCallbackHandler
{
public:
    using WAxHostedEditorCallbackHandler::WAxHostedEditorCallbackHandler;

    // Asks the receiver of a dialog event for the duplicate and returns what the packet holds
    // afterwards.
    Info DuplicateAsGeneric(const KUxTavrineAssetPtr& asset) override;
};
