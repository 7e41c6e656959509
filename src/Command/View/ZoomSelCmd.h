// Shows what is selected, or what the user picks now.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxCtxMenuExtender;

class QVxZoomSelState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    SmartPtr<ZOxSelectionSet> FilterPreSelectionSet(const SmartPtr<ZOxSelectionSet>& preSelection) override;
    void OnDone() override;

private:
    // The selector gets the address of this member, not a copy, so it must stay in place until
    // OnTerminate clears the filter.
    ZOxSelectionFilter m_kinds;
};

class QVxZoomSelCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxZoomSelCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, false) {}

    // Set and filter are those of the state, so that both always give the same answer. The set is
    // null after OnTerminate.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    void OnZoomSelected();
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxZoomSelState m_state;
    // Points to m_state and is declared after it, so it is built later and destroyed earlier.
    ZOxTargetStateResolver m_resolver{&m_state};
    // The same set that m_state uses. OnTerminate needs it to find the box and to remove the set
    // from the manager.
    SmartPtr<ZOxSelectionSet> m_selections; // while it runs
};
