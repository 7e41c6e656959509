// What the Appearance command does while it runs.
#pragma once

#include "Command/Material/HostedInteractor.h"

// Adds to the hosted interactor what is particular to appearances: the filters, the two dialogs
// and the check of new picks.
class WAxAppearanceInteractor : public WAxHostedInteractor
{
public:
    explicit WAxAppearanceInteractor(WAxCommand* command);

    // Sees events first and then passes them on to the base class.
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override;
    std::unique_ptr<WAxDialog> CreateLegacyDialog() override;

protected:
    std::unique_ptr<WAxHostedEditorDlg> MakeEditor(const Info& info) override;
    void OnSelect(WAxSelectChangedEventArgs& args) override;

private:
    void AddFilters();
};
