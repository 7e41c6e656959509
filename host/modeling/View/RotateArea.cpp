/*
 * Hands over a function that makes a new listener for rotating the view.
 */
#include "Areas.h"
#include "Command/Navigation/Rotate/RotateListener.h"

namespace {
const CommonListener s_rotate(CommonListener::Rotate, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxRotateListener>();
});
} // namespace
