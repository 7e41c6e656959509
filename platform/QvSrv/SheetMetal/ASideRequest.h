// Takes back which side of a sheet-metal part matters.
#pragma once

#include "QiKy/ASide.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Part.h"

// Carries the constraint to delete and the part to update afterwards. Both may be empty at
// construction, so that the request can be made without arguments and get them through
// ExchangeArguments.
class ZUxDeleteASideRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(ZUxDeleteASideRequest)

public:
    explicit ZUxDeleteASideRequest(const TQuRef<ZUxASideConstraint>& constraint = {}, const TQuRef<KYxPart>& part = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<ZUxASideConstraint> m_constraint;
    TQuRef<KYxPart> m_part;
};
