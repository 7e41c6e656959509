// The step that puts graphics of an application into the scene.
#include "QvVoObjects/Part/CustomBodyNode.h"
#include "Steps.h"
#include "VOData/CustomGraphicsNode.h"
#include "Vy-Qoj/Modeling.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "steps/Part/GeometryAt.h"

namespace {
// - `graphics 6 0 0  8 2 2`: a box that an application has put into the scene; no model has it
const StepArea s_graphicsSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("graphics", [&application](Words& words) {
        const PkGePoint3d from = ReadPoint3(words), to = ReadPoint3(words);
        ZOxSceneDoc& document = NeedDocument(application);
        TQuSegment& segment = document.GetTQuDb().TransientSegment();
        const auto group = TQuNew<VOxCustomGraphicsGroupDLNode>(segment, true);
        group->AddChild(TQuNew<VOxCustomBodyNode>(segment, vyx::create_box(from, to), true, true));
        document.GetSceneRoot()->AddChild(group);
        document.UpdateViews();
        PumpMessages();
    });
});
} // namespace
