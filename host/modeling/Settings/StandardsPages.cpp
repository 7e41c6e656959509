#include "Control/DocumentSettings/StandardsPage.h"
#include "Settings/SettingsPage.h"

namespace {
const SettingsPage standards(10, QOxDocument::PartDocument | QOxDocument::DrawingDocument,
                             MakeSettingsPage<QVxStandardsPage>);
const SettingsPage assemblies(10, QOxDocument::AssemblyDocument, MakeSettingsPage<QVxAssemblyPage>);
} // namespace
