#include "QvSrv/Measure/MeasureRequest.h"

#include "QvSrv/Measure/Resources.h"

QVxMeasureRequest::QVxMeasureRequest(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second,
                                     QVxMeasurement& measurement, const SmartPtr<VOxSelection>& vertex)
    : ZOxNoTxnRequest(MSG_QV_MEASURE, TQU_CHANGES_NONE), m_first(first), m_second(second), m_vertex(vertex),
      m_measurement(measurement)
{
}

JAxResult QVxMeasureRequest::_Execute(ZOxSceneDoc*)
{
    if (m_measurement.Measure(m_first, m_second, m_vertex))
        return JAxResult::Ok();
    return JAxResult(m_measurement.IsLightweight() ? MSG_QV_NOT_LOADED : MSG_QV_NOT_MEASURED);
}
