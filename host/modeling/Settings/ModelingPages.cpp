/*
 * Registers three pages for documents with a model. Their places also rank them among the pages of
 * other files: the bill of materials, at 60, falls between 40 and 70.
 */
#include "Control/DocumentSettings/ModelingPage.h"
#include "Control/DocumentSettings/SketchPage.h"
#include "Control/DocumentSettings/StandardTolerancePage.h"
#include "Settings/SettingsPage.h"

namespace {
constexpr int kWithModel = QOxDocument::PartDocument | QOxDocument::AssemblyDocument;
const SettingsPage s_sketch(30, kWithModel, MakeSettingsPage<QVxSketchPage>);
const SettingsPage s_modeling(40, kWithModel, MakeSettingsPage<QVxModelingPage>);
const SettingsPage s_tolerances(70, kWithModel, MakeSettingsPage<QVxStandardTolerancePage>);
} // namespace
