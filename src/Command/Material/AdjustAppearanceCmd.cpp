#include "Command/Material/AdjustAppearanceCmd.h"

#include "Command/Material/AdjustAppearanceInteractor.h"
#include "ZOSrv/Representation.h"

std::unique_ptr<WAxInteractor> WAxAdjustAppearanceCmd::CreateInteractor()
{
    return std::make_unique<WAxAdjustAppearanceInteractor>(this);
}

// What a locked design view shows stays as it is.
bool WAxAdjustAppearanceCmd::OnShouldEnable()
{
    const TQuRef<ZOxDesignView> view = SceneDoc() ? ZOxDesignView::GetActiveDesignView(*SceneDoc()) : nullptr;
    return !view || !view->IsLocked();
}
