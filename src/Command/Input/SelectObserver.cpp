#include "Command/Input/SelectObserver.h"

#include "ZOUI/Interaction/Select.h"

void WAxSelectObserver::Attach(SmartPtr<ZOxSelectionSet> set, WAxSelect* select)
{
    Detach();
    m_set = std::move(set);
    m_select = select;
    if (m_set)
        m_set->AddObserver(this);
}

void WAxSelectObserver::Detach()
{
    if (m_set)
        m_set->RemoveObserver(this);
    m_set = nullptr;
}

void WAxSelectObserver::Notify()
{
    if (m_select)
        m_select->Notify(m_select->GetInputView());
}

void WAxSelectObserver::OnAdd(SmartPtr<ZOxSelection>)
{
    if (ZOxSelectionBatcher::Batching())
        ZOxSelectionBatcher::Register(this);
    else
        Notify();
}

void WAxSelectObserver::OnAdd(SmartPtr<ZOxSelectionSet>)
{
    Notify();
}

void WAxSelectObserver::OnRemove(SmartPtr<ZOxSelectionSet>)
{
    Notify();
}

void WAxSelectObserver::OnRemove(SmartPtr<ZOxSelection>)
{
    Notify();
}

void WAxSelectObserver::OnSetDeleted()
{
    Notify();
}

void WAxSelectObserver::OnEndBatch()
{
    Notify();
}

void WAxSelectObserver::OnCompositeChange()
{
    Notify();
}
