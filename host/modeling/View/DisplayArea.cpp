/*
 * Hands over two functions: one gives a view its shading command as a command target, the other
 * gives a document's UI the command for showing work features.
 */
#include "Areas.h"
#include "Command/View/Display/ShadeCmd.h"
#include "Command/View/Display/WorkFeatureVisCmd.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const ViewArea s_displayOfView([](VOxSceneView* view) { view->AddCommandTarget(std::make_unique<QVxShadeCmd>(view)); });

const CommandArea s_displayCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxWorkFeatureVisCmd>(document));
});
} // namespace
