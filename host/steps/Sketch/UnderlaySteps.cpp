// Steps that put drawings of the other program under the model.
#include "Application.h"
#include "QvSrv/Sketch/KdrInterfaces.h"
#include "QvSrv/Underlay/UnderlayDrawingReq.h"
#include "Steps.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"

namespace {
void Underlay(Application& application, const Folders& folders, Words& words)
{
    auto* bridge = TQu::StaticInterfaceSet().Find<QOxNarBridgeUtil>(JAxGuidForQOxNarBridgeUtil);
    const std::wstring file = FromPath(folders.Find(words.Next("file")));
    std::optional<std::vector<KYxKdrEntity>> entities = bridge ? bridge->GetReader()->GetEntities(file) : std::nullopt;
    if (!entities)
        throw StepError("the drawing can't be read");
    QVxUnderlayDrawingReq::Definition definition{.entities = std::move(*entities)};
    if (words.Take("cropped")) {
        definition.isCropped = true;
        for (PkGePoint3d* corner : {&definition.cropMinimum, &definition.cropMaximum}) {
            corner->x = words.Length("x");
            corner->y = words.Length("y");
        }
    }
    words.ExpectEnd();
    const auto request = MakeCounted<QVxUnderlayDrawingReq>(std::move(definition));
    Process(application, *request);
}

// - `underlay FILE`: a drawing of another program that lies under the model; `cropped 0 0 5 5` shows only what is in
//   the rectangle
const StepArea s_underlaySteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("underlay", [&](Words& words) { Underlay(application, folders, words); });
});
} // namespace
