// Steps that let nothing be picked: a dialog waits, or something is only shown.
#pragma once

#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/EventTarget.h"

class QVxInertSelector : public QVxSelectorState
{
public:
    QVxInertSelector();
    ~QVxInertSelector() override;

    void ResetCursor();
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;

private:
    SmartPtr<ZOxSelectionSet> m_set; // both exist while the state runs
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};

class QVxInertTarget : public ZOxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    enum EFlag : uint32_t
    {
        EnterToCommit = 1
    };

    explicit QVxInertTarget(uint32_t flags) : m_flags(flags) {}
    YUxTargetStatus OnKeyUp(YUxEvent* event);

private:
    uint32_t m_flags;
};

class QVxInertTargetState : public ZOxTargetState
{
public:
    explicit QVxInertTargetState(uint32_t flags = 0) : m_target(flags) {} // of QVxInertTarget
    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    QVxInertTarget m_target;
};
