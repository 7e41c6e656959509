// Finds the view that a line of the transcript is about.
#pragma once

class VOxSceneView;
class ZOxSceneDoc;

// No line says that the user has opened a component's own window. One about its view does: in a replay the document is
// shown then. To be called before the request's transaction.
VOxSceneView* GetRecordedView(ZOxSceneDoc* document);
