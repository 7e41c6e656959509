/*
 * Makes the listeners for panning with the arrow keys and for panning itself, a new object at each
 * call, whatever the document.
 */
#include "Areas.h"
#include "Command/Navigation/PanListener.h"

namespace {
const CommonListener s_arrowKeys(CommonListener::ArrowKeys, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxArrowPanListener>();
});
const CommonListener s_pan(CommonListener::Pan, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxPanListener>();
});
} // namespace
