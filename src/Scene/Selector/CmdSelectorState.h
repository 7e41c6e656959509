// The picking step that commands use as it is: an area selects what a click would.
#pragma once

#include "Scene/Selector/SelectorState.h"

class QVxCmdSelectorState : public QVxSelectorState
{
public:
    using QVxSelectorState::QVxSelectorState;

    void AddAreaSelectFilters(ZOxSelectionFilter& filter) override;
    void FilterAreaSelection(const SmartPtr<ZOxSelectionSet>& selections) override;
};
