#include "Scene/Edit/SnapSteps.h"

#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Component/ModelingSettings.h"

QVxSnapSteps GetSnapSteps(const ZOxSceneDoc* document)
{
    QVxSnapSteps steps;
    const TQuRef<KYxModelingSettings> settings = document ? KYxModelingSettings::Of(document->GetTQuDb()) : nullptr;
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    const TQuRef<KYxUnitManager> units = component ? component->GetUnitManager() : nullptr;
    if (!settings || !units)
        return steps;
    const auto read = [&](const std::wstring& text, const KYxUnitPtr& unit, double& step) {
        double value = 0;
        if (KYxUnitUtil::EqnIsDouble(text, value, units, component->GetFragment(), unit.get()) && value > 0)
            step = value;
    };
    read(settings->Get3dSnapDist(), units->System().InstanceLength(), steps.distance);
    read(settings->Get3dSnapAngle(), units->System().InstanceAngle(), steps.angle);
    return steps;
}
