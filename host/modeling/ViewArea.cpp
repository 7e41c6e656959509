/*
 * Hands over a function that makes a zoom listener without a document.
 */
#include "Areas.h"
#include "Command/View/ZoomListener.h"

namespace {
const ListenerArea zoom(ListenerArea::Zoom,
                        []() -> std::unique_ptr<YUxEventTarget> { return std::make_unique<QVxZoomListener>(); });
} // namespace
