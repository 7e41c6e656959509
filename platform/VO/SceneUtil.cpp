/*
 * Gets from a document, an event or the active window to the scene view behind it, and from there
 * to its graphics context or a point. Null is passed on at each step, as dynamic_cast gives null
 * for a null pointer and for a view of another kind.
 */
#include "VO/SceneUtil.h"

#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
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

VOxSceneView* VOxSceneUtil::GetViewOf(ZOxSceneDoc* document)
{
    if (!document)
        return nullptr;
    const ZOxSceneDoc* shown = KAxDocUtil::GetEditingDocument(document);
    VOxSceneView* active = GetActiveView();
    // With two views of the document, the active one is taken rather than the default.
    return active && active->GetDocument() == shown
               ? active
               : dynamic_cast<VOxSceneView*>(ZOxUtil::GetDefaultSceneViewOf(shown));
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
