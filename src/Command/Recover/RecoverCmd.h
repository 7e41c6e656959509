// Lists the objects with which something is wrong, and starts the command that repairs them.
#pragma once

#include "Command/Recover/RecoverData.h"
#include "Control/Common/DialogState.h"
#include "ZOUI/Command/CmdExeCtx.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class RecoverExeCtx : public ZOxStateCmdExeCtx
{
public:
    using ZOxStateCmdExeCtx::ZOxStateCmdExeCtx;

    RecoverData& GetData() { return m_data; }

private:
    RecoverData m_data;
};

class RecoverDlgState : public QVxDialogState
{
public:
    void OnExtendContextMenu(ZOxMenuContext* menu) override;

protected:
    bool OnOpen() override;
    void OnModelChanged() override;
};

// A sketch that is selected alone has commands of its own, which start at once.
class RecoverCmdState : public ZOxComplexState
{
public:
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override { m_asks = false; }
    ZOxState* OnNextState(ZOxState* finished) override { return m_asks && !finished ? &m_dialogState : nullptr; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    RecoverDlgState m_dialogState;
    bool m_asks = false;
};

class QVxRecoverCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxRecoverCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    YUxExecutionContext* GetExecutionContext() override;
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(void* extender);

private:
    RecoverCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
