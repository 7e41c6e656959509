// The command that gives faces, features, bodies, parts and components an appearance: the user picks them and chooses
// one in the browser.
#pragma once

#include "ZOUI/Interaction/Command.h"

class WAxAppearanceCmd : public WAxCommand
{
public:
    using WAxCommand::WAxCommand;

    std::unique_ptr<WAxInteractor> CreateInteractor() override;
    bool OnShouldEnable() override;
};
