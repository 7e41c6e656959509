// What the Material command does while it runs. In a part that is selected from the start, so that a click in the
// browser is enough.
#pragma once

#include "Command/Material/HostedInteractor.h"

class WAxMaterialInteractor : public WAxHostedInteractor
{
public:
    explicit WAxMaterialInteractor(WAxCommand* command);

    std::unique_ptr<WAxDialog> CreateLegacyDialog() override;

protected:
    void OnSelect(WAxSelectChangedEventArgs&) override { UpdateQuickAccess(); }

private:
    void AddFilters();
    void Preselect();
};
