// Moves the camera with a 3D mouse: the model follows the cap that the user pushes, tilts and turns, or the user flies
// through it. Add one to the common listeners of each document when InitMagellan has found a device.
#pragma once

#include "ZOUI/Command/EventTarget.h"

class VOxSceneView;
class ZOxView;

class QVxMagellanListener : public ZOxEventTarget
{
    DECLARE_DYNAMIC(QVxMagellanListener)
    DECLARE_MESSAGE_MAP()

public:
    // --- The device; one for all documents
    static bool InitMagellan(); // tries once
    static bool IsMagellanInitialized();
    static UINT GetMessageId(); // under which the driver tells a view's window what the user does
    static void AddSpaceballHandle(ZOxView* view);
    static void RemoveSpaceballHandle(ZOxView* view);

    static void SetCameraRollMode(bool on); // off: what is up in the document stays up
    static bool IsCameraRollMode();
    static void SetFlythroughMode(bool on);
    static bool IsFlythroughMode();

    // --- What the user does
    YUxTargetStatus OnActivate() override { return {}; }
    YUxTargetStatus OnSpaceball(YUxEvent* event); // also for listeners that hear it first
    YUxTargetStatus OnSetFocus(YUxEvent* event);
    YUxTargetStatus OnKillFocus(YUxEvent* event);

private:
    struct Motion
    {
        double right, up, away; // of the view, against the way of the cap
        double tilt, spin, roll;
    };
    static void BeginBurst(VOxSceneView& view, bool turns);
    static void EndBurst(VOxSceneView& view, bool isInteractive);
    static void UpdateCameraFromMagellan(VOxSceneView& view, const Motion& motion);
};
