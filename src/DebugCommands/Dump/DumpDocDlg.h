// Shows developers what a document consists of: a tree of its objects, what the chosen one tells of itself, and what it
// refers to. Undo, deletions and closed documents take objects away, so everybody here holds references to them.
#pragma once

#include "Control/Common/SelectButton.h"
#include "DebugCommands/Dump/DumpDocGraphManager.h"
#include "DebugCommands/Dump/DumpDocListBox.h"
#include "DebugCommands/Dump/DumpDocRichEditCtrl.h"
#include "DebugCommands/Dump/DumpDocTreeCtrl.h"
#include "DebugCommands/Dump/DumpSelectManager.h"
#include "DebugCommands/Dump/SplitDlg.h"
#include "MFC/ComboBox.h"

class QVxObjectBrowserDlgState;
class ZOxSceneDoc;

class QVxDumpDocDlg : public QVxSplitDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDumpDocDlg(QVxObjectBrowserDlgState& owner, ZOxSceneDoc& document);
    ~QVxDumpDocDlg() override;

    ZOxSceneDoc* GetShownDocument() const;
    void ShowDocument(ZOxSceneDoc& document);
    void OnModelChanged(); // all rows follow

    // --- What highlights in the view read of the tree
    const QVxDumpDocSelectOptions& GetSelectOptions() const { return m_selectOptions; }
    TQuDumpRef GetTreeItemData(HTREEITEM item) const { return m_tree.GetObject(item); } // empty for no item
    HTREEITEM GetParentTreeItem(HTREEITEM item) const { return item ? m_tree.GetParentItem(item) : nullptr; }
    YAZxPassiveOccPath GetOccurrencePath(HTREEITEM item) const { return m_tree.GetOccurrencePath(item); }
    // Among the start, its later siblings and all below them; without a start, in the whole tree.
    HTREEITEM FindTreeItem(const TQuDumpRef& object, HTREEITEM start = nullptr) const;

    // --- For the tree
    void ShowTreeObject(HTREEITEM item, const TQuDumpRef& object, bool isPrimary);
    void HideTreeObject(const TQuDumpRef& object); // its row isn't selected any more

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnDestroy();

    // --- For other modules
    std::vector<TQuDumpRef> GetChildObjects(const TQuDumpRef& object, HTREEITEM start = nullptr); // makes their rows

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    bool OnRegistryEvent(HKEY key, bool read) override;
    void OnSplitterMoved() override;

private:
    void FillRepresentations();
    void ShowModelState(const std::wstring& name);
    void ShowRelations(const TQuDumpRef& object);
    void ShowRelations(QVxDumpDocListBox& list, int labelId, const TQuDumpRef& object);

    void EnableSearch();
    void OnSearchTextChange();
    void OnSearchDepthChange();
    void OnFindPrevious() { Find(false); }
    void OnFindNext() { Find(true); }
    void Find(bool isForward);
    void OnSelectButton();
    void OnOptions();
    void OnMSComboChange();

    struct RelatedPick // a row of a list, and what the view shows for it
    {
        QVxDumpDocListBox& list;
        const uint16_t set;
        TQuDumpRef shown{};
    };
    void ShowPick(RelatedPick& pick);
    void OnPredecessorSelChange() { ShowPick(m_predecessorPick); }
    void OnSuccessorSelChange() { ShowPick(m_successorPick); }
    void OnPredecessorDblClk();
    void OnSuccessorDblClk();

    // --- The menu of the tree
    void ShowTreeMenu(CPoint screen);
    void RunTreeCommand(UINT id, HTREEITEM item);
    void SaveBodies(const TQuDumpRef& object);
    void SaveSolver(const TQuDumpRef& object);
    void DeleteNode(HTREEITEM item);
    void SelectInView(HTREEITEM item);
    QVxDumpDocGraphManager& CreateGraphManager();
    void ResetGraph();

    QVxObjectBrowserDlgState& m_owner;
    std::shared_ptr<ZOxSceneDocDump> m_shown;
    std::vector<std::wstring> m_expandedPaths; // as the registry has them
    int m_searchDepth = 2;

    QVxDumpHealth m_health;
    QVxDumpDocTreeCtrl m_tree{*this, m_health};
    QVxDumpDocListBox m_predecessors{IDumpObj::Predecessors, m_health};
    QVxDumpDocListBox m_successors{IDumpObj::Successors, m_health};
    RelatedPick m_predecessorPick{m_predecessors, QVxDumpSelectManager::Predecessor};
    RelatedPick m_successorPick{m_successors, QVxDumpSelectManager::Successor};
    QVxDumpDocRichEditCtrl m_attributes;
    TQuDumpRef m_object; // about which lists and text are
    QVxSelectButton m_selectButton;
    CComboBox m_representations;
    CImageList m_images;

    QVxDumpDocGraphOptions m_graphOptions;
    QVxDumpDocNodeFilters m_nodeFilters;
    QVxDumpDocSelectOptions m_selectOptions;
    std::unique_ptr<QVxDumpDocGraphManager> m_graph; // since the user wanted a graph
    QVxDumpSelectManager m_selectManager{this};
};
