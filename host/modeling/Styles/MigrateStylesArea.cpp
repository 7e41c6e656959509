// The command that takes styles of an older library over.
#include "Areas.h"
#include "QvSrv/Document/ToolInterfaces.h"
#include "Styles/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {

class MigrateStylesCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit MigrateStylesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        std::wstring library;
        if (auto* tool = TQu::StaticInterfaceSet().Find<QOxMigrateStyles>(JAxGuidForQOxMigrateStyles))
            tool->MigrateStyles(nullptr, library);
    }
};

BEGIN_MESSAGE_MAP(MigrateStylesCmd, ZOxDocCmd)
ON_COMMAND(ID_MIGRATE_STYLES, OnCommand)
END_MESSAGE_MAP()

const CommandArea migrateStylesCommand([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<MigrateStylesCmd>(document));
});

} // namespace
