// The menus, reports and copies of the page with the nodes of a model.
#include "DebugCommands/Dump/DeleteNodeRequest.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/DebugNodesPage.h"
#include "DebugCommands/Model/Resources.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "QvSrv/Debug/ModelReports.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Component/ComponentDef.h"
#include "ky/Part/Body.h"

void QVxDebugReports::Show(const CString& text)
{
    // Dialogs whose window is closed stay in m_windows until the next report, when they are
    // dropped here.
    std::erase_if(m_windows, [](const auto& window) { return !window->m_hWnd; });
    m_windows.push_back(std::make_unique<QVxDebugReportDlg>());
    m_windows.back()->Show(text);
}

namespace {
// The bodies of a component that features of its assembly have cut, feature by feature.
std::vector<KYxAssemblyFeatureExtrusion::Cut> GetCutsOf(const TQuRef<KYxNode>& node)
{
    std::vector<KYxAssemblyFeatureExtrusion::Cut> cuts;
    // Anything but a component instance gives an empty list, which greys the menu's command for
    // dumping bodies.
    if (!TQuRefCast<KYxComponentInstance>(node))
        return cuts;
    for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(*node))
        if (const auto feature = TQuRefCast<KYxAssemblyFeatureExtrusion>(dependent))
            std::ranges::copy_if(feature->GetCuts(), std::back_inserter(cuts), [&](const auto& cut) {
                // Only the first step of the path counts: a cut along {A, B} belongs to A, not to
                // B. The test for an empty path has to come first, since [0] needs an element.
                return !cut.path.IsEmpty() && TQuRef<KYxNode>(cut.path[0]) == node;
            });
    return cuts;
}

// Null for a node that is neither instance nor definition, and for a definition whose component
// isn't loaded.
TQuRef<KYxComponent> GetComponentOf(const TQuRef<KYxNode>& node)
{
    if (const auto instance = TQuRefCast<KYxComponentInstance>(node))
        return instance->GetComponent();
    const auto definition = TQuRefCast<KYxComponentDef>(node);
    return definition ? definition->GetComponent() : nullptr;
}

void TrackNodesMenu(CMenu& menu, CWnd& owner)
{
    // The cursor as it was when the message was sent, in screen coordinates, which TrackPopupMenu
    // wants too.
    const CPoint cursor = PointOf(GetMessagePos());
    menu.GetSubMenu(0)->TrackPopupMenu(TPM_LEFTALIGN | TPM_RIGHTBUTTON, cursor.x, cursor.y, &owner);
}

constexpr wchar_t kLineEnd[] = L"\r\r\n";

std::wstring JoinInfo(const QVxDebugInfo& info)
{
    std::wstring text;
    for (const auto& [name, value] : info)
        text += name + L"\t" + value + kLineEnd;
    return text;
}

std::wstring JoinLines(const CListBox& list)
{
    std::wstring text;
    for (int i = 0; i < list.GetCount(); ++i) {
        CString line;
        list.GetText(i, line);
        text += line + kLineEnd;
    }
    return text;
}
} // namespace

// --- Menus -----------------------------------------------------------------------------------------------------------

void QVxDebugNodesDlgPage::OnRClickNodeTree(NMHDR*, LRESULT* result)
{
    *result = 1;
    CPoint clicked = PointOf(GetMessagePos());
    m_tree.ScreenToClient(&clicked);
    // A right click doesn't select by itself. Selecting here runs OnSelChangedNodeTree before the
    // menu is built, so the commands work on the clicked node; a click beside the items keeps the
    // old selection.
    if (const HTREEITEM item = m_tree.HitTest(clicked))
        m_tree.SelectItem(item);
    const HTREEITEM item = m_tree.GetSelectedItem();
    const TQuRef<KYxNode> node = GetSelectedNode();
    // An item that still has its placeholder child counts as having no nodes, so its fragment can
    // be graphed only after it has been opened.
    const bool hasNodes = m_tree.GetChildItem(item) && !IsUnfilled(item);
    CMenu menu;
    menu.LoadMenu(IDM_NODES_TREE);
    for (const auto& [id, isAllowed] : {
             std::pair(ID_NODES_DELETE, false),
             std::pair(ID_NODES_COPY_ADVANCED, IsExpanded()),
             std::pair(ID_NODES_DUMP_BODIES, !GetCutsOf(node).empty()),
             std::pair(ID_NODES_GRAPH_NODE, node && node->GetFragment()),
             std::pair(ID_NODES_GRAPH_NEIGHBOURHOOD, node && node->GetFragment()),
             std::pair(ID_NODES_GRAPH_FRAGMENT, hasNodes && GetTreeItemFragment(item)),
         })
        menu.EnableMenuItem(id, MF_BYCOMMAND | (isAllowed ? MF_ENABLED : MF_GRAYED));
    TrackNodesMenu(menu, *this);
}

void QVxDebugNodesDlgPage::OnRClickNodeInfoList(NMHDR*, LRESULT* result)
{
    *result = 0;
    CMenu menu;
    menu.LoadMenu(IDM_NODES_INFO);
    TrackNodesMenu(menu, *this);
}

void QVxDebugNodesDlgPage::OnRClickAdvancedInfoList(NMHDR*, LRESULT* result)
{
    *result = 0;
    CMenu menu;
    menu.LoadMenu(IDM_NODES_ADVANCED);
    TrackNodesMenu(menu, *this);
}

void QVxDebugNodesDlgPage::OnCopyNodeInfo()
{
    // The neighbours are read from the list boxes, so an empty list is copied as its line for
    // none, such as No Immediate Dependents.
    ZOxUtil::CopyToClipboard(JoinInfo(m_info) + L"Dependents:" + kLineEnd + JoinLines(m_dependentList) +
                             L"Dependencies:" + kLineEnd + JoinLines(m_dependencyList));
}

void QVxDebugNodesDlgPage::OnCopyAdvancedInfo()
{
    AdvanceDebugVisitor visitor;
    visitor.DumpComponent(m_component);
    ZOxUtil::CopyToClipboard(JoinInfo(visitor.TakeInfo()));
}

void QVxDebugNodesDlgPage::OnDeleteNode()
{
    m_document.ProcessChangeRequest(*MakeCounted<QVxDeleteNodeRequest>(GetSelectedNode()));
    // A node can stand at several items, and m_nodes and m_items hold it too, so the whole tree is
    // built again.
    RebuildNodeTree();
}

void QVxDebugNodesDlgPage::OnDumpParticipantBodies()
{
    const std::vector<KYxAssemblyFeatureExtrusion::Cut> cuts = GetCutsOf(GetSelectedNode());
    std::wstring written;
    bool isFirst = true;
    // Writes two bodies for each cut, so three cuts make six. The exchange yields true just once,
    // which makes the last argument false for the first body and true for the rest.
    for (const auto& [path, body, result] : cuts)
        for (const VYxBODY& each : {body->GetGeometry(), result}) // whole, and as it is left
            KYxUtil::DebugBody(each, {}, written, !std::exchange(isFirst, false));
    // Still empty when no body was written, so the message has to take the file's name from
    // GetDebugFile.
    if (written.empty())
        TellUnwritten(KYxUtil::GetDebugFile());
    else
        m_reports.Show(ReadReportFile(written));
}

// --- Reports ---------------------------------------------------------------------------------------------------------

void QVxDebugNodesDlgPage::ReportOnComponent(std::wstring (*describe)(const KYxComponent& component))
{
    const TQuRef<KYxNode> node = GetSelectedNode();
    if (!node)
        return;
    // A node without a component still gets a window, with no text in it; only a missing node gets
    // none.
    const TQuRef<KYxComponent> component = GetComponentOf(node);
    m_reports.Show(component ? describe(*component) : std::wstring());
}

void QVxDebugNodesDlgPage::OnFaceMerge()
{
    ReportOnComponent(DebugFaceMergeData);
}

void QVxDebugNodesDlgPage::OnNameTable()
{
    ReportOnComponent(DebugNameReferences);
}

void QVxDebugNodesDlgPage::OnNameTableManager()
{
    ReportOnComponent(DebugMainNameTable);
}

void QVxDebugNodesDlgPage::OnAssemblyDAG()
{
    const auto definition = TQuRefCast<KYxComponentDef>(GetSelectedNode());
    if (!definition)
        return;
    KYxAssemblyDAG graph;
    graph.IncludeDependers(definition->GetComponent(), m_component);
    m_reports.Show(graph.OutputDebug());
}

void QVxDebugNodesDlgPage::OnGenerateFragmentNodesXml()
{
    std::wstring path;
    // The call fills in the path, and the message uses it when writing fails. Success is silent.
    if (m_component && !KYxNodeUtilXmlGenFragmentNodes(*m_component->GetFragment(), path))
        TellUnwritten(path);
}

// The button has the id of another tool's command.
void QVxDebugNodesDlgPage::OnOtherTool(UINT id)
{
    // Sent to the main window because this page's own map would lead the id straight back here. A
    // bare id in the first parameter reads as a menu command, and SendMessage returns only when it
    // has been handled.
    AfxGetMainWnd()->SendMessage(WM_COMMAND, id);
}
