// Static helpers for graphics in the scene.
#pragma once

#include "QvVoObjects/Part/BodyNode.h"
#include "Windows/Drawing/Gdi.h"

class VOxSceneView;

class QVxGRUtils
{
public:
    static constexpr int kSizeOfView = -1;

    // A preview is drawn over the model and can't be picked.
    static void AddAttributesForPreviewBodyNode(const TQuRef<QIxBodyNode>& node);

    // What a view shows, for one frame of a video: rows from the bottom, sides cut to multiples of 16 pixels. False
    // without a view that has a size.
    static bool CaptureViewFrame(VOxSceneView* view, std::vector<uint32_t>& pixels, BITMAPINFOHEADER& header,
                                 int width = kSizeOfView, int height = kSizeOfView);
};
