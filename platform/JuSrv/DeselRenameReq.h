// Gives a member of a family another name.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Family/DeselTable.h"

// Keeps a row number and a name as its arguments, not the node that the constructor takes.
class QIxDeselRenameReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QIxDeselRenameReq)

public:
    // Both parameters have defaults because DECLARE_DYNCREATE makes objects without arguments.
    explicit QIxDeselRenameReq(const TQuRef<KYxDeselTableNode>& node = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    int m_row;
    std::wstring m_name;
};
