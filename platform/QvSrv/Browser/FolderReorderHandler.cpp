/*
 * Decides which dragged entries can move and to where, and makes the request for it.
 * GetReorderHandler tests the document and the entries, CanDrop a particular target, and
 * MakeRequest tests nothing, so CanDrop must have agreed before. The handler keeps no state
 * between these calls. Whether the entries lie in the place being edited is left to Admits, which
 * GetReorderHandler doesn't call.
 */
#include "QvSrv/Browser/FolderReorderHandler.h"

#include "QvSrv/Browser/BrowserFolderUtil.h"
#include "QvSrv/Browser/FolderRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Browser/BrowserUtil.h"

namespace {
// Null if there is no entry, or if its object isn't a node.
TQuRef<KYxNode> NodeAt(const QExAbsPath& path)
{
    return path.Entry() ? TQuRefCast<KYxNode>(path.Entry()->GetObject()) : nullptr;
}

std::vector<TQuRef<KYxNode>> NodesAt(const std::vector<QExAbsPath>& paths)
{
    std::vector<TQuRef<KYxNode>> nodes;
    std::ranges::transform(paths, std::back_inserter(nodes), NodeAt);
    return nodes;
}

// A component stands in several places, and only that one is edited.
bool AreTogether(const QExAbsPath& one, const QExAbsPath& other)
{
    const auto inComponent = [](const QExAbsPath& path) {
        // Takes off the entry itself and the user folders right above it, but keeps the root.
        // Assembly, Sub, Folder, Step comes down to Assembly, Sub, and so does a step directly in
        // Sub, so the two are together. The same component at another place has another path.
        size_t length = path.GetEntries().size() - 1;
        while (length > 1 && TQuRefCast<KYxUserBrowserFolder>(path.GetEntries()[length - 1]->GetObject()))
            --length;
        return std::vector(path.GetEntries().begin(), path.GetEntries().begin() + length);
    };
    return one.IsValid() && other.IsValid() && inComponent(one) == inComponent(other);
}
} // namespace

bool QVxFolderReorderHandler::AdmitsDocument(const ZOxSceneDoc* document) const
{
    return document && document == KAxDocUtil::GetActiveServerDocument();
}

bool QVxFolderReorderHandler::AdmitsPaths(const std::vector<QExAbsPath>& paths) const
{
    // The test for an empty list is needed because all_of is true for one.
    return !paths.empty() && std::ranges::all_of(NodesAt(paths), KYxBrowserUtil::CanBeInFolder);
}

bool QVxFolderReorderHandler::Admits(const ZOxSceneDoc* document, const std::vector<QExAbsPath>& paths) const
{
    return std::ranges::all_of(
        paths, [&](const QExAbsPath& path) { return SrvQVxBrowserFolderUtil::IsEditedIn(document, path); });
}

bool QVxFolderReorderHandler::CanDrop(const std::vector<QExAbsPath>& paths, const QExAbsPath& target,
                                      KYxBrowserPlace::ESide side) const
{
    // The paths are compared first, as nodes alone don't tell at which place a component was
    // dragged. The order of the browser then judges the move itself.
    return std::ranges::all_of(paths, [&](const QExAbsPath& path) { return AreTogether(path, target); }) &&
           KYxBrowserOrder::CheckMove(NodesAt(paths), {NodeAt(target), side}).IsOk();
}

ZOxProcessChangeRequestInfo QVxFolderReorderHandler::MakeRequest(ZOxSceneDoc* document,
                                                                 const std::vector<QExAbsPath>& paths,
                                                                 const QExAbsPath& target,
                                                                 KYxBrowserPlace::ESide side) const
{
    // The request gets nodes and a side, not browser paths.
    return {MakeCounted<QVxQExReorderRequest>(NodesAt(paths), KYxBrowserPlace{NodeAt(target), side}), document};
}

std::unique_ptr<QVxFolderReorderHandler> QVxReorderUtil::GetReorderHandler(const ZOxSceneDoc* document,
                                                                           const std::vector<QExAbsPath>& paths)
{
    auto handler = std::make_unique<QVxFolderReorderHandler>();
    return handler->AdmitsDocument(document) && handler->AdmitsPaths(paths) ? std::move(handler) : nullptr;
}
