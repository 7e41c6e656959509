/*
 * Creates the interactor of the command, and enables the command where a hosted interactor can
 * start.
 */
#include "Command/Material/AppearanceCmd.h"

#include "Command/Material/AppearanceInteractor.h"

std::unique_ptr<WAxInteractor> WAxAppearanceCmd::CreateInteractor()
{
    return std::make_unique<WAxAppearanceInteractor>(this);
}

bool WAxAppearanceCmd::OnShouldEnable()
{
    return WAxHostedInteractor::CanStart(SceneDoc());
}
