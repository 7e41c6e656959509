/*
 * Makes the material interactor and leaves the enabling to the check that hosted interactors
 * share.
 */
#include "Command/Material/MaterialCmd.h"

#include "Command/Material/MaterialInteractor.h"

std::unique_ptr<WAxInteractor> WAxMaterialCmd::CreateInteractor()
{
    return std::make_unique<WAxMaterialInteractor>(this);
}

bool WAxMaterialCmd::OnShouldEnable()
{
    return WAxHostedInteractor::CanStart(SceneDoc());
}
