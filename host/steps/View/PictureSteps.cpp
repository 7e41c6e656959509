// Steps that take pictures of the screen, and compare the view with kept ones.
#include "Application.h"
#include "KeptPicture.h"
#include "Steps.h"
#include "VO/SceneView.h"
#include "Windows/Image.h"
#include "Windows/Screen.h"

namespace {
Image CutOut(const Image& image, const CRect& area)
{
    Image result(area.Width(), area.Height());
    for (int y = 0; y < result.height; ++y)
        std::copy_n(&image.pixels[size_t(area.top + y) * image.width + area.left], result.width, &result.At(0, y));
    return result;
}

// - `picture FILE`: what the screen shows
// - `compare FILE`: the view must look like `pictures/FILE`, single pixels aside. What it looked like goes to `out/`:
//   copy it from there when it is meant to
const StepArea pictureSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("picture", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        if (!TakeScreenPicture().WritePng(file.string()))
            throw StepError("cannot write " + file.string());
    });
    scenario.Add("compare", [&](Words& words) {
        const std::string file = words.Next("file");
        const VOxSceneView* view = application.GetView();
        if (!view)
            throw StepError("there is no view");
        CRect shown;
        view->GetClientRect(&shown);
        view->ClientToScreen(&shown);
        CompareWithKept(CutOut(TakeScreenPicture(), shown), folders.scenario / "pictures" / file,
                        folders.output / file);
    });
});
} // namespace
