// Finds scene views, and places in them.
#pragma once

#include "pkge232/Geometry3d.h"

struct YUxEvent;
class VOxGraphicsContext;
class VOxSceneView;
class ZOxSceneDoc;

class VOxSceneUtil
{
public:
    // Null when there is none, or it shows something else than a scene.
    static VOxSceneView* GetActiveView();
    static VOxSceneView* GetView(const YUxEvent* event);
    static VOxSceneView* GetViewOf(ZOxSceneDoc* document); // the active one, if it is one of the document's
    static VOxGraphicsContext* GetActiveGraphicsContext();
    static VOxGraphicsContext* GetEventGraphicsContext(const YUxEvent* event);

    // Under the cursor, before everything that the view shows. The origin for an event of no scene view.
    static PkGePoint3d GetPoint3dFromEvent(const YUxEvent* event);
};
