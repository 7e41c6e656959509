/*
 * Shows the nodes of a document's component in a tree on a modal sheet, with the neighbours and
 * data of the selected node in lists, and passes nodes on to a graph. The tree fills as it is
 * opened: OnItemExpanding replaces a definition's placeholder child by the nodes of its fragment.
 * A node's item carries a number into m_nodes, and m_items leads back from node to items, so the
 * tree and both containers must be cleared and filled together. The neighbour lists must keep the
 * order of m_dependencies and m_dependents, as a double click finds its node by row.
 */
#include "DebugCommands/Model/DebugNodesPage.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/DebugBrowserPage.h"
#include "DebugCommands/Model/Resources.h"
#include "DebugCommands/Resources.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ComponentDef.h"

static const QVxDebugTool<QVxDebugNodesCmd> s_nodes(14);

BEGIN_MESSAGE_MAP(QVxDebugNodesCmd, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_NODES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_NODES, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugNodesCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxSceneDoc* const document = GetActiveDocument();
    if (!document)
        return;
    // Sheet and pages live on the stack, which works because DoModal returns only when the sheet
    // has closed. The reports belong to the command, so they don't go away with the page.
    QVxDebugToolSheet sheet(document, L"Debug Node and Other Debug Tools");
    QVxDebugNodesDlgPage nodes(*document, &sheet, m_reports);
    QVxDebugBrowserPg browser(*document, &sheet);
    sheet.AddPage(&nodes);
    sheet.AddPage(&browser);
    sheet.DoModal();
}

// The two ranges hold one id each: unlike ON_COMMAND, ON_COMMAND_RANGE hands the id to its
// handler, and OnOtherTool needs it.
BEGIN_MESSAGE_MAP(QVxDebugNodesDlgPage, QVxDebugToolPg)
ON_NOTIFY(TVN_SELCHANGED, IDC_NODES_TREE, OnSelChangedNodeTree)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_NODES_TREE, OnItemExpanding)
ON_NOTIFY(NM_RCLICK, IDC_NODES_TREE, OnRClickNodeTree)
ON_NOTIFY(NM_RCLICK, IDC_NODES_INFO, OnRClickNodeInfoList)
ON_NOTIFY(NM_RCLICK, IDC_NODES_ADVANCED, OnRClickAdvancedInfoList)
ON_CBN_SELCHANGE(IDC_NODES_SORTING, RebuildNodeTree)
ON_LBN_DBLCLK(IDC_NODES_DEPENDENTS, OnDblClkDependents)
ON_LBN_DBLCLK(IDC_NODES_DEPENDENCIES, OnDblClkDependencies)
ON_BN_CLICKED(IDC_NODES_GRAPH_PREFS, OnGraphPrefs)
ON_BN_CLICKED(IDC_NODES_FILTERS, OnNodeFilters)
ON_BN_CLICKED(IDC_NODES_NAME_TABLE_MANAGER, OnNameTableManager)
ON_BN_CLICKED(IDC_NODES_NAME_TABLE, OnNameTable)
ON_BN_CLICKED(IDC_NODES_FACE_MERGE, OnFaceMerge)
ON_BN_CLICKED(IDC_NODES_ASSEMBLY_DAG, OnAssemblyDAG)
ON_BN_CLICKED(IDC_NODES_XML, OnGenerateFragmentNodesXml)
ON_COMMAND_RANGE(ID_DUMP_SCENE_GRAPH, ID_DUMP_SCENE_GRAPH, OnOtherTool)
ON_COMMAND_RANGE(ID_DUMP_GRAPHICS_CACHE, ID_DUMP_GRAPHICS_CACHE, OnOtherTool)
ON_COMMAND(ID_NODES_COPY_INFO, OnCopyNodeInfo)
ON_COMMAND(ID_NODES_COPY_ADVANCED, OnCopyAdvancedInfo)
ON_COMMAND(ID_NODES_DELETE, OnDeleteNode)
ON_COMMAND(ID_NODES_DUMP_BODIES, OnDumpParticipantBodies)
ON_COMMAND(ID_NODES_GRAPH_NODE, OnGraphNode)
ON_COMMAND(ID_NODES_GRAPH_NEIGHBOURHOOD, OnGraphNodeNeighbourhood)
ON_COMMAND(ID_NODES_GRAPH_FRAGMENT, OnGraphFragment)
ON_COMMAND(ID_NODES_CLEAR_GRAPH, OnClearGraph)
ON_WM_SIZE()
END_MESSAGE_MAP()

namespace {
constexpr wchar_t kPlaceholder[] = L"Please wait...";

// The values are rows of the sorting box, so they must follow the order in which OnInitDialog adds
// its texts.
enum ENodeSorting : int
{
    SortTopologically = 0,
    SortByType = 1,
};
// Outlives the page, so the next one opens with the same order.
int s_lastSorting = SortTopologically;

std::wstring GetNodeLabel(const TQuRef<KYxNode>& node)
{
    std::wstring label = FormatText(L"%4u  %s", {node->GetNodeId(), node->GetMeta()->GetName()});
    if (const auto definition = TQuRefCast<KYxComponentDef>(node))
        label += definition->GetComponent() ? L"             Loaded " : L"             Not Loaded";
    return label;
}

bool IsFileMissing(const KYxComponentDef& definition)
{
    std::error_code error;
    // A loaded component is never missing, whatever the disk says. With an error code, exists
    // doesn't throw but gives false, so a file that can't be looked up counts as missing.
    return !definition.GetComponent() && !std::filesystem::exists(ToPath(definition.GetFile()), error);
}
} // namespace

QVxDebugNodesDlgPage::QVxDebugNodesDlgPage(ZOxSceneDoc& document, QVxDebugToolSheet* sheet, QVxDebugReports& reports)
    : QVxDebugToolPg(IDD_DEBUG_NODES, sheet), m_document(document), m_reports(reports),
      m_component(KYxComponent::Of(document.GetTQuDb())),
      m_graph(&QVxGraphPrefsDlg::Shared().Get(), &QVxNodeFiltersDlg::Shared().Get())
{
    m_images.Create(IDB_DEBUG_NODES, 16, 3, RGB(255, 255, 255));
}

void QVxDebugNodesDlgPage::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugToolPg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_NODES_DEPENDENCIES, m_dependencyList);
    DDX_Control(exchange, IDC_NODES_DEPENDENTS, m_dependentList);
    DDX_Control(exchange, IDC_NODES_SORTING, m_sorting);
    DDX_Control(exchange, IDC_NODES_TREE, m_tree);
    DDX_Control(exchange, IDC_NODES_INFO, m_infoList);
    DDX_Control(exchange, IDC_NODES_ADVANCED, m_advancedList);
}

BOOL QVxDebugNodesDlgPage::OnInitDialog()
{
    QVxDebugToolPg::OnInitDialog();
    m_sorting.AddString(L"Sort Topologically");
    m_sorting.AddString(L"Sort by Type");
    // Sends no CBN_SELCHANGE, so the tree has to be built explicitly at the end.
    m_sorting.SetCurSel(s_lastSorting);
    m_tree.SetImageList(&m_images, TVSIL_NORMAL);
    m_toolTip.Create(this);
    static constexpr std::pair<UINT, const wchar_t*> kTips[] = {
        {ID_DUMP_SCENE_GRAPH, L"Dumps Scene Graph"},
        {ID_DUMP_GRAPHICS_CACHE, L"Dumps Graphics Render Nodes"},
        {IDC_NODES_NAME_TABLE_MANAGER, L"Name Table Manager"},
        {IDC_NODES_NAME_TABLE, L"Name Table"},
        {IDC_NODES_FACE_MERGE, L"Face Merge"},
        {IDC_NODES_XML, L"Generate C:\\fragmentNodes.xml"},
    };
    for (const auto& [id, text] : kTips)
        m_toolTip.AddTool(GetDlgItem(int(id)), text);
    for (CListCtrl* list : {&m_infoList, &m_advancedList}) {
        CRect place;
        list->GetWindowRect(&place);
        AddDataColumns(*list, place.Width() / 3);
    }
    CRect place;
    GetWindowRect(&place);
    // OnSize does nothing while m_size.cx is 0, so sizes that arrive before this line move no
    // control.
    m_size = place.Size();
    RebuildNodeTree();
    return TRUE;
}

BOOL QVxDebugNodesDlgPage::PreTranslateMessage(MSG* message)
{
    if (m_toolTip.m_hWnd)
        m_toolTip.RelayEvent(message);
    return QVxDebugToolPg::PreTranslateMessage(message);
}

// Only the width is shared out: what is below the divider comes and goes with the height.
void QVxDebugNodesDlgPage::OnSize(UINT type, int width, int height)
{
    QVxDebugToolPg::OnSize(type, width, height);
    if (!m_tree.m_hWnd || !m_size.cx)
        return;
    // Small changes add up until one direction reaches 20. Two widenings by 12 give nothing and
    // then 24, of which the tree gets int(16.8) = 16 and the lists int(7.2) = 7.
    m_unusedGrowth += CSize(width, height) - std::exchange(m_size, CSize(width, height));
    constexpr int kLeast = 20;
    if (std::abs(m_unusedGrowth.cx) < kLeast && std::abs(m_unusedGrowth.cy) < kLeast)
        return;
    const int growth = int(std::exchange(m_unusedGrowth, CSize()).cx);
    const int ofTree = int(growth * 0.7), ofLists = int(growth * 0.3);
    const auto arrange = [this](int id, int move, int widen) {
        CWnd* const control = GetDlgItem(id);
        CRect place;
        control->GetWindowRect(&place);
        ScreenToClient(&place);
        control->MoveWindow(place.left + move, place.top, place.Width() + widen, place.Height());
    };
    arrange(IDC_NODES_TREE, 0, ofTree);
    // These stand to the right of the tree, so they move by what it gained and widen by their own
    // share.
    for (const int id : {IDC_NODES_DEPENDENTS, IDC_NODES_DEPENDENCIES})
        arrange(id, ofTree, ofLists);
    for (const int id : {IDC_NODES_DEPENDENTS_LABEL, IDC_NODES_DEPENDENCIES_LABEL})
        arrange(id, ofTree, 0);
    for (const int id : {IDC_NODES_INFO, IDC_NODES_ADVANCED})
        arrange(id, 0, growth);
}

// --- The tree --------------------------------------------------------------------------------------------------------

void QVxDebugNodesDlgPage::RebuildNodeTree()
{
    s_lastSorting = m_sorting.GetCurSel();
    m_root = nullptr;
    m_tree.DeleteAllItems();
    // Cleared only after the tree is empty: a selection change sent while items are deleted still
    // looks up their numbers, and at() would throw.
    m_nodes.clear();
    m_items.clear();
    if (m_component) {
        // The root carries no number, so GetNode gives null for it and m_root is what tells it
        // apart.
        m_root = m_tree.InsertItem(m_document.GetTitle(), 0, 0);
        AddFragmentNodes(*m_component->GetFragment(), m_root);
        m_tree.Expand(m_root, TVE_EXPAND);
        m_tree.SelectItem(m_root);
    }
    m_tree.SetFocus();
}

void QVxDebugNodesDlgPage::AddFragmentNodes(const KYxFragment& fragment, HTREEITEM parent)
{
    Nodes nodes = fragment.GetNodes();
    const auto component = TQuRefCast<KYxComponent>(fragment.GetOwner());
    // A fragment that isn't owned by a component has no statuses to judge by and is shown
    // unfiltered. The statuses are captured once and serve all its nodes.
    if (m_graph.GetDumper().IsFiltering() && component)
        std::erase_if(nodes, [this, statuses = KYxNodeStatuses(*component)](const TQuRef<KYxNode>& node) {
            return !m_graph.GetDumper().IsNodeShown(node, statuses.Get(node));
        });
    // Stable, so nodes of one type keep the fragment's order: 1 B, 2 A, 3 B becomes 2, 1, 3.
    if (m_sorting.GetCurSel() == SortByType)
        std::ranges::stable_sort(nodes, {},
                                 [](const TQuRef<KYxNode>& node) -> const auto& { return node->GetMeta()->GetName(); });
    for (const TQuRef<KYxNode>& node : nodes)
        AddNodeItem(node, parent);
}

void QVxDebugNodesDlgPage::AddNodeItem(const TQuRef<KYxNode>& node, HTREEITEM parent)
{
    const auto definition = TQuRefCast<KYxComponentDef>(node);
    const bool isMissing = definition && IsFileMissing(*definition);
    const bool isAdaptive = definition && std::ranges::any_of(definition->GetInstances(),
                                                              [](const auto& each) { return each->IsAdaptive(); });
    const int image = isMissing ? 1 : isAdaptive ? 2 : 0;
    const HTREEITEM item = m_tree.InsertItem(GetNodeLabel(node), image, image, parent);
    m_nodes.push_back(node);
    // The size after push_back is the index plus one: the first node gets 1 and lies at
    // m_nodes[0]. That leaves 0, the value of an item without data, for the root and the
    // placeholder.
    m_tree.SetItemData(item, m_nodes.size());
    m_items[node].push_back(item);
    // An instance gets its definition as its child, so one definition can stand at several items;
    // that is why m_items keeps a list. A definition whose file is missing gets no placeholder and
    // can't be opened.
    if (const auto instance = TQuRefCast<KYxComponentInstance>(node))
        AddNodeItem(KYxComponentDef::Of(*instance), item);
    else if (definition && !isMissing)
        m_tree.InsertItem(kPlaceholder, item);
}

TQuRef<KYxNode> QVxDebugNodesDlgPage::GetNode(HTREEITEM item) const
{
    const size_t number = item ? m_tree.GetItemData(item) : 0;
    return number ? m_nodes.at(number - 1) : nullptr;
}

HTREEITEM QVxDebugNodesDlgPage::FindItem(const TQuRef<KYxNode>& node) const
{
    const auto found = m_items.find(node);
    if (found == m_items.end())
        return nullptr;
    // Of several items the one beside the selected item is preferred, so that a jump stays in the
    // same branch; otherwise the first added is taken.
    const HTREEITEM parent = m_tree.GetParentItem(m_tree.GetSelectedItem());
    const auto beside =
        std::ranges::find(found->second, parent, [this](HTREEITEM item) { return m_tree.GetParentItem(item); });
    return beside == found->second.end() ? found->second.front() : *beside;
}

bool QVxDebugNodesDlgPage::IsUnfilled(HTREEITEM item) const
{
    // A real child has a number above 0, so a node's label can't be mistaken for the placeholder.
    const HTREEITEM child = m_tree.GetChildItem(item);
    return child && !m_tree.GetItemData(child) && m_tree.GetItemText(child) == kPlaceholder;
}

void QVxDebugNodesDlgPage::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const HTREEITEM item = reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem;
    // The notification comes for closing as well as for opening; a filled item fails this test and
    // isn't filled twice.
    if (IsUnfilled(item))
        ExpandNodeItem(item);
}

void QVxDebugNodesDlgPage::ExpandNodeItem(HTREEITEM item)
{
    // Found before the nodes are added and deleted after, so the item isn't without a child while
    // it opens. The placeholder goes even when there is no fragment, and then no second try is
    // made.
    const HTREEITEM placeholder = m_tree.GetChildItem(item);
    const TQuRef<KYxNode> node = GetNode(item);
    if (const TQuRef<KYxFragment> fragment = m_graph.GetNodesCallback().GetOwnedFragment(node))
        AddFragmentNodes(*fragment, item);
    m_tree.DeleteItem(placeholder);
    // Getting the fragment may have loaded the component, and a definition's label tells whether
    // it is.
    if (node)
        m_tree.SetItemText(item, GetNodeLabel(node));
}

// --- What is known of a node -----------------------------------------------------------------------------------------

void QVxDebugNodesDlgPage::OnSelChangedNodeTree(NMHDR*, LRESULT* result)
{
    *result = 0;
    // Everything is emptied before the node is looked at, since the root has none and must leave
    // no old rows.
    m_dependencyList.ResetContent();
    m_dependentList.ResetContent();
    m_infoList.DeleteAllItems();
    m_advancedList.DeleteAllItems();
    m_dependencies.clear();
    m_dependents.clear();
    m_info.clear();

    const TQuRef<KYxNode> node = GetSelectedNode();
    const bool isComponent = TQuRefCast<KYxComponentDef>(node) || TQuRefCast<KYxComponentInstance>(node);
    for (const int id : {IDC_NODES_FACE_MERGE, IDC_NODES_NAME_TABLE, IDC_NODES_ASSEMBLY_DAG})
        GetDlgItem(id)->EnableWindow(isComponent);
    if (node) {
        m_dependencies = KYxFragment::GetImmediateDependencies(*node);
        m_dependents = KYxFragment::GetImmediateDependents(*node);
        ShowNeighbours(m_dependencies, m_dependencyList, L"No Immediate Dependencies");
        ShowNeighbours(m_dependents, m_dependentList, L"No Immediate Dependents");
        DebugVisitor visitor;
        node->Accept(visitor);
        m_info = visitor.GetInfo();
        FillDataList(m_info, m_infoList);
    }
    if (IsExpanded())
        FillLowerPart();
}

void QVxDebugNodesDlgPage::FillLowerPart()
{
    m_advancedList.DeleteAllItems();
    AdvanceDebugVisitor visitor;
    // With the root selected there is no node, and the component is dumped instead.
    if (const TQuRef<KYxNode> node = GetSelectedNode())
        node->Accept(visitor);
    else
        visitor.DumpComponent(m_component);
    FillDataList(visitor.TakeInfo(), m_advancedList);
}

void QVxDebugNodesDlgPage::ShowNeighbours(const Nodes& nodes, CListBox& list, const wchar_t* textForNone)
{
    for (const TQuRef<KYxNode>& node : nodes)
        list.AddString(FormatText(L"%-4d  %s", {int32_t(node->GetNodeId()), node->GetMeta()->GetName()}));
    // This row has no node behind it; SelectNeighbour drops it, as row 0 isn't below a size of 0.
    if (nodes.empty())
        list.AddString(textForNone);
}

// Empty when the tree doesn't have it.
TQuRef<KYxNode> QVxDebugNodesDlgPage::SelectNeighbour(const Nodes& nodes, const CListBox& list)
{
    const int index = list.GetCurSel();
    // Held by value because nodes is m_dependencies or m_dependents, which SelectItem below makes
    // OnSelChangedNodeTree clear and refill.
    const TQuRef<KYxNode> node = index >= 0 && size_t(index) < nodes.size() ? nodes[size_t(index)] : nullptr;
    const HTREEITEM item = node ? FindItem(node) : nullptr;
    if (!item)
        return {};
    m_tree.SelectItem(item);
    m_tree.EnsureVisible(item);
    m_tree.SetFocus();
    return node;
}

void QVxDebugNodesDlgPage::OnDblClkDependencies()
{
    m_graph.ExpandPredecessors(SelectNeighbour(m_dependencies, m_dependencyList));
}

void QVxDebugNodesDlgPage::OnDblClkDependents()
{
    m_graph.ExpandSuccessors(SelectNeighbour(m_dependents, m_dependentList));
}

// --- Graphs ----------------------------------------------------------------------------------------------------------

void QVxDebugNodesDlgPage::OnGraphPrefs()
{
    QVxGraphPrefsDlg::Shared().Ask();
    m_graph.ApplyOptions();
}

void QVxDebugNodesDlgPage::OnNodeFilters()
{
    QVxNodeFiltersDlg::Shared().Ask();
    // Building anew closes the opened branches and moves the selection to the root, so it is done
    // only when ApplyFilters returns true.
    if (m_graph.ApplyFilters())
        RebuildNodeTree();
}

void QVxDebugNodesDlgPage::OnGraphFragment()
{
    m_graph.ShowFragment(GetTreeItemFragment(m_tree.GetSelectedItem()), GetSelectedNode());
}

TQuRef<KYxFragment> QVxDebugNodesDlgPage::GetTreeItemFragment(HTREEITEM item) const
{
    if (const TQuRef<KYxNode> node = GetNode(item))
        return m_graph.GetNodesCallback().GetOwnedFragment(node);
    // m_root is set only when there is a component, so m_component needs no test of its own.
    return item && item == m_root ? m_component->GetFragment() : nullptr;
}
