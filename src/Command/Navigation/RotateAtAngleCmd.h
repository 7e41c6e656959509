// The command that shows the dialog for turning a view by typed angles, and ends with it.
#pragma once

#include "Control/Common/DialogState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxRotateAtAngleDlgState : public QVxDialogState
{
protected:
    bool OnOpen() override;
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
