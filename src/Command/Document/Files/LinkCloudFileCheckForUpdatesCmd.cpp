/*
 * Fetches the files behind a selected document and offers to refresh what is out of date.
 * CheckForUpdates finds the document through GetRefdCloudFileDoc, lists its file and those it
 * refers to, has them synchronized and only then looks for newer documents. The menu entry depends
 * on CanBeEnabled, which a derived class must override for it to appear.
 */
#include "Command/Document/Files/LinkCloudFileCheckForUpdatesCmd.h"

#include "Command/Document/Files/Resources.h"
#include "JAx/Message.h"
#include "JAx/SyncorUtil.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/NotifyCmdStartStop.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxLinkCloudFileCheckForUpdatesCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxLinkCloudFileCheckForUpdatesCmd, ZOxDocCmd)
ON_COMMAND(ID_CHECK_FOR_UPDATES, OnCheckForUpdates)
ON_FRAMEWORK_EVENT(ZOX_MENU_FILE, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxLinkCloudFileCheckForUpdatesCmd::OnCheckForUpdates()
{
    // Stays alive until the handler ends, so the whole check runs within its lifetime. If it is
    // refused, nothing is checked.
    const ZOxNotifyCmdStartStop notification(ID_CHECK_FOR_UPDATES);
    if (!notification.IsRefused())
        CheckForUpdates(GetActiveDocument()->GetPreSelectionSet());
}

ZOxSceneDoc* QVxLinkCloudFileCheckForUpdatesCmd::GetRefdCloudFileDoc(const SmartPtr<ZOxSelectionSet>& selected)
{
    if (!selected || selected->GetCount() != 1)
        return nullptr;
    if (const auto document = DynamicCast<QVxDocSelection>(selected->GetFirst()))
        return document->GetSceneDoc();
    // A part selection leads to the document of its component; other kinds of selection give null.
    const auto part = DynamicCast<QIxPartSelection>(selected->GetFirst());
    return part ? KAxDocUtil::OriginalOf(part->GetComponent()) : nullptr;
}

namespace {
// Each file before those that it needs; one that is needed twice comes twice. What leads back to a file on the way has
// been followed there already.
void ListFiles(const YAZxDocument& document, std::vector<const YAZxDocument*>& way, std::vector<std::wstring>& files)
{
    // If A needs B and C, and both need D, the list is A, B, D, C, D.
    files.push_back(document.GetPath());
    way.push_back(&document);
    for (const YAZxDocument* each : document.GetDirectRefdDocs())
        if (std::ranges::find(way, each) == way.end())
            ListFiles(*each, way, files);
    // The way holds only the documents from the root down to the current one. Without this step, a
    // document reached by a second route would wrongly count as a loop.
    way.pop_back();
}
} // namespace

void QVxLinkCloudFileCheckForUpdatesCmd::CheckForUpdates(const SmartPtr<ZOxSelectionSet>& selected)
{
    const ZOxSceneDoc* document = GetRefdCloudFileDoc(selected);
    // A document without a path has no file to synchronize.
    if (!document || document->GetPathName().empty())
        return;
    YAZxDocument& checked = *document->GetYAZxRep()->Document();
    std::vector<const YAZxDocument*> way;
    std::vector<std::wstring> files;
    ListFiles(checked, way, files);
    JAxSyncorUtil::SyncFiles(files);

    // Comes after the synchronization, so that the files it brought are taken into account.
    const std::vector<YAZxDocument*> newer = YAZx::FindNewerDocuments(checked);
    if (newer.empty())
        ZOxUIUtil::OkBox(MSG_NO_NEWER_FILES);
    else if (ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_NEWER_FILES), MB_YESNO | MB_ICONQUESTION) != IDNO)
        ZOxUtil::RefreshDocuments(newer);
}

int QVxLinkCloudFileCheckForUpdatesCmd::OnExtendContextMenu(void* extender)
{
    const auto& context = *static_cast<ZOxCtxMenuExtender*>(extender);
    if (context.GetMenu() && CanBeEnabled(context.GetSelectionSet())) {
        context.GetMenuContext()->InsertMenuW(0, MF_BYPOSITION | MF_SEPARATOR);
        context.GetMenuContext()->AppendMenuResource(IDM_CHECK_FOR_UPDATES);
    }
    return 0;
}
