// The command that changes the appearance of what the user picks, with a toolbar instead of a browser.
#pragma once

#include "ZOUI/Interaction/Command.h"

class WAxAdjustAppearanceCmd : public WAxCommand
{
public:
    using WAxCommand::WAxCommand;

    std::unique_ptr<WAxInteractor> CreateInteractor() override;
    bool OnShouldEnable() override;
};
