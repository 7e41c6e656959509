#include "Areas.h"
#include "Command/CompInterface/CompInterfaceCmds.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"

namespace {
const PickKind interfaces(L"interfaces", PickKind::MakeOf<QVxCompInterfaceFilter, true, KYxInterfaceUtil::Any, true>);

const CommandArea interfaceCommands([](ZOxSceneDoc* document) {
    if (!KYxComponent::Of(document->GetTQuDb()))
        return;
    document->UI()->AddCommand(std::make_unique<QVxAddCompInterfaceCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxEditCompInterfaceCmd>(document));
});
} // namespace
