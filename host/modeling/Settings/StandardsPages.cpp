/*
 * Puts one of two pages at place 10: assemblies get their own, while parts, drawings and
 * presentations share the other.
 */
#include "Control/DocumentSettings/StandardsPage.h"
#include "Settings/SettingsPage.h"

namespace {
const SettingsPage
    s_standards(10, QOxDocument::PartDocument | QOxDocument::DrawingDocument | QOxDocument::PresentationDocument,
                MakeSettingsPage<QVxStandardsPage>);
const SettingsPage s_assemblies(10, QOxDocument::AssemblyDocument, MakeSettingsPage<QVxAssemblyPage>);
} // namespace
