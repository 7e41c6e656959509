// The settings of a dimension, from its context menu.
#include "Areas.h"
#include "Control/Dimension/DimensionSettingsCmd.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Interaction/UIxUtil.h"
#include "ZOUI/MenuContext.h"
#include "ky/Assembly/Assembly.h"

namespace {

// The command adds its entry by itself in parts. In assemblies it waits until it is asked.
class AssemblySketchMenu : public ZOxDocCommandGroup
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCommandGroup::ZOxDocCommandGroup;

private:
    // Relays the event by which the library asks for menu entries, with the same extender, so that
    // the dimension command of this document can add its entry to the menu that is being built.
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender)
    {
        ZOxSceneDoc* const document = GetDocument();
        // Both have to be this document. While a part is edited inside an assembly the two differ,
        // and nothing is relayed.
        const bool isInFront =
            document == KAxDocUtil::GetActiveServerDocument() && document == KAxDocUtil::GetActiveDocument();
        if (const QOxUIxUtil* library = isInFront ? QOxUIxUtil::Get() : nullptr)
            document->OnCmdMsg(library->GetExtendContextMenuEventId(), CN_RELAYED_EVENT, extender, nullptr);
        return 0;
    }
};

BEGIN_MESSAGE_MAP(AssemblySketchMenu, ZOxDocCommandGroup)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

const CommandArea s_dimensionSettingsCommands([](ZOxSceneDoc* document) {
    // The command is added in any case, the relaying group only in assemblies: in a part, where
    // the command adds its entry unasked, the group would ask for it a second time.
    document->UI()->AddCommand(std::make_unique<QVxDimensionSettingsSettingsCmd>(document));
    if (KYxAssembly::Of(document->GetTQuDb()))
        document->UI()->AddCommandGroup(std::make_unique<AssemblySketchMenu>(document));
});

} // namespace
