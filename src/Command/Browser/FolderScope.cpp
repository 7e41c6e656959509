/*
 * Answers questions about folders by way of an entry's path, and starts the label edit of a new
 * folder.
 */
#include "Command/Browser/FolderScope.h"

#include "QvSrv/Browser/BrowserFolderUtil.h"
#include "QvSrv/Browser/FolderRequests.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOUI/Browser/BrowserView.h"

bool FolderScope::Holds(const ZOxSceneDoc* document, const SmartPtr<ZOxSelectionSet>& selected)
{
    // True of an empty selection, so callers that need something selected must check that
    // themselves.
    return std::ranges::all_of(selected->GetSelections(), [&](const SmartPtr<ZOxSelection>& selection) {
        return SrvQVxBrowserFolderUtil::IsEditedIn(document, QVxBrowserFolderUtil::GetSelectionsPath(selection));
    });
}

const IQExFolderEntry* FolderScope::GetFolder(const QExAbsPath& path)
{
    // The pointer is borrowed from the entry, so don't keep it beyond the entry's life.
    return dynamic_cast<const IQExFolderEntry*>(path.Entry().get());
}

QExAbsPath FolderScope::GetParent(QExAbsPath path)
{
    // Shortens the by-value copy; the caller's path stays whole.
    QVxBrowserFolderUtil::PopLastEntry(path);
    return path;
}

void FolderScope::RenameNewFolder(const ZOxSceneDoc* shownIn, const IQVxFolderRequest& request)
{
    if (ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(shownIn))
        browser->StartEditLabelText(request.GetNewFolderPath());
}
