// Turns the view until it looks straight at what the user picks.
#pragma once

#include "Command/Navigation/LookAtSelectSorter.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Selector/SelectorState.h"
#include "Windows/Types.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxCtxMenuExtender;

class QVxLookAtSelState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxLookAtSelState();

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnDone() override;

private:
    ZOxSelectionFilter m_kinds;
    QVxLookAtSelectSorter m_facesFirst;
};

class QVxLookAtCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxLookAtCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, false) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    void OnLookAt();
    int OnLookAtSelection(ZOxSelection* selection); // without asking the user; after the current message
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxLookAtSelState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
    SmartPtr<ZOxSelectionSet> m_selections; // while it runs
    HWND m_view = nullptr;                  // in which it was started; it may be closed meanwhile
    SmartPtr<ZOxSelection> m_given;         // to the next run
};
