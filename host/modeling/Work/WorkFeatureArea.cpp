/*
 * Offers planes, axes, points and coordinate systems as kinds of things to pick, each with a
 * function that makes a new filter for it, and gives documents the command group for work
 * features.
 */
#include "Areas.h"
#include "Command/WorkFeature/CGCmdGroup.h"
#include "Scene/Work/UCSFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const PickKind s_planes(L"planes", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxWorkplaneFilter>(); });
const PickKind s_axes(L"axes", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxWorkaxisFilter>(); });
const PickKind s_workPoints(L"points", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxWorkpointFilter>(); });
const PickKind s_systems(L"coordinate-systems",
                         []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxUCSFilter>(); });

const CommandArea s_workFeatureCommands([](ZOxSceneDoc* document) {
    // The group is built around the component, so a document whose database yields none goes
    // without these commands.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb()))
        document->UI()->AddCommandGroup(std::make_unique<QVxCGCmdGroup>(document, component));
});
} // namespace
