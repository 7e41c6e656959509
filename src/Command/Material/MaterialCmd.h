// The command that gives the part, or the picked components of an assembly, a material. The user chooses it in the
// browser.
#pragma once

#include "ZOUI/Interaction/Command.h"

class WAxMaterialCmd : public WAxCommand
{
public:
    using WAxCommand::WAxCommand;

    std::unique_ptr<WAxInteractor> CreateInteractor() override;
    bool OnShouldEnable() override;
};
