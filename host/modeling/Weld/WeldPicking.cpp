/*
 * The step owns a selection set only from Open to Close, and passes accepted picks, lost picks and
 * keys on to its owner, which decides what they mean for the dialog.
 */
#include "Weld/WeldPicking.h"

#include "KU/SelectionSetMgr.h"

WeldPicking::WeldPicking(const Owner& owner, const wchar_t* name, UINT prompt, bool takesMany)
    : QVxSelectorState(nullptr, nullptr, (takesMany ? AutoCtrl : ReplaceOnPick) | AllowNone | NoEnter), m_owner(owner),
      m_name(name)
{
    SetFilter(&m_ownFilter);
    SetStatusText(prompt);
}

void WeldPicking::Open(ZOxSelectionSetMgr& sets, QVxSelectButton* button)
{
    SetSelectionSet(sets.Add(m_name));
    m_button = button;
    if (!button)
        return;
    m_synchronizer = std::make_unique<QVxSelectButtonSyncronizer>(GetSelectionSet(), button);
    GetSelectionSet()->AddObserver(m_synchronizer.get());
}

void WeldPicking::Close(ZOxSelectionSetMgr& sets)
{
    // Held here because SetSelectionSet(nullptr) gives up the step's own hold while Remove still
    // needs the set. Without a set there is nothing to undo, so a second Close does nothing.
    const SmartPtr<ZOxSelectionSet> set = GetSelectionSet();
    if (!set)
        return;
    if (m_synchronizer)
        set->RemoveObserver(m_synchronizer.get());
    // The set knows the synchronizer by a bare pointer, so this has to follow RemoveObserver.
    m_synchronizer.reset();
    m_button = nullptr;
    SetSelectionSet(nullptr);
    sets.Remove(m_name, set);
}

YUxTargetStatus WeldPicking::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
    m_owner.onPicked(*this);
    return status;
}

void WeldPicking::OnPicksLost()
{
    QVxSelectorState::OnPicksLost();
    m_owner.onPicked(*this);
}

YUxTargetStatus WeldPicking::OnKeyDown(YUxEvent* event)
{
    m_owner.onKey(event->wParam);
    return {};
}
