// Shows in the view where the sections of a cross-section analysis are going to lie, before it is stored.
#pragma once

#include "JAx/Async.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "VOData/DisplayListNode.h"
#include "tqu/TxnMgr.h"

// The rectangles of the sections, with an arrow for each way in which they follow one another.
class QVxATCSPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxATCSPreviewNode)

public:
    QVxATCSPreviewNode();

    // Draws it anew, in the coordinates of the part. The geometry is what the user has picked.
    void Update(const QVxATCrossSectionData& data, const std::vector<KYxWorkReference>& picked);

private:
    void AddArrows(const QVxATCrossSectionData& data, const KYxWorkReference& picked);
    void AddArrow(const PkGePoint3d& start, const PkGeVector3d& way, const JOxColor& color);
};

// The preview of the dialog that has the data. It goes with this, and follows the model.
class QVxATCSPreview : private TQuTxnObserver, private JAxQOxAsyncSupport
{
public:
    explicit QVxATCSPreview(const QVxATCrossSectionData& data) : m_data(data) {}
    ~QVxATCSPreview() override { RemovePreviewNode(); }

    bool CreatePreviewNode(); // false: there is no part in which it could be seen
    void RemovePreviewNode();
    void RefreshPreview(const SmartPtr<ZOxSelectionSet>& selections); // what is picked; does nothing without a node

private:
    void OnPostCommit(const TQuTxn&) override { RefreshLater(); }
    void OnPostAbort(uint32_t) override { RefreshLater(); }
    void OnPostUndo(const TQuTxn&) override { RefreshLater(); }
    void OnPostRedo(const TQuTxn&) override { RefreshLater(); }
    void RefreshLater(); // once for all that one message changes
    void UpdateViews() const;

    const QVxATCrossSectionData& m_data;
    SmartPtr<ZOxSelectionSet> m_selections; // null until it is shown
    TQuOwned<QVxATCSPreviewNode> m_node;
    TQuRef<QIxPartNode> m_parent;
    bool m_isRefreshedLater = false;
};
