// The command that turns the view. Space changes between the reticle, in which the mouse turns it freely, and a glass
// cube that stands for common views.
#pragma once

#include "Command/Navigation/Rotate/CommonViewState.h"
#include "Command/Navigation/Rotate/RotateTarget.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxFreeRotateState : public ZOxTargetState
{
public:
    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    QVxRotateTarget m_target;
};

class QVxRotateState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override { return OnNextState(finished); }

    void OnToggleMode();

private:
    bool m_isFree = true;
    QVxFreeRotateState m_freeRotate;
    QVxCommonViewState m_commonView;
};

// Makes a command of the space bar.
class QVxSpaceListener : public ZOxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    YUxTargetStatus OnKeyDown(YUxEvent* event);
};

class QVxRotateCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxRotateCmd(ZOxSceneDoc* document);

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override;
    void OnAddCommonListeners() override;

    void OnRotateCommand(); // ends the command when it runs
    void OnUpdateCommand(CCmdUI* ui);
    // In a constrained orbit what is up stays up.
    void OnConstrainedCommand() { Rotate(true); }
    void OnUpdateConstrainedCommand(CCmdUI* ui);
    void OnFreeCommand() { Rotate(false); }
    void OnUpdateFreeCommand(CCmdUI* ui);

private:
    void Rotate(bool isConstrained);

    QVxRotateState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
    QVxSpaceListener m_spaceListener;
};
