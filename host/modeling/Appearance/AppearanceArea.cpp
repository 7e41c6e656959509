// The commands that paint the model.
#include "Areas.h"
#include "Command/Document/FaceProperties/FacePropCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Part/Part.h"

namespace {
const CommandArea s_appearanceCommands([](ZOxSceneDoc* document) {
    // The cast gives null for a component that isn't a part, so an assembly doesn't get this
    // command.
    if (TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())))
        document->UI()->AddCommand(std::make_unique<QVxFacePropCmd>(document));
});
} // namespace
