/*
 * Moves both ends of a spline handle to new places with a single drag of its sketch, so that the
 * sketch gets the two targets together.
 */
#include "QvSrv/Sketch/EditHandle3DRequest.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Sketch/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/Sketch3d/Sketch3d.h"

IMPLEMENT_CHANGE_REQUEST(QVxEditHandle3DRequest, ZOxChangeRequest, L"EditSplineHandle")

QVxEditHandle3DRequest::QVxEditHandle3DRequest(const TQuRef<KYxHandle3>& handle, const PkGeLineSeg3d& line)
    : ZOxChangeRequest(MSG_QV_EDIT_HANDLE, TQU_CHANGES_MODEL), m_handle(handle), m_start(line.startPoint()),
      m_end(line.endPoint())
{
}

void QVxEditHandle3DRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Handle", m_handle);
    arguments(L"Start", m_start);
    arguments(L"End", m_end);
}

JAxResult QVxEditHandle3DRequest::_Execute(ZOxSceneDoc*)
{
    // A handle that is gone and one without a sketch both leave this null, so one test covers them
    // before the handle's points are read.
    const TQuRef<KYxSketch3d> sketch = m_handle ? m_handle->GetSketch3d() : nullptr;
    if (!sketch)
        return JAxResult(MSG_QV_OBJECT_GONE);
    return sketch->Drag({{m_handle->GetStartPoint(), m_start}, {m_handle->GetEndPoint(), m_end}});
}
