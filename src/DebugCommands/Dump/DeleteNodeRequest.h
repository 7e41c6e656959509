// Deletes one node of the active document for tools that list them all.
#pragma once

#include "WyKernel/Node.h"
#include "ZOSrv/ChangeRequest.h"

class QVxDeleteNodeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteNodeRequest)

public:
    explicit QVxDeleteNodeRequest(const TQuRef<KYxNode>& node = {}); // without a node it does nothing

    JAxResult _Execute(ZOxSceneDoc* document) override;
    JAxResult Script(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxNode> m_node;
    bool m_hasDeleted = false;
};
