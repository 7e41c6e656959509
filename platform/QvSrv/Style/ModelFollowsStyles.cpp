// A model is computed again when its materials have changed, whoever did it, as texts tell masses and densities, when
// text styles have, as texts can be geometry, and when the rules of sheet metal have given it other values.
#include "KU/MaterialStyle.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "Ze/TextStyle.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Component/Component.h"

#include <algorithm>

namespace {
JAxResult FollowStyles(const ZOxSceneDoc& document, const TQuTxn& step)
{
    const bool hasChanged = std::ranges::any_of(step.GetObjects(), [](const TQuRef<TQuIDed>& object) {
        return TQuRefCast<ZOxMaterialStyle>(object) || TQuRefCast<ZOxStylesCollection>(object) ||
               TQuRefCast<ZExTextStyle>(object) || TQuRefCast<ZUxSheetMetalRuleStyle>(object);
    });
    const TQuRef<KYxComponent> component = hasChanged ? KYxComponent::Of(document.GetTQuDb()) : nullptr;
    return component ? component->Update() : JAxResult();
}

const ZOxStepFollower s_styleFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::InPreviews, &FollowStyles);
} // namespace
