/*
 * Shows the recorded operations as a tree that follows the recording while the window is open. The
 * command opens one window at a time, known through s_openTrace, which also leads the static
 * callback to it. OnInitDialog raises the limit of recorded operations, fills the tree and then
 * sets the callback; PostNcDestroy undoes this. On each callback OnTraceChanged keeps the leading
 * top items that are final and has AddOperations build the rest anew.
 */
#include "DebugCommands/States/TraceDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/States/Resources.h"
#include "ZOUI/Files/FileDialog.h"

namespace {
DebugYAZxTraceDlg* s_openTrace = nullptr;
const QVxDebugTool<QVxDebugYAZxTraceCommand> s_trace(28);
} // namespace

BEGIN_MESSAGE_MAP(QVxDebugYAZxTraceCommand, ZOxDocCmd)
ON_COMMAND(ID_STATE_TRACE, OnCommand)
END_MESSAGE_MAP()

void QVxDebugYAZxTraceCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    if (s_openTrace) {
        s_openTrace->SetFocus();
        return;
    }
    auto* const dialog = new DebugYAZxTraceDlg; // deletes itself with its window
    dialog->Create(IDD_STATE_TRACE);
    dialog->ShowWindow(SW_SHOW);
}

BEGIN_MESSAGE_MAP(DebugYAZxTraceDlg, QVxDebugWindow)
ON_NOTIFY(TVN_DELETEITEM, IDC_TRACE_TREE, OnItemDeleted)
ON_BN_CLICKED(IDC_TRACE_CLEAR, OnClear)
ON_BN_CLICKED(IDC_TRACE_SAVE, OnSaveXml)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

DebugYAZxTraceDlg::DebugYAZxTraceDlg()
{
    s_openTrace = this;
}

void DebugYAZxTraceDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugWindow::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_TRACE_TREE, m_tree);
}

BOOL DebugYAZxTraceDlg::OnInitDialog()
{
    CRect window;
    GetWindowRect(&window);
    m_smallest = window.Size();
    // Attaches m_tree to its control by way of DoDataExchange, so FillTree can't run before it.
    const BOOL result = QVxDebugWindow::OnInitDialog();
    // Everything is always recorded here.
    GetDlgItem(IDC_TRACE_PAUSE)->EnableWindow(FALSE);
    GetDlgItem(IDC_TRACE_DETAILS)->EnableWindow(FALSE);
    CheckDlgButton(IDC_TRACE_ACTIVE, BST_CHECKED);
    m_savedMaximum = YAZxTraceUtil::GetMaximumOperations();
    YAZxTraceUtil::SetMaximumOperations(UINT32_MAX);
    FillTree();
    // Set last, since OnTraceChanged needs the root item and the count that FillTree leaves
    // behind.
    YAZxTraceUtil::SetTraceToolCallback(TraceToolCallback);
    return result;
}

void DebugYAZxTraceDlg::PostNcDestroy()
{
    // The callback goes before the pointer it uses. The base class is called last because the
    // object deletes itself with its window, and m_savedMaximum is needed until then.
    YAZxTraceUtil::SetTraceToolCallback(nullptr);
    YAZxTraceUtil::SetMaximumOperations(m_savedMaximum);
    s_openTrace = nullptr;
    QVxDebugWindow::PostNcDestroy();
}

// --- Operations ------------------------------------------------------------------------------------------------------

void DebugYAZxTraceDlg::FillTree()
{
    // OnItemDeleted empties m_records along with the tree.
    m_tree.DeleteAllItems();
    m_tree.InsertItem(L"YAZxOperations");
    AddOperations(0);
    m_tree.Expand(m_tree.GetRootItem(), TVE_EXPAND);
    m_shownCount = YAZxTraceUtil::Operations().size();
}

void DebugYAZxTraceDlg::AddOperations(size_t start)
{
    const std::vector<YAZxEventOperation>& operations = YAZxTraceUtil::Operations();
    // The stack holds the items that enclose the current place. For nestings 0, 1, 1, 0 the first
    // goes below the root, the next two below the first, and the last below the root again. The
    // root has no record and is never popped. The operation at start must be a top one, as its
    // enclosing items aren't looked up.
    std::vector<HTREEITEM> enclosing{m_tree.GetRootItem()};
    for (size_t i = start; i < operations.size(); ++i) {
        const uint32_t nesting = operations[i].Nesting();
        while (enclosing.size() > 1 && m_records.at(enclosing.back()).nesting >= nesting)
            enclosing.pop_back();
        const HTREEITEM item = m_tree.InsertItem(operations[i].CompositeText(), enclosing.back());
        m_records[item] = {nesting, i, operations[i].Finished()};
        enclosing.push_back(item);
    }
}

void DebugYAZxTraceDlg::TraceToolCallback()
{
    if (s_openTrace)
        s_openTrace->OnTraceChanged();
}

void DebugYAZxTraceDlg::OnTraceChanged()
{
    const std::vector<YAZxEventOperation>& operations = YAZxTraceUtil::Operations();
    const HTREEITEM root = m_tree.GetRootItem();
    HTREEITEM child = m_tree.GetChildItem(root);
    size_t start = child ? m_shownCount : 0;
    // An unfinished operation may still get others below it, so its item counts as wrong even if
    // the text is the same.
    const auto isRight = [&](HTREEITEM item) {
        const TraceItemData& record = m_records.at(item);
        return record.index < operations.size() && record.wasFinished &&
               m_tree.GetItemText(item) == operations[record.index].CompositeText();
    };
    while (child && isRight(child))
        child = m_tree.GetNextSiblingItem(child);
    // With top items at 0 and 5, the second unfinished, start becomes 5 and everything from there
    // is rebuilt. If all are right, only operations from m_shownCount on are added. The index is
    // read before the deletion takes the record away.
    if (child)
        start = m_records.at(child).index;
    while (child)
        m_tree.DeleteItem(std::exchange(child, m_tree.GetNextSiblingItem(child)));
    AddOperations(start);
    // A root without children can't be expanded, so this follows the first insertion. Otherwise it
    // stays as the user left it.
    if (start == 0)
        m_tree.Expand(root, TVE_EXPAND);
    m_shownCount = operations.size();
}

void DebugYAZxTraceDlg::OnItemDeleted(NMHDR* header, LRESULT*)
{
    m_records.erase(reinterpret_cast<NMTREEVIEW*>(header)->itemOld.hItem);
}

void DebugYAZxTraceDlg::OnClear()
{
    YAZxTraceUtil::ClearOperations();
    // Also resets m_shownCount, from which the next change goes on.
    FillTree();
}

void DebugYAZxTraceDlg::OnSaveXml()
{
    ZOxFileDialog prompt(false, L"xml", L"YAZxTrace", OFN_OVERWRITEPROMPT, L"Xml Files (*.xml)|*.xml||");
    if (prompt.DoModal() == IDOK && !YAZxTraceUtil::SaveOperationsAsXml(prompt.GetPathName()))
        TellUnwritten(prompt.GetPathName());
}

// --- Layout ----------------------------------------------------------------------------------------------------------

void DebugYAZxTraceDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDebugWindow::OnGetMinMaxInfo(info);
    info->ptMinTrackSize = {m_smallest.cx, m_smallest.cy};
}

void DebugYAZxTraceDlg::OnSize(UINT type, int width, int height)
{
    QVxDebugWindow::OnSize(type, width, height);
    // Sizes can arrive before m_tree is attached.
    if (!m_tree.m_hWnd)
        return;
    const auto getPlace = [this](const CWnd& window) {
        CRect place;
        window.GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    const auto move = [&](int id, int left, int top) {
        const CRect place = getPlace(*GetDlgItem(id));
        GetDlgItem(id)->MoveWindow(left, top, place.Width(), place.Height());
    };
    const CRect whole = getPlace(*this), tree = getPlace(m_tree), button = getPlace(*GetDlgItem(IDCANCEL));
    const CRect label = getPlace(*GetDlgItem(IDC_TRACE_LABEL)), active = getPlace(*GetDlgItem(IDC_TRACE_ACTIVE));
    const int margin = tree.left, top = whole.bottom - margin - label.Height();
    // The buttons are set from right to left. With a right edge of 500, a margin of 10 and a width
    // of 75 they start at 415, 330, 245 and 160.
    int left = whole.right;
    for (const int id : {int(IDCANCEL), int(IDC_TRACE_CLEAR), int(IDC_TRACE_SAVE), int(IDC_TRACE_PAUSE)})
        move(id, left -= margin + button.Width(), whole.bottom - margin - button.Height());
    move(IDC_TRACE_LABEL, margin, top);
    move(IDC_TRACE_ACTIVE, active.left, top + 2 * margin);
    move(IDC_TRACE_DETAILS, active.left, top + 2 * margin + active.Height());
    m_tree.MoveWindow(tree.left, tree.top, whole.right - 3 * margin - whole.left,
                      std::max(0, top - int(tree.top) - margin));
}
