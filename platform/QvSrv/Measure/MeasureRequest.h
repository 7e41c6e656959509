// Measures up to three picks, and fills the record with what comes out. It changes nothing, so it leaves no line in the
// transcript.
#pragma once

#include "QvSrv/Measure/Measurement.h"
#include "ZOSrv/ChangeRequest.h"

class QVxMeasureRequest : public ZOxNoTxnRequest
{
public:
    // Any of the picks may be missing. The record has to live as long as the request.
    QVxMeasureRequest(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second,
                      QVxMeasurement& measurement, const SmartPtr<VOxSelection>& vertex = {});

    JAxResult Script(ZOxSceneDoc*) override { return JAxResult::Ok(); }
    // Fails when nothing can be measured. The record is empty then.
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    SmartPtr<VOxSelection> m_first, m_second, m_vertex;
    QVxMeasurement& m_measurement;
};
