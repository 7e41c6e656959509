// Computes the properties of the section that the picked loops bound. It changes nothing, so it leaves no line in the
// transcript.
#pragma once

#include "QvSrv/Moments/MomentData.h"
#include "ZOSrv/ChangeRequest.h"

class QVxMeasureMomentRequest : public ZOxNoTxnRequest
{
public:
    explicit QVxMeasureMomentRequest(QVxMomentData& data); // which lives as long as the request

    JAxResult Script(ZOxSceneDoc*) override { return JAxResult::Ok(); }
    // Fails when the loops bound nothing. Nothing is known then.
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    QVxMomentData& m_data;
};
