// The command that shows the dialog for turning a view by typed angles, and ends with it.
#pragma once

#include "Command/Navigation/RotateAtAngleDlg.h"
#include "Scene/Selector/InertSelector.h"
#include "ZOUI/DocCmd.h"
#include "ZOUI/TargetStateResolver.h"

#include <memory>

class QVxRotateAtAngleDlgState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return m_child; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    void OnCancelled() { Finish(yux::kCancel); }
    void OnConfirmed() { Finish(yux::kDone); }
    void Finish(int64_t reason);

    std::unique_ptr<QVxRotateAtAngleDlg> m_dialog; // while the state runs
    QVxInertTargetState m_waiting;                 // keeps the command running, and nothing can be picked
    ZOxState* m_child = nullptr;                   // null when the dialog has ended
};

class QVxRotateAtAngleCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxRotateAtAngleCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnUpdateRotateAtAngle(CCmdUI* ui);

private:
    QVxRotateAtAngleDlgState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
