/*
 * Runs one measurement as an operation that the user can interrupt, and turns its outcome into a
 * result.
 */
#include "QvSrv/Measure/MeasureRequest.h"

#include "JAx/Message.h"
#include "QvSrv/Measure/Resources.h"
#include "Vy-Qoj/UserInterrupter.h"
#include "ky/Resources.h"

QVxMeasureRequest::QVxMeasureRequest(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second,
                                     QVxMeasurement& measurement, const SmartPtr<VOxSelection>& vertex)
    : ZOxNoTxnRequest(MSG_QV_MEASURE, TQU_CHANGES_NONE), m_first(first), m_second(second), m_vertex(vertex),
      m_measurement(measurement)
{
}

JAxResult QVxMeasureRequest::_Execute(ZOxSceneDoc*)
{
    // Lives until the method returns, so that both the measuring and the question about the
    // interruption fall within it.
    const vyx::InterruptibleOperation operation;
    const std::wstring name = JAx::LoadJAxMessage(MSG_QV_MEASURE);
    vyx::InterruptibleOperation::SetStep(name);
    const bool isMeasured = m_measurement.Measure(m_first, m_second, m_vertex);
    // Asked before isMeasured, because an interrupted measurement may have left some values
    // behind.
    if (vyx::InterruptibleOperation::IsInterrupted()) {
        m_measurement.RemoveMeasureResult();
        return JAxResult(MSG_KY_INTERRUPTED, {name});
    }
    if (isMeasured)
        return JAxResult::Ok();
    return JAxResult(m_measurement.IsLightweight() ? MSG_QV_NOT_LOADED : MSG_QV_NOT_MEASURED);
}
