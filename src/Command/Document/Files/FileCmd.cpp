/*
 * Shows the file of a selected object in its folder or copies its path. Each menu handler goes
 * through Run, which notes the action and starts the command; OnActivate then takes the action and
 * does it. The path is found by GetFilePath, which also decides whether the context menu gets the
 * entries.
 */
#include "Command/Document/Files/FileCmd.h"

#include "Command/Document/Files/Resources.h"
#include "JAxShared/ClipboardManager.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/SelectionRoot.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxFileCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxFileCmd, ZOxDocCmd)
ON_COMMAND(ID_OPEN_FILE_LOCATION, OnOpenFileLocation)
ON_COMMAND(ID_COPY_FILE_PATH, OnCopyFilePath)
ON_UPDATE_COMMAND_UI(ID_OPEN_FILE_LOCATION, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_COPY_FILE_PATH, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FILE, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxFileCmd::Run(Action action)
{
    // Must be set before OnCommand, as OnActivate reads it.
    m_action = action;
    OnCommand();
}

std::wstring QVxFileCmd::GetFilePath(const SmartPtr<ZOxSelectionSet>& selected) const
{
    std::wstring path;
    const auto* root =
        TQu::InterfaceSet(GetActiveDocument()->GetTQuDb()).Find<QOxSelectionRoot>(JAxGuidForQOxSelectionRoot);
    // Several selected objects count as none, and the path stays empty.
    if (root && selected && selected->GetCount() == 1)
        root->GetFilePath(selected->GetFirst(), path);
    return path;
}

void QVxFileCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    // Taking the action also resets it, so an activation that doesn't come through Run does
    // nothing.
    const Action action = std::exchange(m_action, Action::None);
    const std::wstring path = GetFilePath(GetActiveDocument()->GetPreSelectionSet());
    if (path.empty())
        return;
    if (action == Action::OpenLocation)
        ShellExecute(L"select", ToPath(path));
    else if (action == Action::CopyPath)
        JAxShared::ZedadaroClipboardManager(true).PlaceTextOnClipboard(L'"' + path + L'"');
}

void QVxFileCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable();
}

int QVxFileCmd::OnExtendContextMenu(void* extender)
{
    const auto& context = *static_cast<ZOxCtxMenuExtender*>(extender);
    // The first check keeps the entries from appearing twice when the menu has them already.
    if (!context.GetMenuContext()->IsCmdExist(ID_OPEN_FILE_LOCATION) && !GetFilePath(context.GetSelectionSet()).empty())
        context.GetMenuContext()->AppendMenuResource(IDM_FILE_NODE);
    return 0;
}
