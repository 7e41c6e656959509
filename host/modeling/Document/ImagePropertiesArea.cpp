// Pictures of linked and embedded objects can lose their background.
#include "Areas.h"
#include "Command/Document/Linked/ImageProperties/ImagePropertiesCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const CommandArea imageProperties([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxImagePropertiesCmd>(document));
});
} // namespace
