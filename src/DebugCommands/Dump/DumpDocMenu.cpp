// What the menus of the object browser do.
#include "DebugCommands/Dump/BodyBrowserDlg.h"
#include "DebugCommands/Dump/DeleteNodeRequest.h"
#include "DebugCommands/Dump/DumpDocDlg.h"
#include "DebugCommands/Dump/Resources.h"
#include "JAx/ProcessCreator.h"
#include "JAx/Util.h"
#include "MFC/Menu.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VO/SceneView.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/DCM2Solver.h"
#include "ky/Util.h"

namespace {
// Puts the name into the folder of the debug file; the name of that file itself is dropped.
std::wstring GetDumpFile(const std::wstring& name)
{
    return FromPath(ToPath(KYxUtil::GetDebugFile()).parent_path() / ToPath(name));
}

struct DumpedBodies
{
    // Without number and extension, which SaveBodies puts behind it.
    std::wstring fileName;
    std::vector<VYxBODY> bodies;
};

// Answers nothing for an object that is neither a body nor a body node, and ShowTreeMenu offers
// the body commands by that. A body without geometry gives a record with an empty list, so the
// commands are offered for it too.
std::optional<DumpedBodies> GetDumpedBodies(const TQuDumpRef& object)
{
    if (const TQuRef<KYxBody> body = object.As<KYxBody>())
        return DumpedBodies{L"KYxBody",
                            body->GetGeometry() ? std::vector{body->GetGeometry()} : std::vector<VYxBODY>()};
    if (const TQuRef<QIxBodyNode> node = object.As<QIxBodyNode>())
        return DumpedBodies{L"QIxBodyNode_Bodies", node->GetModelerBodies()};
    return {};
}

// The same ID names the text and the command, so what TrackPopupMenu returns can go straight to
// RunTreeCommand.
void AppendDumpCommand(CMenu& menu, UINT id)
{
    CString text;
    text.LoadString(id);
    menu.AppendMenu(MF_STRING, id, text);
}

// An empty menu gets no separator, so the first group has no line above it. The fold expression
// appends the commands in the order of the arguments.
template <class... Ids> void AppendDumpGroup(CMenu& menu, Ids... ids)
{
    if (menu.GetMenuItemCount() > 0)
        menu.AppendMenu(MF_SEPARATOR);
    (AppendDumpCommand(menu, ids), ...);
}
} // namespace

void QVxDumpDocDlg::OnContextMenu(CWnd* window, CPoint screen)
{
    if (window == &m_tree) {
        ShowTreeMenu(screen);
    } else if (window == &m_predecessors || window == &m_successors) {
        const QVxDumpDocListBox& list = window == &m_predecessors ? m_predecessors : m_successors;
        CMenu menu;
        menu.CreatePopupMenu();
        AppendDumpCommand(menu, IDS_DUMP_COPY);
        // With TPM_RETURNCMD the call answers the chosen ID instead of sending a command, and 0
        // when the menu is dismissed. There is one command, so a result other than 0 means
        // copying.
        if (menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY | TPM_RIGHTBUTTON, screen.x, screen.y, this))
            list.CopyItemText(list.GetCurSel());
    } else {
        QVxSplitDlg::OnContextMenu(window, screen);
    }
}

// Offers only what suits the object of the row. RunTreeCommand relies on these checks: it saves
// bodies, casts to the solver and resets the graph without testing again, so a condition that is
// loosened here has to be tested there.
void QVxDumpDocDlg::ShowTreeMenu(CPoint screen)
{
    // With several rows selected, or none, the item is null. GetObject then finds no object and no
    // menu appears.
    const HTREEITEM item = m_tree.GetSelSet().size() == 1 ? m_tree.GetPrimaryItem() : nullptr;
    const TQuDumpRef object = m_tree.GetObject(item);
    if (!object)
        return;
    const TQuRef<KYxNode> node = object.As<KYxNode>();
    const bool isNode = bool(node), isFragment = bool(object.As<KYxFragment>());
    CMenu menu;
    menu.CreatePopupMenu();
    AppendDumpGroup(menu, IDS_DUMP_COPY, IDS_DUMP_COPY_WITH_CHILDREN);
    if (GetDumpedBodies(object))
        AppendDumpGroup(menu, IDS_BODY_BROWSER_SAVE, IDS_DUMP_BROWSE_BODY);
    if (dynamic_cast<const KYxDCM2Solver*>(object.get()))
        AppendDumpGroup(menu, IDS_DUMP_SOLVER);
    // A node that belongs to no fragment gets no graph commands.
    if (node && node->GetFragment())
        AppendDumpGroup(menu, IDS_DUMP_GRAPH_NODE, IDS_DUMP_GRAPH_CONNECTIONS);
    else if (isFragment)
        AppendDumpGroup(menu, IDS_DUMP_GRAPH_FRAGMENT);
    // The manager exists only after the first graph command, so the pointer is tested before it is
    // asked. The command joins the group above it without a separator.
    if ((isNode || isFragment) && m_graph && m_graph->IsGraphShown())
        AppendDumpCommand(menu, IDS_DUMP_RESET_GRAPH);
    AppendDumpGroup(menu, IDS_BODY_BROWSER_EXPAND, IDS_BODY_BROWSER_COLLAPSE);
    if (isNode)
        AppendDumpGroup(menu, IDS_DUMP_DELETE, IDS_DUMP_SELECT_IN_VIEW);
    AppendDumpCommand(menu, IDS_DUMP_CLEAR_VIEW);
    RunTreeCommand(menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY | TPM_RIGHTBUTTON, screen.x, screen.y, this), item);
}

void QVxDumpDocDlg::RunTreeCommand(UINT id, HTREEITEM item)
{
    const TQuDumpRef object = m_tree.GetObject(item);
    const TQuRef<KYxNode> node = object.As<KYxNode>();
    switch (id) {
    case IDS_DUMP_COPY:
    case IDS_DUMP_COPY_WITH_CHILDREN:
        return m_tree.CopyItemText(item, id == IDS_DUMP_COPY_WITH_CHILDREN);
    case IDS_BODY_BROWSER_SAVE:
        return SaveBodies(object);
    case IDS_DUMP_BROWSE_BODY:
        return ShowDebugBodyBrowser(object.get());
    case IDS_DUMP_SOLVER:
        return SaveSolver(object);
    case IDS_DUMP_GRAPH_NODE:
        return CreateGraphManager().ShowNode(node);
    case IDS_DUMP_GRAPH_CONNECTIONS:
        return CreateGraphManager().ShowNodeWithAllConnections(node);
    case IDS_DUMP_GRAPH_FRAGMENT:
        return CreateGraphManager().ShowFragment(object.As<KYxFragment>());
    case IDS_DUMP_RESET_GRAPH:
        return ResetGraph();
    case IDS_BODY_BROWSER_EXPAND:
    case IDS_BODY_BROWSER_COLLAPSE:
        // Opening goes down the whole branch and fills the rows that still hold a placeholder,
        // which takes time for a large one.
        m_tree.ExpandRow(item, id == IDS_BODY_BROWSER_EXPAND, true);
        return m_tree.SelectOnly(item);
    case IDS_DUMP_DELETE:
        return DeleteNode(item);
    case IDS_DUMP_SELECT_IN_VIEW:
        return SelectInView(item);
    case IDS_DUMP_CLEAR_VIEW:
        if (const VOxSceneView* view = m_selectManager.GetView())
            view->GetDocument()->GetPreSelectionSet()->RemoveAll();
    }
}

// --- Files -----------------------------------------------------------------------------------------------------------

void QVxDumpDocDlg::SaveBodies(const TQuDumpRef& object)
{
    // Dereferenced without a test, because the menu offers saving only when there is a record.
    const DumpedBodies dumped = *GetDumpedBodies(object);
    std::wstring saved = L"Saved Files:\n", failed;
    for (size_t i = 0; i < dumped.bodies.size(); ++i) {
        // Only several bodies are numbered, from 1: a single one goes to KYxBody.vkt, two of a
        // node go to QIxBodyNode_Bodies_1.vkt and QIxBodyNode_Bodies_2.vkt.
        const std::wstring number = dumped.bodies.size() > 1 ? L"_" + std::to_wstring(i + 1) : std::wstring();
        const std::wstring file = GetDumpFile(dumped.fileName + number + L".vkt");
        std::wstring written;
        // Each body is saved by a call of its own, so the message can name the files one by one.
        // When `written` is still empty afterwards, the file counts as failed.
        KYxUtil::SaveBodies({dumped.bodies[i]}, file, written);
        (written.empty() ? failed : saved) += file + L"\n";
    }
    MessageBox(failed.empty() ? saved : saved + L"Problem to save file:\n" + failed, L"Save SAT bodies");
}

void QVxDumpDocDlg::SaveSolver(const TQuDumpRef& object)
{
    const std::wstring file = GetDumpFile(L"dcmdebug.xmt");
    // The static cast holds because ShowTreeMenu has found the type with a dynamic_cast before it
    // offered the command.
    const bool isSaved = static_cast<const KYxDCM2Solver&>(*object).Dump_XMT(file);
    MessageBox((isSaved ? L"Saved File:\n" : L"Problem to save file:\n") + file, L"Dump DCM Solver");
    const std::wstring folder = JAxUtil::GetEnvVar("_DCM");
    // The analysis program is started only when the file was written and _DCM names a folder. Both
    // paths stand in quotes, as there may be blanks in them.
    if (isSaved && !folder.empty())
        JAxProcessCreator(L"\"" + folder + L"\\applications\\dcm2_analyse\\annt14.exe\" \"" + file + L"\"",
                          JAxProcessCreator::NewConsole);
}

// --- Graphs ----------------------------------------------------------------------------------------------------------

QVxDumpDocGraphManager& QVxDumpDocDlg::CreateGraphManager()
{
    // Made at the first graph command. The manager gets the addresses of the dialog's own records,
    // not copies, so these must stay in place as long as it lives.
    if (!m_graph)
        m_graph = std::make_unique<QVxDumpDocGraphManager>(&m_graphOptions, &m_nodeFilters);
    return *m_graph;
}

void QVxDumpDocDlg::ResetGraph()
{
    // The manager has to exist here, which the menu has checked. It is dropped after its reset, so
    // the next graph command makes a new one and IDS_DUMP_RESET_GRAPH isn't offered until then.
    m_graph->Reset();
    m_graph.reset();
}

// --- The model -------------------------------------------------------------------------------------------------------

// Its row goes. What held it is selected then, and open.
void QVxDumpDocDlg::DeleteNode(HTREEITEM item)
{
    // Asked before the deletion, as the row may be gone afterwards.
    const HTREEITEM parent = m_tree.GetParentItem(item);
    const TQuRef<KYxNode> node = m_tree.GetObject(item).As<KYxNode>();
    m_tree.UnselectAllItems();
    GetShownDocument()->ProcessChangeRequest(*MakeCounted<QVxDeleteNodeRequest>(node));
    OnModelChanged();
    m_tree.SelectOnly(node ? item : parent);
}

void QVxDumpDocDlg::SelectInView(HTREEITEM item)
{
    const VOxSceneView* view = m_selectManager.GetView();
    // Without a view, or when the row yields no selection, nothing happens. The selection joins
    // what is already pre-selected; IDS_DUMP_CLEAR_VIEW empties the set.
    if (const SmartPtr<ZOxSelection> selection = view ? m_selectManager.MakeSelection(item) : nullptr)
        view->GetDocument()->GetPreSelectionSet()->Add(selection);
}
