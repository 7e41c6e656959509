// The properties of component interfaces, and of what comes of those that match.
#include "Areas.h"
#include "Command/CompInterface/Properties/InterfacePropCmd.h"
#include "Scene/Special/InterfaceResultFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/Component.h"

namespace {
const PickKind s_interfaceResults(L"interface-results", PickKind::MakeOf<QVxInterfaceResultFilter>);

const CommandArea s_interfaceProperties([](ZOxSceneDoc* document) {
    if (KYxComponent::Of(document->GetTQuDb()))
        document->UI()->AddCommand(std::make_unique<QVxInterfacePropCmd>(document));
});
} // namespace
