/*
 * Gives the user interface of a scene document the styles command group and the organizer command,
 * through a statically constructed callback.
 */
#include "Areas.h"
#include "Command/DocSettings/StylesCmdGroup.h"
#include "Command/Document/OrganizerCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_stylesCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommandGroup(std::make_unique<QVxStylesCmdGroup>(document));
    document->UI()->AddCommand(std::make_unique<QVxOrganizerCmd>(document));
});
} // namespace
