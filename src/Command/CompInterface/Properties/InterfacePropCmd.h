// The command that shows the properties of a component interface, or of what came of two that match, and lets the user
// change them.
#pragma once

#include "Command/CompInterface/InterfaceSetState.h"
#include "VOData/Selection.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class ZOxCtxMenuExtender;

// Whatever the user answers, the command is over then.
class QVxInterfacePropDlgState : public ZOxTargetState
{
public:
    explicit QVxInterfacePropDlgState(const SmartPtr<VOxSelection>& picked) : m_picked(picked) {}

    const SmartPtr<VOxSelection>& GetPicked() const { return m_picked; }

    YUxEventTarget* OnActivate() override;

private:
    SmartPtr<VOxSelection> m_picked;
};

class QVxInterfacePropCmdState : public QVxInterfaceSetState
{
public:
    QVxInterfacePropCmdState();

    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;

protected:
    void AddFilterItems(ZOxSelectionFilter& filter) const override;

private:
    std::unique_ptr<QVxInterfacePropDlgState> m_dialog;
};

class QVxInterfacePropCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxInterfacePropCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnUpdateCommand(CCmdUI* ui);

private:
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

    QVxInterfacePropCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
