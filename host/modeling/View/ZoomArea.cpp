/*
 * Hands over a function that makes a new listener for zooming.
 */
#include "Areas.h"
#include "Command/View/ZoomListener.h"

namespace {
const CommonListener s_zoom(CommonListener::Zoom, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxZoomListener>();
});
} // namespace
