// Steps that tell what is seen: pictures of the screen, and the texts in the view.
#include "Application.h"
#include "Jo/DrawTargetSurrogate.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "VOData/GraphicsContext.h"
#include "Windows/Drawing/Image.h"
#include "Windows/Screen.h"
#include "steps/View/KeptPicture.h"

#include <ostream>

namespace {
Image CutOut(const Image& image, const CRect& area)
{
    Image result(area.Width(), area.Height());
    for (int y = 0; y < result.height; ++y)
        std::copy_n(&image.pixels[size_t(area.top + y) * image.width + area.left], result.width, &result.At(0, y));
    return result;
}

VOxSceneView& NeedShownView(const Application& application)
{
    if (VOxSceneView* view = application.GetView())
        return *view;
    throw StepError("there is no view");
}

// Notes the texts of all that is drawn over the scene, from the first observer to itself, the last one.
class OverlayPrinter : public VOxSceneViewObserver, private JOxDrawTargetSurrogate
{
public:
    explicit OverlayPrinter(std::ostream& output) : m_output(output) {}

    void OnPreRenderScene(VOxGraphicsContext& context) override { context.GetDrawTargetStack().Push(*this); }
    void OnRenderScene(VOxGraphicsContext& context) override { context.GetDrawTargetStack().Pop(); }

private:
    void DrawText(const PkGePoint3d& anchor, double pixelsRight, double pixelsUp, std::wstring_view text,
                  const JOxTextStyle& style) override
    {
        const PkGePoint3d place = GetState().modelingMatrix * anchor;
        m_output << Quote(text) << " at" << FormatNumbers(place.x, place.y, place.z) << "\n";
        JOxDrawTargetSurrogate::DrawText(anchor, pixelsRight, pixelsUp, text, style);
    }

    std::ostream& m_output;
};

// - `picture FILE`: what the screen shows
// - `compare FILE`: the view must look like `pictures/FILE`, single pixels aside. What it looked like goes to `out/`:
//   copy it from there when it is meant to
// - `print overlay`: the texts that the view shows over the model, and where they stand
const StepArea s_pictureSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("picture", [&](Words& words) {
        std::filesystem::path file = folders.output / words.Next("file");
        if (!file.has_extension())
            file += ".png";
        if (file.extension() != ".png")
            throw StepError("the name of a picture ends in .png");
        if (!MayWrite(scenario, file))
            return;
        if (!TakeScreenPicture().WritePng(file.string()))
            throw StepError("cannot write " + file.string());
    });
    scenario.AddForPlay("compare", [&](Words& words) {
        const std::string file = words.Next("file");
        const VOxSceneView& view = NeedShownView(application);
        CRect shown;
        view.GetClientRect(&shown);
        view.ClientToScreen(&shown);
        CompareWithKept(CutOut(TakeScreenPicture(), shown), folders.Find("pictures/" + file), folders.output / file);
    });
    scenario.AddPrint("overlay", [&](std::ostream& output) {
        VOxSceneView& view = NeedShownView(application);
        OverlayPrinter printer(output);
        view.AddTransientObserver(&printer);
        view.GetPicture();
    });
});
} // namespace
