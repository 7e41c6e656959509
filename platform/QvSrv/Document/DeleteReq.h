// The change requests of deleting.
#pragma once

#include "ZOSrv/CompositeRequest.h"
#include "ky/Feature.h"

// Everything that goes with one Delete command.
class QVxCompositeDeleteRequest : public ZOxGenericCompositeRequest
{
public:
    QVxCompositeDeleteRequest();
};

// Deletes a work plane, axis or point, or a coordinate system.
class JYxWorkFeatureDeleteReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(JYxWorkFeatureDeleteReq)

public:
    explicit JYxWorkFeatureDeleteReq(const TQuRef<KYxFeature>& feature = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFeature> m_feature;
};
