// Lists the nodes of a document's model for developers: what each one is, what it is made from and what is made from
// it. They can draw that as a graph, and have reports written.
#pragma once

#include "DebugCommands/Dump/DebugGraphDialogs.h"
#include "DebugCommands/Dump/DumpDocGraphManager.h"
#include "DebugCommands/Model/DebugReportDlg.h"
#include "DebugCommands/Model/DebugToolSheet.h"
#include "DebugCommands/Model/NodeVisitors.h"
#include "MFC/ComboBox.h"
#include "MFC/ListBox.h"
#include "MFC/ToolTipCtrl.h"
#include "MFC/TreeCtrl.h"
#include "ZOUI/Command/DocCmd.h"

#include <unordered_map>

// Each report has a window of its own, which stays open when the tool is closed.
class QVxDebugReports
{
public:
    void Show(const CString& text);

private:
    std::vector<std::unique_ptr<QVxDebugReportDlg>> m_windows;
};

class QVxDebugNodesCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugNodesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }

private:
    QVxDebugReports m_reports;
};

class QVxDebugNodesDlgPage : public QVxDebugToolPg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugNodesDlgPage(ZOxSceneDoc& document, QVxDebugToolSheet* sheet, QVxDebugReports& reports);

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnSize(UINT type, int width, int height);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void FillLowerPart() override;

private:
    using Nodes = std::vector<TQuRef<KYxNode>>;

    // --- The tree
    void RebuildNodeTree();
    void AddFragmentNodes(const KYxFragment& fragment, HTREEITEM parent);
    void AddNodeItem(const TQuRef<KYxNode>& node, HTREEITEM parent);
    void ExpandNodeItem(HTREEITEM item);
    TQuRef<KYxNode> GetNode(HTREEITEM item) const; // empty for the root
    TQuRef<KYxNode> GetSelectedNode() const { return GetNode(m_tree.GetSelectedItem()); }
    HTREEITEM FindItem(const TQuRef<KYxNode>& node) const; // if there are several, beside the selected one
    bool IsUnfilled(HTREEITEM item) const;                 // its nodes are listed once somebody opens it
    void OnItemExpanding(NMHDR* header, LRESULT* result);

    // --- What is known of a node
    void OnSelChangedNodeTree(NMHDR* header, LRESULT* result);
    static void ShowNeighbours(const Nodes& nodes, CListBox& list, const wchar_t* textForNone);
    TQuRef<KYxNode> SelectNeighbour(const Nodes& nodes, const CListBox& list);
    void OnDblClkDependencies();
    void OnDblClkDependents();

    // --- Graphs
    void OnGraphPrefs();
    void OnNodeFilters();
    void OnGraphFragment();
    void OnGraphNode() { m_graph.ShowNode(GetSelectedNode()); }
    void OnGraphNodeNeighbourhood() { m_graph.ShowNodeWithAllConnections(GetSelectedNode()); }
    void OnClearGraph() { m_graph.Reset(); }
    TQuRef<KYxFragment> GetTreeItemFragment(HTREEITEM item) const; // that the item stands for

    // --- Menus, reports and copies
    void OnRClickNodeTree(NMHDR* header, LRESULT* result);
    void OnRClickNodeInfoList(NMHDR* header, LRESULT* result);
    void OnRClickAdvancedInfoList(NMHDR* header, LRESULT* result);
    void OnCopyNodeInfo();
    void OnCopyAdvancedInfo();
    void OnDeleteNode();
    void OnDumpParticipantBodies();
    void OnFaceMerge();
    void OnNameTable();
    void OnNameTableManager();
    void OnAssemblyDAG();
    void OnGenerateFragmentNodesXml();
    void OnOtherTool(UINT id);
    void ReportOnComponent(std::wstring (*describe)(const KYxComponent& component));

    ZOxSceneDoc& m_document;
    QVxDebugReports& m_reports;
    TQuRef<KYxComponent> m_component;
    QVxDumpDocGraphManager m_graph;

    CTreeCtrl m_tree;
    CImageList m_images;
    CComboBox m_sorting;
    CListBox m_dependencyList, m_dependentList;
    CListCtrl m_infoList, m_advancedList;
    CToolTipCtrl m_toolTip;
    CSize m_size, m_unusedGrowth; // since the controls were arranged last

    HTREEITEM m_root = nullptr;
    Nodes m_nodes; // the data of an item is its place here, counted from 1
    std::unordered_map<TQuRef<KYxNode>, std::vector<HTREEITEM>> m_items;
    Nodes m_dependencies, m_dependents; // of the selected node, as the lists show them
    QVxDebugInfo m_info;
};
