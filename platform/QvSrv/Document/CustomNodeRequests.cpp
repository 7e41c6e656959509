/*
 * Deletes or renames an entry of the model browser, which a request holds both as a reference and
 * as a list of labels. A request made from an entry takes the labels from its path, and the
 * transcript carries only these. ValidateInputs must run before _Execute, because it finds the
 * entry from the labels when there is no reference yet.
 */
#include "QvSrv/Document/CustomNodeRequests.h"

#include "QE/DocManager.h"
#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxDeleteCustomNodeRequest, ZOxChangeRequest, L"DeleteBrowserNode")
IMPLEMENT_CHANGE_REQUEST(QVxRenameCustomNodeRequest, ZOxChangeRequest, L"RenameBrowserNode")

namespace {
TQuRef<QExExternalEntry> Find(const ZOxSceneDoc& document, const std::vector<std::wstring>& labels)
{
    const QExDocManager* browser = QExDocManager::Of(document.GetTQuDb());
    TQuRef<QExEntry> entry = browser ? browser->GetRoot() : nullptr;
    // Each label leads one level down from the root. Among children with equal labels the first
    // one wins, and a label that is not found ends the search with nothing.
    for (const std::wstring& label : labels) {
        if (!entry)
            break;
        const auto& children = entry->GetChildren();
        const auto found = std::ranges::find_if(
            children, [&](const TQuRef<QExEntry>& child) { return child && child->GetLabel() == label; });
        entry = found == children.end() ? nullptr : *found;
    }
    return TQuRefCast<QExExternalEntry>(entry);
}
} // namespace

QVxCustomNodeRequest::QVxCustomNodeRequest(uint32_t identity, const TQuRef<QExExternalEntry>& entry)
    : ZOxChangeRequest(identity, TQU_CHANGES_MODEL), m_entry(entry)
{
    if (!entry)
        return;
    const std::vector<TQuRef<QExEntry>> path = entry->BuildPaths().front().GetEntries();
    // Place 0 is the root, where Find starts, so it gets no label. These labels are not updated by
    // a rename, so they still lead to the entry as it was before the step.
    for (size_t i = 1; i < path.size(); ++i)
        m_labels.push_back(path[i]->GetLabel());
}

void QVxCustomNodeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Entry", m_labels,
                   [&](std::wstring& label, const std::wstring& number) { arguments(L"Entry" + number, label); });
}

JAxResult QVxCustomNodeRequest::ValidateInputs(ZOxSceneDoc* document)
{
    if (!m_entry)
        m_entry = Find(*document, m_labels);
    return m_entry ? JAxResult::Ok() : JAxResult(MSG_QV_OBJECT_GONE);
}

QVxDeleteCustomNodeRequest::QVxDeleteCustomNodeRequest(const TQuRef<QExExternalEntry>& entry)
    : QVxCustomNodeRequest(MSG_QV_DELETE, entry)
{
}

JAxResult QVxDeleteCustomNodeRequest::_Execute(ZOxSceneDoc*)
{
    const TQuRef<QExEntry> entry = GetEntry();
    // An entry can hang in several places and must leave each parent before it is deleted. In a
    // path of root, group and entry the count is 3, and the parent is at place 1; a path of one
    // has no parent.
    for (const QExAbsPath& path : entry->BuildPaths())
        if (const size_t count = path.GetEntries().size(); count > 1)
            path.GetEntries()[count - 2]->RemoveChild(entry);
    TQuRefDeleteTarget(entry);
    return {};
}

QVxRenameCustomNodeRequest::QVxRenameCustomNodeRequest(const TQuRef<QExExternalEntry>& entry, const std::wstring& name)
    : QVxCustomNodeRequest(MSG_QV_RENAME, entry), m_name(name)
{
}

void QVxRenameCustomNodeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxCustomNodeRequest::ExchangeArguments(arguments);
    arguments(L"Name", m_name);
}

JAxResult QVxRenameCustomNodeRequest::_Execute(ZOxSceneDoc*)
{
    GetEntry()->SetLabel(m_name);
    return {};
}
