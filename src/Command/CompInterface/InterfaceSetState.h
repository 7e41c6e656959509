// What the small commands of component interfaces have in common: each works on those that are selected, or else lets
// the user pick one.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ky/Assembly/CompInterfaceQuery.h"

class ZOxChangeRequest;

// Is over as soon as something is selected.
class QVxInterfaceSelState : public QVxSelectorState
{
public:
    QVxInterfaceSelState(const SmartPtr<ZOxSelectionSet>& picks, UINT prompt);

    // What the user may pick; the edit context and the places of the edited component restrict it further.
    ZOxSelectionFilter& GetOwnFilter() { return m_ownFilter; }

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;

private:
    ZOxSelectionFilter m_ownFilter;
};

// The root of such a command. Derive from it, and let OnNextState go on after the pick.
class QVxInterfaceSetState : public ZOxComplexState
{
public:
    // The picks stand in a set that is registered under the name while the state runs.
    QVxInterfaceSetState(const wchar_t* setName, UINT prompt) : m_setName(setName), m_prompt(prompt) {}

    const SmartPtr<ZOxSelectionSet>& GetPicks() const { return m_picks; } // null while the state doesn't run

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : m_selector.get(); }
    ZOxState* OnPreviousState(ZOxState* child) override
    {
        return child == m_selector.get() ? nullptr : m_selector.get();
    }

protected:
    virtual void AddFilterItems(ZOxSelectionFilter& filter) const; // the interfaces of the edited component
    const QVxInterfaceSelState* GetSelector() const { return m_selector.get(); }

private:
    const wchar_t* m_setName;
    UINT m_prompt;
    SmartPtr<ZOxSelectionSet> m_picks;
    std::unique_ptr<QVxInterfaceSelState> m_selector;
};

// One whose command changes the picked interfaces at once, and is over then.
class QVxInterfaceChangeState : public QVxInterfaceSetState
{
public:
    using QVxInterfaceSetState::QVxInterfaceSetState;

    void OnChildFinished(ZOxState* child, int64_t reason) override;

protected:
    virtual SmartPtr<ZOxChangeRequest> MakeRequest(const KYxInterfaceIds& picked) = 0;
};

template <class RootState> class QVxInterfaceSetCmd : public ZOxDocStateCmd
{
public:
    explicit QVxInterfaceSetCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetPicks(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    RootState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};

// The interfaces among the selections, members of composites too, in the order in which they were selected.
KYxInterfaceIds QVxGetInterfaceIds(const SmartPtr<ZOxSelectionSet>& selections);
