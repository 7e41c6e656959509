/*
 * Opens and closes entries in the browser tree of the active document. A command passes a pointer
 * to a ZOxBrowserView method to ChangeAll, which calls it with an empty path, or to
 * ChangeSelected, which calls it with the path of the single selected entry. What ChangeSelected
 * returns decides whether OnExecute goes on to the base or ends with 1. Document, browser and
 * selection are looked up anew on each call, so nothing is kept in between. The menu handlers work
 * apart from this and read the selection from the extender they are given.
 */
#include "Command/Browser/ExpandCommands.h"

#include "Command/Browser/FolderScope.h"
#include "Command/Browser/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "Scene/Special/Browser/DeselTableSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "Util/Util.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/MenuContext.h"

bool SelectionListHasUnavailableItem(const std::vector<SmartPtr<ZOxSelection>>& selections)
{
    // The cast gives null for other kinds of selection, so these don't count, and an empty list
    // gives false.
    return std::ranges::any_of(selections, [](const SmartPtr<ZOxSelection>& selection) {
        const auto document = DynamicCast<QVxDocSelection>(selection);
        return document && !document->GetComponent();
    });
}

namespace {
// Of the command that runs while this one is about to start.
SmartPtr<ZOxSelectionSet> GetSelected()
{
    // Null without an active document or a running command, so callers test the result before they
    // use it.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    ZOxCommand* command = document ? document->UI()->GetActiveCommand() : nullptr;
    return command ? command->GetSelectionSet() : nullptr;
}

ZOxBrowserView* GetBrowser()
{
    return QVxUtil::FindActiveBrowserView(KAxDocUtil::GetActiveDocument());
}

bool HasNothingSelected(const ZOxCtxMenuExtender& extender)
{
    // A missing set isn't an empty one: it gives false, and the commands for the whole tree stay
    // out of the menu.
    return extender.GetSelectionSet() && extender.GetSelectionSet()->IsEmpty();
}

QExAbsPath GetOnlyPath(const ZOxCtxMenuExtender& extender)
{
    // The path is empty for no set, for none selected and for several, so callers need just one
    // test.
    const SmartPtr<ZOxSelectionSet>& selected = extender.GetSelectionSet();
    return selected && selected->GetCount() == 1 ? QVxBrowserFolderUtil::GetSelectionsPath(selected->GetFirst())
                                                 : QExAbsPath();
}

bool HasEntriesBelow(const ZOxCtxMenuExtender& extender)
{
    const QExAbsPath path = GetOnlyPath(extender);
    ZOxBrowserView* browser = GetBrowser();
    return browser && !path.IsEmpty() && browser->EntryItemHasChildren(path);
}
} // namespace

void QVxBrowserTreeCmd::ChangeAll(Change change) const
{
    // The empty path stands for the whole tree. Without a browser nothing changes, and the command
    // still runs to its end.
    if (ZOxBrowserView* browser = GetBrowser())
        (browser->*change)({});
}

QVxBrowserTreeCmd::EResult QVxBrowserTreeCmd::ChangeSelected(Change change) const
{
    const SmartPtr<ZOxSelectionSet> selected = GetSelected();
    if (!selected || selected->GetCount() != 1)
        return NotOne;
    const QExAbsPath path = QVxBrowserFolderUtil::GetSelectionsPath(selected->GetFirst());
    // An empty path must not reach the browser: ChangeAll uses it for the whole tree, so a command
    // for one entry would change them all.
    if (path.IsEmpty())
        return NoEntry;
    if (ZOxBrowserView* browser = GetBrowser())
        (browser->*change)(path);
    // Also returned without a browser. The result tells about the selection, not about the tree.
    return Changed;
}

namespace {
bool IsEmptyTable(const SmartPtr<ZOxSelection>& selection)
{
    const auto entry = DynamicCast<QVxDeselTableSelection>(selection);
    const TQuRef<KYxDeselTable> table = entry && entry->GetNode() ? entry->GetNode()->GetTable() : nullptr;
    // A table counts as empty when NumRows gives 1, not 0. The entry needs no test of its own
    // here, since table is set only when entry was.
    return table && entry->DocumentOfSelection() == KAxDocUtil::GetActiveDocument() &&
           entry->IsFactoryTableSelection() && !entry->IsSelectionInTooFormDoc() && table->NumRows() == 1;
}
} // namespace

void QVxBrowserTreeCmd::UpdateForSelected(CCmdUI* ui) const
{
    // Only ever disables, so the base has to set the state before this is called. Several
    // selections don't disable it: with three selected the command stays as the base left it, and
    // ChangeSelected then returns NotOne. The tests for null and for an empty set must come before
    // GetFirst.
    const SmartPtr<ZOxSelectionSet> selected = GetSelected();
    if (!selected || selected->IsEmpty() || SelectionListHasUnavailableItem(selected->GetSelections()) ||
        IsEmptyTable(selected->GetFirst()))
        ui->Enable(FALSE);
}

void QVxBrowserTreeCmd::Append(const ZOxCtxMenuExtender& extender, UINT menu)
{
    extender.GetMenuContext()->AppendMenuResource(menu);
}

// --- The whole tree --------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxBrowserCollapseAllCmd, ZOxDocCmd)
ON_COMMAND(ID_COLLAPSE_ALL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_COLLAPSE_ALL, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserCollapseAllCmd::OnExecute()
{
    ChangeAll(&ZOxBrowserView::CollapseAll);
    return QVxBrowserTreeCmd::OnExecute();
}

int QVxBrowserCollapseAllCmd::OnExtendBrowserContextMenu(void* data)
{
    // The cast from void* isn't checked, so the handler fits only events that pass a
    // ZOxCtxMenuExtender.
    if (const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data); HasNothingSelected(extender))
        Append(extender, IDM_COLLAPSE_ALL);
    return 0;
}

// The map names ZOxDocCmd as its base because QVxBrowserTreeCmd, which stands between them,
// declares no message map.
BEGIN_MESSAGE_MAP(QVxBrowserExpandAllCmd, ZOxDocCmd)
ON_COMMAND(ID_EXPAND_ALL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EXPAND_ALL, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserExpandAllCmd::OnExecute()
{
    ChangeAll(&ZOxBrowserView::ExpandAll);
    return QVxBrowserTreeCmd::OnExecute();
}

void QVxBrowserExpandAllCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base goes first, so that the state it sets can't undo the disabling below.
    QVxBrowserTreeCmd::OnUpdateCommand(ui);
    if (!ZOxDocUtil::IsCommandEnabledInLWMode(KAxDocUtil::GetActiveDocument()))
        ui->Enable(FALSE);
}

int QVxBrowserExpandAllCmd::OnExtendBrowserContextMenu(void* data)
{
    if (const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data); HasNothingSelected(extender))
        Append(extender, IDM_EXPAND_ALL);
    return 0;
}

BEGIN_MESSAGE_MAP(QVxBrowserExpandAllFoldersCmd, ZOxDocCmd)
ON_COMMAND(ID_EXPAND_ALL_FOLDERS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EXPAND_ALL_FOLDERS, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserExpandAllFoldersCmd::OnExecute()
{
    ChangeAll(&ZOxBrowserView::ExpandAllFolders);
    return QVxBrowserTreeCmd::OnExecute();
}

int QVxBrowserExpandAllFoldersCmd::OnExtendBrowserContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    // Derived classes can narrow this down by overriding ShouldDisplayContextMenu, which gives
    // true here.
    if (ShouldDisplayContextMenu(extender) && HasNothingSelected(extender))
        Append(extender, IDM_EXPAND_ALL_FOLDERS);
    return 0;
}

// --- Below what is selected ------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxBrowserCollapseSelCmd, ZOxDocCmd)
ON_COMMAND(ID_COLLAPSE_SELECTED, OnCommand)
ON_UPDATE_COMMAND_UI(ID_COLLAPSE_SELECTED, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserCollapseSelCmd::OnExecute()
{
    // Only NoEntry ends with 1. With two entries selected the result is NotOne, nothing is
    // collapsed, and the base still runs.
    return ChangeSelected(&ZOxBrowserView::CollapseAll) == NoEntry ? 1 : QVxBrowserTreeCmd::OnExecute();
}

void QVxBrowserCollapseSelCmd::OnUpdateCommand(CCmdUI* ui)
{
    QVxBrowserTreeCmd::OnUpdateCommand(ui);
    UpdateForSelected(ui);
}

int QVxBrowserCollapseSelCmd::OnExtendBrowserContextMenu(void* data)
{
    if (const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data); HasEntriesBelow(extender))
        Append(extender, IDM_COLLAPSE_SELECTED);
    return 0;
}

BEGIN_MESSAGE_MAP(QVxBrowserExpandSelCmd, ZOxDocCmd)
ON_COMMAND(ID_EXPAND_SELECTED, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EXPAND_SELECTED, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserExpandSelCmd::OnExecute()
{
    return ChangeSelected(&ZOxBrowserView::ExpandAll) == NoEntry ? 1 : QVxBrowserTreeCmd::OnExecute();
}

void QVxBrowserExpandSelCmd::OnUpdateCommand(CCmdUI* ui)
{
    QVxBrowserTreeCmd::OnUpdateCommand(ui);
    UpdateForSelected(ui);
    if (!ZOxDocUtil::IsCommandEnabledInLWMode(KAxDocUtil::GetActiveDocument()))
        ui->Enable(FALSE);
}

int QVxBrowserExpandSelCmd::OnExtendBrowserContextMenu(void* data)
{
    if (const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data); HasEntriesBelow(extender))
        Append(extender, IDM_EXPAND_SELECTED);
    return 0;
}

// The class has no OnUpdateCommand of its own, so the map leads to the inherited one, without
// UpdateForSelected.
BEGIN_MESSAGE_MAP(QVxBrowserExpandFolderSelCmd, ZOxDocCmd)
ON_COMMAND(ID_EXPAND_FOLDERS_OF_SELECTED, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EXPAND_FOLDERS_OF_SELECTED, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

int QVxBrowserExpandFolderSelCmd::OnExecute()
{
    // Stricter than the other two commands for a selection: NotOne gives 1 here as well, so the
    // base runs only after Changed.
    return ChangeSelected(&ZOxBrowserView::ExpandAllFolders) == Changed ? QVxBrowserTreeCmd::OnExecute() : 1;
}

int QVxBrowserExpandFolderSelCmd::OnExtendBrowserContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    // The single selected entry must be in a folder scope that GetFolder recognises and must have
    // entries below it. With several selected, the path is empty and HasEntriesBelow gives false.
    if (FolderScope::GetFolder(GetOnlyPath(extender)) && HasEntriesBelow(extender))
        Append(extender, IDM_EXPAND_FOLDERS_OF_SELECTED);
    return 0;
}
