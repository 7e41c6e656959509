// Steps around what a document says of modeling in it and of how it is shown.
#include "Application.h"
#include "Control/DocumentSettings/Modeling/Resources.h"
#include "JAx/Message.h"
#include "Steps.h"
#include "Text.h"
#include "VO/GroundPlane.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Description.h"

#include <numbers>
#include <ostream>

namespace {
void PrintGroundPlane(std::ostream& output, const Application& application)
{
    VOxSceneView* view = application.GetView();
    const VOxGroundPlane* plane = view ? view->GetGroundPlane() : nullptr;
    if (!plane)
        throw StepError("there is no ground plane");
    const GroundPlaneSetting settings = plane->GetPreference();
    KYxDescription text(L"ground", view->IsGroundPlaneEnabled() ? L"shown" : L"hidden");
    text.AddText(L"size", settings.resizeType == GroundPlaneSetting::Automatic ? L"automatic" : L"user")
        .Add(L"origin", settings.originPoint)
        .Add(L"from", PkGePoint2d{settings.lowerLeft.x, settings.lowerLeft.y})
        .Add(L"to", PkGePoint2d{settings.upperRight.x, settings.upperRight.y})
        .Add(L"grid", settings.minorGridSize)
        .Add(L"major", settings.majorPerLines);
    output << ToUtf8(text.GetText()) << "\n";
}

// - `snap 5 mm 15 deg`: the steps of drags in the document
// - `print ground`: the plane under the model
const StepArea s_settingSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("snap", [&](Words& words) {
        const TQuRef<KYxModelingSettings> settings =
            KYxModelingSettings::Of(NeedEditedDocument(application).GetTQuDb());
        if (!settings)
            throw StepError("the document has no modeling settings");
        const std::wstring distance = FromUtf8(words.WithUnit(words.Value("distance"))),
                           angle = FromUtf8(words.WithUnit(words.Value("angle"), KYxUnitSimple::Angle));
        words.ExpectEnd();
        const double turn = settings->GetAngle(angle);
        if (!(settings->GetLength(distance) > 0))
            throw StepError(ToUtf8(JAx::LoadJAxMessage(MSG_SNAP_DISTANCE_WRONG)));
        if (!(turn > 0 && turn <= std::numbers::pi / 2))
            throw StepError(ToUtf8(JAx::LoadJAxMessage(MSG_SNAP_ANGLE_WRONG)));
        settings->Set3dSnapDist(distance);
        settings->Set3dSnapAngle(angle);
    });
    scenario.AddPrint("ground", [&](std::ostream& output) { PrintGroundPlane(output, application); });
});
} // namespace
