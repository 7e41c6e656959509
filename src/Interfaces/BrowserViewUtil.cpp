/*
 * Marks the model states in a document's browser with the scope an edit has for them, and hands
 * the expand and collapse questions on to QVxBrowserFolderUtil. UpdateEditScopeButtons finds the
 * browser view and the path of the model states folder, sets a scope on the folder, then on the
 * states below it. The helpers decide whether states can be chosen at all and what an edit does to
 * one entry. A single path is extended and shortened along the way, so each push needs its pop.
 */
#include "Interfaces/BrowserViewUtil.h"

#include "JAx/Util.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "QvSrv/Document/LODUtil.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"

namespace {
using enum ZOxBrowserView::EEditScope;

// The table must exist before its status is read, so the order of the tests matters. A read-only
// session rules the choice out even if the table is editable.
bool CanChooseStates(const ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::FindDeselTable(document);
    return table && table->GetStatus() & KYxDeselTable::kIsEditable &&
           QVxLODUtil::IsModelStateOperationSupport(document) && !JAxUtil::IsZedadaroRO();
}

bool IsSubstitute(const ZOxSceneDoc& document, const QVxModelStateEntry& entry)
{
    // An entry whose representation isn't found counts as no substitute, so it still gets a scope.
    const YAZxRep* rep = document.GetYAZxRep()->Document()->RepByID(entry.GetRepID());
    return rep && rep->IsSubstituteRep();
}

ZOxBrowserView::EEditScope GetScopeOfEntry(const ZOxSceneDoc& document, const QVxModelStateEntry& entry)
{
    // Tested first: the active state is shown as active whatever the edit scope is.
    if (entry.IsActive())
        return StateIsActive;
    const YAZxScopeEdit::EScope scope = YAZxScopeEdit::GetEditScope(document);
    const std::vector<uint32_t> members = YAZxScopeEdit::GetMultiEditMembers(document);
    // With SomeStates and members {3, 7}, the entry of representation 7 gets StateChanges and that
    // of 5 gets StateStays.
    const bool isChanged = scope == YAZxScopeEdit::AllStates ||
                           (scope == YAZxScopeEdit::SomeStates && std::ranges::count(members, entry.GetRepID()) > 0);
    return isChanged ? StateChanges : StateStays;
}
} // namespace

bool QVxQOxBrowserViewUtil::UpdateEditScopeButtons(ZOxSceneDoc* document)
{
    ZOxBrowserView* view = QVxBrowserFolderUtil::GetBrowserView(document);
    const QExDocManager* browser = view ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    if (!browser)
        return false;
    QExAbsPath path =
        QExBrowserUtil::GetChildrenPathByType(QExAbsPath({browser->GetRoot()}), QVxModelStatesFolderEntry::_GetMeta());
    if (path.IsEmpty())
        return false;

    const bool isAvailable = CanChooseStates(document);
    const YAZxScopeEdit::EScope scope = YAZxScopeEdit::GetEditScope(*document);
    view->SetNodeEditScope(path, !isAvailable                          ? NoEditScope
                                 : scope == YAZxScopeEdit::ActiveState ? ChangesActiveState
                                 : scope == YAZxScopeEdit::SomeStates  ? ChangesSomeStates
                                                                       : ChangesAllStates);
    // Expects the path to end at the parent of the entry, and leaves it so.
    const auto show = [&](const TQuRef<QExEntry>& entry) {
        const auto state = TQuRefCast<QVxModelStateEntry>(entry);
        if (!state || IsSubstitute(*document, *state))
            return;
        path.Push(entry);
        view->SetNodeEditScope(path, isAvailable ? GetScopeOfEntry(*document, *state) : NoEditScope);
        path.Pop();
    };
    // Runs over a copy of the children, so a change of the list while scopes are set can't upset
    // the loop.
    for (const TQuRef<QExEntry>& entry : std::vector(path.Entry()->GetChildren())) {
        if (!TQuRefCast<QVxModelStateEntry>(entry))
            continue;
        // A substitute gets no scope here, but its children are still visited.
        show(entry);
        path.Push(entry);
        for (const TQuRef<QExEntry>& nested : std::vector(entry->GetChildren()))
            show(nested);
        path.Pop();
    }
    // True also when the states can't be chosen: the scopes were then set to NoEditScope.
    return true;
}

void QVxQOxBrowserViewUtil::ExpandModelStateBrowserEntry(ZOxSceneDoc* from, ZOxSceneDoc* to, bool keepsChildStates)
{
    QVxBrowserFolderUtil::ExpandModelStateBrowserEntry(from, to, keepsChildStates);
}

void QVxQOxBrowserViewUtil::ExpandPluvoBrowserEntry(ZOxSceneDoc* document)
{
    QVxBrowserFolderUtil::ExpandPluvoBrowserEntry(document);
}

bool QVxQOxBrowserViewUtil::IsPluvoBrowserEntryExpanded(ZOxSceneDoc* document)
{
    return QVxBrowserFolderUtil::IsPluvoBrowserEntryExpanded(document);
}
