// Measures the section that loops of the edited sketch bound: its area, its moments and their axes.
//
// The command has one step, which shows the dialog and lets the user pick the loops.
#pragma once

#include "Command/MassProperties/Moments/MeasureMomentDlgState.h"
#include "QvSrv/Moments/MomentData.h"
#include "ZOUI/Command/CmdExeCtx.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QOxProfileUtil;

// The loops and what came of them, for one run of the command.
class QVxMomentExeCtx : public ZOxStateCmdExeCtx
{
public:
    using ZOxStateCmdExeCtx::ZOxStateCmdExeCtx;

    QVxMomentData& GetMomentData() { return m_data; }

private:
    QVxMomentData m_data;
};

class QVxMeasureMomentCmdState : public ZOxComplexState
{
public:
    QVxMeasureMomentDlgState& GetDialogState() { return m_dialogState; }
    QOxProfileUtil* GetProfileUtil() const { return m_profiles; } // null while it doesn't run

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : &m_dialogState; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    QVxMeasureMomentDlgState m_dialogState{*this};
    QOxProfileUtil* m_profiles = nullptr; // of the document
};

class QVxMeasureMomentCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxMeasureMomentCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    YUxExecutionContext* GetExecutionContext() override;
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetDialogState().GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetDialogState().GetSelectionFilter(); }
    void OnUpdateCommand(CCmdUI* ui); // only while a sketch is edited

private:
    QVxMeasureMomentCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
