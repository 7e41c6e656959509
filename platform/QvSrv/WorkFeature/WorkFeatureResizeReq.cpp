#include "QvSrv/WorkFeature/WorkFeatureResizeReq.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(JYxWorkPlaneResizeReq, ZOxScriptedRequest)
IMPLEMENT_DYNCREATE(JYxWorkAxisResizeReq, ZOxScriptedRequest)

namespace {
const auto planes =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(JYxWorkPlaneResizeReq::GetThisClass(), L"ResizeWorkPlane");
const auto axes =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(JYxWorkAxisResizeReq::GetThisClass(), L"ResizeWorkAxis");

template <class Feature>
JAxResult Resize(const TQuRef<Feature>& feature, const PkGePoint3d& first, const PkGePoint3d& second)
{
    if (!feature)
        return JAxResult(MSG_QV_NO_WORK_FEATURE);
    feature->SetExtent(first, second);
    return {};
}
} // namespace

JYxWorkPlaneResizeReq::JYxWorkPlaneResizeReq(const KUxPathedObject& plane, const PkGePoint3d& lowerLeft,
                                             const PkGePoint3d& upperRight)
    : ZOxScriptedRequest(TQU_CHANGES_MODEL), m_lowerLeft(lowerLeft), m_upperRight(upperRight)
{
    if (const auto object = DynamicCast<KUxIDedObject>(plane.Object()))
        m_plane = TQuRefCast<KYxPlane>(object->ObjectRef());
}

JAxStringResource JYxWorkPlaneResizeReq::GetRequestIdentity() const
{
    return MSG_QV_RESIZE_WORK_PLANE;
}

void JYxWorkPlaneResizeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Plane", m_plane);
    arguments(L"LowerLeft", m_lowerLeft);
    arguments(L"UpperRight", m_upperRight);
}

JAxResult JYxWorkPlaneResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_plane, m_lowerLeft, m_upperRight);
}

JAxStringResource JYxWorkAxisResizeReq::GetRequestIdentity() const
{
    return MSG_QV_RESIZE_WORK_AXIS;
}

void JYxWorkAxisResizeReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Axis", m_axis);
    arguments(L"Start", m_start);
    arguments(L"End", m_end);
}

JAxResult JYxWorkAxisResizeReq::_Execute(ZOxSceneDoc*)
{
    return Resize(m_axis, m_start, m_end);
}
