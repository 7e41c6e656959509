// Component interfaces: what can be picked, and the commands that group, order, suppress and show them.
#include "Areas.h"
#include "Command/CompInterface/CompInterfaceCmds.h"
#include "Command/CompInterface/Order/CompositeInterfaceCmd.h"
#include "Command/CompInterface/Order/SuppressInterfaceCmd.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "Scene/Special/InterfaceVisibilityCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {
const PickKind s_interfaces(L"interfaces", PickKind::MakeOf<QVxCompInterfaceFilter, true, KYxInterfaceUtil::Any, true>);

const CommandArea s_interfaceCommands([](ZOxSceneDoc* document) {
    // A document that holds no component gets none of these commands, so they can count on one
    // being there when they are made.
    if (!KYxComponent::Of(document->GetTQuDb()))
        return;
    // The objects are made per document and handed over to its UI, which owns them from then on.
    // They keep a pointer to the document, so none of them may be shared between two documents.
    document->UI()->AddCommand(std::make_unique<QVxAddCompInterfaceCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxEditCompInterfaceCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxCreateCompositeCompInterfaceCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxRemoveCompInterfaceMemberCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxSuppressCompInterfaceCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxInterfaceVisibilityCmd>(document));
});
} // namespace
