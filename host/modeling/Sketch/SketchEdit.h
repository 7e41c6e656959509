// Editing a sketch, in the plane or in space: while it lasts, clicks take what that needs.
//
// A sketch that isn't there any more is left; when undo or redo brings it back, it is edited again.
#pragma once

#include "VOData/ScenePath.h"
#include "ky/Sketch/SketchOccGeom.h"

class ZOxSceneDoc;

class SketchEdit
{
public:
    enum class EView
    {
        Stays,
        Turns // straight to the sketch, and back when that is left
    };

    static bool IsOpen(ZOxSceneDoc& document); // one of its sketches is edited
    // The sketch belongs to the document that is edited in the views of the active one. A block is edited where the
    // instances on the path show it. With an empty sketch the middle of the box comes to that of the view.
    static void Enter(const TQuRef<KYxFeature>& sketch, const KYxSketchOccPath& place, EView view,
                      const BBox& around = {});
    static void Leave(ZOxSceneDoc& document);
    static void Finish(ZOxSceneDoc& document); // the same, but from a block to the sketch that shows it

    // In the views of the active document, where the component of the other one is edited.
    static VOxScenePath GetPathToComponent(const ZOxSceneDoc& document);
};
