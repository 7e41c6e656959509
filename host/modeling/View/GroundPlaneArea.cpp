/*
 * Hands over a function that adds two commands to a document's UI, one for the ground plane and
 * one for editing it.
 */
#include "Areas.h"
#include "Command/GroundPlane/GroundPlaneCmd.h"
#include "Command/GroundPlane/GroundPlaneEditingCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_groundPlaneCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxGroundPlaneCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxGroundPlaneEditingCmd>(document));
});
} // namespace
