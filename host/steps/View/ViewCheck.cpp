// Finds what the view shows only once something else has it drawn anew: after each step it must look as if it had just
// been drawn. Tests want that, by CHECK_VIEWS in the environment.
#include "Application.h"
#include "Steps.h"
#include "VO/SceneView.h"
#include "Windows/Screen.h"
#include "steps/View/KeptPicture.h"

#include <algorithm>
#include <cstdlib>

namespace {
class DrawingObserver : public VOxSceneViewObserver
{
public:
    bool TakeIsDrawn() { return std::exchange(m_isDrawn, false); }

    void OnRenderScene(VOxGraphicsContext&) override { m_isDrawn = true; }

private:
    bool m_isDrawn = false;
};

// What the screen shows of the view, and not of windows before it.
Region GetArea(const VOxSceneView& view)
{
    Region area = GetVisibleRegion(view.m_hWnd, false);
    for (const HWND child : GetChildWindows(view.m_hWnd))
        if (RECT place; IsWindowVisible(child) && GetWindowRect(child, &place))
            area -= place;
    return area;
}

void Check(VOxSceneView& view, const std::filesystem::path& folder)
{
    const Image shown = TakeScreenPicture();
    Region area = GetArea(view);
    view.InvalidateView(ZOX_UPDATE_SCENE, false);
    const Image& drawnAnew = TakeScreenPicture();
    area &= GetArea(view);
    const size_t differences = CountDifferences(shown, drawnAnew, area);
    if (!differences)
        return;
    shown.WritePng((folder / "view-shown.png").string());
    drawnAnew.WritePng((folder / "view-drawn-anew.png").string());
    throw StepError("the view doesn't show yet what was done before: " + std::to_string(differences) +
                    " pixels look different in view-drawn-anew.png");
}

// Steps that only ask, tell or prepare something.
bool LeavesViewAsItIs(std::string_view step)
{
    constexpr std::string_view kSuch[] = {"answer", "compare", "picture", "print", "say"};
    return std::ranges::find(kSuch, step) != std::end(kSuch);
}

const StepArea s_viewCheck([](Scenario& scenario, Application& application, const Folders& folders) {
    if (!std::getenv("CHECK_VIEWS"))
        return;
    scenario.AddCheck(
        [&, observer = std::make_shared<DrawingObserver>(), last = std::string()](const auto& step) mutable {
            const std::string before = std::exchange(last, step);
            VOxSceneView* const view = application.GetView();
            if (LeavesViewAsItIs(before) || !view)
                return;
            view->AddSceneObserver(observer.get());
            const bool isMoving = view->GetGraphicsContext()->GetFlags() & VOxGraphicsContext::Interactive;
            if (!observer->TakeIsDrawn() && !isMoving)
                Check(*view, folders.output);
            observer->TakeIsDrawn();
        });
});
} // namespace
