// The step that puts graphics of an application into the scene.
#include "QvVoObjects/Part/ClientGraphicsNode.h"
#include "QvVoObjects/Part/CustomBodyNode.h"
#include "Steps.h"
#include "Text.h"
#include "VOData/CustomGraphicsNode.h"
#include "Vy-Qoj/Modeling.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "steps/Part/GeometryAt.h"

namespace {
TQuRef<KYxClientFeature> FindClientFeature(const ZOxSceneDoc& document, const std::string& name)
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb()))
        for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
            if (const auto client = TQuRefCast<KYxClientFeature>(feature); client && ToUtf8(client->GetName()) == name)
                return client;
    throw StepError("there is no client feature '" + name + "'");
}

// - `graphics 6 0 0  8 2 2`: a box that an application has put into the scene; no model has it. With
//   `of "Client Feature1"` behind it belongs to that feature, and looks like it
const StepArea s_graphicsSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("graphics", [&application](Words& words) {
        const PkGePoint3d from = ReadPoint3(words), to = ReadPoint3(words);
        ZOxSceneDoc& document = NeedDocument(application);
        TQuSegment& segment = document.GetTQuDb().TransientSegment();
        TQuRef<VOxCustomGraphicsGroupDLNode> group;
        if (words.Take("of"))
            group =
                TQuNew<QVxClientGraphicsNode>(segment, FindClientFeature(document, words.Next("client feature")), true);
        else
            group = TQuNew<VOxCustomGraphicsGroupDLNode>(segment, true);
        words.ExpectEnd();
        group->AddChild(TQuNew<VOxCustomBodyNode>(segment, vyx::create_box(from, to), true, true));
        document.GetSceneRoot()->AddChild(group);
        document.UpdateViews();
        PumpMessages();
    });
});
} // namespace
