// The lighting styles of parts and assemblies can be edited.
#include "Control/Styles/LightingStyleSheet.h"
#include "Styles/StyleTypes.h"

namespace {
const StyleType s_type(KUxStylesManager::c_LightingCollection, MakeStyleSheet<QVxLightingStyleSheet>,
                       {.documents = QOxDocument::PartDocument | QOxDocument::AssemblyDocument,
                        .isActiveAllowed = true});
}
