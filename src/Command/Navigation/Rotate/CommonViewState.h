// The step in which the user turns the view by clicking on a glass cube around the camera's target.
#pragma once

#include "Command/Navigation/Rotate/CVObserver.h"
#include "Command/Navigation/Rotate/CommonViewPreviewNode.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "tqu/Owned.h"

class QVxCommonViewState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxCommonViewState();

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnDone() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

    void OnSetHomeView();
    void OnUpdateSetHomeView(CCmdUI* ui);

private:
    void Show(UINT message, UINT cursor);

    ZOxSelectionFilter m_cubeFilter;
    TQuOwned<QVxCommonViewPreviewNode> m_cube; // from the first activation on, like its observer
    std::unique_ptr<QVxCVObserver> m_observer;
};
