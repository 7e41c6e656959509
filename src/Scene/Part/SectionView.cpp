/*
 * Tells which points of a thing remain visible when the scene is cut by one or two planes. The
 * constructor brings the planes into the coordinates of the thing once, so that later tests need
 * no transformation. A pick is then moved to the visible hit nearest to the start of the pick
 * line.
 */
#include "Scene/Part/SectionView.h"

#include "Jo/Util.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SceneContext.h"

QVxSectionView::QVxSectionView(const VOxSceneContext& context)
{
    const VOxScenePath& path = context.Path();
    if (std::any_of(path.begin(), path.end(),
                    [](const TQuRef<VOxSceneNode>& node) { return node->IsSlicingIgnored(); }))
        return;
    const auto slicing = context.FindAttribute<VOxSceneSlicingAttr>();
    if (!slicing || slicing->GetSlicingMode() == VOxSceneSlicingAttr::Whole)
        return;

    // The mode is set only past the early returns, so a view that returned before stays whole and
    // its planes are not consulted.
    m_mode = slicing->GetSlicingMode();
    const PkGeMatrix3d toPlanes = path.Root() == slicing->GetRefNode()
                                      ? context.NetXform()
                                      : VOxDataUtil::LeafNetXform(path, slicing->GetRefNode());
    const VOxGraphicsContext* graphics = context.GetGraphicsContext();
    const JOxDrawTarget* target = graphics ? graphics->GetDrawTarget() : nullptr;
    for (int i = 0; i < 2; ++i) {
        // What lies in the cut itself can be seen.
        const PkGePlane plane =
            target ? JOxUtil::OffsetPlane(slicing->GetPlane(i), -1.0, *target) : slicing->GetPlane(i);
        // The matrix leads from the thing to the node that the planes refer to, hence the inverse
        // for the way back.
        m_planes[i] = JOxUtil::TransformPlane(plane, toPlanes.inverse());
    }
}

bool QVxSectionView::IsVisible(const PkGePoint3d& point) const
{
    // A point on a plane counts as before it. Distances of 2 and -1 pass BeforeFirst and
    // BeforeEither but not BeforeBoth.
    const bool isBeforeFirst = m_planes[0].signedDistanceTo(point) >= 0;
    const bool isBeforeSecond = m_planes[1].signedDistanceTo(point) >= 0;
    switch (m_mode) {
    case VOxSceneSlicingAttr::BeforeFirst:
        return isBeforeFirst;
    case VOxSceneSlicingAttr::BeforeBoth:
        return isBeforeFirst && isBeforeSecond;
    case VOxSceneSlicingAttr::BeforeEither:
        return isBeforeFirst || isBeforeSecond;
    default:
        return false;
    }
}

int QVxSectionView::ChooseSectionVisiblePoint(std::span<const PkGePoint3d> candidates,
                                              const PkGePoint3d& reference) const
{
    if (IsWhole())
        return kNoSection;
    int nearest = kNothingVisible;
    double smallest = std::numeric_limits<double>::max();
    // Of visible points at equal distance the first wins, since a later one must be strictly
    // nearer.
    for (size_t i = 0; i < candidates.size(); ++i)
        if (const double distance = candidates[i].distanceTo(reference);
            distance < smallest && IsVisible(candidates[i])) {
            smallest = distance;
            nearest = static_cast<int>(i);
        }
    return nearest;
}

bool QVxSectionView::MoveToVisiblePoint(const VOxDLSelectionContext& context, PkGePoint3d& point) const
{
    if (IsWhole())
        return true;
    const std::vector<PkGePoint3d>& hits = context.GetHitPoints();
    // Without recorded hits the point itself is the only candidate. The span then refers to the
    // caller's point, which is overwritten only after the choice, and stays as it was when nothing
    // is visible.
    const std::span<const PkGePoint3d> candidates = hits.empty() ? std::span(&point, 1) : std::span(hits);
    const int visible = ChooseSectionVisiblePoint(candidates, context.GetPickLine().GetStart());
    if (visible == kNothingVisible)
        return false;
    point = candidates[visible];
    return true;
}
