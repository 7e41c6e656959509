// The grid of plane sketches: points that are clicked snap to it, and it is seen, while the user wants it.
#include "Areas.h"
#include "QvSrv/Sketch/SketchGrid.h"
#include "Sketch/Resources.h"
#include "VO/SceneView.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/SketchPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"

#include <cmath>

namespace {
// The part of the sketch's plane that the view shows; empty when it looks along the plane.
BBox GetSeenPart(const JOxDrawTarget& target, const PkGeMatrix3d& toScene)
{
    constexpr double kFarthest = 10; // for the size of the view: the plane may reach to the horizon
    const PkGeMatrix3d fromScene = toScene.inverse();
    const auto find = [&](double x, double y, PkGePoint3d& place) {
        PkGeLine3d sight = target.GetViewTransform().GetRay(x, y);
        sight.transformBy(fromScene);
        return sight.intersectWith(PkGePlane::kXYPlane, place);
    };
    const double width = target.GetWidth(), height = target.GetHeight();
    PkGePoint3d middle;
    if (!find(width / 2, height / 2, middle))
        return {};
    const double farthest = kFarthest * target.DeviceToWorld(std::max(width, height), 0);
    BBox seen(middle, middle);
    for (const double x : {0.0, width})
        for (const double y : {0.0, height})
            if (PkGePoint3d corner; find(x, y, corner)) {
                const PkGeVector3d way = corner - middle;
                seen.Extend(way.length() > farthest ? middle + way.normal() * farthest : corner);
            }
    return seen;
}

// The lines across one axis.
void DrawLines(JOxDrawTarget& target, const BBox& seen, bool alongX, double distance, int linesPerThickOne)
{
    constexpr JOxColor kThin{0.3f, 0.37f, 0.5f, 0.2f}, kThick{0.3f, 0.37f, 0.5f, 0.45f}; // over faces of any colour
    if (distance <= 0)
        return;
    const double start = alongX ? seen.Min().x : seen.Min().y, end = alongX ? seen.Max().x : seen.Max().y;
    for (double line = std::ceil(start / distance); line * distance <= end; ++line) {
        const bool isThick = std::fmod(line, linesPerThickOne) == 0;
        const double place = line * distance;
        target.SetColor(isThick ? kThick : kThin);
        target.SetLineStyle({.width = isThick ? 2.0f : 1.0f});
        if (alongX)
            target.DrawLine({place, seen.Min().y, 0}, {place, seen.Max().y, 0});
        else
            target.DrawLine({seen.Min().x, place, 0}, {seen.Max().x, place, 0});
    }
}

// Draws the grid of the sketch that is edited in the view. It lives as long as that one's window.
class GridPainter : public VOxSceneViewObserver
{
public:
    explicit GridPainter(VOxSceneView& view) : m_view(view) { view.AddSceneObserver(this); }

    void OnPreRenderScene(VOxGraphicsContext& context) override
    {
        ZOxSceneDoc* shown = m_view.GetDocument();
        ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(shown);
        const QVxCommandCtx* sketch =
            edited ? edited->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
        if (!sketch || !sketch->GetSketch() || !ZOxSketchPreferences().IsSnappingToGrid())
            return;
        JOxDrawTarget& target = *context.GetDrawTarget();
        const PkGeMatrix3d toScene = shown->GetEditContext()->GetScenePath().NetXform() * sketch->GetSketchTransform();
        const BBox seen = GetSeenPart(target, toScene);
        if (seen.IsEmpty())
            return;
        const QVxSketchGrid grid(edited->GetTQuDb());
        target.Push(0, 0);
        target.SetModelingMatrix(toScene);
        target.SetDepthPriority(-1); // over the face that is sketched on, and below its edges
        const double pixel = target.DeviceToWorld(1, 0);
        DrawLines(target, seen, true, grid.GetLineDistance(grid.step.x, pixel), grid.linesPerThickOne);
        DrawLines(target, seen, false, grid.GetLineDistance(grid.step.y, pixel), grid.linesPerThickOne);
        target.Pop(0);
    }
    void OnViewDestroy() override { delete this; }

private:
    VOxSceneView& m_view;
};

const ViewArea s_grids([](VOxSceneView* view) { new GridPainter(*view); });

class SnapToGridCommand : public ZOxCommandSupport
{
public:
    SnapToGridCommand() : ZOxCommandSupport(ID_SNAP_TO_GRID) {}

    bool ShouldSetCheck() const override { return ZOxSketchPreferences().IsSnappingToGrid(); }
    void OnCommand() override
    {
        ZOxSketchPreferences preferences;
        preferences.SetSnappingToGrid(!preferences.IsSnappingToGrid());
        KAxDocUtil::UpdateViews();
    }
} s_snapToGridCommand;
} // namespace
