/*
 * Works out the snap steps in two stages: the usual ones are fitted to the zoom of the active
 * view, then units and the document's settings may replace them. Without settings the usual steps
 * are returned unchanged.
 */
#include "Scene/Edit/SnapSteps.h"

#include "QvSrv/Dimension/UnitUtil.h"
#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"

QVxSnapSteps GetSnapSteps(const TQuRef<KYxModelingSettings>& settings, const QVxSnapSteps& usual)
{
    QVxSnapSteps steps = usual;
    if (!settings)
        return steps;
    // The factor is 1.016: 0.05 becomes 0.0508 cm, which is 0.02 inch, and a finer 0.005 becomes
    // 0.002 inch.
    constexpr double kForInches = 0.02 * 2.54 / 0.05; // a 50th of an inch instead of half a millimetre
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(*settings->GetSegment()->GetDatabase());
    if (units && QVxUnitUtil::IsImperialUnit(units->System().Length()))
        steps.distance *= kForInches;
    // Zero or less means not set; a set distance replaces the scaled one entirely.
    if (const double distance = settings->GetLength(settings->Get3dSnapDist()); distance > 0)
        steps.distance = distance;
    if (const double angle = settings->GetAngle(settings->Get3dSnapAngle()); angle > 0)
        steps.angle = angle;
    return steps;
}

QVxSnapSteps GetUsualSnapSteps()
{
    constexpr double kLargest = 50; // pixels
    QVxSnapSteps usual;
    if (const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
        context && context->GetDrawTarget())
        while (usual.distance > context->GetDrawTarget()->DeviceToWorld(kLargest, 0))
            usual.distance /= 10;
    return usual;
}

QVxSnapSteps GetSnapSteps(const ZOxSceneDoc* document)
{
    return GetSnapSteps(document ? KYxModelingSettings::Of(document->GetTQuDb()) : nullptr, GetUsualSnapSteps());
}
