// Points of the active view, and recorded picks in it.
#include "Interfaces/UIxUtil.h"

#include "Scene/Selector/ExactPick.h"
#include "Scene/Selector/FrontFace.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SelectionController.h"
#include "VOData/DataUtil.h"
#include "VOData/Selection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// The depth of the options set for recording, chosen so high that it does not cut off candidates
// in practice.
constexpr uint32_t kAllCandidates = 10'000'000;

// The depth is passed as the third device coordinate. Without a context or a draw target the
// result is a default point.
PkGePoint3d PixelToWorld(const VOxGraphicsContext* context, CPoint pixel, double depth)
{
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    return target ? target->DeviceToWorld(PkGePoint3d(pixel.x, pixel.y, depth)) : PkGePoint3d();
}
} // namespace

// --- Points of the active view ---------------------------------------------------------------------------------------

PkGePoint3d QVxQOxUIxUtil::GetEventWorldPoint(YUxEvent* event) const
{
    // Uses the graphics context of the event, which need not be that of the active view, and depth
    // 0, unlike DeviceToWorldPoint.
    return event ? PixelToWorld(VOxSceneUtil::GetEventGraphicsContext(event), event->Position(), 0) : PkGePoint3d();
}

// Converts a length, not a position. The point is needed because in a perspective view the same
// number of pixels spans more the farther away it is. Without an active view's draw target the
// result is 0, so don't divide by it unchecked.
double QVxQOxUIxUtil::DeviceToWorldAtPoint(double pixels, const PkGePoint3d& point) const
{
    const VOxGraphicsContext* context = VOxSceneUtil::GetActiveGraphicsContext();
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    return target ? VOxDataUtil::DeviceToWorldAtPoint(*target, pixels, point) : 0;
}

PkGePoint3d QVxQOxUIxUtil::DeviceToWorldPoint(CPoint pixel) const
{
    constexpr double kDepth = 0.99;
    return PixelToWorld(VOxSceneUtil::GetActiveGraphicsContext(), pixel, kDepth);
}

// Without an active view the point keeps the value the caller gave it.
void QVxQOxUIxUtil::GetViewTopCenterPoint(PkGePoint3d& point, const PkGeMatrix3d& matrix) const
{
    constexpr int kBelowTop = 32; // pixels
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view)
        return;
    CRect rect;
    view->GetWindowRect(&rect);
    // Only the width of the rectangle counts, so its place on the screen doesn't matter: a view
    // 1001 wide gives pixel (500, 32). The matrix is applied after the conversion to world
    // coordinates.
    point = matrix * DeviceToWorldPoint({rect.Width() / 2, kBelowTop});
}

// --- Replay of recorded picks ----------------------------------------------------------------------------------------

SmartPtr<ZOxSelection> QVxQOxUIxUtil::ReplaySelection(ZOxSelectionFilter* filter, ZOxSelectorState* selector) const
{
    auto* state = dynamic_cast<QVxSelectorState*>(selector);
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!state || !view)
        return nullptr;
    VOxSelectionController* controller = VOxSelectionController::Get();
    controller->SetSelectionOptions(nullptr); // or the replayed pick would be recorded over the other one
    const PkGePoint3d point = controller->GetReplaySelectionPoint();
    const VOxSelectionOptions options = controller->GetReplaySelectionOptions();
    int next = controller->GetReplayNextSelection();

    // The sorter must rank candidates as it did at the recording, so the figurer starts as the
    // view's but takes the recorded values. The perspective flag is set first, because it decides
    // whether direction and eye point are needed. All this has to precede Select, which uses the
    // sorter.
    if (QVxSelectSorter* sorter = state->GetSorter()) {
        VOxToleranceFigurer figurer = view->GetToleranceFigurer();
        figurer.SetPerspective(controller->IsReplayPerspective());
        if (figurer.IsPerspective()) {
            figurer.SetViewDirection(controller->GetReplayToleranceFigurerViewDir());
            figurer.SetEyePoint(controller->GetReplayToleranceFigurerEyePoint());
        }
        figurer.SetBaseTolerance(controller->GetReplayToleranceFigurerBaseTol());
        sorter->SetViewpoint(point, figurer);
    }
    const auto candidates = MakeCounted<ZOxSelectionSet>();
    view->Select(point, candidates, filter, state->GetSorter(), nullptr, options);
    // Both steps reorder the candidates, the second working on the order the first leaves. That
    // order carries through to the index at the end, so swapping them could return another
    // selection.
    QVxFrontFace(*view, point).PutSeenFirst(candidates);
    QVxExactPick(*view, point, filter).PutThinFirst(candidates);

    const auto offered = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (!candidate->IsModifier())
            offered->Add(candidate);
    // The preview set is filled before the state is asked, so OnSelect runs with the offered
    // selections already in it.
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->GetPreviewSelectionSet()->SetSelections(offered);
    // The recorded index counts what the state accepted, not everything under the point.
    // Candidates that are no VOxSelection are left out.
    const auto accepted = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& candidate : offered->GetSelections())
        if (const auto inScene = DynamicCast<VOxSelection>(candidate))
            state->OnSelect(inScene, accepted);

    const ZOxSelectionSet::List& found = accepted->GetSelections();
    // With 3 found, -1 becomes 2, the last one. -4 becomes -1 and 3 stays 3; both are out of range
    // and give null.
    if (next < 0) // counted from the end
        next += int(found.size());
    return next >= 0 && next < int(found.size()) ? found[next] : nullptr;
}

// Sets only the depth and leaves the other options at their defaults. A null controller is
// ignored.
void QVxQOxUIxUtil::SetRecordSelectionOptions(VOxSelectionController* controller) const
{
    if (controller)
        controller->SetSelectionOptions(
            std::make_unique<VOxSelectionOptions>(VOxSelectionOptions{.depth = kAllCandidates}));
}

void QVxQOxUIxUtil::ClearRecordSelectionOptions(VOxSelectionController* controller) const
{
    if (controller)
        controller->SetSelectionOptions(nullptr);
}
