// Steps around the camera of the view: the size of the picture, and what the camera sees.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "ZOUI/Frame/MainFrame.h"

#include <ostream>

namespace {
VOxSceneView& NeedView(const Application& application)
{
    if (VOxSceneView* view = application.GetView())
        return *view;
    throw StepError("there is no view");
}

void PrintCamera(std::ostream& output, const JOxWorldCamera& camera)
{
    const JOxViewTransform view = camera.GetTransform(1, 1);
    double width, height;
    camera.GetNominalFieldOfView(width, height);
    output << "along" << FormatNumbers(view.direction.x, view.direction.y, view.direction.z) << ", up"
           << FormatNumbers(view.up.x, view.up.y, view.up.z) << ", target"
           << FormatNumbers(camera.GetTarget().x, camera.GetTarget().y, camera.GetTarget().z) << ", field"
           << FormatNumbers(width, height) << "\n";
}

// - `size 960 600`: of the view's inside, in pixels
// - `print camera`: from where it looks, and how much it sees
const StepArea s_cameraSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddForPlay("size", [&](Words& words) {
        const int width = words.Integer("width"), height = words.Integer("height");
        CRect inside, whole;
        NeedView(application).GetClientRect(&inside);
        ZOxMainFrame* frame = application.GetFrame();
        frame->GetWindowRect(&whole);
        frame->MoveWindow(0, 0, whole.Width() + width - inside.Width(), whole.Height() + height - inside.Height());
        PumpMessages();
    });
    scenario.AddPrint("camera", [&](std::ostream& output) {
        PrintCamera(output, *NeedView(application).GetGraphicsContext()->GetCamera());
    });
});
} // namespace
