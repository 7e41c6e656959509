// Shows developers what a document consists of: a tree of its objects, what the chosen one tells of itself, and what it
// refers to. Undo, deletions and closed documents take objects away, so everybody here holds references to them.
#pragma once

#include "Control/Common/SelectButton.h"
#include "DebugCommands/Dump/DumpDocListBox.h"
#include "DebugCommands/Dump/DumpDocOptions.h"
#include "DebugCommands/Dump/DumpDocRichEditCtrl.h"
#include "DebugCommands/Dump/DumpDocTreeCtrl.h"
#include "DebugCommands/Dump/SplitDlg.h"

class QVxObjectBrowserDlgState;
class VYxBODY;
class ZOxSceneDoc;
class ZOxSceneDocDump;

class QVxDumpDocDlg : public QVxSplitDlg
{
    DECLARE_MESSAGE_MAP()

public:
    // What a highlight in the view stands for.
    enum ERole : int
    {
        Primary,   // the row that was selected first
        Secondary, // other selected rows
        Predecessor,
        Successor,
    };

    QVxDumpDocDlg(QVxObjectBrowserDlgState& owner, ZOxSceneDoc& document);
    ~QVxDumpDocDlg() override;

    ZOxSceneDoc* GetShownDocument() const;
    void ShowDocument(ZOxSceneDoc& document);
    void OnModelChanged();

    // --- What highlights in the view read of the tree
    const QVxDumpDocSelectOptions& GetSelectOptions() const { return m_selectOptions; }
    TQuDumpRef GetTreeItemData(HTREEITEM item) const { return m_tree.GetObject(item); } // empty for no item
    HTREEITEM GetParentTreeItem(HTREEITEM item) const { return item ? m_tree.GetParentItem(item) : nullptr; }
    YAZxPassiveOccPath GetOccurrencePath(HTREEITEM item) const { return m_tree.GetOccurrencePath(item); }
    // Among the start, its later siblings and all below them; without a start, in the whole tree.
    HTREEITEM FindTreeItem(const TQuDumpRef& object, HTREEITEM start = nullptr) const;
    std::vector<TQuDumpRef> GetChildObjects(const TQuDumpRef& object, HTREEITEM start = nullptr); // makes their rows

    // --- For the tree
    void ShowTreeObject(HTREEITEM item, const TQuDumpRef& object, bool isPrimary);
    void HideTreeObject(const TQuDumpRef& object); // its row isn't selected any more

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnDestroy();

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    bool OnRegistryEvent(HKEY key, bool read) override;
    void OnSplitterMoved() override;

private:
    void FillRepresentations();
    void RefreshTree();
    void ShowRelations(const TQuDumpRef& object);

    void OnSearchTextChange();
    void OnSearchDepthChange();
    void OnFindPrevious() { Find(false); }
    void OnFindNext() { Find(true); }
    void Find(bool isForward);
    void OnSelectButton();
    void OnMSComboChange();
    void OnPredecessorSelChange();
    void OnSuccessorSelChange();
    void OnPredecessorDblClk();
    void OnSuccessorDblClk();

    void ShowTreeMenu(CPoint screen);
    void SaveBodies(const std::vector<VYxBODY>& bodies, const std::wstring& name);
    void DeleteNode(HTREEITEM item);

    QVxObjectBrowserDlgState& m_owner;
    std::shared_ptr<ZOxSceneDocDump> m_shown;
    QVxDumpHealth m_health;
    QVxDumpDocTreeCtrl m_tree{*this, m_health};
    QVxDumpDocListBox m_predecessors{IDumpObj::Predecessors, m_health};
    QVxDumpDocListBox m_successors{IDumpObj::Successors, m_health};
    QVxDumpDocRichEditCtrl m_attributes;
    QVxSelectButton m_selectButton;
    QVxDumpDocSelectOptions m_selectOptions;
    TQuDumpRef m_object; // about which lists and text are
    std::vector<std::wstring> m_expandedPaths;
    int m_searchDepth = 2;
    CImageList m_images;
};
