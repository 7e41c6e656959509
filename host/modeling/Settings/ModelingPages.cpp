#include "Control/DocumentSettings/ModelingPage.h"
#include "Control/DocumentSettings/SketchPage.h"
#include "Control/DocumentSettings/StandardTolerancePage.h"
#include "Settings/SettingsPage.h"

namespace {
constexpr int kWithModel = QOxDocument::PartDocument | QOxDocument::AssemblyDocument;
const SettingsPage sketch(30, kWithModel, MakeSettingsPage<QVxSketchPage>);
const SettingsPage modeling(40, kWithModel, MakeSettingsPage<QVxModelingPage>);
const SettingsPage tolerances(70, kWithModel, MakeSettingsPage<QVxStandardTolerancePage>);
} // namespace
