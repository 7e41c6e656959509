// The properties of sections that loops of a sketch bound.
#include "Areas.h"
#include "Command/MassProperties/Moments/MeasureMomentCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const CommandArea s_sections([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxMeasureMomentCmd>(document));
});
} // namespace
