// Commands for the members of composite interfaces: one joins the selected interfaces, the other takes them out again.
#pragma once

#include "Command/CompInterface/InterfaceSetState.h"

class ZOxCtxMenuExtender;

// The base class is given the name of the selection set and the prompt; this class adds just the
// request made from the picks.
class QVxCreateCompositeCompInterfaceCmdState : public QVxInterfaceChangeState
{
public:
    QVxCreateCompositeCompInterfaceCmdState();

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest(const KYxInterfaceIds& picked) override;
};

class QVxCreateCompositeCompInterfaceCmd : public QVxInterfaceSetCmd<QVxCreateCompositeCompInterfaceCmdState>
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxInterfaceSetCmd::QVxInterfaceSetCmd;

    // Neither handler is marked as an override: the message map leads to them, so each needs its
    // entry there.
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

// Its request is a composite, with one part for each picked member.
class QVxRemoveCompInterfaceMemberCmdState : public QVxInterfaceChangeState
{
public:
    QVxRemoveCompInterfaceMemberCmdState();

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest(const KYxInterfaceIds& picked) override;
};

// Unlike joining, it is offered as soon as one selected interface fits.
class QVxRemoveCompInterfaceMemberCmd : public QVxInterfaceSetCmd<QVxRemoveCompInterfaceMemberCmdState>
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxInterfaceSetCmd::QVxInterfaceSetCmd;

    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};
