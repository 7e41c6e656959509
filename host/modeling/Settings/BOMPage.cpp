#include "Command/DocSettings/BOMPage.h"

#include "SettingsPage.h"

namespace {
const SettingsPage billOfMaterials(60, QOxDocument::PartDocument | QOxDocument::AssemblyDocument,
                                   MakeSettingsPage<QVxBOMPage>);
}
