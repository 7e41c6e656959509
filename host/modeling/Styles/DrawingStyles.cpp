// What new objects of drawings get: their layers, and the defaults of each kind.
#include "KU/StylesManager.h"
#include "Layers/Commands/EditLayersPage.h"
#include "Layers/Commands/ObjectDefaultsPage.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType layers(KUxStylesManager::c_LayersCollection, MakeStyleSheet<QVxEditLayersSheet>, {});
const StyleType objectDefaults(KUxStylesManager::c_ObjectDefaultsCollection, MakeStyleSheet<QVxObjectDefaultsSheet>,
                               {});
} // namespace
