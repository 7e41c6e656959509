/*
 * Checks the coordinates, then moves the point being edited or places a new one, and ends with an
 * update of the part, whose result is that of the request.
 */
#include "QvSrv/WorkFeature/CoordWorkPointReq.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/Modeling.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/Resources.h"
#include "ky/Sketch3d/Point3.h"

IMPLEMENT_CHANGE_REQUEST(CoordWorkPointReq, QVxCGRequest, L"FixedWorkPoint")

CoordWorkPointReq::CoordWorkPointReq(const PkGePoint3d& point, const TQuRef<KYxPart>& part)
    : QVxCGRequest(part, {}), m_point(point)
{
}

JAxStringResource CoordWorkPointReq::GetRequestIdentity() const
{
    return MSG_QV_WORK_POINT;
}

JAxResult CoordWorkPointReq::_Execute(ZOxSceneDoc*)
{
    // The comparison is negated so that NaN is refused too, as it compares false with everything.
    // A coordinate of exactly the largest size still passes.
    for (const double coordinate : {m_point.x, m_point.y, m_point.z})
        if (!(std::abs(coordinate) <= vyx::get_largest_size()))
            return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetRequestIdentityString()});
    if (IsEdit()) {
        // A feature that isn't a point, or lacks the Placed state, is refused before anything is
        // changed.
        const auto point = TQuRefCast<KYxPoint3>(GetFeature());
        if (!point || !point->HasState(KYxGeometry3::Placed))
            return JAxResult(MSG_QV_NO_WORK_FEATURE);
        point->SetPoint(m_point);
    } else {
        SetFeature(KYxPoint3::Place(GetPart(), m_point));
    }
    return GetPart()->Update();
}

void CoordWorkPointReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Point", m_point);
    ExchangeEdited(arguments);
}
