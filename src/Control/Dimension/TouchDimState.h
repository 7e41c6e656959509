// The step in which a click on a dimension names its parameter in a value edit.
#pragma once

#include "Control/Dimension/RVECTouchHandler.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"

#include <functional>

class QVxEditListener;
class RVECControllerImpl;

class TouchDimStateTarget : public QVxSelectorTarget
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSelectorTarget::QVxSelectorTarget;

    YUxTargetStatus OnKeyUp(YUxEvent* event);
    YUxTargetStatus OnMouseLButtonUp(YUxEvent* event);
    YUxTargetStatus OnMouseRButtonUp(YUxEvent* event);
};

class TouchDimState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    TouchDimState(RVECControllerImpl& controller, QVxSelectorState* aggregated);
    ~TouchDimState() override;

    // A selector state of the command's own: all that happens here goes on to it.
    QVxSelectorState* GetAggregatedSelectorState() const { return m_aggregated; }
    void SetAggregatedSelectorState(QVxSelectorState* state) { m_aggregated = state; }

    bool AddTouchHandler(QVxRVECTouchHandler* handler); // owned from now on; false when it is there already
    void SetFinishOnSatisfied(bool finish) { m_finishesOnSatisfied = finish; }
    void SetDefaultPromptCallback(std::function<CString()> callback) { m_getDefaultPrompt = std::move(callback); }

    SmartPtr<ZOxFilterItem> specialFilterItem;     // its picks are the command's
    SmartPtr<ZOxSelectionSet> excludeSelectionSet; // its picks are ignored

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    VOxSceneViewObserver* GetViewObserver() override;
    bool IsFinished() const override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
    bool IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const override;
    YUxTargetStatus OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    void OnClicked(); // anywhere in the view

private:
    void OnDone() override;
    void LockEditSelection(bool lock); // while the user picks
    CString GetDefaultPrompt() const;
    void EmptyPreview() const;

    RVECControllerImpl& m_controller;
    QVxSelectorState* m_aggregated;
    std::vector<std::unique_ptr<QVxRVECTouchHandler>> m_handlers;
    std::function<CString()> m_getDefaultPrompt;
    bool m_finishesOnSatisfied = false;
    bool m_isSatisfied = false;

    SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    // While the state runs
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    std::unique_ptr<QVxEditListener> m_editListener;
    ZOxCommand* m_listeningCommand = nullptr;
};
