#include "Scene/Edit/SnapSteps.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"

QVxSnapSteps GetSnapSteps(const ZOxSceneDoc* document)
{
    QVxSnapSteps steps;
    const TQuRef<KYxModelingSettings> settings = document ? KYxModelingSettings::Of(document->GetTQuDb()) : nullptr;
    if (!settings)
        return steps;
    if (const double distance = settings->GetLength(settings->Get3dSnapDist()); distance > 0)
        steps.distance = distance;
    if (const double angle = settings->GetAngle(settings->Get3dSnapAngle()); angle > 0)
        steps.angle = angle;
    return steps;
}
