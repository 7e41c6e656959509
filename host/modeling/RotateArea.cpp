/*
 * Adds a rotate command to the document it is given, and supplies a factory that makes a new
 * rotate listener at each call, whatever the document.
 */
#include "Areas.h"
#include "Command/Navigation/Rotate/RotateCmd.h"
#include "Command/Navigation/Rotate/RotateListener.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const CommandArea area([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxRotateCmd>(document));
});
const CommonListener rotate(CommonListener::Rotate, [](ZOxSceneDoc*) -> std::unique_ptr<YUxEventTarget> {
    return std::make_unique<QVxRotateListener>();
});
} // namespace
