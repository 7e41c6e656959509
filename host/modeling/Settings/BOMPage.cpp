/*
 * Adds the bill of materials page to the settings of parts and assemblies.
 */
#include "Command/DocSettings/BOMPage.h"

#include "Settings/SettingsPage.h"

namespace {
const SettingsPage s_billOfMaterials(60, QOxDocument::PartDocument | QOxDocument::AssemblyDocument,
                                     MakeSettingsPage<QVxBOMPage>);
}
