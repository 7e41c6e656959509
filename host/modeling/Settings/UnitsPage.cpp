/*
 * Registers the units page at place 20 for parts, assemblies and presentations, not for drawings.
 */
#include "Control/DocumentSettings/UnitsPage.h"

#include "Settings/SettingsPage.h"

namespace {
const SettingsPage
    s_units(20, QOxDocument::PartDocument | QOxDocument::AssemblyDocument | QOxDocument::PresentationDocument,
            MakeSettingsPage<QVxUnitsPage>);
}
