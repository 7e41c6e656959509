#include "Control/Common/SelectButtonSyncronizer.h"

QVxSelectButtonSyncronizer::QVxSelectButtonSyncronizer(SmartPtr<ZOxSelectionSet> selections, QVxSelectButton* button)
    : m_selections(std::move(selections)), m_button(button)
{
    if (!m_selections->IsEmpty())
        SetButtonFill(true);
}

void QVxSelectButtonSyncronizer::Update()
{
    m_button->UpdateButtonLabelCount(static_cast<int>(m_selections->GetSelections().size()));
    SetButtonFill(!m_selections->IsEmpty());
}
