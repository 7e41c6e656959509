// What new objects of drawings get: the editors of layers and of object defaults, by themselves and in the styles
// editor. Parts exchange their styles of sheet metal.
#include "Areas.h"
#include "Command/Document/OrganizerCmd.h"
#include "KU/StylesManager.h"
#include "Layers/Commands/EditLayersPage.h"
#include "Layers/Commands/ObjectDefaultsPage.h"
#include "Styles/StyleTypes.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {

template <class Sheet> std::unique_ptr<QVxStylesPropertySheet> MakeSheet(ZOxSceneDoc* document)
{
    return std::make_unique<Sheet>(document);
}

const StyleType layers(KUxStylesManager::c_LayersCollection, MakeSheet<QVxEditLayersSheet>, {});
const StyleType objectDefaults(KUxStylesManager::c_ObjectDefaultsCollection, MakeSheet<QVxObjectDefaultsSheet>, {});

const CommandArea s_drawingStylesCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxOrganizerCmd>(document));
});

} // namespace
