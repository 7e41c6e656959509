// The dialog of draft analyses: between which angles the colours change, and in which direction a mould is pulled off.
#pragma once

#include "Command/Analysis/ColorDlg.h"
#include "Command/Analysis/DraftAxisPreviewNode.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "tqu/Owned.h"

class YOxBodyNodeSelection;

class QVxATDraftDialog : public QVxATColorDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATDraftDialog(QVxATCmdState& owner, QVxATDraftData& data);
    ~QVxATDraftDialog() override;

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    bool IsComplete() const override;
    bool ReadValues() override;

private:
    LRESULT OnPicksChanged(WPARAM wParam, LPARAM lParam);
    void OnFlip();
    void RestorePull();
    bool TakePull(); // whether it is another one
    bool TakePullBesideModel(const YOxBodyNodeSelection& pick);
    void ShowArrow();
    void RemoveArrow();

    QVxATDraftData& m_draft;
    SmartPtr<ZOxSelectionSet> m_pulls; // of which the last one counts
    QVxSelectButton m_pull;
    QojButton m_flip;
    std::unique_ptr<QVxSelectButtonSyncronizer> m_pullSynchronizer;
    std::unique_ptr<ZOxSelectionSetObserver> m_pullObserver;
    PkGePoint3d m_point; // through which the arrow goes
    TQuOwned<QVxATDraftAxisPreviewNode> m_arrow;
    TQuRef<QIxPartNode> m_part; // that has the arrow
};
