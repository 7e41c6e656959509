// The picking step of the default command that also tells how an object's handle is dragged: by the cursor and the
// prompt that the handle brings along.
#pragma once

#include "Scene/Selector/SelectorState.h"

class QVxSelectCmdEditSelectorState : public QVxSelectorState
{
public:
    QVxSelectCmdEditSelectorState() = default;
    QVxSelectCmdEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet, ZOxSelectionFilter* filter, uint32_t flags,
                                  std::shared_ptr<ZOxSelectAdjustor> adjustor = nullptr,
                                  QVxSelectSorter* sorter = nullptr)
        : QVxSelectorState(std::move(selectionSet), filter, flags, std::move(adjustor), sorter)
    {
    }

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

private:
    void ShowPrompt(UINT cursorId, UINT messageId);
};
