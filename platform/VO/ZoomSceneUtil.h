// Makes cameras show what lies in a box.
#pragma once

#include "Jo/Camera.h"
#include "tqu/Ref.h"

#include <functional>

class VOxGraphicsContext;
class VOxSceneNode;
class VOxSceneView;
class ZOxSceneDoc;

class VOxZoomSceneUtil
{
public:
    static constexpr double kScenePad = 0.1; // of the box's size, on every side

    // Of all that is shown below the node, in the coordinates of the scene; empty when that is nothing.
    static BBox ComputeBBox(VOxGraphicsContext* context, const TQuRef<VOxSceneNode>& root);
    static BBox GetSceneExtent(VOxSceneView* view, const TQuRef<VOxSceneNode>& root);

    // With the annotations, as large as they are to a camera that shows all of it from where the view looks now.
    static BBox GetWholeExtent(VOxSceneView& view);

    static void PadSceneExtent(BBox& box, double pad);

    // The field becomes what the box measures across the view. The eye of a perspective moves for it.
    static void SetFOV(JOxWorldCamera& camera, const BBox& box);

    // Turns the context's camera to the box, from the same side, and answers it; null, and nothing is changed, for a
    // box without an extent. Tells the camera before, and the new target.
    static JOxWorldCamera* ComputeZoomAllCamera(VOxGraphicsContext* context, BBox box, JOxWorldCamera& before,
                                                PkGePoint3d& target);

    // The change may bring the first model. Views that were empty then turn to it: nobody has turned their cameras to
    // anything yet.
    static void FitFirstModel(const ZOxSceneDoc& document, const std::function<void()>& change);
};
