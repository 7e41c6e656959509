// Shows the objects that are selected in the dump of a document in the view, if the user wants that.
#pragma once

#include "DebugCommands/Dump/DumpDocOptions.h"
#include "DebugCommands/Dump/DumpSelectSceneNodeObserver.h"
#include "DebugCommands/Dump/DumpSelector.h"
#include "JAx/Async.h"
#include "KU/SelectionSet.h"
#include "Windows/Controls/TreeView.h"
#include "ZOSrv/SceneDocDump.h"
#include "tqu/TxnMgr.h"

#include <array>

class QVxDumpDocDlg;

class QVxDumpSelectManager : private TQuTxnObserver, private JAxQOxAsyncSupport
{
public:
    enum ESet : uint16_t // each has a colour of its own
    {
        Primary,     // selected in the tree
        Further,     // selected in the tree too
        Predecessor, // selected in one of the lists
        Successor,
        SetCount
    };

    explicit QVxDumpSelectManager(QVxDumpDocDlg* dialog);
    QVxDumpSelectManager(const QVxDumpSelectManager&) = delete;
    QVxDumpSelectManager& operator=(const QVxDumpSelectManager&) = delete;
    ~QVxDumpSelectManager() override;

    // What is primary replaces all others. The item shows the object; what is selected in a list comes with the item
    // of the primary object, beside which it stands.
    void Select(HTREEITEM item, const TQuDumpRef& object, uint16_t set);
    void Deselect(const TQuDumpRef& object); // and all others, when it is the primary one
    void RefreshAll(); // the options have changed, or the model: what is gone isn't shown any more

    SmartPtr<ZOxSelection> MakeSelection(HTREEITEM item) const; // as a click makes it; null when there is none

    // --- For selectors
    // Null for objects that can't be seen.
    std::unique_ptr<QVxDumpSelector> CreateSelector(const TQuDumpRef& object, const QVxDumpPlace& place, uint16_t set);
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet(uint16_t set) const { return m_sets[set]; }
    QVxDumpSelectSceneNodeObserver& GetObserver() { return m_observer; }
    const QVxDumpDocSelectOptions& GetOptions() const;
    VOxSceneView* GetView() const;    // in which the objects are seen; null when there is none
    ZOxSceneDoc* GetDocument() const; // whose dump it is

private:
    static std::unique_ptr<QVxDumpSelector> MakeSelector(const TQuDumpRef& object);

    void OnPostCommit(const TQuTxn&) override { RefreshLater(); }
    void OnPostAbort(uint32_t) override { RefreshLater(); }
    void OnPostUndo(const TQuTxn&) override { RefreshLater(); }
    void OnPostRedo(const TQuTxn&) override { RefreshLater(); }
    void RefreshLater();

    QVxDumpPlace GetPlace(HTREEITEM item) const;
    HTREEITEM FindItemBeside(HTREEITEM item, const TQuDumpRef& object) const;
    void MakeSet(uint16_t set);
    void RemoveAll();
    void ReleaseSets();
    void DrawSelector(QVxDumpSelector& selector);

    QVxDumpDocDlg* m_dialog;
    std::vector<std::unique_ptr<QVxDumpSelector>> m_selectors;
    QVxDumpSelectSceneNodeObserver m_observer;
    std::shared_ptr<ZOxSceneDocDump> m_setOwner; // the document in whose views the sets are seen
    std::array<SmartPtr<ZOxSelectionSet>, SetCount> m_sets;
    bool m_isRefreshing = false; // later
};
