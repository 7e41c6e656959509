#include "Command/Material/AdjustAppearanceCmd.h"

#include "Command/Material/AdjustAppearanceInteractor.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

std::unique_ptr<WAxInteractor> WAxAdjustAppearanceCmd::CreateInteractor()
{
    return std::make_unique<WAxAdjustAppearanceInteractor>(this);
}

// While a component is edited in its place, the command of its own document changes it.
bool WAxAdjustAppearanceCmd::OnShouldEnable()
{
    return !SceneDoc() || !SceneDoc()->GetInPlaceEditor()->IsConnected();
}
