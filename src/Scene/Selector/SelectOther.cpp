/*
 * Keeps the one registered list for Get, and repeats a pick with the camera it was first made
 * with.
 */
#include "Scene/Selector/SelectOther.h"

#include "VO/SceneView.h"

namespace {
// A static inside a function is ready at first use, even for a constructor that runs during static
// initialization.
QVxSelectOther*& Registered()
{
    static QVxSelectOther* registered = nullptr;
    return registered;
}
} // namespace

QVxSelectOther::QVxSelectOther()
{
    Registered() = this;
}

QVxSelectOther& QVxSelectOther::Get()
{
    return *Registered();
}

QVxAnotherPickContext::QVxAnotherPickContext(VOxSceneView* view, const PkGePoint3d& point) : view(view), point(point)
{
    if (view)
        camera = *view->GetGraphicsContext()->GetCamera();
}

void QVxAnotherPickContext::Pick(const SmartPtr<ZOxSelectionSet>& candidates, uint32_t depth) const
{
    candidates->RemoveAll();
    if (!view)
        return;
    // The user may have moved the view since.
    JOxWorldCamera& current = *view->GetGraphicsContext()->GetCamera();
    // The old camera is lent to the view for this pick only.
    const JOxWorldCamera before = std::exchange(current, camera);
    view->Select(point, candidates, filter, sorter, adjustor.get(), {depth, true, false, false});
    current = before;
    view->InvalidateView(ZOX_UPDATE_SELECTION, true);
}
