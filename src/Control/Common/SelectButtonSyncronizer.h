// Keeps a select button and its count as one selection set is. The owner adds it to the set.
#pragma once

#include "Control/Common/SelectButton.h"
#include "KU/SelectionSet.h"

class QVxSelectButtonSyncronizer : public ZOxSelectionSetObserver
{
public:
    QVxSelectButtonSyncronizer(SmartPtr<ZOxSelectionSet> selections, QVxSelectButton* button);
    ~QVxSelectButtonSyncronizer() override;

    void SetButtonFill(bool isFilled) { m_button->SetFilledState(isFilled); }

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { Update(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { Update(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { Update(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { Update(); }
    void OnSetDeleted() override { m_button->EnableWindow(FALSE); }

private:
    void Update();

    SmartPtr<ZOxSelectionSet> m_selections;
    QVxSelectButton* m_button; // not owned
};
