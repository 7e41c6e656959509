// Steps around the camera of the view: the size of the picture, and what the camera sees.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "ZOUI/MainFrame.h"

#include <ostream>

namespace {
VOxSceneView& NeedView(const Application& application)
{
    if (VOxSceneView* view = application.GetView())
        return *view;
    throw StepError("there is no view");
}

template <class... Numbers> std::string Print(Numbers... numbers)
{
    std::wstring text;
    // What is computed leaves a trace where there should be nothing.
    ((text += L" " + FormatNumber(std::abs(numbers) < 1e-9 ? 0 : numbers)), ...);
    return ToUtf8(text);
}

void PrintCamera(std::ostream& output, const JOxWorldCamera& camera)
{
    const JOxViewTransform view = camera.GetTransform(1, 1);
    double width, height;
    camera.GetNominalFieldOfView(width, height);
    output << "along" << Print(view.direction.x, view.direction.y, view.direction.z) << ", up"
           << Print(view.up.x, view.up.y, view.up.z) << ", target"
           << Print(camera.GetTarget().x, camera.GetTarget().y, camera.GetTarget().z) << ", field"
           << Print(width, height) << "\n";
}

// - `size 960 600`: of the view's inside, in pixels
// - `print camera`: from where it looks, and how much it sees
const StepArea cameraSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("size", [&](Words& words) {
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
