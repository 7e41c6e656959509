/*
 * Points the camera of a view to a fixed side, to its home position, around the whole model, or to
 * what the document holds for its first view. TurnTo, TurnHome and ShowAll change the camera in
 * place and then invalidate the view. ShowFirst chooses between a stored camera and the last two,
 * and may then set the extent anew.
 */
#include "Views.h"

#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "VOData/GroupNode.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"

void TurnTo(VOxSceneView& view, size_t side)
{
    // Each pair is the direction of sight and the direction that is up on the screen. The second
    // one looks along negative z with y up, which is "top" in kSides.
    static const std::pair<PkGeVector3d, PkGeVector3d> kDirections[] = {
        {{-1, 1, -0.8}, {0, 0, 1}}, {{0, 0, -1}, {0, 1, 0}}, {{0, 0, 1}, {0, -1, 0}}, {{0, 1, 0}, {0, 0, 1}},
        {{0, -1, 0}, {0, 0, 1}},    {{1, 0, 0}, {0, 0, 1}},  {{-1, 0, 0}, {0, 0, 1}},
    };
    // Compares only the lengths: the order must be kept in step with kSides by hand. The index
    // isn't checked either, so callers have to pass one below the size of kSides.
    static_assert(std::size(kDirections) == std::size(kSides));
    view.GetGraphicsContext()->GetCamera()->LookAlong(kDirections[side].first, kDirections[side].second);
    view.InvalidateView(ZOX_UPDATE_SCENE, true);
}

void TurnHome(VOxSceneView& view)
{
    *view.GetGraphicsContext()->GetCamera() = view.GetZorloNavTool()->GetHomeCamera();
    view.InvalidateView(ZOX_UPDATE_SCENE, true);
}

void ShowAll(VOxSceneView& view)
{
    constexpr double kMargin = 1.9; // for what commands put around the model
    view.GetGraphicsContext()->GetCamera()->FrameExtent(view.GetDocument()->GetSceneRoot()->BoundingBox(nullptr),
                                                        kMargin);
    view.InvalidateView(ZOX_UPDATE_SCENE, true);
}

void ShowFirst(VOxSceneView& view, bool isFromHome)
{
    const TQuRef<ZOxDesignView> active = ZOxDesignView::GetActiveDesignView(*view.GetDocument());
    // A camera stored with the active design view wins over everything else, over isFromHome and
    // the document's own extent too.
    if (active && !active->GetCamera().IsEmpty()) {
        active->GetCamera().ApplyTo(*view.GetGraphicsContext()->GetCamera());
        return view.InvalidateView(ZOX_UPDATE_SCENE, true);
    }
    // Sets the direction first; the width and height below change only how much is seen from
    // there.
    isFromHome ? TurnHome(view) : ShowAll(view);
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(view.GetDocument()->GetTQuDb());
    if (!settings)
        return;
    const KYxModelingOptions& options = settings->GetOptions();
    const double width = settings->GetLength(options.viewWidth), height = settings->GetLength(options.viewHeight);
    if (width <= 0 && height <= 0)
        return;
    JOxWorldCamera& camera = *view.GetGraphicsContext()->GetCamera();
    double wholeWidth = 0, wholeHeight = 0; // one that isn't set follows the other
    camera.GetFieldOfView(wholeWidth, wholeHeight);
    // At least one of the two is positive here. With a width of 20, no height and a field of 16 by
    // 8, the height becomes 20 * 8 / 16 = 10, so the proportions of the view are kept.
    camera.FrameExtent(width > 0 ? width : height * wholeWidth / wholeHeight,
                       height > 0 ? height : width * wholeHeight / wholeWidth);
}
