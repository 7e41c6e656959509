#include "Areas.h"
#include "Command/View/ZoomListener.h"

namespace {
const CommonListener zoom(CommonListener::Zoom, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxZoomListener>();
});
} // namespace
