// The command that gives faces an appearance of their own, or lets them show that of their part or body again.
#pragma once

#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxCtxMenuExtender;

// Is over at once when faces are selected already.
class QVxFacePropSelState : public QVxSelectorState
{
public:
    explicit QVxFacePropSelState(const SmartPtr<ZOxSelectionSet>& selections);
    ~QVxFacePropSelState() override;

    UINT GetStatusText() const override;
    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool IsFinished() const override;

private:
    // Owned here, while the base class only points to it; the destructor takes that pointer back.
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};

// Does all its work in OnActivate, where the dialog runs modally, and never hands on an event
// target.
class QVxFacePropDlgState : public ZOxTargetState
{
public:
    explicit QVxFacePropDlgState(ZOxSelectionSet::List selections) : m_selections(std::move(selections)) {}

    YUxEventTarget* OnActivate() override;

private:
    ZOxSelectionSet::List m_selections;
};

// Owns the two steps of the command and the selection set between them. The steps are made anew in
// each run: the selector on activation, the dialog state only once there are faces.
class QVxFacePropCmdState : public ZOxComplexState
{
public:
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    // Going back leads to the selector from either step.
    ZOxState* OnPreviousState(ZOxState*) override { return m_selector.get(); }

private:
    SmartPtr<ZOxSelectionSet> m_selections;
    std::unique_ptr<QVxFacePropSelState> m_selector;
    std::unique_ptr<QVxFacePropDlgState> m_dialog;
};

class QVxFacePropCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFacePropCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    QVxFacePropCmdState m_state;
    // Points to m_state and is declared after it, so that it is destroyed first.
    ZOxTargetStateResolver m_resolver{&m_state};
};
