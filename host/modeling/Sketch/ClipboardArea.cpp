// Copy and Paste, for what sketches hold.
#include "Areas.h"
#include "Command/Sketch/Clipboard/CopyPasteSketchCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/ClipboardCommands.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
// Both objects are made for the one document that is passed in, and handed over to its UI, which
// takes the ownership.
const CommandArea s_clipboardCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<ZOxClipboardCommands>(document));
    document->UI()->AddCommand(std::make_unique<QIxCopyPasteSketchCmd>(document));
});
} // namespace
