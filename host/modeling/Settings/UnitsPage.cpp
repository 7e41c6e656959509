#include "Control/DocumentSettings/UnitsPage.h"

#include "Settings/SettingsPage.h"

namespace {
const SettingsPage units(20,
                         QOxDocument::PartDocument | QOxDocument::AssemblyDocument | QOxDocument::PresentationDocument,
                         MakeSettingsPage<QVxUnitsPage>);
}
