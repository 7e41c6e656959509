#include "Control/Common/SelectButtonSyncronizer.h"

QVxSelectButtonSyncronizer::QVxSelectButtonSyncronizer(SmartPtr<ZOxSelectionSet> selections, QVxSelectButton* button)
    : m_selections(std::move(selections)), m_button(button)
{
    if (!m_selections->IsEmpty())
        SetButtonFill(true);
}

// The set may end with its last reference, which is no reason to disable the button: it gets another one.
QVxSelectButtonSyncronizer::~QVxSelectButtonSyncronizer()
{
    m_selections->RemoveObserver(this);
}

void QVxSelectButtonSyncronizer::Update()
{
    m_button->UpdateButtonLabelCount(static_cast<int>(m_selections->GetSelections().size()));
    SetButtonFill(!m_selections->IsEmpty());
}
