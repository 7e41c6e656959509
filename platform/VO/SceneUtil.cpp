#include "VO/SceneUtil.h"

#include "VO/SceneView.h"
#include "ZOUI/Util.h"
#include "ZrkYU/Event.h"

VOxSceneView* VOxSceneUtil::GetActiveView()
{
    return dynamic_cast<VOxSceneView*>(ZOxUtil::GetActiveView());
}

VOxSceneView* VOxSceneUtil::GetView(const YUxEvent* event)
{
    return event ? dynamic_cast<VOxSceneView*>(event->window) : nullptr;
}

VOxGraphicsContext* VOxSceneUtil::GetActiveGraphicsContext()
{
    VOxSceneView* view = GetActiveView();
    return view ? view->GetGraphicsContext() : nullptr;
}

VOxGraphicsContext* VOxSceneUtil::GetEventGraphicsContext(const YUxEvent* event)
{
    VOxSceneView* view = GetView(event);
    return view ? view->GetGraphicsContext() : nullptr;
}

PkGePoint3d VOxSceneUtil::GetPoint3dFromEvent(const YUxEvent* event)
{
    VOxSceneView* view = GetView(event);
    return view ? view->GetPointBefore(event->Position()) : PkGePoint3d();
}
