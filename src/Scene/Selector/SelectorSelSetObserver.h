// Notices when others change the selection set of a picking step, and lets the step's target deal with it.
#pragma once

#include "KU/SelectionSetObserver.h"

class QVxSelectorState;
class QVxSelectorTarget;

class QVxSelectorSelSetObserver : public ZOxSelectionSetObserver
{
public:
    explicit QVxSelectorSelSetObserver(QVxSelectorState* state) : m_state(state) {}

    void SetTarget(QVxSelectorTarget* target) { m_target = target; } // null while the state doesn't run

    void OnAdd(SmartPtr<ZOxSelection> selection) override { OnOutsideChange(selection, false); }
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection> selection) override { OnOutsideChange(selection, true); }
    void OnLost(SmartPtr<ZOxSelectionSet> selections) override;

private:
    void OnOutsideChange(const SmartPtr<ZOxSelection>& selection, bool isRemoval);

    QVxSelectorState* m_state;
    QVxSelectorTarget* m_target = nullptr;
};
