// The picking step of the default command that also tells how an object's handle is dragged: by the cursor and the
// prompt that the handle brings along.
#pragma once

#include "Scene/Selector/SelectorState.h"
#include "tqu/TxnMgr.h"

#include <memory>
#include <optional>

class QVxSketchShowCoincidentDotToolTip;

class QVxSelectCmdEditSelectorState : public QVxSelectorState, private TQuTxnObserver
{
public:
    QVxSelectCmdEditSelectorState();
    QVxSelectCmdEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet, ZOxSelectionFilter* filter, uint32_t flags,
                                  std::shared_ptr<ZOxSelectAdjustor> adjustor = nullptr,
                                  QVxSelectSorter* sorter = nullptr);
    ~QVxSelectCmdEditSelectorState() override;

    void SetSketchCoiDotToolTip(std::unique_ptr<QVxSketchShowCoincidentDotToolTip> toolTip); // null: there is none

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

private:
    void OnPostCommit(const TQuTxn&) override { FollowLosses(); }
    void OnPostAbort(uint32_t) override { FollowLosses(); } // also of a preview
    void OnPostUndo(const TQuTxn&) override { FollowLosses(); }
    void OnPostRedo(const TQuTxn&) override { FollowLosses(); }
    void FollowLosses();
    void ShowPrompt(UINT cursorId, UINT messageId);
    void ShowLoss();

    std::optional<std::wstring> m_loss; // what the prompt says is missing; none: it has to be looked for
    bool m_isFollowing = false;
    std::unique_ptr<QVxSketchShowCoincidentDotToolTip> m_dotToolTip;
};
