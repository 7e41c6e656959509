// Tells a select input when its selection set changes in the views. The input's own operations tell it themselves.
#pragma once

#include "KU/SelectionSet.h"

class WAxSelect;

class WAxSelectObserver : public ZOxSelectionSetObserver
{
public:
    WAxSelectObserver() { NotifyOnce(true); }

    void Attach(SmartPtr<ZOxSelectionSet> set, WAxSelect* select);
    void Detach();

    void OnAdd(SmartPtr<ZOxSelectionSet> selections) override;
    void OnAdd(SmartPtr<ZOxSelection> selection) override; // inside a batch the input is told at its end
    void OnRemove(SmartPtr<ZOxSelectionSet> selections) override;
    void OnRemove(SmartPtr<ZOxSelection> selection) override;
    void OnSetDeleted() override;
    void OnEndBatch() override;
    void OnCompositeChange() override;

private:
    void Notify();

    SmartPtr<ZOxSelectionSet> m_set;
    WAxSelect* m_select = nullptr;
};
