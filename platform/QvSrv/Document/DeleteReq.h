// The change requests of deleting.
#pragma once

#include "ZOSrv/CompositeRequest.h"
#include "ky/Geometry3.h"

// Everything that goes with one Delete command.
class QVxCompositeDeleteRequest : public ZOxGenericCompositeRequest
{
public:
    QVxCompositeDeleteRequest();
};

// Deletes a work plane, axis or point.
class JYxWorkFeatureDeleteReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkFeatureDeleteReq)

public:
    explicit JYxWorkFeatureDeleteReq(const TQuRef<KYxGeometry3>& feature = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxGeometry3> m_feature;
};
