// The user's folders in the model browser: the commands for them, each where the menu of what is selected offers it.
#include "Areas.h"
#include "Command/Browser/AddToFolderCmd.h"
#include "Command/Browser/FolderCommands.h"
#include "Command/Browser/FolderDragDropCmd.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

namespace {
// Derived only to decide when the context menu offers it; creating the folder is left to the base
// class.
class CreateFolderCmd : public QVxQExCreateFolderCmd
{
public:
    using QVxQExCreateFolderCmd::QVxQExCreateFolderCmd;

    bool ShouldDisplayContextMenu(const ZOxCtxMenuExtender& extender) override
    {
        // Judges the selection the menu was opened for, so the command shows up only if that can
        // go into a folder.
        return QVxAddToFolderCmd::CanGoIntoFolder(extender.GetSelectionSet());
    }
};

class AddToFolderCmd : public QVxQExAddToFolderCmd
{
public:
    using QVxQExAddToFolderCmd::QVxQExAddToFolderCmd;

    bool ShouldDisplayContextMenu(const ZOxCtxMenuExtender& extender) override
    {
        // The answer comes from QVxAddToFolderCmd, which isn't the base class despite the similar
        // name.
        return QVxAddToFolderCmd::ShouldDisplayContextMenu(extender);
    }
};

const CommandArea s_folderCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<CreateFolderCmd>(document));
    document->UI()->AddCommand(std::make_unique<AddToFolderCmd>(document));
    // This command and the two after it are added as they come, without a menu rule of their own
    // here.
    document->UI()->AddCommand(std::make_unique<QVxQExDeleteFolderCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxFolderSelectChildrenCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxFolderDragDropCmd>(document));
});
} // namespace
