#include "Command/DocSettings/BOMPage.h"

#include "Settings/SettingsPage.h"

namespace {
const SettingsPage billOfMaterials(60, QOxDocument::PartDocument | QOxDocument::AssemblyDocument,
                                   MakeSettingsPage<QVxBOMPage>);
}
