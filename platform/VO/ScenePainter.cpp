#include "VO/ScenePainter.h"

#include "VO/GraphicsContext.h"
#include "VO/HighlightDrawTarget.h"
#include "VO/HighlightOption.h"
#include "VO/SceneViewObserver.h"
#include "VOData/RenderContext.h"
#include "VOData/Selection.h"

namespace {

// The twelve edges of a box, as one line.
std::vector<PkGePoint3d> OutlineOf(const BBox& box)
{
    std::vector<PkGePoint3d> points;
    for (const int corner : {0, 1, 3, 2, 0, 4, 5, 1, 5, 7, 3, 7, 6, 2, 6, 4})
        points.push_back({(corner & 1 ? box.Max() : box.Min()).x, (corner & 2 ? box.Max() : box.Min()).y,
                          (corner & 4 ? box.Max() : box.Min()).z});
    return points;
}

// Sets one style of a view for as long as it exists.
class ScopedRenderStyle
{
public:
    ScopedRenderStyle(VOxGraphicsContext& context, VOxGraphicsContext::ERenderStyle style, bool on)
        : m_context(context), m_style(style), m_was(context.IsRenderStyleOn(style))
    {
        context.SetRenderStyle(style, on);
    }
    ScopedRenderStyle(const ScopedRenderStyle&) = delete;
    ScopedRenderStyle& operator=(const ScopedRenderStyle&) = delete;
    ~ScopedRenderStyle() { m_context.SetRenderStyle(m_style, m_was); }

private:
    VOxGraphicsContext& m_context;
    const VOxGraphicsContext::ERenderStyle m_style;
    const bool m_was;
};

} // namespace

void VOxScenePainter::DrawScene(VOxSceneNode& root, const VOxScenePath& opaquePath)
{
    VOxDetail& detail = m_context.GetDetail();
    detail.BeginScene(m_context.GetFlags() & VOxGraphicsContext::Interactive, m_context.GetModelTolerance());
    VOxRenderContext render(&m_context);
    render.FadeInstancesBeside(opaquePath);
    render.RenderNode(root);
    detail.EndScene();
}

void VOxScenePainter::DrawSelections(const SmartPtr<ZOxSelectionSet>& selections, bool isPreview)
{
    JOxDrawTargetStack& stack = m_context.GetDrawTargetStack();
    VOxHighlightDrawTarget highlight(selections->GetColor(), selections->IsColorOverrideEnabled());
    VOxSlicingDrawTarget slicing;
    stack.Push(highlight);
    stack.Push(slicing);
    using View = VOxGraphicsContext;
    const bool edgesOnly = QVxConfigureHighlightOption::IsNoShadedHighlighting();
    const ScopedRenderStyle filled(m_context, View::FilledHighlights,
                                   m_context.IsRenderStyleOn(View::FilledHighlights) && !edgesOnly);
    const ScopedRenderStyle faces(m_context, View::Faces, m_context.IsRenderStyleOn(View::Faces) && !edgesOnly);
    const ScopedRenderStyle edges(m_context, View::Edges, m_context.IsRenderStyleOn(View::Edges) || edgesOnly);
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
        if (!inScene)
            continue;
        slicing.SetParts(VOxSlicingDrawTarget::Remaining(inScene->GetPath()));
        highlight.Push(0, 0);
        highlight.Begin();
        highlight.SetAlwaysVisible(selections->IsAlwaysVisible());
        if (selection->IsDisplayedAsBoundingBox())
            slicing.DrawPolyline(OutlineOf(inScene->BoundingBox()));
        else
            inScene->Draw(&m_context, isPreview);
        highlight.Pop(0);
    }
    stack.Pop();
    stack.Pop();
}

void VOxScenePainter::DrawObserversBefore(std::span<VOxSceneViewObserver* const> observers)
{
    Tell(observers, &VOxSceneViewObserver::OnPreRenderScene);
}

void VOxScenePainter::DrawObservers(std::span<VOxSceneViewObserver* const> observers)
{
    Tell(observers, &VOxSceneViewObserver::OnRenderScene);
    Tell(observers, &VOxSceneViewObserver::OnPostRenderScene);
}

void VOxScenePainter::Tell(std::span<VOxSceneViewObserver* const> observers,
                           void (VOxSceneViewObserver::*draw)(VOxGraphicsContext&))
{
    for (VOxSceneViewObserver* observer : observers) {
        if (!observer->IsActive())
            continue;
        JOxDrawTarget* target = m_context.GetDrawTarget();
        target->Push(0, 0);
        (observer->*draw)(m_context);
        target->Pop(0);
    }
}
