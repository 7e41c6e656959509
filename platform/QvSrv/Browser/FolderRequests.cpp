/*
 * Turns edits of the browser's folders into recordable change requests. The constructors reduce
 * browser entries to the nodes behind them, ExchangeArguments passes nodes and places under fixed
 * names, and _Execute checks that they still belong to the document before KYxBrowserOrder does
 * the work. The request for a new folder also keeps the node that was created, from which
 * GetNewFolderPath finds the entry afterwards.
 */
#include "QvSrv/Browser/FolderRequests.h"

#include "QvSrv/Browser/Resources.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxQExFolderRequest, ZOxChangeRequest, L"NewBrowserFolder")
IMPLEMENT_CHANGE_REQUEST(QVxQExDeleteFolderRequest, ZOxChangeRequest, L"DeleteBrowserFolders")
IMPLEMENT_CHANGE_REQUEST(QVxQExReorderRequest, ZOxChangeRequest, L"MoveInBrowser")

namespace {
TQuRef<KYxNode> NodeOf(const TQuRef<QExEntry>& entry)
{
    // A missing entry, or one whose object is no KYxNode, becomes null. AreAllOf refuses null
    // later, so such an entry makes the whole request fail instead of being dropped.
    return entry ? TQuRefCast<KYxNode>(entry->GetObject()) : nullptr;
}

void ExchangePlace(ZOxRequestArguments& arguments, KYxBrowserPlace& place)
{
    // Both requests that have a place use these names, so they must stay the same for reading and
    // writing.
    arguments(L"Beside", place.neighbour);
    arguments(L"Side", place.side);
}

// A transcript may name what isn't there any more.
bool AreAllOf(const std::vector<TQuRef<KYxNode>>& nodes, const ZOxSceneDoc& document)
{
    // An empty list passes; a null node or one from another document's database fails.
    return std::ranges::all_of(
        nodes, [&](const TQuRef<KYxNode>& node) { return node && TQu::DatabaseOf(node) == &document.GetTQuDb(); });
}
} // namespace

// --- New folders -----------------------------------------------------------------------------------------------------

QVxQExFolderRequest::QVxQExFolderRequest() : IQVxFolderRequest(MSG_QV_NEW_FOLDER, TQU_CHANGES_MODEL) {}

QVxQExFolderRequest::QVxQExFolderRequest(const QExAbsPath& place, const std::wstring& name) : QVxQExFolderRequest()
{
    m_name = name;
    m_parent = place;
    // Three cases: a folder of the user takes the new one inside and stays the parent; an entry
    // that can be in a folder gets it behind itself; for others m_place keeps its default.
    const TQuRef<KYxNode> selected = NodeOf(place.Entry());
    if (TQuRefCast<KYxUserBrowserFolder>(selected)) {
        m_place = {selected, KYxBrowserPlace::Inside};
    } else if (KYxBrowserUtil::CanBeInFolder(selected)) {
        m_place = {selected, KYxBrowserPlace::Behind};
        // The new folder becomes a sibling of the selected entry, so the parent is one step up.
        m_parent.Pop();
    } else { // beside it there is no place for the user's folders
        // Goes up to the nearest component instance. The size is tested first, so the last
        // remaining entry is never popped, whatever it is.
        while (m_parent.GetEntries().size() > 1 && !TQuRefCast<KYxComponentInstance>(m_parent.Entry()->GetObject()))
            m_parent.Pop();
    }
}

QVxQExFolderRequest::QVxQExFolderRequest(const QExAbsPath& parent, const std::vector<TQuRef<QExEntry>>& entries,
                                         const std::wstring& name)
    : QVxQExFolderRequest()
{
    m_name = name;
    m_parent = parent;
    // m_place stays at its default here, because gathering takes no place.
    std::ranges::transform(entries, std::back_inserter(m_nodes), NodeOf);
}

void QVxQExFolderRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // m_parent is not exchanged: _Execute does without it, and only GetNewFolderPath reads it.
    ExchangePlace(arguments, m_place);
    arguments(L"Entries", m_nodes);
    arguments(L"Name", m_name);
}

JAxResult QVxQExFolderRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    // The neighbour may be null here, which is the case without a place beside the selection, so
    // it is checked only when set.
    if (!component || !AreAllOf(m_nodes, *document) || (m_place.neighbour && !AreAllOf({m_place.neighbour}, *document)))
        return JAxResult(MSG_QV_OBJECT_GONE);
    return m_nodes.empty() ? KYxBrowserOrder::NewFolder(component, m_place, m_name, m_created)
                           : KYxBrowserOrder::GatherInFolder(m_nodes, m_name, m_created);
}

QExAbsPath QVxQExFolderRequest::GetNewFolderPath() const
{
    // Searches only the direct children of the parent. The result is an empty path before
    // execution, or while no child entry stands for the created folder.
    if (m_created && m_parent.IsValid())
        for (const TQuRef<QExEntry>& entry : m_parent.Entry()->GetChildren())
            if (entry && entry->GetObject() == m_created) {
                QExAbsPath path = m_parent;
                path.Push(entry);
                return path;
            }
    return {};
}

// --- Other changes ---------------------------------------------------------------------------------------------------

QVxQExDeleteFolderRequest::QVxQExDeleteFolderRequest(const std::vector<QExAbsPath>& folders)
    : ZOxChangeRequest(MSG_QV_DELETE_FOLDERS, TQU_CHANGES_MODEL)
{
    for (const QExAbsPath& folder : folders)
        m_folders.push_back(NodeOf(folder.Entry()));
}

void QVxQExDeleteFolderRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Folders", m_folders);
}

JAxResult QVxQExDeleteFolderRequest::_Execute(ZOxSceneDoc* document)
{
    // All are checked before the first is deleted, so a missing node leaves every folder in place.
    if (!AreAllOf(m_folders, *document))
        return JAxResult(MSG_QV_OBJECT_GONE);
    // Nodes that are no folders of the user are passed over without an error.
    for (const TQuRef<KYxNode>& each : m_folders)
        if (const auto folder = TQuRefCast<KYxUserBrowserFolder>(each))
            KYxBrowserOrder::DeleteFolder(folder);
    return {};
}

QVxQExReorderRequest::QVxQExReorderRequest(std::vector<TQuRef<KYxNode>> nodes, KYxBrowserPlace place)
    : ZOxChangeRequest(MSG_QV_MOVE_ENTRIES, TQU_CHANGES_MODEL), m_nodes(std::move(nodes)), m_place(std::move(place))
{
}

void QVxQExReorderRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Entries", m_nodes);
    ExchangePlace(arguments, m_place);
}

JAxResult QVxQExReorderRequest::_Execute(ZOxSceneDoc* document)
{
    // Unlike for a new folder, the neighbour is required: a null one fails the check.
    if (!AreAllOf(m_nodes, *document) || !AreAllOf({m_place.neighbour}, *document))
        return JAxResult(MSG_QV_OBJECT_GONE);
    return KYxBrowserOrder::Move(m_nodes, m_place);
}
