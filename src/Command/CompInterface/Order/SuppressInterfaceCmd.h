// Suppresses the selected interfaces when all of them are active, and activates all of them otherwise.
#pragma once

#include "Command/CompInterface/InterfaceSetState.h"

class ZOxCtxMenuExtender;

class QVxSuppressCompInterfaceCmdState : public QVxInterfaceChangeState
{
public:
    QVxSuppressCompInterfaceCmdState();

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest(const KYxInterfaceIds& picked) override;
};

class QVxSuppressCompInterfaceCmd : public QVxInterfaceSetCmd<QVxSuppressCompInterfaceCmdState>
{
    DECLARE_MESSAGE_MAP()

public:
    enum ESuppressState : uint32_t
    {
        Suppressed = 0,
        Active = 1,
        Mixed = 2, // or there are none
    };

    using QVxInterfaceSetCmd::QVxInterfaceSetCmd;

    static ESuppressState GetSuppressState(const KYxInterfaceIds& interfaces);

    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};
