#include "Command/Material/AdjustAppearanceCmd.h"

#include "Command/Material/AdjustAppearanceInteractor.h"

std::unique_ptr<WAxInteractor> WAxAdjustAppearanceCmd::CreateInteractor()
{
    return std::make_unique<WAxAdjustAppearanceInteractor>(this);
}

bool WAxAdjustAppearanceCmd::OnShouldEnable()
{
    return WAxTavrineInteractor::CanPaint(SceneDoc());
}
