// The change requests of deleting.
#pragma once

#include "ZOSrv/CompositeRequest.h"
#include "ky/Part/Feature.h"

// Everything that goes with one Delete command.
class QVxCompositeDeleteRequest : public ZOxGenericCompositeRequest
{
public:
    QVxCompositeDeleteRequest();
};

// Deletes a step of the history, with what belongs to it. What is made from it stays as it was at last.
class QVxDeleteFeatureReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteFeatureReq)

public:
    static SmartPtr<ZOxChangeRequest> Make(const TQuRef<KYxFeature>& feature); // of the class for its kind

    explicit QVxDeleteFeatureReq(const TQuRef<KYxFeature>& feature = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;
    JAxResult Script(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFeature> m_feature;
    bool m_hasGoneBefore = false; // in the same step, with what held it: replay needs no line for it
};

// The same of a work plane, axis or point, or a coordinate system: transcripts tell them apart.
class JYxWorkFeatureDeleteReq : public QVxDeleteFeatureReq
{
    DECLARE_DYNCREATE(JYxWorkFeatureDeleteReq)

public:
    using QVxDeleteFeatureReq::QVxDeleteFeatureReq;
};
