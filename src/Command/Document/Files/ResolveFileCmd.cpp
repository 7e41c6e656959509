/*
 * Lets the user select one entry and then has the document look for its lost files. The selector
 * fills a shared selection set; when it finishes, the command state gives the command a request or
 * null, and the command carries it out only when it terminates. The menu entries are offered only
 * while something is lost.
 */
#include "Command/Document/Files/ResolveFileCmd.h"

#include "Command/Document/Files/Resources.h"
#include "Command/Navigation/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "VO/ZoomSceneUtil.h"
#include "ZOSrv/AppearancePictures.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"
#include "ZrkYU/EventTarget.h"

namespace {
constexpr wchar_t kFilesToResolve[] = L"QVxResolveFileSelectionSet";
}

// --- The picking step ------------------------------------------------------------------------------------------------

QVxResolveFileSelState::QVxResolveFileSelState(const SmartPtr<ZOxSelectionSet>& selectionSet)
    : QVxSelectorState(selectionSet, nullptr, AutoCtrl | UsePreSelection)
{
    // The base class gets the address of a member, so the filter lives as long as the state.
    SetFilter(&m_filter);
}

UINT QVxResolveFileSelState::GetStatusText() const
{
    return MSG_SELECT_ROOT_ENTRY;
}

SmartPtr<ZOxSelectionSet> QVxResolveFileSelState::GetPreSelectionSet() const
{
    // The entries go into a new set, so the user's own preselection isn't altered.
    const auto converted = MakeCounted<ZOxSelectionSet>();
    converted->SetSelections(QVxBrowserFolderUtil::BuildNonFolderSelections(QVxSelectorState::GetPreSelectionSet()));
    return converted;
}

YUxTargetStatus QVxResolveFileSelState::OnAccept(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    return GetSelectionSet()->GetCount() == 1 ? yux::kDone : yux::kContinue;
}

bool QVxResolveFileSelState::IsFinished() const
{
    return QVxSelectorState::IsFinished() && GetSelectionSet()->GetCount() == 1;
}

// --- The command -----------------------------------------------------------------------------------------------------

YUxEventTarget* QVxResolveFileCmdState::OnActivate()
{
    // The command state and the selector share this set, so OnChildFinished can read what was
    // picked.
    m_selectionSet = GetSelectionSetMgr()->Add(kFilesToResolve);
    m_selector = std::make_unique<QVxResolveFileSelState>(m_selectionSet);
    return nullptr;
}

void QVxResolveFileCmdState::OnChildFinished(ZOxState*, int64_t reason)
{
    // Folders are resolved once more: one picked folder with two entries counts as 1 in the
    // selector but as 2 here, and leads to no request.
    const bool isOne =
        reason == yux::kDone && QVxBrowserFolderUtil::BuildNonFolderSelections(m_selectionSet).size() == 1;
    m_command->SetRequest(isOne ? MakeCounted<QVxResolveFileRequest>() : nullptr);
}

void QVxResolveFileCmdState::OnTerminate(int64_t)
{
    // The selector uses the set and therefore goes first. OnActivate must have run, as the set is
    // dereferenced here.
    m_selector.reset();
    GetSelectionSetMgr()->Remove(kFilesToResolve);
    m_selectionSet->RemoveAll();
    m_selectionSet = nullptr;
}

IMPLEMENT_DYNAMIC(QVxResolveFileCmd, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxResolveFileCmd, ZOxDocStateCmd)
ON_COMMAND(ID_RESOLVE_FILE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_RESOLVE_FILE, OnUpdate)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

ZOxSelectionFilter* QVxResolveFileCmd::GetSelectionFilter()
{
    return m_state.GetDlgState() ? m_state.GetDlgState()->GetFilter() : nullptr;
}

void QVxResolveFileCmd::OnTerminate(int64_t reason)
{
    // Any other reason leaves the document untouched.
    if (reason != 0)
        return;
    // The member is emptied before the request runs, so it can't be carried out twice. Closing and
    // updating below happen without a request, too.
    if (const SmartPtr<QVxResolveFileRequest> request = std::exchange(m_request, nullptr))
        VOxZoomSceneUtil::FitFirstModel(*GetDocument(),
                                        [&] { KAxDocUtil::GetActiveServerDocument()->ProcessChangeRequest(*request); });
    KAxDocUtil::CloseUnreferencedDocuments();
    KAxDocUtil::UpdateViews();
}

static bool HasLostFile(ZOxSceneDoc* document)
{
    // Without a document or a representation nothing counts as lost; otherwise one unresolved
    // reference, lost file or lost appearance picture is enough.
    const YAZxRep* rep = document ? document->GetYAZxRep() : nullptr;
    return rep &&
           (!rep->RefdFilesResolved(YAZxReference::Component | YAZxReference::Source) ||
            !ZOxDocManager::GetLostFiles(*document).empty() || !ZOxAppearancePictures::FindLost(*document).empty());
}

void QVxResolveFileCmd::OnUpdate(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    // Only ever disables, so a refusal by the base class's update stays in force.
    if (!HasLostFile(KAxDocUtil::GetServerDocument(GetDocument())))
        ui->Enable(FALSE);
}

int QVxResolveFileCmd::OnExtendContextMenu(void* extender)
{
    // The cast is unchecked: the event has to pass a ZOxCtxMenuExtender.
    const auto& context = *static_cast<ZOxCtxMenuExtender*>(extender);
    const SmartPtr<ZOxSelectionSet>& selected = context.GetSelectionSet();
    if (!selected || selected->GetCount() != 1)
        return 0;
    ZOxSceneDoc* const document = KAxDocUtil::GetServerDocument(GetDocument());
    const auto whole = DynamicCast<QVxDocSelection>(selected->GetFirst()); // also where it is edited in an assembly
    // A selected component of another document gets no entries, even when files are lost here.
    if (whole && whole->GetSceneDoc() == document && HasLostFile(document)) {
        context.GetMenuContext()->AppendMenuResource(IDM_VIEW_SECTION);
        context.GetMenuContext()->AppendMenuResource(IDM_RESOLVE_FILE);
    }
    return 0;
}
