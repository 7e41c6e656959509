/*
 * Draws one scene node, or one item of its display list, in a single colour in front of what the
 * view shows. Setting either registers this object as a transient observer of the view and has the
 * view drawn again; the view then asks for the drawing and its bounding box. Clear undoes the
 * registration, and each new object goes through it first, so there is at most one view at a time.
 */
#include "DebugCommands/Dump/DumpSelectSceneNodeObserver.h"

#include "VO/HighlightDrawTarget.h"
#include "VO/SceneView.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"

namespace {
constexpr JOxColor kDumpNodeColor{1, 0, 1, 0.5f}, kDumpMeshColor{0, 1, 0, 1}; // opposite to each other

// The draw target with everything in one colour, in front of the picture.
class DumpNodePainting
{
public:
    // Lives as long as the drawing: the destructor takes off in reverse order what is pushed here,
    // also when the drawing is left early.
    explicit DumpNodePainting(VOxGraphicsContext& context) : m_stack(context.GetDrawTargetStack())
    {
        m_stack.Push(m_highlight);
        m_highlight.Push(0, 0);
        m_highlight.Begin();
        m_highlight.SetAlwaysVisible(true);
    }
    DumpNodePainting(const DumpNodePainting&) = delete;
    DumpNodePainting& operator=(const DumpNodePainting&) = delete;
    ~DumpNodePainting()
    {
        m_highlight.Pop(0);
        m_stack.Pop();
    }

private:
    JOxDrawTargetStack& m_stack;
    VOxHighlightDrawTarget m_highlight{kDumpNodeColor, true};
};

void DrawMeshLines(JOxDrawTarget& target, const VOxDisplayListMesh& mesh)
{
    const std::vector<PkGePoint3d>& points = mesh.GetPoints();
    const std::vector<uint32_t>& corners = mesh.GetCorners();
    target.SetColor(kDumpMeshColor);
    // Three corners make a triangle, and an incomplete rest is left out: with 7 corners, i is 0
    // and 3, and stops at 6. Adding to i rather than subtracting from the size keeps an empty mesh
    // from wrapping around.
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        const PkGePoint3d &a = points[corners[i]], &b = points[corners[i + 1]], &c = points[corners[i + 2]];
        // The first point comes again at the end to close the triangle.
        target.DrawPolyline(std::array{a, b, c, a});
    }
}

PkGeMatrix3d GetItemXform(const VOxScenePath& path, const VOxDisplayListItem& item)
{
    // An item without a transform of its own stands where the path puts it.
    PkGeMatrix3d around;
    return item.GetNetXform(around) ? path.NetXform() * around : path.NetXform();
}
} // namespace

void QVxDumpSelectSceneNodeObserver::SetSceneNode(VOxSceneView* view, const VOxScenePath& path)
{
    Show(view, path, {});
}

void QVxDumpSelectSceneNodeObserver::SetDisplayListItem(VOxSceneView* view, const VOxScenePath& path,
                                                        const TQuRef<VOxDisplayListItem>& item)
{
    // A null item would mean the whole node to Show, so it is ignored, and what was shown before
    // stays.
    if (item)
        Show(view, path, item);
}

void QVxDumpSelectSceneNodeObserver::Show(VOxSceneView* view, const VOxScenePath& path,
                                          const TQuRef<VOxDisplayListItem>& item)
{
    Clear();
    if (!view)
        return;
    m_view = view;
    m_path = path;
    m_item = item;
    // Path and item are set by now, so the first call from the view finds them complete.
    view->AddTransientObserver(this);
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

void QVxDumpSelectSceneNodeObserver::Clear()
{
    m_path.Clear();
    m_item = nullptr;
    // The view is set exactly while this is registered with it, so clearing twice does no harm.
    if (VOxSceneView* view = std::exchange(m_view, nullptr)) {
        view->RemoveTransientObserver(this);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
}

void QVxDumpSelectSceneNodeObserver::OnRenderScene(VOxGraphicsContext& context)
{
    // The model can change while this is registered. A missing item has to be caught before the
    // test for null below, which would otherwise take it for a whole node.
    if (!m_path.IsValid() || m_item.IsMissing())
        return;
    const DumpNodePainting painting(context);
    // Fetched after the painting has pushed its own target, which is the one to draw to.
    JOxDrawTarget& target = *context.GetDrawTarget();
    if (m_item) {
        target.SetModelingMatrix(GetItemXform(m_path, *m_item));
        m_item->DrawInContext(&context, context.GetPrimAttrCtx());
        if (const auto mesh = TQuRefCast<VOxDisplayListMesh>(m_item))
            DrawMeshLines(*context.GetDrawTarget(), *mesh);
        return;
    }
    // Also when it is hidden, or too small to be drawn otherwise.
    VOxRenderContext render(&context);
    // Entering every node from the top gives the render context the net transform of the path.
    // Only the last node is rendered, and each Enter needs its Leave: three for a path of three.
    for (const TQuRef<VOxSceneNode>& node : m_path)
        render.Enter(*node);
    context.GetDrawTarget()->SetModelingMatrix(render.NetXform());
    m_path.Top()->Render(&render);
    for (size_t i = 0; i < m_path.GetCount(); ++i)
        render.Leave();
}

BBox QVxDumpSelectSceneNodeObserver::BoundingBox(VOxGraphicsContext* context)
{
    if (!m_path.IsValid() || m_item.IsMissing())
        return {};
    // The same transform as in the drawing, or the box would lie elsewhere than the item.
    if (m_item)
        return m_item->BoundingBox(nullptr).TransformedBy(GetItemXform(m_path, *m_item));
    VOxSceneContext scene(context);
    return m_path.Top()->BoundingBox(&scene).TransformedBy(m_path.NetXform());
}
